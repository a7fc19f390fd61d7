#pragma once

struct CharacterInfo;

// Changes to the party that no player can make. None of them touches experience.
namespace DebugParty {

// Stays within levels 1 to 99. Empties the passive slots that the new level has not opened, cuts HP and MP to their
// maxima, and updates the flag and the trophy that follow the party's levels.
void ChangeLevel(CharacterInfo& member, int change);

void RaiseAllToTop();  // level 99 with full HP and MP, and nothing else

// Replaces the game in progress by a new one with five members of level 1, one of each first job.
void CreateStandIns();

}  // namespace DebugParty
