#pragma once

#include "scripts/script.h"
#include "tables/sheet.h"

// Finds what would leave the player at a dark screen, in a loop or without a reward.
void CheckScript(Pack& pack, const Tables& tables, const Script& script);
