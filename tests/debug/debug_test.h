#pragma once

#include "debug/rules/debug_rows.h"
#include "rig/game_test.h"

// A debug build with a new party.
class DebugTest : public GameTest {
protected:
    DebugTest() {
        Start({.debugMode = true});
        Begin(PreparedGame::NewParty);
    }

    static DebugRow TopRow(eDebugType type) {
        return DebugRows::Top([](DebugState) {}).at(static_cast<int>(type));
    }

    // Presses the button with this caption, as a tap on the row's widget would.
    static void Press(const DebugRow& row, std::string_view caption) {
        const auto pressOneOf = [&](const auto& control) {
            const auto found = std::ranges::find(control.captions, caption);
            ASSERT_NE(found, control.captions.end()) << row.name << " has no button " << caption;
            control.press(static_cast<int>(found - control.captions.begin()));
        };
        if (const auto* action = std::get_if<DebugRow::Action>(&row.control)) return action->press();
        if (const auto* choice = std::get_if<DebugRow::Choice>(&row.control)) return pressOneOf(*choice);
        pressOneOf(std::get<DebugRow::Value>(row.control));
    }
    static void Press(eDebugType type, std::string_view caption = {}) { Press(TopRow(type), caption); }
    static std::string ValueOf(const DebugRow& row) { return std::get<DebugRow::Value>(row.control).text(); }
};
