#pragma once

#include "ports/upward_port.h"

// Provided by src/debug: the frame-rate overlay, which exists only with the build flag DEBUG_MODE.
namespace Ports::Debug {

inline Upward<void(bool flag)> SetFPSView;
inline Upward<void(bool flag)> SetButtonView;
inline Upward<void()> UpdateText;  // after the language has changed
inline Upward<void()> MoveToFront;

}  // namespace Ports::Debug
