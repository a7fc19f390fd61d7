#pragma once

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

}  // namespace MSaveLoad
