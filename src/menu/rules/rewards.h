#pragma once

#include <span>
#include <vector>

#include "state/inventory.h"
#include "tables/TrophyPresentLabel.h"
#include "tables/TrophyTableLabel.h"

// Claiming the rewards of trophies. The levels of a trophy are claimed in order.
namespace MenuRules {

using Goods = std::vector<DropItemInfo>;

Goods GoodsOf(TrophyPresentLabel reward);  // in the order item, equipment, parts, rune

// Whether the bag has room for all of `goods` after `pending` has been added.
bool Fits(const Goods& goods, std::span<const DropItemInfo> pending = {});
void AddGoods(const Goods& goods);  // what exceeds a cap is lost

TrophyPresentLabel NextReward(TrophyTableLabel trophy);  // NONE once all are claimed
bool CanClaim(TrophyTableLabel trophy);                  // its next level is reached

// Every reached level whose reward fits. A trophy stops at its first reward that does not.
struct ClaimBatch {
    Goods goods;                           // a reward without goods is one entry of type MAX
    std::vector<TrophyTableLabel> levels;  // a trophy appears once for each of its levels
    bool leftSome = false;
};
ClaimBatch PlanClaimAll();

}  // namespace MenuRules
