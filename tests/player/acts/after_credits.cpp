#include "player/acts/after_credits.h"

#include <algorithm>

#include "field/player/map_player_controller.h"
#include "player/acts/day.h"
#include "player/acts/gate.h"
#include "player/acts/guild.h"
#include "player/acts/menu_tour.h"
#include "player/acts/opening.h"
#include "player/acts/trip.h"
#include "player/plans/party.h"
#include "player/session.h"
#include "rules/game.h"
#include "tables/Dungeon.h"
#include "town/hub/dungeon_rules.h"

using Rules::Row;

namespace {

// Its search can be skipped once the party has been to its last map.
void WalkHardWay(Session& session) {
    const auto ways = DungeonRules::OpenDungeons(true);
    const auto way = std::ranges::find_if(ways, [](auto each) { return Row(each).EnemyLv < Plans::PartyLevel(); });
    if (way == ways.end()) session.Fail("No hard way suits the party");
    if (DungeonRules::IsTripUsed()) PlayDay(session);
    PlayDay(session, *way);
    session.Confirm("walk a hard way", DungeonRules::CanSkipSearch(*way));
}

}  // namespace

void PlayAfterCredits(Session& session, int slot) {
    LoadGame(session, slot);
    ReturnToSquare(session);
    WalkHardWay(session);
    UnlockRune(session);
    session.Press("Points/TOWN_01");
    ChangeHerosJob(session);
    ReturnToSquare(session);

    SetOut(session, DungeonRules::OpenDungeons(true).at(0));
    FightUntilBeaten(session);
    LoadGame(session, slot);
    LoadInMenu(session, slot - 1);
    ReturnToTitle(session);
}
