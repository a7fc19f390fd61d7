#include <algorithm>
#include <utility>

#include "core/common/system_define.h"
#include "engine/base/text/language.h"
#include "ports/field.h"
#include "rig/script_test.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "tables/EventList.h"
#include "tables/SceneFile.h"

namespace {

class StoryCommands : public PeopleTest {
protected:
    static GlobalParam& Game() { return *GlobalParam::I(); }

    void Do(const std::string& commands) {
        Run(commands + "\nscp . END");
        FramesUntil([&] { return !Controller().isEnable(); });
    }
    int ValueOf(const std::string& command) {
        Do("Flag_002 $SET " + command);
        return Flag(FlagLabel::Flag_002);
    }
};

TEST_F(StoryCommands, MoneyStaysInItsRange) {
    struct Case {
        int before;
        const char* command;
        int after;
    };
    MFunc::SetFlagParam(FlagLabel::Flag_001, -500);
    for (const Case& c :
         {Case{300, "ADD MONY 500", 800}, Case{99'999'800, "ADD MONY 500", 99'999'999}, Case{300, "SUB MONY 500", 0},
          Case{300, "ADD MONY Flag_001", 0}, Case{99'999'800, "SUB MONY Flag_001", 99'999'999},
          Case{300, "ADD MONY 2147483647", 99'999'999}}) {
        Game().mony = c.before;
        Do(std::string("itm . ") + c.command);
        EXPECT_EQ(ValueOf("itm . GET MONY"), c.after) << c.command;
    }
}

TEST_F(StoryCommands, GoodsAreGivenTakenAndCounted) {
    Do("itm . ADD ITEM ITEM_SKIP_CARD 7\nitm . ADD PARTS PARTS_001 2\nitm . SUB PARTS PARTS_001 3\n"
       "itm . ADD PARTS_RECIPE PARTS_002 5\nitm . SUB PARTS_RECIPE PARTS_003 1\nitm . ADD WISH PARTS_001 1");
    EXPECT_EQ(ValueOf("itm . GET ITEM ITEM_SKIP_CARD $ADD 1"), 8);
    EXPECT_EQ(ValueOf("itm . GET PARTS PARTS_001"), 0);
    EXPECT_EQ(ValueOf("itm . GET EQUIP EQUIP_BOW_01"), 0);
    EXPECT_EQ(MBook::GetRecipe(PartsLabel::PARTS_002), 1);
    EXPECT_EQ(ValueOf("itm . GET PARTS PARTS_002"), 0) << "only its recipe";
    EXPECT_EQ(MBook::GetRecipe(PartsLabel::PARTS_003), 0);
    ExpectError("Item_DB[ITEM_WISH] is Unknown");
    Do("itm . ADD ITEM ITEM_WISH 1");
}

TEST_F(StoryCommands, AQuestIsReportedWhileItsEffectPlays) {
    constexpr auto quest = EventListLabel::EVENT_LIST_201;
    tables.EventListDataObject.ListArray[quest].RewardMoney = 120;
    eQuestState& state = Game().questStateList[quest] = eQuestState::NOW;
    Game().questSelect = quest;
    Do("qst . SET");
    EXPECT_EQ(state, eQuestState::GET);
    Do("qst . DEL");
    EXPECT_EQ(state, eQuestState::NOW);

    world.templates.LoadText(R"(<templates><graph name="stamp"><state name="play" length="1"/></graph>
<template name="Stamp" active="false"><Animator graph="stamp" restarts="true"/></template></templates>)",
                             "stamp.xml");
    const Ref<Object> effect = Game().questClearEffect = world.Instantiate("Stamp");
    state = eQuestState::CLER;
    Run("qst . GET\nscp . END");
    Frames(20);
    EXPECT_EQ(Game().mony, 120);
    EXPECT_TRUE(effect->IsActive() && Controller().isEnable());
    Frames(20);
    EXPECT_FALSE(effect->IsActive() || Controller().isEnable());
}

TEST_F(StoryCommands, EventFadesBeginAtFullColour) {
    const auto alphasOf = [&](const std::string& fade) {
        Run("dsp . " + fade + " 255 0 0\nwit . TAP");
        std::vector<float> alphas;
        while (Controller().activeData->linePos == 0) {
            world.Frame(0.25);
            alphas.push_back(window.eventFadeImage->color.a);
        }
        return alphas;
    };
    EXPECT_EQ(alphasOf("EVENT_FADE_IN 1000"), (std::vector<float>{1, 0.75, 0.5, 0.25, 0}));
    EXPECT_EQ(alphasOf("EVENT_FADE_IN 0"), (std::vector<float>{1, 0}));
    EXPECT_EQ(alphasOf("EVENT_FADE_OUT 500"), (std::vector<float>{1, 1, 1}));
}

TEST_F(StoryCommands, AScriptGoesOnInAnotherScene) {
    tables.SceneFileDataObject.ListArray[SceneFileLabel::TOWN_07].SceneName = "Town_07";
    AddScene("Town_07");
    Game().mapEnemyList.resize(2);
    Run("scp . LINIT\ntwn . LOAD TOWN_07 0\nwit . TAP");
    FramesUntil([&] { return Controller().activeData->linePos == 1; });
    EXPECT_TRUE(Changer().isFadeWait());
    FramesUntil([&] { return Controller().activeData->linePos == 2; });
    EXPECT_EQ(Changer().GetNowScene(), "Town_07");
    EXPECT_EQ(Game().activeSceneLabel, SceneFileLabel::TOWN_07);
    EXPECT_TRUE(Game().mapEnemyList.empty());

    ExpectError("SceneFile_DB[NOWHERE] is Unknown");
    ExpectError("NOWHERE scene is none");
    Do("twn . LOAD NOWHERE 0");
}

TEST_F(StoryCommands, ValueWordsReadTheLanguageAndTheBuild) {
    for (const bool on : {true, false}) {
        SetCurrentLanguage(on ? Language::EN : Language::JP);
        SystemDefine::I().SetSystemDefineData("VORNA_VERSION", !on);
        EXPECT_EQ(ValueOf("scp . LANGUAGE"), on);
        EXPECT_EQ(ValueOf("scp . GET_VORNA"), !on);
    }
    SystemDefine::Reload();
    EXPECT_EQ(ValueOf("scp . GET_IOS $ADD 3"), 3);
    EXPECT_EQ(ValueOf("scp . GET_IOS10_3 $ADD 4"), 4);
    Do("scp . LANGUAGE\nitm . GET MONY\nscp . VIEW_TUTORIAL 5");  // none of them holds up the script
}

TEST_F(StoryCommands, StartingASceneHidesTheFieldControlsOnlyOnAMap) {
    bool isOnMap = false, isShown = true;
    Ports::Field::hasPlayer = [&] { return isOnMap; };
    Ports::Field::ShowCommandBar = [&](bool show) { isShown = show; };
    Run("scp . LSTART\nwit . TAP\nscp . LSTART\nwit . TAP");
    Frames(3);
    EXPECT_TRUE(isShown);
    EXPECT_EQ(Controller().PlaingFlag, eScpPlaing::PLAING);
    isOnMap = true;
    Ports::Field::GetInit = [] { return true; };
    Tap(glm::vec2(0));
    Frames(3);
    EXPECT_FALSE(isShown);
    Ports::Field::hasPlayer = [] { return false; };
}

TEST_F(StoryCommands, TheEndingReplacesTheRestOfTheScriptAndItsCallback) {
    AddScene("Ending");
    Run("scp . ENDING\n| Flag_001 $SET 1\nFlag_001 $SET 2", {&Controller(), [] { ADD_FAILURE() << "called back"; }});
    FramesUntil([&] { return Changer().GetNowScene() == "Ending"; });
    EXPECT_FALSE(Controller().isEnable());
    EXPECT_EQ(Flag(FlagLabel::Flag_001), 0);
}

TEST_F(StoryCommands, TheReviewPageIsTheOneOfTheSettings) {
    auto& address = const_cast<std::string&>(BuildSettings::I().reviewUrl);
    const std::string before = std::exchange(address, "ftp://reviews");  // refused, so that no browser opens
    ExpectError("No https address to open: \"ftp://reviews\"");
    Do("scp . OPEN_REVIEW_URL");
    address = before;
}

TEST_F(StoryCommands, ADayMovesTheStartedCounters) {
    using F = FlagLabel;
    struct Case {
        F flag;
        int before, after;
    };
    const Case cases[] = {{F::Flag_012, 1, 11}, {F::Flag_013, 0, 0},   {F::Flag_058, -1, -1}, {F::Flag_015, 2, 2},
                          {F::Flag_016, 3, 11}, {F::Flag_017, 12, 12}, {F::Flag_241, 5, 1},   {F::Flag_242, 3, 0},
                          {F::Flag_014, 5, 5},  {F::DayCount, 7, 17}};
    for (const Case& c : cases) MFunc::SetFlagParam(c.flag, c.before);
    for (int day = 0; day < 10; ++day) Controller().FuncDayChange();
    for (const Case& c : cases) EXPECT_EQ(Flag(c.flag), c.after) << NameOf(c.flag);

    const auto changedFrom = [](int value) {
        Game().eventFlag.fill(value);
        Controller().FuncDayChange();
        return std::ssize(Game().eventFlag) - std::ranges::count(Game().eventFlag, value);
    };
    EXPECT_EQ(changedFrom(5), 186);
    EXPECT_EQ(changedFrom(2), 186 - 118);
}

}  // namespace
