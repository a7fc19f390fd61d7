#pragma once

#include "engine/base/objects/routine.h"
#include "ports/upward_port.h"

// Provided by src/core and src/start.
namespace Ports::System {

inline Upward<bool()> debugMode;    // the build flag DEBUG_MODE
inline Upward<int()> jewelBalance;  // held by the billing library
inline Upward<Routine()> LoadGame;  // the loading sequence: everything that screens rely on

}  // namespace Ports::System
