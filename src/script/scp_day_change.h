#pragma once

// What a new day does to the event flags. Stories use these counters to let something happen days later.
namespace ScpDayChange {

// Adds one to DayCount, moves every started counter one step towards 11, and resets the two daily flags.
void Func();

}  // namespace ScpDayChange
