#pragma once

#include <vector>

#include "state/character.h"

namespace MenuRules {

enum class SkillTab { ALL, MAIN, SUB, EQUIP };

// The member's learned skills of the main job, then of the sub job, then the party's equipment skills at level 1.
std::vector<SkillLvInfo> ListSkills(const CharacterInfo& member, SkillTab tab, bool usableOnly);

}  // namespace MenuRules
