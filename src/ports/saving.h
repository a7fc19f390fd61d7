#pragma once

#include "ports/upward_port.h"

// Provided by src/saving: see MSaveLoad.
namespace Ports::Saving {

inline Upward<bool(int slot, bool ending, float badgeHeight)> Save;
inline Upward<bool(int slot)> Load;
inline Upward<bool()> SystemSave;
inline Upward<void()> SystemLoad;
inline Upward<void()> LoadHeaders;  // of all slots, into GlobalParam
inline Upward<void()> TellOfProblems;

}  // namespace Ports::Saving
