#include "player/plans/runes.h"

#include <algorithm>

#include "battle/rules/common/damage.h"
#include "engine/base/at.h"
#include "tables/Enemy.h"
#include "tables/Job.h"
#include "tables/Skill.h"

using namespace BattleRules;

namespace Plans {
namespace {

constexpr int usualRounds = 6;  // of a fight with a boss

double PlainBlow(const CharacterInfo& attacker, const CharacterInfo& defender) {
    SystemStringLabel label{};
    const Offence offence(attacker, Atk, 100, ResolveElement(attacker, ELEMENT_WEAPON));
    return std::max(0, Damage(offence, Defence(defender), Spread::None, 100, label)) * (100 + GetParam(attacker, Crt)) *
           std::clamp(MBattle::GetHitType0(attacker, defender), 0, 100) * (100 - GetParam(defender, Grd)) / 1e6;
}

double DamageOf(const CharacterInfo& user, const db::Skill& skill, const CharacterInfo& target) {
    SystemStringLabel label{};
    return std::max(0, SkillDamage(user, skill).Against(target, Defence(target), Spread::None, label));
}

}  // namespace

PartyStrength::PartyStrength(EnemyLabel foe, int level) {
    m_Foe.characterType = eCharacterType::Enemy;
    m_Foe.enemyLabel = foe;
    m_Foe.saveParam.lv = level;
    for (std::size_t i = 0; i < Row(foe).Skill.size(); ++i)
        m_Foe.saveParam.skillList.Add(Row(foe).Skill[i], std::max(Row(foe).NormalLv[i], 1));
    for (std::size_t i = 0; i < m_Members.size(); ++i) {
        m_Members[i] = Of(Game().playerInfo[i]);
        m_Sum.offence += m_Members[i].offence;
        m_Sum.endurance += m_Members[i].endurance;
    }
}

PartyStrength::Values PartyStrength::Of(const CharacterInfo& member) const {
    double dealt = PlainBlow(member, m_Foe);
    for (const auto& known : member.saveParam.skillList) {
        const db::Skill& skill = Row(known->label);
        if (IsAttack(skill)) dealt = std::max(dealt, DamageOf(member, skill, m_Foe));
    }
    double taken = PlainBlow(m_Foe, member);
    int attacks = 1;
    for (const SkillLabel label : Row(m_Foe.enemyLabel).Skill)
        if (const double damage = DamageOf(m_Foe, Row(label), member); damage > 0) {
            taken += damage;
            ++attacks;
        }
    const double hp = GetParam(member, HpMax) + usualRounds * RuneSum(member, ENCHANT_TURN_HP);
    const double lastStands = 1 + RuneSum(member, ENCHANT_GUTS) / 300.0;
    return {dealt, hp * lastStands * attacks / std::max(taken, 1.0)};
}

double PartyStrength::Gain(int member, EquipParts slot, RuneLabel EquipInfo::* place, RuneLabel rune) const {
    CharacterInfo changed = Game().playerInfo[member];
    At(changed.saveParam.equip, slot).*place = rune;
    const Values before = m_Members[member], after = Of(changed);
    return (1 + (after.offence - before.offence) / m_Sum.offence) *
               (1 + (after.endurance - before.endurance) / m_Sum.endurance) -
           1;
}

}  // namespace Plans
