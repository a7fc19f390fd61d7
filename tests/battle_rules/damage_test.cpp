/*
 * Fixes the statistics and the random numbers, then checks the resulting integers, so rounding and
 * the order of steps are pinned as well as the formulas. Estimates come from GetDamage and
 * GetAIAttackDmg, while StrikeBlow and Use carry an attack out, after which the tests read HP,
 * states and popups. Numbers supplies the coming rolls and restarts the count that Draws reports,
 * so it is called just before the action it serves. Shown hands over the popups gathered since it
 * was last asked.
 */
#include "battle_rules/battle_test.h"
#include "tables/SystemStringLabel.h"

namespace {

class Damage : public BattleTest {
protected:
    // The estimate is the return value, but the call also overwrites the shared label, so a test
    // has to read label before it asks for another estimate.
    int Of(SkillLabel skill) { return MBattleSkill::GetDamage(hero, foe, skill, true, label); }

    // Members are initialised in the order declared, so the hero's speed is rolled before the
    // foe's. Both rolls count in Draws until a test calls Numbers.
    CharacterInfo& hero = AddMember();
    CharacterInfo& foe = AddEnemy();
    SystemStringLabel label{};
};

TEST_F(Damage, HitChanceFollowsLuckAimAndSight) {
    Set(hero, {{Luk, 30}, {Hit, 60}});
    Set(foe, {{Luk, 10}, {Avd, 50}});
    struct Case {
        StateLabel ofAttacker, ofDefender;
        int chance;
    };
    // 111 fits 100 plus a third of the luck gap (20 / 3 = 6) and half the aim gap (10 / 2 = 5).
    // DARK takes half away from an attacker and adds half against a defender. On both sides the
    // shares cancel; applied one after the other they would give 55 * 3 / 2 = 82. Against PARA the
    // chance is a flat 100, even for a DARK attacker.
    for (const Case& c :
         {Case{SIRN, SIRN, 111}, {SIRN, DARK, 166}, {DARK, SIRN, 55}, {DARK, DARK, 111}, {DARK, PARA, 100}}) {
        hero.StateSet(c.ofAttacker, 0, 1);
        foe.StateSet(c.ofDefender, 0, 1);
        EXPECT_EQ(MBattle::GetHitType0(hero, foe), c.chance);
        hero.StateClearAll();
        foe.StateClearAll();
    }
    Set(hero, {{Luk, 10}, {Hit, 50}, {Mat, 50}});
    Set(foe, {{Luk, 41}, {Avd, 91}, {Mdf, 60}});
    // The gaps are now -31 and -41, which give -10 and -20. Rounding down instead would give -11
    // and -21, and so 68.
    EXPECT_EQ(MBattle::GetHitType0(hero, foe), 70) << "negative quotients truncate toward zero";

    // With SkillHitType 1 half the gap between Mat and Mdf counts, here -10 / 2, and the poor luck
    // and aim set above do not. The huge Mdf further down shows the floor of 80.
    Teach(hero, SKILL_061_WIZARD_FIREBALL, magic, opponents).SkillHitType = 1;
    EXPECT_EQ(MBattleSkill::GetHit(hero, foe, SKILL_061_WIZARD_FIREBALL), 95);
    Set(foe, {{Mdf, 500}});
    EXPECT_EQ(MBattleSkill::GetHit(hero, foe, SKILL_061_WIZARD_FIREBALL), 80);
}

TEST_F(Damage, ResistanceScalesAndIsNamed) {
    Set(hero, {{Atk, 200}});
    Teach(hero, SKILL_001_FIGHTER_HARDBLOW, physical, opponents, {150});
    struct Case {
        int resistance, damage;
        SystemStringLabel label;
    };
    // Damage scales by 200 minus the resistance, in percent, so beyond 200 it turns negative: 284
    // * -50 / 100 = -142. The neutral row stands last because it proves that the label is reset to
    // NONE, and because the guard check below halves its 284.
    for (const Case& c : {Case{0, 568, TEXT_BATTLE_WEAK2},
                          {50, 426, TEXT_BATTLE_WEAK1},
                          {150, 142, TEXT_BATTLE_STRONG1},
                          {200, 0, TEXT_BATTLE_STRONG2},
                          {250, -142, TEXT_BATTLE_STRONG3},
                          {100, 284, SystemStringLabel::NONE}}) {
        Set(foe, {{RegiObje, c.resistance}});
        EXPECT_EQ(Of(SKILL_001_FIGHTER_HARDBLOW), c.damage);
        EXPECT_EQ(label, c.label) << c.resistance;
    }
    foe.guard = true;
    EXPECT_EQ(Of(SKILL_001_FIGHTER_HARDBLOW), 142);
    EXPECT_EQ(Draws(), 2) << "the two speed rolls; an estimate draws nothing";
}

TEST_F(Damage, CategoriesDoubleOrCancelIt) {
    Set(hero, {{Atk, 200}, {Mat, 120}});
    Set(foe, {{Mdf, 60}});
    Teach(hero, SKILL_037_KNIGHT_CROSSSLASH, physical, opponents, {150});
    Teach(hero, SKILL_084_SAGE_EARTHQUAKE, magic, opponents, {100});
    // 86 fits Mat squared over Mdf to the power 1.25, or 14400 / 167. The passive skill taught
    // next doubles the power, and squaring turns that into four times the damage.
    EXPECT_EQ(Of(SKILL_084_SAGE_EARTHQUAKE), 86);
    Teach(hero, SKILL_070_WIZARD_MAGICATTACK, passive, self, {100});
    EXPECT_EQ(Of(SKILL_084_SAGE_EARTHQUAKE), 344) << "a spell's power is squared too";
    Row(foe.enemyLabel).EnemyCategory = {EnemyCategoryLabel::ENEMY_CATEGORY_08, EnemyCategoryLabel::ENEMY_CATEGORY_07};
    // The category doubles the finished damage, 284 from the same statistics as in the resistance
    // test. Doubling the power instead would quadruple it.
    EXPECT_EQ(Of(SKILL_037_KNIGHT_CROSSSLASH), 568);
    EXPECT_EQ(Of(SKILL_084_SAGE_EARTHQUAKE), 0);
    GiveRune(hero, EnchantMagicCategoryLabel::ENCHANT_SP_FLY, 50);
    EXPECT_EQ(MBattle::GetAIAttackDmg(hero, foe, label), 189) << "126 and a half";
}

TEST_F(Damage, AWeaponsElementYieldsToRunesAndThoseToBuffs) {
    Set(foe, {{RegiFire, 0}, {RegiWater, 150}});
    Teach(hero, SKILL_001_FIGHTER_HARDBLOW, physical, opponents, {100}).ElmentType = ElementTypeLabel::ELEMENT_WEAPON;
    EXPECT_EQ(Of(SKILL_001_FIGHTER_HARDBLOW), 31);
    GiveRune(hero, EnchantMagicCategoryLabel::ENCHANT_WEAPON_ATTR, 0, RuneLabel::ENCHANT_WEAPON_ATTR_001);
    // The fraction is dropped before resistance applies: 31 * 2 = 62, where the unrounded 31.6
    // would have given 63.
    EXPECT_EQ(Of(SKILL_001_FIGHTER_HARDBLOW), 62);
    // Twice the power makes 126, and water resistance 150 halves that to 63. Had the rune's
    // element still counted, fire resistance 0 would have doubled it to 252.
    hero.StateSet(BUFF_WP_WATER, 100, 3);
    EXPECT_EQ(Of(SKILL_001_FIGHTER_HARDBLOW), 63) << "the buff also doubles the power";
    EXPECT_EQ(MBattle::GetAIAttackDmg(hero, foe, label), 63);
}

TEST_F(Damage, StatisticsBelowOneAreHarmless) {
    Teach(hero, SKILL_001_FIGHTER_HARDBLOW, physical, opponents, {100});
    // Minus 150 percent pushes the foe's statistics below zero. Defence then counts as one, so the
    // squared attack is not reduced at all, and a hit chance of 1 comes out as 100.
    foe.StateSet(DEBUFF_ALL_P_DW, -150, 3);
    EXPECT_EQ(Of(SKILL_001_FIGHTER_HARDBLOW), 10000);
    EXPECT_EQ(MBattle::GetHitType2(hero, foe, RegiDark, 1), 100);
    hero.StateSet(DEBUFF_ATK_P_DW, -150, 3);
    EXPECT_EQ(Of(SKILL_001_FIGHTER_HARDBLOW), 0) << "a negative attack is not squared";
}

TEST_F(Damage, ABlowDrawsItsSpreadThenItsCriticalHit) {
    Set(hero, {{Luk, 100}});
    Set(foe, {{Def, 50}, {HpMax, 200}});
    // 7 sets the spread and 5 passes the critical roll. The blow is 76 before the critical hit
    // doubles it to 152, and the guard below halves it back to 76.
    Numbers({7, 5});
    MBattle::StrikeBlow(hero, foe);
    EXPECT_EQ(Hp(foe), 48);
    EXPECT_EQ(foe.hpOver, 104);
    EXPECT_EQ(Draws(), 2);

    foe.guard = true;
    Numbers({7, 5});
    MBattle::StrikeBlow(hero, foe);
    EXPECT_THAT(Shown(), ElementsAre("152", "76"));
    EXPECT_TRUE(foe.gatsNG) << "no last stand against a critical hit";

    foe.guard = false;
    field.CounterFlag = true;
    Teach(hero, SKILL_010_FIGHTER_NORMALATTACK, passive, self, {100});
    // One number is enough because a counter-attack makes no critical roll. 76 / 2 = 38 also shows
    // that the passive skill just taught is left out.
    Numbers({7});
    MBattle::StrikeBlow(hero, foe);
    EXPECT_THAT(Shown(), ElementsAre("38")) << "a counter-attack is never critical, has no training and deals half";
}

TEST_F(Damage, SkillsThatAreBlowsCanBeCritical) {
    Set(hero, {{Luk, 1000}});
    Use(Teach(hero, SKILL_001_FIGHTER_HARDBLOW, physical, opponents, {100}), hero, foe);
    Use(Teach(hero, SKILL_061_WIZARD_FIREBALL, magic, opponents, {100}), hero, foe);
    EXPECT_THAT(Shown(), ElementsAre("62", "31"));
}

TEST_F(Damage, ABlowCarriesItsRunesAndBuffs) {
    Hp(hero) = 50;
    GiveRune(hero, EnchantMagicCategoryLabel::ENCHANT_ABSORB_HP, 50);
    // Each rune needs a row of its own. GiveRune writes to ENCHANT_HP_UP_001 unless told
    // otherwise, so a second rune there would replace the first.
    GiveRune(hero, EnchantMagicCategoryLabel::ENCHANT_ADD_POISON, 100, RuneLabel::ENCHANT_HP_UP_002);
    hero.StateSet(BUFF_ADD_DMG, 7, 3);
    foe.StateSet(BUFF_REF_PYH, 10, 3);
    GiveRune(foe, EnchantMagicCategoryLabel::ENCHANT_DMG_REFLECTION, 20, RuneLabel::ENCHANT_HP_UP_003);
    MBattle::StrikeBlow(hero, foe);
    // After the 31 come 3 reflected by the buff (10 percent), 7 added damage, 15 absorbed (50
    // percent) and 6 reflected by the rune (20 percent). The hero ends at 50 - 3 + 15 - 6 = 56,
    // the foe at 100 - 31 - 7 = 62.
    EXPECT_THAT(Shown(), ElementsAre("31", "3", "7", "15", "6", "POISON_HIT"));
    EXPECT_EQ(Hp(hero), 56);
    EXPECT_EQ(Hp(foe), 62);

    Teach(foe, SKILL_284_ENEMY_BATTLESUPPORT, passive, self, {0, 100});
    MBattle::StrikeBlow(hero, foe);
    EXPECT_THAT(Shown(), ElementsAre("PARRY"));
}

TEST_F(Damage, EachRuneDoesItsPart) {
    using namespace values_of_EnchantMagicCategoryLabel;
    struct Case {
        EnchantMagicCategoryLabel rune;
        int hp, mp;  // gained by the attacker
        int damage;
        StateLabel ailment = StateLabel::NONE;
    };
    GiveRune(hero, ENCHANT_ABSORB_HP, 100);
    for (const Case& c :
         {Case{ENCHANT_ABSORB_HP, 31, 0, 31}, Case{ENCHANT_ABSORB_MP, 0, 31, 31}, Case{ENCHANT_ADD_DMG, 0, 0, 131},
          Case{ENCHANT_ADD_POISON, 0, 0, 31, POIZ}, Case{ENCHANT_ADD_BLIND, 0, 0, 31, DARK},
          Case{ENCHANT_ADD_SILENCE, 0, 0, 31, SIRN}, Case{ENCHANT_ADD_PARA, 0, 0, 31, PARA}}) {
        // The hero already wears this row's rune, so changing the category here changes its effect
        // without equipping anything.
        Row(RuneLabel::ENCHANT_HP_UP_001).EnchantMagicCategory = c.rune;
        // Setting HpMax also refills HP, so each pass starts from 200 and even the 131 of
        // ENCHANT_ADD_DMG does not fell the foe.
        Set(foe, {{HpMax, 200}});
        foe.StateClearAll();
        Hp(hero) = hero.saveParam.mpNow = 50;
        MBattle::StrikeBlow(hero, foe);
        EXPECT_EQ(Hp(hero), 50 + c.hp) << NameOf(c.rune);
        EXPECT_EQ(hero.saveParam.mpNow, 50 + c.mp) << NameOf(c.rune);
        EXPECT_EQ(Hp(foe), 200 - c.damage) << NameOf(c.rune);
        for (const StateLabel state : {POIZ, DARK, SIRN, PARA})
            EXPECT_EQ(foe.StateCheck(state), state == c.ailment) << NameOf(state) << " of " << NameOf(c.rune);
    }
}

TEST_F(Damage, ShieldsBlockAndTwoHandedWeaponsParryUnlessTheirBearerIsParalysed) {
    Teach(hero, SKILL_049_SAMURAI_PARRY, passive, self, {100});
    hero.saveParam.equip[0].label = EquipLabel::EQUIP_BOW_01;
    Row(EquipLabel::EQUIP_SHIELD_01).EquipGRD = {100, 100};
    struct Case {
        bool twoHanded;
        EquipLabel shield;
        const char* shown;
    };
    for (const Case& c : {Case{false, EquipLabel::NONE, "31"},
                          {true, EquipLabel::NONE, "PARRY"},
                          {false, EquipLabel::EQUIP_SHIELD_01, "GUARD"}}) {
        Row(EquipLabel::EQUIP_BOW_01).TwoHand = c.twoHanded;
        hero.saveParam.equip[1].label = c.shield;
        hero.StateClearAll();
        MBattle::StrikeBlow(foe, hero);
        // The second blow of each pass meets the same equipment, so PARA alone explains why it
        // lands for 31.
        hero.StateSet(PARA, 0, 3);
        MBattle::StrikeBlow(foe, hero);
        EXPECT_THAT(Shown(), ElementsAre(c.shown, "31"));
    }
}

TEST_F(Damage, OnlyTheLivingPursueAndCounter) {
    Teach(hero, SKILL_138_NINJA_PURSUIT, passive, self, {100});
    foe.StateSet(BUFF_REF_UP, 100, 3);
    EXPECT_FALSE(MBattle::RollPursuit(hero, foe));
    // The pursuit skill is certain at 100 but was refused at full HP; it also needs a weakened
    // target.
    Hp(foe) = 25;
    EXPECT_TRUE(MBattle::RollPursuit(hero, foe));
    EXPECT_TRUE(MBattle::RollCounter(hero, foe));
    // This state sits on the attacker and suppresses the defender's answer, although the foe's
    // counter chance is still 100.
    hero.StateSet(MOMENT_REF_BLOCK, 0, 1);
    EXPECT_FALSE(MBattle::RollCounter(hero, foe));
    hero.StateClearAll();
    hero.saveParam.equip[0].label = EquipLabel::EQUIP_BOW_01;
    Row(EquipLabel::EQUIP_BOW_01).EquipCategory = EquipCategoryLabel::EQUIP_CATEGORY_BOW;
    EXPECT_FALSE(MBattle::RollCounter(hero, foe)) << "an archer is out of reach";
    hero.saveParam.equip[0] = {};
    foe.StateClearAll();
    EXPECT_FALSE(MBattle::RollCounter(hero, foe));
    GiveRune(foe, EnchantMagicCategoryLabel::ENCHANT_COUNTER_UP, 100);
    EXPECT_TRUE(MBattle::RollCounter(hero, foe));
    foe.setGuats = true;
    EXPECT_FALSE(MBattle::RollCounter(hero, foe)) << "not right after a last stand";
    foe.setGuats = false;
    foe.StateSet(PARA, 0, 3);
    EXPECT_FALSE(MBattle::RollCounter(hero, foe)) << "whoever is paralysed cannot strike back";
    // Clearing PARA leaves the foe able to counter through its rune, so only the hero's zero HP
    // can account for the refusals below.
    foe.StateClearAll();
    Hp(hero) = 0;
    EXPECT_FALSE(MBattle::RollPursuit(hero, foe));
    EXPECT_FALSE(MBattle::RollCounter(hero, foe));
}

TEST_F(Damage, ReflectedMagicHitsItsUserAndInflictsNothing) {
    Set(hero, {{Mat, 120}});
    Set(foe, {{Mdf, 60}});
    foe.StateSet(BUFF_REF_MAGIC, 100, 3);
    // A roll of 0 would let the poison through, so its absence is due to the reflection. The 86 is
    // worked out against the foe's Mdf 60 and then taken from the hero: 100 - 86 = 14.
    Numbers({0});
    Use(Teach(hero, SKILL_219_ENEMY_VENOMMIST, magic, opponents, {100, 100}), hero, foe);
    EXPECT_THAT(Shown(), ElementsAre("MAGIC_REFLECTION", "86"));
    EXPECT_EQ(Hp(hero), 14);
    EXPECT_EQ(Hp(foe), 100);
    EXPECT_FALSE(foe.StateCheck(POIZ));

    Use(Teach(hero, SKILL_001_FIGHTER_HARDBLOW, physical, opponents, {100}), hero, foe);
    EXPECT_LT(Hp(foe), 100) << "blows are not reflected";
}

}  // namespace
