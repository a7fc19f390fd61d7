#include <fmt/core.h>

#include "panel_test.h"
#include "panels/ui_town_top_base.h"

namespace {

class TownTopTest : public PanelTest {
protected:
    void Run(Routine routine) {
        const RoutineHandle handle = top.StartRoutine(std::move(routine));
        WaitUntil([&] { return !handle.IsRunning(); }, "the routine's end");
    }
    void Prepare(int buttons, Callback<> menuClosed = {}) {
        Run(top.Initialize(TownLabel::TOWN_02, 0, Reporter(), buttons, &group, canvas->GetComponent<Canvas>(),
                           menuClosed));
    }
    int StartedButtons() const {
        int started = 0;
        for (int i = 0; i < 5; ++i) started += Part<UIButton>(fmt::format("Service{}", i))->isAnimation();
        return started;
    }
    bool IsVisible(const std::string& button) const { return Part<AlphaGroup>(button + "/Panel")->alpha > 0; }
    bool HasPortrait() const { return !Find("Panels/Keeper")->Children().empty(); }

    AlphaGroup& group = canvas->AddComponent<AlphaGroup>();
    UITownTopBase& top = Make<UITownTopBase>();
};

TEST_F(TownTopTest, ButtonsAppearOneAFrame) {
    Prepare(5);
    const RoutineHandle opening = top.StartRoutine(top.StartAnimation(true));
    Frames(1);  // a routine started between frames skips the next one
    for (int started = StartedButtons(); started < 5; Frames(1)) EXPECT_EQ(StartedButtons(), started++);
    EXPECT_TRUE(opening.IsRunning());
    Frames(1);
    EXPECT_FALSE(opening.IsRunning());
}

TEST_F(TownTopTest, ShowsTheKeeperAndOnlyTheButtonsInUse) {
    Prepare(2);
    Run(top.StartAnimation(true));
    Run(top.AnimationWait());
    EXPECT_TRUE(HasPortrait());
    EXPECT_TRUE(IsVisible("Service1"));
    EXPECT_FALSE(IsVisible("Service2") || CanTap(*Find("Panels/Service2")));
    EXPECT_FALSE(IsVisible("MenuButton") || CanTap(*Find("Panels/MenuButton"))) << "there is no menu callback";
    Tap("Panels/Service1");
    EXPECT_EQ(reported, std::vector{1});

    const std::string english = Read("Line");
    SwitchLanguage(Language::JP);
    EXPECT_FALSE(english.empty() || Read("Line").empty() || Read("Line") == english);

    Edit(TownLabel::TOWN_02).SCPFile = {ScpLabel::NONE};
    Run(top.UpdateText(TownLabel::TOWN_02, 0));
    EXPECT_EQ(Read("Name/Text") + Read("Line"), "");
    EXPECT_TRUE(HasPortrait());

    top.Destroy(true);
    Run(top.DestroyWait());
    EXPECT_FALSE(HasPortrait() || IsVisible("Service1"));
}

TEST_F(TownTopTest, GoesOnWithoutAPortrait) {
    Rules::ForEachLabel<BustupLabel>([](BustupLabel label) { Edit(label).FilePath = "Nobody"; });
    AllowErrors("Nobody");
    Prepare(1);
    Run(top.StartAnimation(true));
    EXPECT_FALSE(HasPortrait() || Read("Line").empty());
    Tap("Panels/Service0");
    EXPECT_EQ(reported, std::vector{0});
}

TEST_F(GameTest, TheMenuHidesAFacilityAndRestoresIt) {
    Begin(PreparedGame::LateGame);
    Open("Town_02");
    const Object* button = Find("MenuButton");
    ASSERT_TRUE(button);
    const Canvas& scene = *button->GetComponentInParent<Canvas>();

    Tap("MenuButton");
    Settle();
    EXPECT_TRUE(world.IsSceneLoaded("Menu"));
    EXPECT_FALSE(scene.visible);

    PressBack();
    WaitUntil([&] { return !world.IsSceneLoaded("Menu"); }, "the menu's end");
    Settle();
    EXPECT_TRUE(scene.visible && CanTap(*button));
}

}  // namespace
