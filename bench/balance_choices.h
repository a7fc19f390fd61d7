#pragma once

#include "balance_runs.h"

// Prints what a player's decisions are worth: how to fight ordinary groups, and what to spend a purse on.
void MeasureChoices(const std::vector<Run>& runs);
