#pragma once

class Session;

// Each opens the menu from the town map or a dungeon if there is something to do, and closes it again.

void EquipParty(Session& session);
void SetPassiveSkills(Session& session);
// Revives the fallen, heals those below that share of their HP and refills MP that have run low.
void UsePotions(Session& session, double share);
void ReadTomes(Session& session);
void ClaimTrophies(Session& session);
void SaveGame(Session& session, int slot);
void SaveOnMap(Session& session);   // by the button of the command bar
void BrowseMenu(Session& session);  // every page

// In the open list of saved games.
void TapSaveSlot(Session& session, int slot);
