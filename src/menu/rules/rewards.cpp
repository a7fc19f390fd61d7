#include "menu/rules/rewards.h"

#include <algorithm>

#include "rules/drops.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
#include "tables/TrophyPresent.h"
#include "tables/TrophyTable.h"

using namespace Rules;

namespace MenuRules {

Goods GoodsOf(TrophyPresentLabel reward) {
    const db::TrophyPresent& row = Row(reward);
    Goods goods{{ITEM_TYPE::ITEM, row.TrophyItem, row.TrophyItemNum},
                {ITEM_TYPE::EQUIP, row.TrophyEquip, row.TrophyEquipNum},
                {ITEM_TYPE::PARTS, row.TrophyParts, row.TrophyFoodNum},
                {ITEM_TYPE::RUNE, row.TrophyRune, row.TrophyRuneNum}};
    std::erase_if(goods, [](const DropItemInfo& kind) { return kind.label_id == 0; });
    return goods;
}

bool Fits(const Goods& goods, std::span<const DropItemInfo> pending) {
    return std::ranges::none_of(goods, [&](const DropItemInfo& kind) {
        int count = kind.num;
        for (const DropItemInfo& other : pending)
            if (other.type == kind.type && other.label_id == kind.label_id) count += other.num;
        return kind.num > 0 && VisitLabel(kind, [count](auto label) { return MItem::OverCheck(label, count); });
    });
}

void AddGoods(const Goods& goods) {
    for (const DropItemInfo& kind : goods)
        if (kind.num > 0) MItem::AddItem(kind.type, kind.label_id, kind.num);
}

TrophyPresentLabel NextReward(TrophyTableLabel trophy) {
    const int next = MTrophy::GetNextPresentNo(trophy);
    return next < 0 ? TrophyPresentLabel::NONE : Row(trophy).TrophyPresent[next];
}

bool CanClaim(TrophyTableLabel trophy) {
    const int next = MTrophy::GetNextPresentNo(trophy);
    return next >= 0 && (MTrophy::Check(trophy, next + 1) || DebugSwitch(eDebugType::TrophyAll));
}

ClaimBatch PlanClaimAll() {
    ClaimBatch batch;
    ForEachLabel<TrophyTableLabel>([&](TrophyTableLabel trophy) {
        const db::TrophyTable& row = Row(trophy);
        for (int next = Game().trophyGet[trophy]; next < row.TrophyMaxRank && MTrophy::Check(trophy, next + 1);
             ++next) {
            Goods goods = GoodsOf(row.TrophyPresent[next]);
            if (!Fits(goods, batch.goods)) {
                batch.leftSome = true;
                return;
            }
            std::erase_if(goods, [](const DropItemInfo& kind) { return kind.num < 1; });
            if (goods.empty()) goods.push_back({ITEM_TYPE::MAX});
            batch.goods.insert(batch.goods.end(), goods.begin(), goods.end());
            batch.levels.push_back(trophy);
        }
    });
    return batch;
}

}  // namespace MenuRules
