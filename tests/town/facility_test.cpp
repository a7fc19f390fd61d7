#include "engine/base/templates/template_binder.h"
#include "script/scp_controller.h"
#include "tables/SystemStringLabel.h"
#include "tables/TownLabel.h"
#include "town/frame/facility_work_state.h"
#include "town_test.h"
#include "ui/lists/ui_scroll_list.h"

namespace {

enum class eShedState { INIT, TOP, WORK, MAX };

// The smallest facility, with the guild's keeper and one work state that borrows a detail panel.
class Shed final : public FacilityController<Shed, eShedState> {
public:
    Shed()
        : FacilityController({SceneFileLabel::TOWN_07,
                              EventListLabel::EVENT_SYSTEM_08,
                              TownLabel::TOWN_01,
                              SystemStringLabel::SCENE_TITLE_GUILD,
                              {{SystemStringLabel::BUTTON_QUEST, eShedState::WORK}}}) {}
};

class ShedWork final : public FacilityWorkState {
public:
    void Fields(auto& f) {
        FacilityWorkState::Fields(f);
        f("scrollParam", scrollParam);
    }

private:
    void BuildPanels() override {
        scrollParam.list->Initialize(0, 1, scrollParam, SystemStringLabel::LABEL_LIST_QUEST, {});
        scrollParam.list->CreateInfoWindow<Component>("UIInfoDungeon", 0);
        Initialize_TopWindow(SystemStringLabel::SCENE_TITLE_TRAINING, SystemStringLabel::ANNOUNCE_GUILD01);
    }
    Routine ShowPanels() override {
        scrollParam.list->StartAnimation(0);
        return scrollParam.list->AnimationWait();
    }
    Routine HidePanels() override {
        scrollParam.list->EndAnimation();
        return scrollParam.list->EndAnimationWait(true);
    }

    UIScrollParam scrollParam;
};

constexpr auto shed = R"(<templates><template name="Shed" fill="0">
    <Canvas order="1"/>
    <use template="TownInitState" name="Init"/>
    <use template="TownTopState" name="Top"/>
    <use template="TownWorkLayer" name="Work">
        <use template="ListWindow" name="List"/>
        <ShedWork hideCanvas="." filterAnimation="Filter"><scrollParam list="List" listChildTemplate="ListRow"/></ShedWork>
    </use>
    <Shed m_StateList="Init Top Work" sceneCamera="."/>
</template></templates>)";

class FacilityFrame : public TownTest {
protected:
    FacilityFrame() {
        RegisterComponents<Shed, ShedWork>();
        world.templates.LoadText(shed, "shed.xml");
    }

    void Enter() {
        Open("Town_07");
        world.Instantiate("Shed");
    }
    void AwaitTop() {
        WaitUntil([] { return Shed::I()->GetState() == eShedState::TOP; }, "the top screen");
        Settle();
    }
    void OpenWork() {
        TapText(Text(SystemStringLabel::BUTTON_QUEST));
        Settle();
    }
    static const std::string& Text(SystemStringLabel label) { return Rules::Row(label).text.Text(); }

    // Waits for an event script, marks its event done, and returns the keeper whom the script named.
    BustupLabel PlayEvent(FlagLabel done) {
        Game().townBustupLabel = BustupLabel::NONE;
        WaitUntil([] { return Game().townBustupLabel != BustupLabel::NONE; }, "an event");
        EXPECT_EQ(Shed::I()->GetState(), eShedState::INIT);
        MFunc::SetFlagParam(done, 1);
        return Game().townBustupLabel;
    }

    static constexpr auto arrival = EventListLabel::EVENT_SYSTEM_08;
};

TEST_F(FacilityFrame, DueEventsPlayInTurnBeforeTheKeeperGreets) {
    Edit(arrival).FlagLabel[0] = FlagLabel::Temp01;  // never due itself
    Edit(arrival).ComparisonOperationLabel[0] = ComparisonOperationLabel::COMPL_01;
    Edit(arrival).FlagVal[0] = -1;
    AddEvent(EventListLabel::EVENT_LIST_001, arrival, FlagLabel::Flag_001, ScpLabel::SystemEvent_03_SMITHTOP);
    AddEvent(EventListLabel::EVENT_LIST_002, arrival, FlagLabel::Flag_002, ScpLabel::SystemEvent_04_BARTOP);
    Enter();
    EXPECT_EQ(PlayEvent(FlagLabel::Flag_001), BustupLabel::Bup06_Horik);
    EXPECT_EQ(PlayEvent(FlagLabel::Flag_002), BustupLabel::Bup07_Carmela);
    AwaitTop();
    EXPECT_TRUE(Shows("Hanna"));
    EXPECT_TRUE(Find("Top/Bup09_Hanna"));
    EXPECT_TRUE(Shows(Text(SystemStringLabel::SCENE_TITLE_GUILD)));

    OpenWork();
    EXPECT_TRUE(Shows(Text(SystemStringLabel::ANNOUNCE_GUILD01)));
    MFunc::SetFlagParam(FlagLabel::Flag_002, 0);
    PressBack();
    EXPECT_EQ(PlayEvent(FlagLabel::Flag_002), BustupLabel::Bup07_Carmela) << "the work made it due";
    AwaitTop();
}

TEST_F(FacilityFrame, NoEventStartsOnTheWayToTheTitle) {
    Edit(arrival).SCPFile = ScpLabel::SystemEvent_03_SMITHTOP;
    Enter();
    GameSystem::I()->GoTitle();
    WaitUntil(
        [&] {
            EXPECT_FALSE(ScpController::I()->isEnable());
            return Scene() == "Title";
        },
        "the title");
}

TEST_F(FacilityFrame, MissingScriptsLeaveThePlaceUsable) {
    Edit(ScpLabel::test).FilePath = Edit(ScpLabel::SystemEvent_02_GUILDTOP).FilePath = "";
    Edit(arrival).SCPFile = ScpLabel::test;
    ExpectError("test has no script");  // once, although INIT opens twice
    AllowErrors("SystemEvent_02_GUILDTOP has no script");
    Enter();
    AwaitTop();
    OpenWork();
    PressBack();
    AwaitTop();
}

TEST_F(FacilityFrame, HomeReturnsBorrowedPanels) {
    for (int visit = 0; visit < 3; ++visit) {
        Enter();
        AwaitTop();
        OpenWork();
        EXPECT_TRUE(Find("Work/UIInfoDungeon")) << visit;
        Tap("TopWindowManager/Home");
        Settle();
        EXPECT_EQ(Scene(), "Town_00");
    }
}

TEST_F(FacilityFrame, TheBackKeyStillLeavesAfterTheMenu) {
    Enter();
    AwaitTop();
    TapText(Text(SystemStringLabel::BUTTON_MENU));
    PassThroughMenu(*Shed::I()->sceneCamera);
    EXPECT_TRUE(Shows(Text(SystemStringLabel::SCENE_TITLE_GUILD)));

    TapText(Text(SystemStringLabel::BUTTON_MENU));
    WaitUntil([] { return !Shed::I()->sceneCamera->visible; }, "the menu");
    PressBack();
    const auto leaves = [&] {
        controls.input.PressBack();  // until it counts
        return SceneChangeManager::I()->SceneChangeName() == "Town_00";
    };
    WaitUntil(leaves, "the way to the hub");
    EXPECT_FALSE(GameSystem::I()->GetEventsystemEnable());
    Settle();
    EXPECT_EQ(Scene(), "Town_00");
}

}  // namespace
