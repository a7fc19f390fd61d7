#pragma once

#include "state/character.h"
#include "tables/SkillLabel.h"

// Skills in use.
namespace MBattleSkill {

// MP that it takes. set_lv: -1 is the user's own level of the skill.
int GetUseMp(SkillLabel skill, const CharacterInfo& chara, int set_lv = -1);

}  // namespace MBattleSkill
