#include "rules/drops.h"

#include <algorithm>

#include "tables/Enemy.h"

DropItemInfo Rules::DropOf(const db::Enemy& row, std::size_t slot) {
    return Loot(row.DropRune[slot], row.DropEquip[slot], row.DropItem[slot], row.DropParts[slot]);
}

void Rules::AddTo(std::vector<DropItemInfo>& drops, const DropItemInfo& drop) {
    const auto same = std::ranges::find_if(
        drops, [&](const DropItemInfo& other) { return other.type == drop.type && other.label_id == drop.label_id; });
    if (same == drops.end())
        drops.push_back(drop);
    else
        same->num += drop.num;
}
