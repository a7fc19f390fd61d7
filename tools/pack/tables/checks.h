#pragma once

#include "tables/sheet.h"

// Checks what the running game relies on without testing it, and what would fail silently.
void CheckPeople(Pack& pack, Tables& tables);  // jobs, formations, names
void CheckBattle(Pack& pack, Tables& tables);  // skills, monsters, groups
void CheckGoods(Pack& pack, Tables& tables);   // equipment, parts, things, dishes, trophies
void CheckStory(Pack& pack, Tables& tables);   // events, messages, places
