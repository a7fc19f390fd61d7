#include <algorithm>

#include "core/common/system_define.h"
#include "core/scenes/scene_change_manager.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "script/scp_controller.h"
#include "tables/SystemStringLabel.h"
#include "tables/TownLabel.h"
#include "town/hub/dungeon_rules.h"
#include "town/hub/town_00_controller.h"
#include "town/hub/town_00_state_top.h"
#include "town_test.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

class Hub : public TownTest {
protected:
    static eTown00State State() { return Town_00_Controller::I()->GetState(); }
    static const std::string& Text(SystemStringLabel label) { return Rules::Row(label).text.Text(); }

    void OpenGate() {
        Tap("Points/TOWN_07");
        Settle();
    }
    void Answer(SystemStringLabel button) {
        TapText(Text(button));
        Settle();
    }
};

TEST_F(Hub, EveryOpeningOfTheMapSaves) {
    SystemDefine::I().SetSystemDefineData("AUTO_SAVE_MINI", true);  // in every build
    Game().playerInfo[3].saveParam.hpNow = 0;
    Game().playerPosition = {1, 2, 3};
    Open("Town_00");
    EXPECT_EQ(Game().playerInfo[3].saveParam.hpNow, 1);
    EXPECT_EQ(Game().playerPosition, glm::vec3(0));
    EXPECT_TRUE(TakeAutoSave());
    OpenGate();
    EXPECT_EQ(State(), eTown00State::DUNGEON);
    EXPECT_FALSE(TakeAutoSave());
    PressBack();
    Settle();
    EXPECT_EQ(State(), eTown00State::TOP);
    EXPECT_TRUE(TakeAutoSave());
}

TEST_F(Hub, TheButtonAndTheBackKeyOpenTheMenu) {
    Open("Town_00");
    Tap("Top/Menu");
    PassThroughMenu(*Town_00_Controller::I()->sceneCamera);
    PressBack();
    PassThroughMenu(*Town_00_Controller::I()->sceneCamera);
    Tap("Points/TOWN_02");
    WaitUntil([&] { return Scene() == "Town_02"; }, "the smithy");
}

TEST_F(Hub, WithoutAPartyThereIsNoSaveAndNoMenu) {
    Game().playerInfo[1].saveParam.mainJob = JobLabel::NONE;
    Open("Town_00");
    EXPECT_FALSE(TakeAutoSave());
    EXPECT_FALSE(CanTap(*Find("Top/Menu")));
    PressBack();
    Frames(30);
    EXPECT_FALSE(DialogMessageManager::I()->isActive());
    EXPECT_FALSE(world.IsSceneLoaded("Menu"));
}

TEST_F(Hub, OpenPointsAppearOneAfterAnother) {
    Edit(TownLabel::TOWN_04).FlagLabel = FlagLabel::Temp01;
    Edit(TownLabel::TOWN_04).Operation = ComparisonOperationLabel::COMPL_01;
    Edit(TownLabel::TOWN_04).OperationParam = -1;
    MFunc::SetFlagParam(FlagLabel::Town06, 1);
    SceneChangeManager::I()->SceneChange("Town_00", true);
    WaitFor("Points");

    std::vector<std::string> order;
    std::vector<int> times;  // hundredths of a second
    for (int time = 0; time < 100; ++time, Frames(1, 0.01))
        for (const auto& point : Find("Points")->Children())
            if (point->GetComponent<UIButton>()->isAnimation() && !std::ranges::count(order, point->Name())) {
                order.push_back(point->Name());
                times.push_back(time);
            }
    ASSERT_EQ(order, (std::vector<std::string>{"TOWN_02", "TOWN_01", "TOWN_05", "TOWN_03", "TOWN_06", "TOWN_07"}));
    EXPECT_NEAR(times[0], 21, 1);
    for (std::size_t i = 1; i < times.size(); ++i) EXPECT_NEAR(times[i] - times[i - 1], 4, 1) << order[i];
}

TEST_F(Hub, BadgesShowWhatWaits) {
    using enum eTownPoint;
    const auto badges = [] {
        std::vector<eTownPoint> shown;
        for (const auto point : {GUILD, HOME, BAR, SHOP, HILL, BATTLE, DUNGEON})
            if (HasTownBadge(point)) shown.push_back(point);
        return shown;
    };
    MFunc::SetFlagParam(FlagLabel::Flag_011, 0);
    EXPECT_TRUE(badges().empty());
    MFunc::SetFlagParam(FlagLabel::Flag_011, 1);
    EXPECT_EQ(badges(), (std::vector{BAR, SHOP, BATTLE, DUNGEON}));

    for (auto& member : Game().playerInfo) member.saveParam.eatPar = 1;
    Game().wikiItemList.fill(2), Game().wikiPartsList.fill(2), Game().wikiBookList.fill(2), Game().wikiRuneList.fill(2);
    Game().arenaNum = 5;
    Game().dungeonFlag = true;
    Game().playerInfo[4].saveParam.hpNow = 1;
    Edit(EventListLabel::EVENT_LIST_202) = {.EventListLabel = EventListLabel::EVENT_LIST_202};  // asks for nothing
    Game().questStateList[EventListLabel::EVENT_LIST_202] = eQuestState::GET;
    EXPECT_EQ(badges(), (std::vector{GUILD, HILL}));
    Open("Town_00");
    EXPECT_TRUE(Find("TOWN_01/Badge") && !Find("TOWN_03/Badge"));
}

TEST_F(Hub, ASecondTripOfTheDayIsRefusedByAScript) {
    Game().dungeonFlag = true;
    Edit(TownLabel::TOWN_07).SCPFile = {ScpLabel::SystemEvent_08_DUNGEON};
    Open("Town_00");
    Tap("Points/TOWN_07");
    WaitUntil([] { return ScpController::I()->isEnable(); }, "the refusal");
    ReadScript();
    Settle();
    EXPECT_EQ(State(), eTown00State::TOP);

    Edit(TownLabel::TOWN_07).SCPFile = {ScpLabel::NONE};
    OpenGate();
    EXPECT_EQ(State(), eTown00State::DUNGEON);
}

TEST_F(Hub, TheGateSendsThePartyOffOnAHardTrip) {
    Open("Town_00");
    OpenGate();
    EXPECT_FALSE(Shows(Text(SystemStringLabel::LIST_TAB_HARD))) << "no hard dungeon is open";
    PressBack();
    Settle();

    constexpr auto hard = DungeonLabel::DUNGEON_01_GRASSLAND_A_H;
    MFunc::SetFlagParam(Rules::Row(hard).FlagLabel, 1);
    const MapPointLinkLabel entry = Rules::Row(hard).MapPointLinkLabel;
    Edit(entry).SceneFileLabel = SceneFileLabel::TOWN_07;
    OpenGate();
    Tap("Gate/Tab1");
    Tap("Gate/DungeonRow#0");
    Answer(SystemStringLabel::BUTTON_NO);
    EXPECT_FALSE(Game().dungeonFlag);
    Tap("Gate/DungeonRow#0");
    TapText(Text(SystemStringLabel::BUTTON_YES));
    EXPECT_EQ(TimesPlayed(SELabel::SE_SYSTEM_012), 1);
    WaitUntil([&] { return Scene() == "Town_07"; }, "the entry's scene");
    EXPECT_EQ(Game().dungeonLabel, hard);
    EXPECT_EQ(Game().mapStartPoint, entry);
}

TEST_F(Hub, ASearchSkipSpendsOneCard) {
    Begin(PreparedGame::LateGame);
    Game().partsList = OneForEachLabel<PartsInfo, PartsLabel>();
    Game().itemList[ItemLabel::ITEM_SKIP_CARD].have = 1;
    const DungeonLabel latest = DungeonRules::OpenDungeons(false).front();
    MFunc::SetFlagParam(Rules::Row(latest).SkipFlagLabel, 2);
    Open("Town_00");
    ExpectGoodLayout();
    OpenGate();
    EXPECT_EQ(TextOf("DungeonRow#0/Level"), std::to_string(Rules::Row(latest).EnemyLv));
    EXPECT_TRUE(Shows(Rules::Row(latest).WorldMapInfo.en));
    ExpectGoodLayout();
    Answer(SystemStringLabel::BUTTON_ENEMY);
    EXPECT_TRUE(Shows(Text(SystemStringLabel::LABEL_DIALOG_ENEMY_TITLE)));
    Answer(SystemStringLabel::BUTTON_OK);

    const auto ownsParts = [] { return std::ranges::any_of(Game().partsList, &PartsInfo::have); };
    EXPECT_EQ(TextOf("Cards/Number"), "1");
    Answer(SystemStringLabel::BUTTON_SEARCH_SKIP);
    Answer(SystemStringLabel::BUTTON_YES);
    EXPECT_EQ(TimesPlayed(SELabel::JIN_002), 1);
    EXPECT_FALSE(ownsParts());
    Answer(SystemStringLabel::BUTTON_OK);
    EXPECT_TRUE(ownsParts());
    EXPECT_EQ(MItem::GetInfo(ItemLabel::ITEM_SKIP_CARD).have, 0);
    EXPECT_FALSE(Game().dungeonFlag);
    Answer(SystemStringLabel::BUTTON_SEARCH_SKIP);
    EXPECT_FALSE(DialogMessageManager::I()->isActive()) << "no card is left";
}

}  // namespace
