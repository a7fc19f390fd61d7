#pragma once

#include "ports/upward_port.h"

// Provided by src/saving: see MSaveLoad.
namespace Ports::Saving {

inline Upward<void(float badgeHeight)> AutoSave;
inline Upward<bool(int slot)> Load;
inline Upward<bool()> SystemSave;
inline Upward<void()> SystemLoad;
inline Upward<void()> LoadHeaders;  // of all slots, into GlobalParam
inline Upward<void()> TellOfProblems;

}  // namespace Ports::Saving
