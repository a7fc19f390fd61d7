#pragma once

#include "battle/rules/battle_field.h"
#include "engine/base/objects/routine.h"
#include "tables/EnemyUnitLabel.h"

namespace db {
struct Item;
struct Skill;
}  // namespace db

// The moments of a battle at which something is decided. The battle screen calls them between its animations.
namespace MBattle {

// Creates the enemies of a group and places the party, then rolls firstAttackType.
void SetUpBattle(EnemyUnitLabel unit);

// The start of a round for everybody: recovery, status turns, poison and the falls that it causes.
void RoundUpkeep();
// Fills activeCharaList with those who have yet to act in this round, the fastest first.
void GatherActors();
bool CheckFunc(const CharacterInfo* chara);  // it is alive and not paralysed

// Returns the attacker's standing opponent on a cell, else the nearest one, else null.
CharacterInfo* FindAttackTarget(const CharacterInfo& attacker, int x, int y);
// One blow of a normal attack: hit roll, block, parry, critical hit, damage and the effects of runes.
void StrikeBlow(CharacterInfo& attacker, CharacterInfo& defender);
// Whether a second blow follows, or the defender strikes back. A pursuit shows its own pop-up.
bool RollPursuit(const CharacterInfo& attacker, CharacterInfo& defender);
bool RollCounter(const CharacterInfo& attacker, const CharacterInfo& defender);

// One target of a skill or item: hit roll, damage, reflection, effect and gauges.
Routine SkillFuncOne(const db::Skill& skill, CharacterInfo& user, CharacterInfo& target);
void ItemFuncOne(const db::Item& item, CharacterInfo& user, CharacterInfo& target);

// Takes an enemy who has escaped out of the battle, without any reward.
void RemoveFledEnemy(CharacterInfo& enemy);

}  // namespace MBattle
