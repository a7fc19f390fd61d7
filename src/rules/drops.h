#pragma once

#include <vector>

#include "state/inventory.h"
#include "tables/PartsPointLabel.h"

namespace db {
struct Enemy;
}

// What monsters carry, and what is found.
namespace Rules {

// Calls `visit` with the label of an item, a piece of equipment, parts or a rune, as the type of its own table.
auto VisitLabel(const DropItemInfo& thing, const auto& visit) {
    if (thing.type == ITEM_TYPE::EQUIP) return visit(static_cast<EquipLabel>(thing.label_id));
    if (thing.type == ITEM_TYPE::PARTS) return visit(static_cast<PartsLabel>(thing.label_id));
    if (thing.type == ITEM_TYPE::RUNE) return visit(static_cast<RuneLabel>(thing.label_id));
    return visit(static_cast<ItemLabel>(thing.label_id));
}

// A slot of a monster's row that names several kinds holds only one of them, in this order. `label_id` is 0 for none.
constexpr DropItemInfo Loot(RuneLabel rune, EquipLabel equip, ItemLabel item, PartsLabel parts) {
    if (rune) return {ITEM_TYPE::RUNE, rune, 1};
    if (equip) return {ITEM_TYPE::EQUIP, equip, 1};
    if (item) return {ITEM_TYPE::ITEM, item, 1};
    return {ITEM_TYPE::PARTS, parts, 1};
}
DropItemInfo DropOf(const db::Enemy& row, std::size_t slot);

void AddTo(std::vector<DropItemInfo>& drops, const DropItemInfo& drop);  // equal things are counted together

void Gather(PartsPointLabel point);  // draws what the point gives into searchPartsList, and adds it to the bag

}  // namespace Rules
