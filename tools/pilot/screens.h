#pragma once

#include <string>
#include <vector>

// Names for the screens on which a player can act, such as "Smithy/Dismantle" or "Menu/Options". Tests use them to
// prove that they have been everywhere.

std::vector<std::string> AllScreens();

// Empty while a scene starts or between two states.
std::string ScreenInFront();
