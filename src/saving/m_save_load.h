#pragma once

// Moves the game between the live state and the twelve stored slots: 0 to 9 are the player's, 10 the automatic one, 11
// the snapshot that a retry after a lost battle goes back to.
namespace MSaveLoad {

// Returns whether the game is on the disk. If not, slot and header stay as they were. The automatic slot shows a badge
// at that height, or a warning if it fails.
[[nodiscard]] bool Save(int slot, bool ending, float auto_save_pos_y);
// Saves to the automatic slot, unless the build keeps such saves to a minimum (AUTO_SAVE_MINI).
void AutoSave(float badgeHeight);
void AutoSaveAlways(float badgeHeight, bool ending = false);
// Returns false for a slot without a readable game, which is listed as empty from then on; the live game is unchanged.
// All but the snapshot go on to the saved scene.
[[nodiscard]] bool Load(int slot);

// Saves the options, with the debug switches and list filters. A failure shows a warning.
bool SystemSave();
[[nodiscard]] bool SystemSaveSilently();  // for a caller that reports a failure itself
void SystemLoad();                        // reads and applies the options

void ReadHeaders();     // into the game's saveSlotHeader: what the list of saved games shows
void TellOfProblems();  // opens a notice if the store was damaged or missing, and one if nothing can be saved now
void Forget();          // a new run: for tests

}  // namespace MSaveLoad
