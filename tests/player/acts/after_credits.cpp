#include "player/acts/after_credits.h"

#include "player/acts/day.h"
#include "player/acts/gate.h"
#include "player/acts/guild.h"
#include "player/acts/menu_tour.h"
#include "player/acts/opening.h"
#include "player/acts/trip.h"
#include "player/session.h"
#include "town/hub/dungeon_rules.h"

namespace {

// The easiest way is of about the party's level, so a trip may fail. A way's search can be skipped once the party has
// been to its last map.
void WalkHardWay(Session& session) {
    const DungeonLabel way = DungeonRules::OpenDungeons(true).back();
    for (int trip = 0; trip < 4; ++trip) {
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
