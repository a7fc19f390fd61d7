#pragma once

#include <string_view>

#include "tables/SELabel.h"

// The sounds that every screen uses.
namespace Sound {

inline constexpr SELabel confirm = SELabel::SE_SYSTEM_004;
inline constexpr SELabel cancel = SELabel::SE_SYSTEM_003;
inline constexpr SELabel home = SELabel::SE_SYSTEM_005;
inline constexpr SELabel payment = SELabel::SE_SYSTEM_017;

}  // namespace Sound

// Plays an effect at once; does nothing where there is no sound service.
void PlaySound(SELabel sound);

// Whether a log line is one of the warnings that ordinary play can cause: an effect skipped or cut off by its own next
// start, the pool of effects grown, music changed twice in a row.
bool IsOrdinarySoundWarning(std::string_view line);
