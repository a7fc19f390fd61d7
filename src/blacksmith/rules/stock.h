#pragma once

#include <vector>

#include "rules/list_rows.h"

// The party's equipment as the workshop counts it. A stack's count includes the pieces that are worn.
namespace Stock {

std::vector<EquipUpgradeInfo> WornPieces();  // by member and slot; bare hands are no piece
std::vector<EquipInfo> SpareStacks();        // those with a piece that nobody wears, in inventory order

int Count(const EquipInfo& piece);
int Room(const EquipInfo& piece);             // how many more fit its stack
void Add(const EquipInfo& piece, int count);  // negative takes away

}  // namespace Stock
