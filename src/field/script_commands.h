#pragma once

#include <string_view>

// Adds the script commands that stage a scene on a map: "chara", "map", "eft", and the camera commands of "dsp".
void AddFieldCommands();

// Whether the person of the map, the script's own character, or "Player" is still on its way. One that cannot walk
// counts as arrived, with a warning, so that no script waits for ever.
bool IsCharacterMoving(std::string_view name);
