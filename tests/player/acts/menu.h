#pragma once

#include "state/constants.h"

class Session;

inline constexpr int spareSlot = GlobalDefine::SAVE_SLOT_MAX - 1;

// Each opens the menu from the town map or a dungeon if there is something to do, and closes it again.

void EquipParty(Session& session);
void SetPassiveSkills(Session& session);
// Revives the fallen, heals those below that share of their HP and refills MP that have run low.
void UsePotions(Session& session, double share);
void HealBySkill(Session& session);  // the priest heals one member
void ReadTomes(Session& session);
void ClaimTrophies(Session& session);
void SaveGame(Session& session, int slot);
void SaveOnMap(Session& session);  // by the button of the command bar

bool IsInSlot(int slot);  // the running game was just saved there, or loaded from there
// In the open list of saved games.
void TapSaveSlot(Session& session, int slot);
