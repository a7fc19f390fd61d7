#pragma once

#include <algorithm>
#include <gtest/gtest.h>
#include <stdexcept>
#include <string>

#include "core/game/global_param.h"
#include "engine/stage/audio/audio_player.h"
#include "pilot/pilot.h"
#include "rig/found.h"
#include "rig/log_watch.h"
#include "rules/game.h"
#include "tables/SE.h"

// The whole program with its real tables, templates and ports, without a window: the default for testing a screen. An
// error or a warning in the log fails the test, and so does a wait or a tap that comes to nothing.
//
//     TEST_F(GameTest, TheTempleHeals) {
//         Begin(PreparedGame::NewParty);
//         Game().playerInfo[0].saveParam.hpNow = 1;
//         Open("Town_05");
//         Tap("Heal");
//         EXPECT_TRUE(Shows("Heal all"));
//         ExpectGoodLayout();
//     }
class GameTest : public testing::Test, public Pilot {
protected:
    GameTest();

    static GlobalParam& Game() { return *GlobalParam::I(); }

    Found Find(std::string_view path) const { return {Pilot::Find(path), path}; }

    // Every test reads the tables anew, so it may change them.
    template <class Label>
    static auto& Edit(Label label) {
        const auto& row = Rules::Row(label);
        return const_cast<std::remove_cvref_t<decltype(row)>&>(row);
    }

    // No text or button of the settled screen is cut off, in either language and in every shape of window.
    void ExpectGoodLayout();

    // Since SoundLog() was last cleared.
    static auto TimesPlayed(SELabel sound) {
        return std::ranges::count_if(
            SoundLog(), [&](const PlayedSound& played) { return Rules::Row(sound).FilePath.ends_with(played.clip); });
    }

    // Whether the game was saved automatically since the last call.
    bool TakeAutoSave();

    // Ends the test, which would otherwise go on with a screen that is not there.
    [[noreturn]] void Fail(const std::string& why) override { throw std::runtime_error(why); }

private:
    std::string m_AutoSave;
};
