#pragma once

#include <string_view>

#include "engine/base/objects/callback.h"
#include "ports/upward_port.h"
#include "tables/all_tables.h"

// Provided by src/ui. Each does nothing where its widget does not exist.
namespace Ports::HeaderBar {

inline Upward<void(bool init_callback)> EndAnimation;
inline Upward<bool()> isAnimation;

}  // namespace Ports::HeaderBar

namespace Ports::KeyGuide {

inline Upward<void()> EndKeyButton;
inline Upward<void()> SkipToEnd;

}  // namespace Ports::KeyGuide

namespace Ports::Dialog {

inline Upward<bool()> isActive;
inline Upward<void(SystemStringLabel text, Callback<int> answer)> Ask;  // see ui/dialog/standard_dialogs.h
inline Upward<void(std::string_view jp, std::string_view en, Callback<> tapped)> Tell;
inline Upward<void()> CloseDialog;

}  // namespace Ports::Dialog

namespace Ports::Banner {

inline Upward<void(SystemStringLabel line)> Show;  // one line at the top of the screen

}  // namespace Ports::Banner
