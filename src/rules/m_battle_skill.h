#pragma once

#include "state/character.h"
#include "tables/SkillLabel.h"

// Skills in use.
namespace MBattleSkill {

// MP that it takes. set_lv: -1 is the user's own level of the skill.
int GetUseMp(SkillLabel skill, const CharacterInfo& chara, int set_lv = -1);

// HP of the target after the skill was used on it outside battle. Only the heals and the revival change it.
int HpAfterHealing(SkillLabel skill, const CharacterInfo& user, const CharacterInfo& target);

}  // namespace MBattleSkill
