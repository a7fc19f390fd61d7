// What each skill does to a target beyond its damage. The steps of a row run in order, until a condition fails.

#include "battle/rules/effects/special.h"
#include "engine/base/at.h"

namespace BattleRules::Effects {
namespace {

// One row of the table: skills that share exactly the same steps. StepsOf copies the steps to each
// of them, so a change to a row changes every skill in it, and a skill that should differ needs a
// row of its own. The skills still differ in strength, because ValA to ValC are read from the
// skill being cast.
struct Effect {
    std::vector<SkillLabel> skills;
    std::vector<Step> steps;
};

// HealBy and DoHeal mark a skill as healing HP. Drain and ReviveTarget go through plain Do, so
// healsHp stays false for them. In a row that heals, cures and grants, all three steps run, since
// none is a condition; its traits then hold a buff as well as a cure level, and doesMore becomes
// true, so a target who already has the buff is still worth it. The row with CureUpTo(ValA) alone
// has the same two skills that IsPureCure names in skill_traits.h, so the two places must change
// together.
std::vector<Effect> Healing() {
    return {
        {{SKILL_003_FIGHTER_FASTAID, SKILL_195_ENEMY_HONEYSHOWER, SKILL_237_ENEMY_BANDAGE}, {HealBy(ValA)}},
        {{SKILL_012_ARCHER_HERB, SKILL_204_ENEMY_SHEDDING}, {HealBy(ValA), CureUpTo(ValB)}},
        {{SKILL_051_PRIEST_HEALING, SKILL_081_SAGE_AREAHEALING}, {DoHeal(HealShare)}},
        {{SKILL_052_PRIEST_CLEARANCE, SKILL_177_EQUIP_EARTHCLEAN}, {CureUpTo(ValA)}},
        {{SKILL_121_DANCER_HEALSONG}, {Grant(BUFF_TURN_HP_HEAL, ValA), CureUpTo(ValB)}},
        {{SKILL_236_ENEMY_HIGHREGENERATE, SKILL_258_ENEMY_NANOMACHINE, SKILL_274_ENEMY_NEJIMAKI},
         {HealBy(ValA), CureUpTo(ValB), Grant(BUFF_TURN_HP_HEAL, ValC)}},
        {{SKILL_077_ELEMENTALER_DRAINEDGE, SKILL_197_ENEMY_FULLDRINK, SKILL_212_ENEMY_BLOODSUCKING,
          SKILL_218_ENEMY_MELT, SKILL_245_ENEMY_LIFEDRAIN},
         {IfDamaged(), Do(Drain)}},
        {{SKILL_082_SAGE_REVIVE}, {Do(ReviveTarget)}},
    };
}

// The third argument of Grant sets the duration: left out, it is BATTLE_BUFF_TURN; ValB takes it
// from the skill's level; a plain 2 fixes it. The weapon rows clear the elements before they grant
// one, so that a new element replaces the old; the other way round, the new one would be removed
// at once. BUFF_ADD_DMG has no such step and can stand beside an element. SKILL_176_EQUIP_LIVE
// shares its row with another skill, but SetExceptions empties the buffs in its traits.
std::vector<Effect> SingleBuffs() {
    return {
        {{SKILL_011_ARCHER_AIM}, {Grant(BUFF_HIT_P_UP, ValA)}},
        {{SKILL_162_EQUIP_OVERFOCUS}, {Grant(BUFF_HIT_P_UP, ValA, 2)}},
        {{SKILL_022_MONK_FIREARMOR}, {Grant(BUFF_REGI_FIRE_UP, ValA, ValB)}},
        {{SKILL_023_MONK_WATERARMOR}, {Grant(BUFF_REGI_WATER_UP, ValA, ValB)}},
        {{SKILL_024_MONK_LIGHTNINGARMOR}, {Grant(BUFF_REGI_WIND_UP, ValA, ValB)}},
        {{SKILL_031_KNIGHT_TAUNT}, {Grant(BUFF_TAR_UP, ValA)}},
        {{SKILL_043_SAMURAI_YANAGI, SKILL_095_THIEF_BACKSTEP}, {Grant(BUFF_AVD_P_UP, ValA)}},
        {{SKILL_155_EQUIP_FAIRYVEIL}, {Grant(BUFF_AVD_P_UP, ValA, 2)}},
        {{SKILL_071_ELEMENTALER_MAGICWEAPON}, {Grant(BUFF_ADD_DMG, ValA, ValB)}},
        {{SKILL_072_ELEMENTALER_FIREWEAPON}, {Do(RemoveWeaponElements), Grant(BUFF_WP_FIRE, ValA, ValB)}},
        {{SKILL_073_ELEMENTALER_ICEWEAPON}, {Do(RemoveWeaponElements), Grant(BUFF_WP_WATER, ValA, ValB)}},
        {{SKILL_074_ELEMENTALER_THUNDERWEAPON}, {Do(RemoveWeaponElements), Grant(BUFF_WP_WIND, ValA, ValB)}},
        {{SKILL_075_ELEMENTALER_ICESPEAR}, {Grant(BUFF_REF_MAGIC, ValA)}},
        {{SKILL_167_EQUIP_FULLREFLECTION}, {Grant(BUFF_REF_MAGIC, ValA, 2)}},
        {{SKILL_145_EQUIP_SWORDWALL}, {Grant(BUFF_REF_PYH, ValA)}},
        {{SKILL_103_TAMER_HOWLING, SKILL_186_ENEMY_WOLFHOWLING}, {Grant(BUFF_ATK_P_UP, ValA)}},
        {{SKILL_107_TAMER_BEAST}, {Grant(BUFF_ALL_P_UP, ValA, ValB)}},
        {{SKILL_165_EQUIP_DRAGONICHOWL}, {Grant(BUFF_ALL_P_UP, ValA, 2)}},
        {{SKILL_265_ENEMY_MAINTENANCE}, {Grant(BUFF_ALL_P_UP, ValA)}},
        {{SKILL_112_EXPLORER_LUCKUP}, {Grant(BUFF_LUK_P_UP, ValA)}},
        {{SKILL_114_EXPLORER_GUTSUP, SKILL_176_EQUIP_LIVE}, {Grant(BUFF_GUTS_UP, ValA)}},
        {{SKILL_161_EQUIP_MAGICBARRIER}, {Grant(BUFF_MDF_P_UP, ValA, 2)}},
        {{SKILL_163_EQUIP_HYPERACCELERATION, SKILL_172_EQUIP_ACCELERATION}, {Grant(BUFF_SPD_P_UP, ValA)}},
        {{SKILL_166_EQUIP_REGENERATE}, {Grant(BUFF_TURN_HP_HEAL, ValA)}},
        {{SKILL_174_EQUIP_POISONTIGHT}, {Grant(BUFF_REGI_POIZ_UP, ValA)}},
        {{SKILL_178_EQUIP_PARALYSISTIGHT}, {Grant(BUFF_REGI_PARA_UP, ValA)}},
        {{SKILL_199_ENEMY_GUARDPOSE}, {Grant(BUFF_DEF_P_UP, ValA)}},
    };
}

// IfLevel lets SKILL_033_KNIGHT_IRONHEART grow: at level 3 it grants the resistances to DARK, SIRN
// and POIZ, then IfLevel(4) fails and the last two are skipped. Its traits list all five at any
// level, as DeriveTraits doesn't evaluate conditions. Where a debuff stands beside a buff, it is
// the price paid and is left out of the afflictions.
std::vector<Effect> CombinedBuffs() {
    // SKILL_255_ENEMY_MODECHANGE lists all three elements by hand, because Do can't see which one
    // will be drawn; a cast grants just one of them. Likewise Charge declares nothing, so
    // BUFF_ATK_BOOST is missing from the derived traits of SKILL_025_MONK_RUSHCHARGE.
    return {
        {{SKILL_002_FIGHTER_PROVOCATION}, {Grant(BUFF_TAR_UP, ValA), Grant(BUFF_DEF_P_UP, ValB)}},
        {{SKILL_025_MONK_RUSHCHARGE}, {Do(Charge), Grant(BUFF_DEF_P_UP, ValA, 1)}},
        {{SKILL_032_KNIGHT_IRONBODY}, {Grant(BUFF_DEF_P_UP, ValA), Grant(BUFF_MDF_P_UP, ValA)}},
        {{SKILL_033_KNIGHT_IRONHEART},
         {IfLevel(1), Grant(BUFF_REGI_DARK_UP, ValA), IfLevel(2), Grant(BUFF_REGI_SIRN_UP, ValA), IfLevel(3),
          Grant(BUFF_REGI_POIZ_UP, ValA), IfLevel(4), Grant(BUFF_REGI_PARA_UP, ValA), IfLevel(5),
          Grant(BUFF_REGI_DEAD_UP, ValA)}},
        {{SKILL_042_SAMURAI_NIKUHONE}, {Grant(DEBUFF_DEF_P_DW, ValA), Grant(BUFF_CRT_UP, ValB)}},
        {{SKILL_044_SAMURAI_HASSOU}, {Grant(BUFF_REF_UP, ValA, 1), Grant(BUFF_REF_VAL_UP, ValB, 1)}},
        {{SKILL_160_EQUIP_COUNTERPOSE}, {Grant(BUFF_REF_UP, ValA), Grant(BUFF_REF_VAL_UP, ValB)}},
        {{SKILL_053_PRIEST_BRAVE, SKILL_122_DANCER_BATTLESONG, SKILL_232_ENEMY_AREABRAVE},
         {Grant(BUFF_ATK_P_UP, ValA), Grant(BUFF_MAT_P_UP, ValB)}},
        {{SKILL_054_PRIEST_PROTECTION, SKILL_123_DANCER_GUARDSONG, SKILL_233_ENEMY_AREAPROTECT},
         {Grant(BUFF_DEF_P_UP, ValA), Grant(BUFF_MDF_P_UP, ValB)}},
        {{SKILL_055_PRIEST_QUICK, SKILL_234_ENEMY_AREAQUICK},
         {Grant(BUFF_HIT_P_UP, ValA), Grant(BUFF_AVD_P_UP, ValB), Grant(BUFF_SPD_P_UP, ValC)}},
        {{SKILL_113_EXPLORER_DODGE}, {Grant(BUFF_TAR_DW, ValA), Grant(BUFF_AVD_P_UP, ValB)}},
        {{SKILL_144_EQUIP_MOONLIGHT},
         {Grant(BUFF_TURN_HP_HEAL, ValA), Grant(BUFF_TURN_MP_HEAL, ValB), Grant(DEBUFF_REGI_DARK_DW, ValC)}},
        {{SKILL_147_EQUIP_CHERRYBLOSSOM},
         {Grant(BUFF_ATK_P_UP, ValA, 1), GrantInColor(DamageColorType::Buff, DEBUFF_DEF_P_DW, ValB, 1)}},
        {{SKILL_148_EQUIP_BLOCKING},
         {Grant(BUFF_DEF_P_UP, ValA), Grant(DEBUFF_AVD_P_DW, ValB), Grant(BUFF_REGI_DARK_UP, ValC)}},
        {{SKILL_152_EQUIP_MAGICWALL}, {Grant(BUFF_MDF_P_UP, ValA), Grant(BUFF_REGI_SIRN_UP, ValB)}},
        {{SKILL_164_EQUIP_WARCRY}, {Grant(BUFF_CRT_UP, ValA), Grant(BUFF_REGI_SIRN_UP, ValB)}},
        {{SKILL_168_EQUIP_LIMITBREAK}, {Grant(BUFF_ATK_P_UP, ValA), Grant(DEBUFF_HEAL_LOCK, 0)}},
        {{SKILL_170_EQUIP_APPEAL}, {Grant(BUFF_TAR_UP, ValA), Grant(BUFF_AVD_P_UP, ValB)}},
        {{SKILL_171_EQUIP_HIDE}, {Grant(BUFF_TAR_DW, ValA), Grant(BUFF_ATK_P_UP, ValB)}},
        {{SKILL_173_EQUIP_ATTACKPOSE},
         {Grant(BUFF_ATK_P_UP, ValA), Grant(BUFF_DEF_P_UP, ValB), Grant(BUFF_HIT_P_UP, ValC)}},
        {{SKILL_235_ENEMY_ORDER}, {Grant(BUFF_ATK_P_UP, ValA), Grant(BUFF_HIT_P_UP, ValB), Grant(BUFF_CRT_UP, ValC)}},
        {{SKILL_255_ENEMY_MODECHANGE},
         {Do(RemoveWeaponElements),
          Do(GrantRandomWeaponElement, {{BUFF_WP_FIRE, ValA}, {BUFF_WP_WATER, ValA}, {BUFF_WP_WIND, ValA}}),
          Grant(BUFF_ATK_P_UP, ValB), Grant(BUFF_HIT_P_UP, ValC)}},
    };
}

// A hit that deals damage lowers these by ValC, with a chance of ValB.
std::vector<Step> OnHitLower(std::initializer_list<StateLabel> debuffs) {
    // One roll covers the whole list, so a skill with two debuffs lands both or neither. Without
    // damage there is no roll at all, and a failed roll shows no miss. As IfDamaged comes first,
    // the traits get no afflictions from these debuffs, only doesMore.
    std::vector<Step> steps{IfDamaged(), IfRolled(Fixed(ValB))};
    for (const StateLabel debuff : debuffs) steps.push_back(Grant(debuff, ValC));
    return steps;
}

std::vector<Effect> Debuffs() {
    // Shared by several rows, which each store a copy; it holds only the chance, and ValA is
    // looked up anew for the skill being cast.
    const Step ifRolled = IfRolledElseMiss(Fixed(ValA));
    // In the rows that start with ifRolled, ValA is the chance and ValB or ValC the strength,
    // while OnHitLower takes the chance from ValB and the strength from ValC. A failed ifRolled
    // shows a miss and skips every grant after it, so SKILL_126_DANCER_CALMDANCE lowers all three
    // values or none. With no damage needed, these debuffs do count as afflictions in the traits.
    // Dispel comes in both forms: after a magic roll, or without a roll for any hit that deals
    // damage.
    return {
        {{SKILL_034_KNIGHT_PRESSURE, SKILL_221_ENEMY_WEAKNESSEYE, SKILL_242_ENEMY_WEAKN, SKILL_243_ENEMY_FULLWEAKN},
         {ifRolled, Grant(DEBUFF_ALL_P_DW, ValB)}},
        {{SKILL_141_EQUIP_SWORDBREAK}, {ifRolled, Grant(DEBUFF_ATK_P_DW, ValB, 2)}},
        {{SKILL_169_EQUIP_HOLLYPRESSURE}, {ifRolled, Grant(DEBUFF_ATK_P_DW, ValB)}},
        {{SKILL_126_DANCER_CALMDANCE},
         {ifRolled, Grant(DEBUFF_HIT_P_DW, ValB), Grant(DEBUFF_AVD_P_DW, ValB), Grant(DEBUFF_SPD_P_DW, ValC)}},
        {{SKILL_192_ENEMY_NEBANEBA}, {ifRolled, Grant(DEBUFF_AVD_P_DW, ValB), Grant(DEBUFF_SPD_P_DW, ValC)}},
        {{SKILL_066_WIZARD_DISPELL, SKILL_268_ENEMY_DISPELLALL}, {IfRolledElseMiss(Magic(ValA)), Dispel()}},
        {{SKILL_254_ENEMY_MAJINRELEASE, SKILL_261_ENEMY_HEATLASER, SKILL_273_ENEMY_MEGABEAM}, {IfDamaged(), Dispel()}},
        {{SKILL_013_ARCHER_ARMBREAK}, OnHitLower({DEBUFF_ATK_P_DW})},
        {{SKILL_014_ARCHER_GUARDBREAK, SKILL_185_ENEMY_BITEOFF, SKILL_206_ENEMY_FIREBREATH, SKILL_220_ENEMY_ACIDMIST},
         OnHitLower({DEBUFF_DEF_P_DW})},
        {{SKILL_015_ARCHER_BALANCEBREAK}, OnHitLower({DEBUFF_HIT_P_DW, DEBUFF_AVD_P_DW})},
        {{SKILL_036_KNIGHT_SCALESLASH, SKILL_208_ENEMY_FLAREBREATH}, OnHitLower({DEBUFF_DEF_P_DW, DEBUFF_MDF_P_DW})},
        {{SKILL_111_EXPLORER_FOOTAIM, SKILL_202_ENEMY_WRAP}, OnHitLower({DEBUFF_SPD_P_DW})},
        {{SKILL_115_EXPLORER_DOWSING}, OnHitLower({DEBUFF_AVD_P_DW})},
        {{SKILL_156_EQUIP_MINDRING}, OnHitLower({DEBUFF_MAT_P_DW})},
        {{SKILL_132_NINJA_FIREDOWN, SKILL_229_ENEMY_FLAMESTRIKE}, OnHitLower({DEBUFF_REGI_FIRE_DW})},
        {{SKILL_133_NINJA_WATERDOWN, SKILL_230_ENEMY_ICESTRIKE}, OnHitLower({DEBUFF_REGI_WATER_DW})},
        {{SKILL_134_NINJA_LIGHTNINGDOW, SKILL_231_ENEMY_THUNDERSTRIKE, SKILL_256_ENEMY_WATERCANNON},
         OnHitLower({DEBUFF_REGI_WIND_DW})},
        {{SKILL_187_ENEMY_HELLFIRE}, OnHitLower({DEBUFF_REGI_PARA_DW})},
        {{SKILL_194_ENEMY_NEEDLEGUN}, OnHitLower({DEBUFF_REGI_POIZ_DW})},
        {{SKILL_198_ENEMY_LANDSPEAR}, OnHitLower({DEBUFF_REGI_DARK_DW})},
        {{SKILL_246_ENEMY_ICESPEAR}, OnHitLower({DEBUFF_REGI_SIRN_DW})},
        {{SKILL_200_ENEMY_LANDBEAT}, OnHitLower({DEBUFF_AVD_P_DW, DEBUFF_SPD_P_DW})},
        {{SKILL_207_ENEMY_AQUABREATH}, OnHitLower({DEBUFF_ATK_P_DW, DEBUFF_SPD_P_DW})},
        {{SKILL_209_ENEMY_DARKBREATH, SKILL_262_ENEMY_DARKNEBULA, SKILL_270_ENEMY_FULLBREAK},
         OnHitLower({DEBUFF_ALL_P_DW})},
    };
}

// Attacks pair IfDamaged with Inflict, use ValB as the chance and stay silent on failure; skills
// that only afflict use InflictElseMiss with ValA and show a miss. Inflict never stops the effect,
// so SKILL_253_ENEMY_MAJIN makes its second roll, for DEBUFF_HEAL_LOCK, whether or not the poison
// landed. In the same way SKILL_264_ENEMY_KINGROAR dispels even a target that it failed to
// paralyse.
std::vector<Effect> Ailments() {
    // Statuses given inside a function passed to Do are repeated beside it, and must match what
    // the function does: the five entries of SKILL_257_ENEMY_CURSEGAS mirror Curse() and the fire
    // debuff of -50 in CurseGas. The number of ailments matters too: a row with one and no
    // IfDamaged sets mindsImmunity, while SKILL_239_ENEMY_GIGAFLASH with two does not.
    return {
        {{SKILL_093_THIEF_EYEBREAK}, {IfDamaged(), Inflict(DARK, Fixed(ValB))}},
        {{SKILL_006_FIGHTER_HEADBASH, SKILL_271_ENEMY_ROWLINGPUNCH}, {IfDamaged(), Inflict(SIRN, Fixed(ValB))}},
        {{SKILL_247_ENEMY_ROCKFALL}, {IfDamaged(), Inflict(SIRN, Magic(ValB))}},
        {{SKILL_096_THIEF_POISONBLOW, SKILL_189_ENEMY_POISONCLAW, SKILL_210_ENEMY_VENOMBREATH},
         {IfDamaged(), Inflict(POIZ, Fixed(ValB))}},
        {{SKILL_219_ENEMY_VENOMMIST}, {IfDamaged(), Inflict(POIZ, Magic(ValB))}},
        {{SKILL_253_ENEMY_MAJIN},
         {IfDamaged(), Inflict(POIZ, Fixed(ValB)), IfRolled(Fixed(ValC)), Grant(DEBUFF_HEAL_LOCK, 0)}},
        {{SKILL_041_SAMURAI_MINEUCHI, SKILL_135_NINJA_SHADOWHIT, SKILL_157_EQUIP_HOLLYSHACKLE,
          SKILL_190_ENEMY_PARALYZECLAW, SKILL_193_ENEMY_BOND, SKILL_203_ENEMY_TIGHTEN, SKILL_251_ENEMY_MEGAPUNCH},
         {IfDamaged(), Inflict(PARA, Fixed(ValB))}},
        {{SKILL_260_ENEMY_SPARKPLASMA}, {IfDamaged(), Inflict(PARA, Magic(ValB))}},
        {{SKILL_272_ENEMY_COOLANTLEAK},
         {IfDamaged(), Inflict(PARA, Fixed(ValB)), IfRolled(Fixed(ValC)), Grant(DEBUFF_SPD_P_DW, -100)}},
        {{SKILL_116_EXPLORER_FLASH, SKILL_214_ENEMY_BLINDSPORE}, {InflictElseMiss(DARK, Fixed(ValA))}},
        {{SKILL_064_WIZARD_BRIGHTNESS, SKILL_226_ENEMY_DARKNESSSONG}, {InflictElseMiss(DARK, Magic(ValA))}},
        {{SKILL_065_WIZARD_SILENCE, SKILL_076_ELEMENTALER_SILENCEALL}, {InflictElseMiss(SIRN, Magic(ValA))}},
        {{SKILL_215_ENEMY_POISONSPORE}, {InflictElseMiss(POIZ, Fixed(ValA))}},
        {{SKILL_131_NINJA_POISONMIST, SKILL_227_ENEMY_SICKSONG}, {InflictElseMiss(POIZ, Magic(ValA))}},
        {{SKILL_216_ENEMY_PARALYZESPORE}, {InflictElseMiss(PARA, Fixed(ValA))}},
        {{SKILL_083_SAGE_BIND, SKILL_211_ENEMY_DRAGONROAR, SKILL_222_ENEMY_PARALYZEEYE},
         {InflictElseMiss(PARA, Magic(ValA))}},
        {{SKILL_264_ENEMY_KINGROAR}, {InflictElseMiss(PARA, Magic(ValA)), Dispel()}},
        {{SKILL_124_DANCER_HORRORSONG, SKILL_183_ENEMY_BIRDVOICE}, {Do(Startle, {{PARA}})}},
        {{SKILL_104_TAMER_WAIT}, {Do(Tame, {{PARA}})}},
        {{SKILL_239_ENEMY_GIGAFLASH}, {InflictElseMiss({{DARK, Fixed(ValA)}, {SIRN, Fixed(ValA)}})}},
        {{SKILL_153_EQUIP_CURSE, SKILL_240_ENEMY_AREACURSE}, {InflictElseMiss(Curse())}},
        {{SKILL_257_ENEMY_CURSEGAS}, {Do(CurseGas, {{DARK}, {SIRN}, {POIZ}, {PARA}, {DEBUFF_REGI_FIRE_DW, -50}})}},
    };
}

// None of these steps declares anything, so the derived traits keep their defaults.
// SKILL_213_ENEMY_DEATHSCREAM sacrifices the user first, so the user falls even if the target is
// immune or the roll fails; in the reverse order, a failure would end the effect and spare the
// user. MarkFinishingBlow needs no condition before it, as it checks for itself whether the target
// still stands.
std::vector<Effect> Others() {
    return {
        {{SKILL_213_ENEMY_DEATHSCREAM}, {Do(SacrificeUser), BringNearDeath(Magic(ValA))}},
        {{SKILL_217_ENEMY_DEATHSPORE}, {BringNearDeath(Fixed(ValA))}},
        {{SKILL_259_ENEMY_SELFBOMB}, {Do(SacrificeUser)}},
        {{SKILL_094_THIEF_FINISHBLOW}, {Do(MarkFinishingBlow)}},
        {{SKILL_224_ENEMY_PICKPOCKET}, {Do(Pickpocket)}},
        {{SKILL_225_ENEMY_WAIT}, {Do(BideTime)}},
    };
}

}  // namespace

// The table is built at the first call and kept until the program ends, so the returned reference
// stays valid. A skill without a row gets an empty list, which is what At finds in its untouched
// entry.
const std::vector<Step>& StepsOf(SkillLabel skill) {
    static const auto table = [] {
        PerLabel<std::vector<Step>, SkillLabel> steps;
        // Rows are assigned, not merged: a skill listed twice would keep only the steps of its
        // last row, with the groups taken in this order.
        for (const auto& group : {Healing(), SingleBuffs(), CombinedBuffs(), Debuffs(), Ailments(), Others()})
            for (const Effect& effect : group)
                for (const SkillLabel label : effect.skills) At(steps, label) = effect.steps;
        return steps;
    }();
    return At(table, skill);
}

}  // namespace BattleRules::Effects
