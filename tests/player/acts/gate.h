#pragma once

#include "tables/DungeonLabel.h"

class Session;

// From the town map to the dungeon's first map. Now and then it studies the dungeon and spends a skip card first.
void SetOut(Session& session, DungeonLabel dungeon);
