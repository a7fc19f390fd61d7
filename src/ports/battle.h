#pragma once

#include "ports/upward_port.h"

enum class eCharacterType;

// Provided by src/battle/rules, for the statistics that depend on a running battle.
namespace Ports::Battle {

inline Upward<bool()> battleIsOn;
inline Upward<int(eCharacterType side)> standing;  // combatants of a side with HP left

}  // namespace Ports::Battle
