#pragma once

#include <vector>

#include "state/inventory.h"

namespace db {
struct Enemy;
}

// What monsters carry.
namespace Rules {

// A slot of a monster's row that names several kinds holds only one of them, in this order. `label_id` is 0 for none.
constexpr DropItemInfo Loot(RuneLabel rune, EquipLabel equip, ItemLabel item, PartsLabel parts) {
    if (rune) return {ITEM_TYPE::RUNE, rune, 1};
    if (equip) return {ITEM_TYPE::EQUIP, equip, 1};
    if (item) return {ITEM_TYPE::ITEM, item, 1};
    return {ITEM_TYPE::PARTS, parts, 1};
}
DropItemInfo DropOf(const db::Enemy& row, std::size_t slot);

void AddTo(std::vector<DropItemInfo>& drops, const DropItemInfo& drop);  // equal things are counted together

}  // namespace Rules
