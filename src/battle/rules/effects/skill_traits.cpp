/*
 * Derives, once per skill, what can be known about it without casting it. DeriveTraits folds the
 * facts that the skill's steps declare about themselves into one SkillTraits, and SetExceptions
 * then overwrites a few lists by hand. TraitsOf serves the finished table, and CureLevel combines
 * a trait with the values of a given user.
 */
#include "battle/rules/effects/skill_traits.h"

#include "battle/rules/common/ailments.h"
#include "battle/rules/effects/steps.h"
#include "engine/base/at.h"

namespace BattleRules {

SkillTraits DeriveTraits(SkillLabel skill) {
    SkillTraits traits;
    std::vector<StateLabel> debuffs;
    bool needsDamage = false;
    for (const Effects::Step& step : Effects::StepsOf(skill)) {
        // Stays set once a step needs damage, so the order of steps counts: a debuff after
        // IfDamaged is not recorded, but an ailment there still is.
        needsDamage |= step.needsDamage;
        traits.healsHp |= step.heals;
        traits.dispels |= step.dispels;
        if (step.cureLevel.value != SkillValue::None) traits.cure = step.cureLevel.value;
        for (const auto& [state, strength] : step.gives) {
            const bool isDebuff = Row(state).StateType == StateTypeLabel::DEBUFF;
            if (IsAilment(state)) traits.afflictions.push_back(state);
            // An attack is chosen for its damage, whatever it lowers.
            else if (isDebuff && !needsDamage)
                debuffs.push_back(state);
            else if (!isDebuff)
                traits.buffs.push_back(state);
        }
    }
    traits.doesMore = traits.buffs.empty() ? needsDamage : traits.cure != SkillValue::None;
    // Must come before the debuffs are appended below, or a skill with one ailment and one debuff
    // would count two and lose the flag.
    traits.mindsImmunity = !needsDamage && traits.afflictions.size() == 1;
    // Beside a buff, what is lowered is its price.
    if (traits.buffs.empty()) traits.afflictions.insert(traits.afflictions.end(), debuffs.begin(), debuffs.end());
    return traits;
}

namespace {

using Table = PerLabel<SkillTraits, SkillLabel>;

// Skills that are not judged by all that they give.
void SetExceptions(Table& table) {
    // Only the lists are replaced; doesMore and mindsImmunity keep the values derived from the
    // original lists.
    At(table, SKILL_025_MONK_RUSHCHARGE).buffs = {};
    At(table, SKILL_044_SAMURAI_HASSOU).buffs = {BUFF_REF_UP};
    At(table, SKILL_160_EQUIP_COUNTERPOSE).buffs = {BUFF_REF_UP};
    At(table, SKILL_176_EQUIP_LIVE).buffs = {};
    At(table, SKILL_255_ENEMY_MODECHANGE).buffs = {BUFF_WP_FIRE, BUFF_WP_WATER, BUFF_WP_WIND};
    At(table, SKILL_136_NINJA_ASSASSINARTS).afflictions = {DEAD};
    At(table, SKILL_219_ENEMY_VENOMMIST).afflictions = {PARA};  // intended, although it poisons
    At(table, SKILL_272_ENEMY_COOLANTLEAK).afflictions = {};
}

Table MakeTable() {
    Table table;
    ForEachLabel<SkillLabel>([&](SkillLabel skill) { At(table, skill) = DeriveTraits(skill); });
    SetExceptions(table);
    return table;
}

}  // namespace

const SkillTraits& TraitsOf(SkillLabel skill) {
    static const Table table = MakeTable();
    return At(table, skill);
}

int CureLevel(const CharacterInfo& user, SkillLabel skill) {
    // Only columns A and B are read, so a row that cures up to ValC would need its own case here.
    switch (TraitsOf(skill).cure) {
        case SkillValue::A:
            return MCharaParam::GetSkill_ValA(user, skill);
        case SkillValue::B:
            return MCharaParam::GetSkill_ValB(user, skill);
        default:
            return 0;
    }
}

}  // namespace BattleRules
