/*
 * Decides which points of the town map carry a badge, working from the current game data and the
 * tables at each call without storing a result. HasTownBadge picks one test per point, and the
 * tests that go through a whole table share AnyLabel, which stops at the first match.
 */
#include "town/hub/town_badges.h"

#include <algorithm>

#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "rules/m_quest.h"
#include "tables/Book.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"

using namespace Rules;

namespace {

// Label 0 is left out and Num is the end, so with Num at 4 the labels 1, 2 and 3 are tried.
template <class Label>
bool AnyLabel(const auto& holds) {
    for (int no = 1; no < Label::Num; ++no)
        if (holds(static_cast<Label>(no))) return true;
    return false;
}

// The price column is a parameter because the tables name it differently. A price of 0 or less
// keeps a row out, whatever its flags.
template <class Label, class TableRow>
bool AnyNewOnSale(int TableRow::* price) {
    return AnyLabel<Label>([price](Label label) {
        return Row(label).*price > 0 && MFunc::IfFlagParam(Row(label)) && !MBook::IsSeen(label);
    });
}

bool IsReadyToReport(EventListLabel quest) {
    const eQuestState state = Game().questStateList[quest];
    return (state == eQuestState::GET || state == eQuestState::CLER) && MQuest::Quest_CheckClear(quest);
}

bool IsHungry(const CharacterInfo& member) { return member.saveParam.eatPar < 1; }
bool IsHurt(const CharacterInfo& member) { return MFunc::GetHealMoney(member) > 0; }

}  // namespace

bool GetShopNew() {
    return AnyNewOnSale<ItemLabel>(&db::Item::BuyPrice) || AnyNewOnSale<PartsLabel>(&db::Parts::BuyPrice) ||
           AnyNewOnSale<BookLabel>(&db::Book::Price) || AnyNewOnSale<RuneLabel>(&db::Rune::BuyPrice);
}

bool HasTownBadge(eTownPoint point) {
    if (MFunc::GetFlagParam(FlagLabel::Flag_011) <= 0) return false;
    switch (point) {
        case eTownPoint::GUILD:
            return AnyLabel<EventListLabel>(IsReadyToReport);
        case eTownPoint::BAR:
            return std::ranges::any_of(Game().playerInfo, IsHungry);
        case eTownPoint::SHOP:
            return GetShopNew();
        case eTownPoint::HILL:
            return std::ranges::any_of(Game().playerInfo, IsHurt);
        case eTownPoint::BATTLE:
            return Game().arenaNum < GlobalDefine::ARENA_NUM_MAX;
        case eTownPoint::DUNGEON:
            return !Game().dungeonFlag;
        // HOME ends up here and has no badge.
        default:
            return false;
    }
}
