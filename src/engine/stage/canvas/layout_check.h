#pragma once

#include <string>
#include <vector>

// What a player would see as a fault of the screens that are shown now: texts that leave their box or are too small to
// read, texts and buttons beyond the safe area. A line for each, with the object's path.
std::vector<std::string> FindLayoutFaults();
