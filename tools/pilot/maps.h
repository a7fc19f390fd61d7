#pragma once

#include <glm/vec3.hpp>

#include "pilot/pilot.h"
#include "tables/DungeonLabel.h"

// Sets out for a dungeon as the gate does, and returns while its first map is still starting.
void SetOutFor(Pilot& pilot, DungeonLabel dungeon);

// Waits until the player of the map is free to walk.
bool AwaitControl(Pilot& pilot);

// Puts the player on the ground nearest to a point, and waits until the events there have noticed.
void StandAt(Pilot& pilot, glm::vec3 point);
void StandBefore(Pilot& pilot, std::string_view thing);  // within reach of an object of the map, south of it
