#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

#include "core/ports.h"

// Moves the game between the live state and the twelve stored slots: 0 to 9 are the player's, 10 the automatic one, 11
// the snapshot that a retry after a lost battle goes back to.
namespace MSaveLoad {

// Whether the game is on the disk. If not, slot and header stay as they were.
[[nodiscard]] bool Save(int slot, bool ending, float auto_save_pos_y);
// False, changing nothing, for a slot without a readable game. All but the snapshot go on to the saved scene.
[[nodiscard]] bool Load(int slot);

bool SystemSave();  // the options, with the live debug switches and list filters
void SystemLoad();  // reads and applies them

void ReadHeaders();  // into the game's saveSlotHeader: what the list of saved games shows
void Forget();       // a new run: for tests
void Connect();      // answers for saving towards the frame of every screen

// What the map tells while one is walked.
struct MapPlayer {
    glm::vec3 position;
    glm::vec2 direction;
};
struct Ports {
    Port<std::optional<MapPlayer>()> mapPlayer;
    Port<void()> SetEnemyInfo;  // the monsters' places into the live state
    Port<void(bool frameRate, bool languageButton)> SetDebugView;
};
Ports& ThePorts();

}  // namespace MSaveLoad
