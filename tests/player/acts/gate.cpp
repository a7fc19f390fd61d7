/*
 * Takes the party from the town map through the gate into a chosen dungeon. SetOut first spends a
 * skip card and looks up the dungeon when those deeds are due, then picks the dungeon's row again
 * to leave. Rows are found by their place in the list of open dungeons, so the right tab has to be
 * showing before Select is called.
 */
#include "player/acts/gate.h"

#include <algorithm>

#include "player/plans/party.h"
#include "player/session.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "tables/Dungeon.h"
#include "town/hub/dungeon_rules.h"

using Rules::Row;

namespace {

int SkipCards() { return MItem::GetInfo(ItemLabel::ITEM_SKIP_CARD).have; }

// The panel beside the list names the selected dungeon.
Object& Select(Session& session, DungeonLabel dungeon) {
    // Normal and hard dungeons are separate lists, and the row number counts within one of them.
    // The dungeon must be open, or there is no row for it.
    const auto open = DungeonRules::OpenDungeons(Row(dungeon).HardFlag);
    Object& row = session.RowAt("Gate", static_cast<int>(std::ranges::find(open, dungeon) - open.begin()));
    session.Choose(row, [&] { return session.TextOf("UIInfoDungeon/Head/Name") == Row(dungeon).DungeonName.Text(); });
    return row;
}

void LookUp(Session& session) {
    for (const char* list : {"UIInfoDungeon/Materials", "UIInfoDungeon/Monsters"}) {
        session.Tap(list);
        session.Settle();
        session.Confirm("look up a dungeon", session.CanPress("Dialog/List/Ok"));
        session.Look(list);
        session.Proceed();
    }
}

void UseSkipCard(Session& session) {
    // Only normal dungeons are considered, which fits the tab that shows before SetOut changes it.
    const auto open = DungeonRules::OpenDungeons(false);
    const auto searched = std::ranges::find_if(open, DungeonRules::CanSkipSearch);
    const int cards = SkipCards(), parts = Plans::PartsOwned();
    // With nothing to skip, no card is spent.
    if (searched == open.end()) return;
    Select(session, *searched);
    session.Press("SearchSkip");
    session.Confirm("use a skip card", SkipCards() == cards - 1 && Plans::PartsOwned() > parts);
}

}  // namespace

void SetOut(Session& session, DungeonLabel dungeon) {
    session.Press("Points/TOWN_07");
    // Must come before the hard tab is opened, since it selects from the normal list.
    if (SkipCards() > 0 && session.IsDue("use a skip card")) UseSkipCard(session);
    if (Row(dungeon).HardFlag) session.Press("Gate/Tab1");
    Object& row = Select(session, dungeon);
    if (session.IsDue("look up a dungeon")) LookUp(session);
    // The row is already selected, and choosing it again departs; dungeonFlag shows that the trip
    // has begun.
    session.Choose(row, [] { return Session::Game().dungeonFlag; });
    session.Confirm("set out", Session::Game().dungeonLabel == dungeon);
}
