#pragma once

#include "scripts/script.h"
#include "tables/sheet.h"

// What would leave the player before a dark screen, in a loop or without his reward.
void CheckScript(Pack& pack, const Tables& tables, const Script& script);
