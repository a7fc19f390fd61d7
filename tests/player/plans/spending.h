#pragma once

#include <map>
#include <vector>

#include "tables/ArenaLeagueLabel.h"
#include "tables/BookLabel.h"
#include "tables/ItemLabel.h"
#include "tables/SkillLabel.h"

// What the player spends money on, besides materials. Each takes a share of the purse as it is now.
namespace Plans {

// By member: the new level of each skill of the main job. The cheapest lessons come first.
std::map<int, std::map<SkillLabel, int>> Lessons();

// What the useful books on sale and the next level of every skill of the main jobs would cost.
int PriceOfWishes();

BookLabel NextBook();  // NONE if no useful one is affordable
std::map<ItemLabel, int> Supplies();

ArenaLeagueLabel NextMatch();  // the easiest that was never won, if the party is ready for it

// High rates bring the most gold and the least satisfaction, so they wait until the latter is ahead of the sales on the
// way to the next rank.
bool CanRaisePrices();

}  // namespace Plans
