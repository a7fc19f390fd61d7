#pragma once

#include "tables/DungeonLabel.h"

class Session;

// From anywhere in the town or on a map to the town map.
void ReturnToSquare(Session& session);

// The guild, a trip, the evening's errands, the anvil and the shop. Ends on the town map, or when the credits begin.
// Without a dungeon, the story decides where the trip goes.
void PlayDay(Session& session, DungeonLabel dungeon = DungeonLabel::NONE);
