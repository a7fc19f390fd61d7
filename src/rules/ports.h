#pragma once

#include "engine/base/port.h"
#include "state/character.h"
#include "tables/SystemStringLabel.h"

namespace Rules {

// What the rules ask of the screens and the shop library. Without them they answer as in a game that nobody watches.
struct Ports {
    Port<bool()> debugMode;                         // the build flag DEBUG_MODE
    Port<bool()> battleIsOn;                        // a battle screen exists
    Port<int(eCharacterType side)> standing;        // combatants of a side with HP left
    Port<int()> jewelBalance;                       // held by the shop library
    Port<void()> readOptions;                       // the stored ones, into the game
    Port<void(SystemStringLabel line)> showBanner;  // one line at the top of the screen
};

inline Ports& ThePorts() {
    static Ports ports;
    return ports;
}

}  // namespace Rules
