#pragma once

#include <vector>

#include "battle/rules/common/terms.h"

// What the AI and the target cursor know about a skill without trying it.
namespace BattleRules {

struct SkillTraits {
    enum class CureValue { None, A, B };

    bool healsHp = false;
    CureValue cure = CureValue::None;  // which value of the skill is its cure level

    // The AI considers the skill while an ally lacks one of its buffs, or an opponent one of its afflictions.
    std::vector<StateLabel> buffs, afflictions;
    // The skill does more than that, so a target who has them all is still worth it.
    bool doesMore = false;
    // The party's automatic modes leave out opponents who are immune.
    bool mindsImmunity = false;
};

const SkillTraits& TraitsOf(SkillLabel skill);

int CureLevel(const CharacterInfo& user, SkillLabel skill);  // 0 for a skill that cures nothing

constexpr bool IsPureCure(SkillLabel skill) {
    return skill == SKILL_052_PRIEST_CLEARANCE || skill == SKILL_177_EQUIP_EARTHCLEAN;
}

}  // namespace BattleRules
