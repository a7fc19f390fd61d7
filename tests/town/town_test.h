#pragma once

#include "engine/stage/canvas/canvas.h"
#include "rig/game_test.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "tables/all_rows.h"

// A new party at the title, with tables that a test may change.
class TownTest : public GameTest {
protected:
    TownTest() { Begin(PreparedGame::NewParty); }

    // Makes `row` an event of the place `arrival` that is due while `flag` is 0.
    static void AddEvent(EventListLabel row, EventListLabel arrival, FlagLabel flag, ScpLabel script) {
        db::EventList& event = Edit(row) = {};
        event.EventListLabel = row;
        event.StackIDLabel = arrival;
        event.FlagLabel[0] = flag;
        event.ComparisonOperationLabel[0] = ComparisonOperationLabel::COMPL_01;
        event.SCPFile = script;
        MFunc::SetFlagParam(flag, 0);
    }

    // Follows a menu that has just been asked for until it has closed again. It covers the scene's canvas meanwhile.
    void PassThroughMenu(const Canvas& scene) {
        WaitUntil([&] { return !scene.visible; }, "the menu to cover the scene");
        PressBack();
        WaitUntil([&] { return scene.visible; }, "the menu to close");
        Settle();
    }
};
