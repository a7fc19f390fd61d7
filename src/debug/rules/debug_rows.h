#pragma once

#include <functional>
#include <vector>

#include "debug/rules/debug_row.h"

enum class DebugState { INIT, TOP, FLAG, ITEM, TREASURE, CHARA, MAX };

// The contents of the debug lists.
namespace DebugRows {

// One row for each value of eDebugType. The last four call `open` with the page that they lead to.
std::vector<DebugRow> Top(const std::function<void(DebugState)>& open);

inline constexpr int flagsPerTab = 200;
std::vector<DebugRow> Flags(int tab);

enum class eTabType { ITEM, PARTS, WEAPON, ARMOR, NOTEQUIP, RUNE };
std::vector<DebugRow> Items(eTabType tab);

std::vector<DebugRow> Treasures();

}  // namespace DebugRows
