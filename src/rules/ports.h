#pragma once

#include <functional>

#include "state/character.h"
#include "tables/SystemStringLabel.h"

// What the rules ask of the rest of the program, which sets it once at its start. The stand-ins answer as in a game
// without any screen.
namespace Rules {

struct Ports {
    std::function<bool()> debugMode = [] { return false; };                         // the build flag DEBUG_MODE
    std::function<bool()> battleIsOn = [] { return false; };                        // a battle screen exists
    std::function<int(eCharacterType side)> standing = [](auto) { return 0; };      // combatants of a side with HP left
    std::function<int()> jewelBalance = [] { return 0; };                           // held by the shop library
    std::function<void()> readOptions = [] {};                                      // the stored ones into the game
    std::function<void(SystemStringLabel line)> banner = [](SystemStringLabel) {};  // one line at the top of the screen
};

inline Ports& ThePorts() {
    static Ports ports;
    return ports;
}

}  // namespace Rules
