#pragma once

#include "tables/DungeonLabel.h"

class Session;

// From the town map through a dungeon and back: gathers, opens chests, fights and seeks the events that are due.
void MakeTrip(Session& session, DungeonLabel dungeon);
// The same from wherever the party is on a map.
void Explore(Session& session);
// Seeks one monster after another without resting, until the party is beaten for good. Ends on the title.
void FightUntilBeaten(Session& session);
