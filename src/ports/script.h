#pragma once

#include "engine/base/objects/callback.h"
#include "ports/upward_port.h"
#include "tables/all_tables.h"

// Provided by src/script.
namespace Ports::Script {

inline Upward<bool()> isEnable;
inline Upward<void()> Stop;  // pauses the running script
inline Upward<void()> CloseSystem;
inline Upward<void()> OnPointerUp;
inline Upward<bool(ScpLabel label, Callback<> ended)> Start;  // false when there is no such script

}  // namespace Ports::Script
