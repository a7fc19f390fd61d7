#pragma once

#include <vector>

#include "state/inventory.h"

// Telling the player that a piece of equipment was mastered, after a battle or at the workshop.

// Returns one notice for the recipes and one for the skill that the piece unlocks, or else a plain one.
std::vector<ProficiencyViewInfo> MasteryNotices(EquipLabel piece);

// Fills the dialog, which the caller then opens for a tap, with the piece and its mastery. A count below 0 is not
// shown.
void ShowMastery(EquipLabel piece, int count);
// Adds the notice to it, and grants the recipes or the skill that it announces.
void AnnounceMastery(const ProficiencyViewInfo& notice);
