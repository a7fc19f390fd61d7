#include "player/acts/after_credits.h"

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

// Tries the hardest way below the party's level, and an easier one after each failure. A way's search can be skipped
// once the party has been to its last map.
void WalkHardWay(Session& session) {
    for (const DungeonLabel way : DungeonRules::OpenDungeons(true)) {
        if (Row(way).EnemyLv >= Plans::PartyLevel()) continue;
        if (DungeonRules::IsTripUsed()) PlayDay(session);
        PlayDay(session, way);
        if (DungeonRules::CanSkipSearch(way)) return session.journal.checklist.Tick("walk a hard way");
    }
    session.Fail("The party got through no hard way");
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
