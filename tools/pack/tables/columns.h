#pragma once

#include "tables/sheet.h"

// What content/schema says about single columns: ranges, files in packages, entries a skill level; and that no text has
// but one language.
void CheckColumns(Pack& pack, Tables& tables);

// Without a row of its own, what a cell names has neither a name nor an effect in the game.
void CheckReferences(Pack& pack, Tables& tables);
