#pragma once

#include <vector>

#include "rules/list_rows.h"
#include "tables/DungeonLabel.h"
#include "tables/SceneFileLabel.h"

// What the dungeon gate lists and grants.
namespace DungeonRules {

bool IsTripUsed();  // the party has already set out today
bool IsOpen(DungeonLabel dungeon);
bool CanSkipSearch(DungeonLabel dungeon);

std::vector<DungeonLabel> OpenDungeons(bool hard);  // the latest first

// What the dungeon's points hold, each once, in the order of the encyclopedia. A hard dungeon includes the points of
// its normal version.
std::vector<DungeonDialogInfo> Materials(DungeonLabel dungeon);
std::vector<DungeonDialogInfo> Monsters(DungeonLabel dungeon);

// Rolls every gathering point of the dungeon as often as the party's best tool allows. The rolls use the map mode of
// the last trip or arena fight, not the dungeon's.
std::vector<DungeonSkipInfo> RollSearchSkip(DungeonLabel dungeon);
void TakeSearchSkip(const std::vector<DungeonSkipInfo>& finds);  // costs one skip card

// Uses the day's trip and sets where the party arrives in the dungeon's first map. Returns that map, or NONE when the
// tables name none.
SceneFileLabel SetOut(DungeonLabel dungeon);

}  // namespace DungeonRules
