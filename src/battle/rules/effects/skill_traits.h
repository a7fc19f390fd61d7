#pragma once

#include <vector>

#include "battle/rules/common/terms.h"

// What the AI and the target cursor know about a skill without trying it.
namespace BattleRules {

// One of the values that a skill's row has for each level: ValA, ValB or ValC.
enum class SkillValue { None, A, B, C };

struct SkillTraits {
    bool healsHp = false;
    bool dispels = false;                // lifts the target's buffs
    SkillValue cure = SkillValue::None;  // the level up to which it cures

    // The AI considers the skill while an ally lacks one of its buffs, or an opponent one of its afflictions.
    std::vector<StateLabel> buffs, afflictions;
    // The skill does more than that, so a target who has them all is still worth it.
    bool doesMore = false;
    // The party's automatic modes leave out opponents who are immune.
    bool mindsImmunity = false;
};

const SkillTraits& TraitsOf(SkillLabel skill);  // computed for all skills at the first call
SkillTraits DeriveTraits(SkillLabel skill);     // computes them anew, without the few exceptions

// Whether a status lowers something, so that its strength is a negative percentage.
inline bool Lowers(const db::State& state) {
    return state.StateType == StateTypeLabel::DEBUFF || state.StateLabel == BUFF_TAR_DW;
}

int CureLevel(const CharacterInfo& user, SkillLabel skill);  // 0 for a skill that cures nothing

constexpr bool IsPureCure(SkillLabel skill) {
    return skill == SKILL_052_PRIEST_CLEARANCE || skill == SKILL_177_EQUIP_EARTHCLEAN;
}

}  // namespace BattleRules
