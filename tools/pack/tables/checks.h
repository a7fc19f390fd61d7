#pragma once

#include "tables/sheet.h"

// What the running game relies on without a test of its own, and what would fail without a word.
void CheckPeople(Pack& pack, Tables& tables);  // jobs, formations, names
void CheckBattle(Pack& pack, Tables& tables);  // skills, monsters, groups
void CheckGoods(Pack& pack, Tables& tables);   // equipment, parts, things, dishes, trophies
void CheckStory(Pack& pack, Tables& tables);   // events, messages, places
