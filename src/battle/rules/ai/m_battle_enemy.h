#pragma once

#include "battle/rules/battle_field.h"

namespace db {
struct Skill;
}

// What the AI of the enemies and the party's automatic modes share. The actor is the battle's activeChara.
namespace MBattleEnemy {

// Decides the actor's action and leaves it in AIFunc, AITargetX, AITargetY and AISkillLabel.
void SetFunc();

int GetHate(const CharacterInfo& chara);  // how strongly it draws attacks; at least 10
// Fills the battle's target list with those whom the skill would affect when aimed at a cell.
void CreateTargetList(eCharacterType userType, const db::Skill& skill, int x, int y);
eCharacterType GetTargetType(SkillLabel skill);

// A decision is prepared in three steps.
void Initialize_AIData();  // sorts the actor's useful skills into the category lists
void SetAIFuncType();      // weighs the categories
void SetAIParam();         // scales the weights by the actor's enemy or job row

}  // namespace MBattleEnemy

namespace MBattleAIEnemy {
void SetFunc();
}
namespace MBattleAIPlayer {
void SetFunc();
}
