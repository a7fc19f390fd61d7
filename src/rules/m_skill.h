#pragma once

#include "tables/SkillLabel.h"

// What the guild's training costs.
namespace MSkill {

int GetNextLv(SkillLabel skill, int level, int step);  // held between 1 and the highest
int GetLvupMony(SkillLabel skill, int level, int target);
bool CheckLvup(SkillLabel skill, int level, int target);  // the party can pay for it

}  // namespace MSkill
