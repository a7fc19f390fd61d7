#pragma once

#include "tables/TrophyTableLabel.h"

// Counters of what the player achieved, and the rewards at their thresholds. Levels count from 1.
namespace MTrophy {

void AddParam(TrophyTableLabel label, int param);
void SetParam(TrophyTableLabel label, int param);

bool Check(TrophyTableLabel label, int level);  // reached
int GetNowLevel(TrophyTableLabel label);        // levels reached
int GetNextPresentNo(TrophyTableLabel label);   // index of the next reward to claim, -1 after the last
int GetPresentNum();                            // rewards that wait for the player

// Counters that follow the party and the encyclopedia.
void PlayerLvTrophyUpdate();
void PlayerSkillTrophyUpdate();
void FoodTrophyUpdate();
void EquipTrophyUpdate();
void RuneTrophyUpdate();
void EnemyTrophyUpdate();

}  // namespace MTrophy
