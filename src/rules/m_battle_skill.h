#pragma once

#include <array>

#include "state/character.h"
#include "tables/SkillLabel.h"

// Skills in use.
namespace MBattleSkill {

// MP that it takes. set_lv: -1 is the user's own level of the skill.
int GetUseMp(SkillLabel skill, const CharacterInfo& chara, int set_lv = -1);

// Outside battle a skill can only restore HP, and only these do.
struct FieldHeal {
    SkillLabel skill;
    bool isShare = false;  // its value is a percentage of the target's full HP
    bool isForAll = false;
    bool revives = false;
};
inline constexpr std::array<FieldHeal, 5> fieldHeals{{
    {SkillLabel::SKILL_003_FIGHTER_FASTAID},
    {SkillLabel::SKILL_012_ARCHER_HERB},
    {.skill = SkillLabel::SKILL_051_PRIEST_HEALING, .isShare = true},
    {.skill = SkillLabel::SKILL_081_SAGE_AREAHEALING, .isShare = true, .isForAll = true},
    {.skill = SkillLabel::SKILL_082_SAGE_REVIVE, .isShare = true, .revives = true},
}};
const FieldHeal* FindFieldHeal(SkillLabel skill);

// HP of the target after the skill was used on it outside battle.
int HpAfterHealing(SkillLabel skill, const CharacterInfo& user, const CharacterInfo& target);

}  // namespace MBattleSkill
