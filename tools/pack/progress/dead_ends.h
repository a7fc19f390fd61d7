#pragma once

#include <span>

#include "scripts/script.h"
#include "tables/sheet.h"

// Refuses content that no player can get to: an event, note, quest, dungeon, job, blessing, rank or offer whose
// condition never holds, a recipe or quest that needs something which cannot be had, and a story without an end.
void CheckDeadEnds(Pack& pack, const Tables& tables, std::span<const Script> scripts);
