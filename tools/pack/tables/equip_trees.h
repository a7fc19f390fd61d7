#pragma once

#include "tables/sheet.h"

// Lays out the workshop's equipment trees as the templates "EquipTree01" to "EquipTree20", one for each category.
void AddEquipTrees(Pack& pack, Tables& tables);
