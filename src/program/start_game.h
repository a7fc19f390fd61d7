#pragma once

#include <string>

class World;

// Starts the game in an empty world: installs every folder and loads the first scene from the package beside the
// program. Returns an empty string on success, otherwise a message for the player.
std::string StartGame(World& world);
