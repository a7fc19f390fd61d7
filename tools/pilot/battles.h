#pragma once

#include "pilot/pilot.h"
#include "tables/EnemyUnitLabel.h"

// Starts a fight over the current scene, on the background that the unit's encounter has, and returns once the opening
// has ended.
bool StartBattle(Pilot& pilot, EnemyUnitLabel unit);

// Waits until a member is asked for a command and the buttons accept taps.
bool AwaitCommandInput(Pilot& pilot);

// Fights in automatic mode until the battle is won, left or lost.
bool FightAutomatically(Pilot& pilot, double seconds = 3600);

// Taps through the results and their dialogs until the battle scene is gone.
bool LeaveResults(Pilot& pilot);
