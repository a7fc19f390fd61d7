#pragma once

#include "battle/rules/battle_field.h"
#include "engine/base/objects/routine.h"
#include "rules/m_battle_skill.h"

namespace db {
struct Skill;
}

// When a skill may be used, whom it reaches and what it does.
namespace MBattleSkill {

// Whether the user can use the skill now and, unless it is null, on that target. Also works outside a battle.
bool TargetCheck(SkillLabel skill, const CharacterInfo& user, const CharacterInfo* target, bool BattleFlag);
// Whether the target suits the skill. `state_check` (for the AI) also refuses one who already has all that it gives.
bool TargetCheck(const db::Skill& skill, const CharacterInfo& user, const CharacterInfo& target, bool state_check);
bool SummonCheck(const CharacterInfo& user);

constexpr bool IsSummon(SkillLabel skill) {
    return skill >= SkillLabel::SKILL_275_ENEMY_SUMMONWOLF && skill <= SkillLabel::SKILL_280_ENEMY_SUMMONDRIFTER;
}

// The only skills that can hit with a SkillHitType of 4: their effect makes its own rolls.
constexpr bool HasOwnRoll(SkillLabel skill) {
    using enum SkillLabel;
    return skill == SKILL_026_MONK_RUSH || skill == SKILL_082_SAGE_REVIVE || skill == SKILL_105_TAMER_WOODPECKER ||
           skill == SKILL_182_ENEMY_RANDOMRAGE || skill == SKILL_224_ENEMY_PICKPOCKET;
}

// Whether the party can learn the skill. The others are the monsters', and nobody reads a description of them.
bool IsOfParty(const db::Skill& skill);

// Choosing a target. With `stil_skip` an enemy who was robbed already remains a target for stealing.
TARGET_TYPE GetTargetType(const CharacterInfo& user, SkillLabel skill);
bool CursorTargetCheck(SkillLabel skill, const CharacterInfo& user, int posX, int posY, bool stil_skip);
void SetTargetList(const CharacterInfo& user, SkillLabel skill, bool stil_skip);

int GetHit(const CharacterInfo& attacker, const CharacterInfo& defender, SkillLabel skill);
// Negative damage heals. With `ai_func` it is an estimate that draws no random number.
int GetDamage(const CharacterInfo& attacker, const CharacterInfo& defender, SkillLabel skill, bool ai_func,
              SystemStringLabel& add_label);
int GetSpecially(SkillLabel skill, const CharacterInfo& defender);  // 200 against the skill's prey, else 100
int GetFlyTypeDmgCut(SkillLabel skill, const CharacterInfo& defender, int dmg);
int GetStateTurn(const CharacterInfo& target, StateLabel state, int divisor);
int GetPoizonParam(const CharacterInfo& target);  // percent of HpMax a round

// States that last for one action of their user, who may be null.
void MomentStart(const db::Skill& skill, CharacterInfo* user);
void MomentEnd(CharacterInfo* user);

// What the skill does to one target beyond the damage `dmg` that it has dealt. Summons take no target.
Routine TargetFunc(const db::Skill& pSkill, CharacterInfo& pUse, CharacterInfo* pTarget, int dmg);

}  // namespace MBattleSkill
