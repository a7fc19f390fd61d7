#include "battle/rules/common/damage.h"

#include <cmath>

#include "battle/rules/skill_rules.h"
#include "engine/base/at.h"
#include "rules/item_kinds.h"
#include "rules/m_trophy.h"
#include "tables/Equip.h"
#include "tables/Skill.h"
#include "tables/SystemStringLabel.h"

using namespace BattleRules;

namespace {

struct Element {
    ElementTypeLabel element;
    StateLabel weaponBuff;
    EnchantMagicCategoryLabel powerRunes;
};

// Of several weapon buffs the last one wins.
constexpr Element elements[] = {
    {ELEMENT_FIRE, BUFF_WP_FIRE, ENCHANT_FIRE_POW},
    {ELEMENT_WATER, BUFF_WP_WATER, ENCHANT_WATER_POW},
    {ELEMENT_LIGHTNING, BUFF_WP_WIND, ENCHANT_LIGHTNING_POW},
};

long long ElementBonus(const CharacterInfo& attacker, ElementTypeLabel element) {
    for (const Element& each : elements)
        if (each.element == element)
            return 0LL + attacker.StateGetParam(each.weaponBuff) + RuneSum(attacker, each.powerRunes);
    return 0;
}

float DefenceDivisor(int defence) { return std::pow(static_cast<float>(std::max(defence, 1)), 1.25f); }

SystemStringLabel ResistanceText(int resistance) {
    if (resistance < 50) return TEXT_BATTLE_WEAK2;
    if (resistance < 100) return TEXT_BATTLE_WEAK1;
    if (resistance == 100) return SystemStringLabel::NONE;
    if (resistance <= 150) return TEXT_BATTLE_STRONG1;
    return resistance <= 200 ? TEXT_BATTLE_STRONG2 : TEXT_BATTLE_STRONG3;
}

// The percentage that the attacker's slayer runes make of a normal attack on this defender.
int SlayerBonus(const CharacterInfo& attacker, const CharacterInfo& defender) {
    constexpr std::array runes{ENCHANT_SP_BIRD,      ENCHANT_SP_INSECT,      ENCHANT_SP_DRAGON, ENCHANT_SP_PLANT,
                               ENCHANT_SP_DEMIHUMAN, ENCHANT_SP_MAGCREATURE, ENCHANT_SP_FLY,    ENCHANT_SP_UNDEAD};
    long long bonus = 100;
    ForEachLabel<EnemyCategoryLabel>([&](EnemyCategoryLabel category) {
        if (MCharaParam::IsCategory(defender, category)) bonus += RuneSum(attacker, At(runes, category - 1));
    });
    return Saturate(bonus);
}

// The category of enemies against which a skill deals double damage.
EnemyCategoryLabel PreyOf(SkillLabel skill) {
    switch (skill) {
        case SKILL_013_ARCHER_ARMBREAK:
        case SKILL_014_ARCHER_GUARDBREAK:
        case SKILL_015_ARCHER_BALANCEBREAK:
        case SKILL_102_TAMER_BITE:
            return ENEMY_CATEGORY_01;
        case SKILL_056_PRIEST_HARDBEAT:
        case SKILL_150_EQUIP_FULLSWING:
            return ENEMY_CATEGORY_02;
        case SKILL_036_KNIGHT_SCALESLASH:
        case SKILL_149_EQUIP_DRAGONICAURA:
            return ENEMY_CATEGORY_03;
        case SKILL_007_FIGHTER_SIDESWING:
        case SKILL_105_TAMER_WOODPECKER:
        case SKILL_179_EQUIP_HATCHET:
            return ENEMY_CATEGORY_04;
        case SKILL_004_FIGHTER_IMPALE:
        case SKILL_157_EQUIP_HOLLYSHACKLE:
            return ENEMY_CATEGORY_05;
        case SKILL_180_EQUIP_COREBREAK:
            return ENEMY_CATEGORY_06;
        case SKILL_046_SAMURAI_INAZUMA:
            return ENEMY_CATEGORY_07;
        case SKILL_037_KNIGHT_CROSSSLASH:
        case SKILL_057_PRIEST_FORCE:
        case SKILL_151_EQUIP_HOLLYBARN:
            return ENEMY_CATEGORY_08;
        default:
            return EnemyCategoryLabel::NONE;
    }
}

}  // namespace

namespace BattleRules {

ElementTypeLabel ResolveElement(const CharacterInfo& attacker, ElementTypeLabel element) {
    if (element != ELEMENT_WEAPON) return element;
    element = MBattle::GetWeaponEquip(attacker).ElmentType;
    const RunesInEffect runes = MItem::GetMagicParam(attacker, ENCHANT_WEAPON_ATTR);
    const RuneLabel rarest = runes.empty() ? RuneLabel::NONE : (*std::prev(runes.end()))->RuneLabel;
    if (const ElementTypeLabel given = Rules::ElementOf(rarest)) element = given;
    for (const Element& each : elements)
        if (attacker.StateCheck(each.weaponBuff)) element = each.element;
    return element;
}

Offence::Offence(const CharacterInfo& attacker, CharaParamType statistic, long long power, ElementTypeLabel resolved)
    : element(resolved),
      attack(static_cast<float>(PercentOf(std::max(GetParam(attacker, statistic), 0),
                                          std::max(Saturate(power + ElementBonus(attacker, resolved)), 0)))) {}

Defence::Defence(const CharacterInfo& defender)
    : m_Physical(DefenceDivisor(GetParam(defender, Def))),
      m_Magic(DefenceDivisor(GetParam(defender, Mdf))),
      m_RegiObje(GetParam(defender, RegiObje)),
      m_RegiFire(GetParam(defender, RegiFire)),
      m_RegiWater(GetParam(defender, RegiWater)),
      m_RegiWind(GetParam(defender, RegiWind)) {}

int Defence::BaseDamage(const Offence& offence) const {
    return ToInt(offence.attack * offence.attack / (offence.magic ? m_Magic : m_Physical));
}

int Defence::Resistance(ElementTypeLabel element) const {
    switch (element) {
        case ELEMENT_NONE:
            return 100;
        case ELEMENT_FIRE:
            return m_RegiFire;
        case ELEMENT_WATER:
            return m_RegiWater;
        case ELEMENT_LIGHTNING:
            return m_RegiWind;
        default:
            return m_RegiObje;
    }
}

int Damage(const Offence& offence, const Defence& defence, Spread spread, int bonus, SystemStringLabel& label) {
    long long base = defence.BaseDamage(offence);
    if (spread == Spread::Drawn) {
        const int width = PercentOf(base, 5);
        base += Draw(width, 2 * width) - width;
    }
    const int resistance = defence.Resistance(offence.element);
    label = ResistanceText(resistance);
    return ToInt(static_cast<float>(200LL - resistance) / 100 * static_cast<float>(base) * static_cast<float>(bonus) /
                 100);
}

int NormalAttackDamage(const CharacterInfo& attacker, const CharacterInfo& defender, int extraPower, Spread spread,
                       SystemStringLabel& label) {
    const ElementTypeLabel element = ResolveElement(attacker, ELEMENT_WEAPON);
    const int training = CurrentBattle().CounterFlag ? 0 : PassiveA(attacker, SKILL_010_FIGHTER_NORMALATTACK);
    // Only skills and items can bypass the physical resistance.
    const Offence offence(attacker, Atk, 100LL + training + extraPower,
                          element == ELEMENT_NONE ? ELEMENT_PHYSICAL : element);
    return Damage(offence, Defence(defender), spread, SlayerBonus(attacker, defender), label);
}

SkillDamage::SkillDamage(const CharacterInfo& user, const db::Skill& skill) : m_Skill(skill.SkillLabel) {
    const bool physical =
        skill.ActionType == physicalAction ||
        IsOneOf(m_Skill, {SKILL_026_MONK_RUSH, SKILL_105_TAMER_WOODPECKER, SKILL_182_ENEMY_RANDOMRAGE});
    if (!physical && skill.ActionType != magicAction) return;

    long long power = MCharaParam::GetSkill_ValA(user, m_Skill);
    if (m_Skill == SKILL_026_MONK_RUSH) power += 1LL * MCharaParam::GetSkill_ValB(user, m_Skill) * user.muscleCount;
    if (!physical) power += PassiveA(user, SKILL_070_WIZARD_MAGICATTACK);
    const bool usesMat = !physical || IsOneOf(m_Skill, {SKILL_067_WIZARD_MAGICBLOW, SKILL_143_EQUIP_MAGISLASH});
    m_Offence.emplace(user, usesMat ? Mat : Atk, power, ResolveElement(user, skill.ElmentType));
    m_Offence->magic = !physical;
}

int SkillDamage::Against(const CharacterInfo& target, const Defence& defence, Spread spread,
                         SystemStringLabel& label) const {
    label = SystemStringLabel::NONE;
    if (!m_Offence) return 0;
    const int damage = Damage(*m_Offence, defence, spread, MBattleSkill::GetSpecially(m_Skill, target), label);
    return MBattleSkill::GetFlyTypeDmgCut(m_Skill, target, damage) / (target.guard ? 2 : 1);
}

int WithDebugDamage(const CharacterInfo& attacker, const CharacterInfo& defender, int damage) {
    if (!Ports::System::debugMode()) return damage;
    if (IsMember(defender) ? Game().battlePMuteki : Game().battleEMuteki) return 0;
    if (!IsOneSided() || attacker.characterType == defender.characterType) return damage;
    return IsMember(attacker) ? GetParam(defender, HpMax) : 0;
}

int WithDebugHit(const CharacterInfo& attacker, const CharacterInfo& defender, int chance) {
    if (!IsOneSided() || attacker.characterType == defender.characterType) return chance;
    return IsMember(attacker) ? 100 : 0;
}

void RecordDamage(const CharacterInfo& attacker, const CharacterInfo& defender, int damage) {
    constexpr auto trophy = TrophyTableLabel::TROPHY_TABLE_M7ADV_03;
    if (IsMember(attacker) && IsEnemy(defender) && damage > At(Game().trophyParam, trophy))
        MTrophy::SetParam(trophy, damage);
}

}  // namespace BattleRules

namespace MBattleSkill {

int GetDamage(const CharacterInfo& attacker, const CharacterInfo& defender, SkillLabel skill, bool ai_func,
              SystemStringLabel& add_label) {
    const int damage = SkillDamage(attacker, Row(skill))
                           .Against(defender, Defence(defender), ai_func ? Spread::None : Spread::Drawn, add_label);
    return ai_func ? damage : WithDebugDamage(attacker, defender, damage);
}

int GetSpecially(SkillLabel skill, const CharacterInfo& defender) {
    const EnemyCategoryLabel prey = PreyOf(skill);
    return prey && MCharaParam::IsCategory(defender, prey) ? 200 : 100;
}

int GetFlyTypeDmgCut(SkillLabel skill, const CharacterInfo& defender, int dmg) {
    const bool alongTheGround =
        IsOneOf(skill, {SKILL_084_SAGE_EARTHQUAKE, SKILL_111_EXPLORER_FOOTAIM, SKILL_200_ENEMY_LANDBEAT});
    return alongTheGround && MCharaParam::IsCategory(defender, ENEMY_CATEGORY_07) ? 0 : dmg;
}

}  // namespace MBattleSkill
