#pragma once

#include "balance_runs.h"

// What a player's decisions are worth.

// Ordinary fights: only striking, the automatic mode and somebody who thinks. Returns false if one blow
// nearly fells a healthy member.
bool MeasureFights(const std::vector<Run>& runs);
// A day in the shop: which goods, and at which rates.
void MeasureShop(const std::vector<Run>& runs);
// A chapter's takings for gear and lessons, or all of them for runes, against the last boss of the chapter.
void MeasurePurses(const std::vector<Run>& runs);
