#pragma once

namespace Calendar {

inline constexpr int lastDayOfWeek = 3;

void Advance();           // four days make a week, and week 1 follows week 5
void ResetDailyLimits();  // the dungeon trip and the arena entries

}  // namespace Calendar
