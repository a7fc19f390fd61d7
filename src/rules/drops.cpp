#include "rules/drops.h"

#include <algorithm>

#include "rules/game.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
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

void Rules::Gather(PartsPointLabel point) {
    MTrophy::AddParam(TrophyTableLabel::TROPHY_TABLE_M7ADV_06, 1);
    MFunc::GetSearchPointParts(point);
    const auto& found = Game().searchPartsList;
    for (int label = 0; label < static_cast<int>(found.size()); ++label)
        if (found[label] != 0) MItem::AddItem(ITEM_TYPE::PARTS, label, found[label]);
}
