#pragma once

#include <vector>

#include "catalog/categories.h"
#include "state/inventory.h"

namespace MenuRules {

enum class BagTab { ITEM, PARTS, WEAPON, ARMOR, NOTEQUIP, RUNE };
inline constexpr std::array bagTabs{Catalog::itemTab,   Catalog::partsTab, Catalog::weaponTab,
                                    Catalog::armourTab, Catalog::goodsTab, Catalog::runeTab};

// What the party owns of one of the tab's categories, in the order of the list. Each stack of equipment is a row.
std::vector<ItemListInfo> ListBag(BagTab tab, const Catalog::Category& category);

}  // namespace MenuRules
