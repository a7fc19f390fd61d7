#pragma once

#include <string>

class World;

// Brings up the game in a world without anything in it: registers and connects all that it is made of, and loads its
// first scene from the package beside the program. Empty, or why it cannot: a message for the player.
std::string StartGame(World& world);
