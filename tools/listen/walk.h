#pragma once

#include <functional>
#include <string_view>

#include "sounds/waveform.h"

// Plays through the main screens and hands over what is heard in each, mixed as a player's device would mix it.
void WalkAndListen(const std::function<void(std::string_view screen, const Waveform& heard)>& report);
