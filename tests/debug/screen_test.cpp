#include <filesystem>

#include "core/game/global_static_param.h"
#include "core/platform/device.h"
#include "debug/profiling_ui.h"
#include "debug/screen/ui_scroll_debug_list.h"
#include "debug_test.h"
#include "rig/script_text.h"
#include "rules/m_func.h"
#include "saving/m_save_load.h"
#include "script/message_window_manager.h"

namespace {

void OpenDebugScreen(Pilot& pilot) {
    pilot.Open("Town_00");
    pilot.Tap("Debug");
    pilot.WaitFor("DebugCanvas/Top");
    pilot.Settle();
}

// The rows of a scrolled list are found by their names, because their objects are recycled.
void TapInRow(Pilot& pilot, std::string_view name, std::string_view button) {
    for (const Object* row : pilot.FindAll("DebugRow"))
        if (const Object* target = row->Find(button);
            FindIn(*row, "Name")->GetComponent<Label>()->Text() == name && Pilot::CanTap(*target)) {
            pilot.TapAt(Pilot::CenterOf(*target));
            pilot.Settle();
            return;
        }
    ADD_FAILURE() << "no row " << name;
}

void ScrollTo(Pilot& pilot, eDebugType row) {
    pilot.Find("Top/Window")->GetComponent<UIScrollDebugList>()->ToScroll(static_cast<int>(row));
}

TEST_F(DebugTest, EveryPageIsReachedAndChangesTheGame) {
    OpenDebugScreen(*this);
    ExpectGoodLayout();
    TapInRow(*this, "お金操作", "Value/Step2");
    EXPECT_EQ(Game().mony, 600);
    EXPECT_TRUE(Shows("600"));
    TapInRow(*this, "FPS操作(vc:2)", "Value/Step3");
    EXPECT_TRUE(Shows("FPS操作(vc:1)"));
    ScrollTo(*this, eDebugType::BattleSet);
    ExpectGoodLayout();

    ScrollTo(*this, eDebugType::CharaList);
    TapInRow(*this, "フラグリスト", "Action/Run");
    TapText("801～999");
    EXPECT_FALSE(CanTap(*Find("Flags/DebugRow")));
    TapText("001～200");
    TapInRow(*this, "Flag_003", "Value/Step0");
    EXPECT_EQ(MFunc::GetFlagParam(FlagLabel::Flag_003), 99);
    ExpectGoodLayout();
    Tap("Flags/Leave");
    Settle();

    TapInRow(*this, "宝箱フラグリスト", "Action/Run");
    TapInRow(*this, NameOf(static_cast<TreasureLabel>(2)), "Choice/Choice1");
    EXPECT_TRUE(Game().treasureOpenFlag[static_cast<TreasureLabel>(2)]);
    Tap("Treasures/Leave");
    Settle();

    TapInRow(*this, "アイテムリスト", "Action/Run");
    Tap("Items/Tab5");
    ExpectGoodLayout();
    Tap("Items/Leave");
    Settle();

    TapInRow(*this, "キャラリスト", "Action/Run");
    Tap("Member1/Level2");
    EXPECT_EQ(Game().playerInfo[1].saveParam.lv, 11);
    ExpectGoodLayout();
    Tap("Members/Leave");

    PressBack();
    EXPECT_TRUE(Shows("title"));
    TapText("No");
    Tap("Top/Leave");
    Settle();
    EXPECT_FALSE(world.IsSceneLoaded("Debug"));
    EXPECT_EQ(TheDevice().targetFrameRate, 60);
    Tap("Points/TOWN_05");
}

TEST(DebugSwitches, SurviveARestartAndShowNothingWithoutTheBuildFlag) {
    const auto folder = std::filesystem::temp_directory_path() / "debug-switches-test";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directory(folder);
    {
        Pilot pilot;
        pilot.Start({.debugMode = true, .playerFolder = folder});
        pilot.Begin(PreparedGame::NewParty);
        OpenDebugScreen(pilot);
        TapInRow(pilot, "FPS表示", "Choice/Choice1");
        pilot.Tap("Top/Leave");
    }
    for (const bool debugMode : {true, false}) {
        Pilot pilot;
        pilot.Start({.debugMode = debugMode, .debugScene = debugMode ? "" : "WalkTest", .playerFolder = folder});
        EXPECT_EQ(pilot.Scene(), "Title");
        pilot.Begin(PreparedGame::NewParty);
        pilot.Open("Town_00");
        EXPECT_EQ(pilot.Shows("FPS :"), debugMode);
        EXPECT_EQ(Pilot::CanTap(*pilot.Find("Debug")), debugMode);
    }
    std::filesystem::remove_all(folder);
}

TEST_F(DebugTest, TheReadoutCountsOnlyWhileItIsShown) {
    const auto untilTheSecondChanges = [&] {
        for (const int second = static_cast<int>(world.clock.RealTime()); world.clock.RealTime() < second + 1;)
            Frames(1, 0.125);
    };
    untilTheSecondChanges();
    Press(eDebugType::DebugView1, "ON");
    Frames(1, 0);
    untilTheSecondChanges();
    EXPECT_EQ(TextOf("Readout"), " FPS : 8 vSync : 2  MaxFPS : 30\n NONE [ N ]");

    Press(eDebugType::DebugView1, "OFF");
    Frames(3, 0.125);
    Press(eDebugType::DebugView1, "ON");
    untilTheSecondChanges();
    EXPECT_TRUE(Shows("FPS : 5 "));
}

TEST_F(DebugTest, TheLanguageButtonSwitchesAndStoresTheLanguage) {
    Press(eDebugType::DebugView2, "ON");
    ScpController::I()->SetData(ReadScriptText("msg . SET MES_001_0010\nwit . TAP"), {});
    Frames(5);
    for (const auto& [language, caption] : {std::pair{Language::JP, "JP"}, {Language::EN, "EN"}}) {
        Tap("ProfilingUI/LanguageButton");
        EXPECT_EQ(CurrentLanguage(), language);
        EXPECT_EQ(GlobalStaticParam::GetSaveLanguage(), language);
        EXPECT_EQ(TextOf("ProfilingUI/LanguageButton"), caption);
        EXPECT_FALSE(MessageWindowManager::I()->textTypingView->TypingSkip) << "the message took the tap as well";
    }
}

}  // namespace
