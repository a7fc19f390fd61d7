#include "core/scenes/mmenu.h"
#include "ports/saving.h"
#include "rig/frame_test.h"
#include "tables/EventList.h"
#include "tables/ScpLabel.h"

namespace {

// The screen below an overlay: hands in its routines and waits to be called back.
struct Below : Component {
    std::string log;
    Routine AtDark() {
        log += "dark ";
        co_await NextFrame();
    }
    Routine AtDestroy() {
        log += "rebuilt ";
        co_return;
    }
    void AtEnd() { log += SceneChangeManager::I()->isIdle() ? "bright" : "still dark"; }
};

class OverlayTest : public FrameTest {
protected:
    OverlayTest() {
        AddScene("Menu");
        AddScene("Battle");
        AddScene("Debug");
        Ports::Saving::AutoSave = [screen = Ref<Below>(&below)](float height) {
            if (screen) screen->log += fmt::format("saved at {} ", height);
        };
    }

    void StartMenu(bool saves = true) {
        MMenu::StartMenu(eMenuState::OPTION, saves, {&below, &Below::AtDark}, {&below, &Below::AtDestroy},
                         {&below, &Below::AtEnd});
    }
    void StartBattle() {
        MMenu::StartBattle(true, {&below, &Below::AtDark}, {&below, &Below::AtDestroy}, {&below, &Below::AtEnd});
    }
    void Load(std::string_view overlay) {
        FramesUntil([&] { return world.IsSceneLoaded(overlay); });
        Frames(5);
        EXPECT_TRUE(Changer().isFadeWait()) << "the overlay itself brightens the screen";
        EXPECT_FALSE(GameSystem::I()->GetEventsystemEnable());
        Changer().StartFadeIn();
        FramesUntil([&] { return Changer().isIdle(); });
    }
    void WaitForEnd() {
        FramesUntil([&] { return below.log.ends_with("bright") || below.log.ends_with("still dark"); });
    }

    Below& below = world.Create("below").AddComponent<Below>();
};

TEST_F(OverlayTest, TheMenuOpensAndCloses) {
    StartMenu();
    EXPECT_EQ(GlobalParam::I()->menuStartState, eMenuState::OPTION);
    Load("Menu");
    EXPECT_EQ(below.log, "saved at -128 dark ");
    MMenu::EndMenu();
    WaitForEnd();
    EXPECT_EQ(below.log, "saved at -128 dark rebuilt bright");
    EXPECT_FALSE(world.IsSceneLoaded("Menu"));
    EXPECT_TRUE(GameSystem::I()->GetEventsystemEnable());
}

TEST_F(OverlayTest, ALaunchDuringAFadeIsIgnored) {
    Changer().StartFadeOut();
    StartMenu();
    StartBattle();
    EXPECT_EQ(GlobalParam::I()->menuStartState, eMenuState::NONE);
    FramesUntil([&] { return Changer().isFadeWait(); });
    MFunc::StartDebug(nullptr, nullptr, nullptr);
    Frames(20);
    EXPECT_FALSE(world.IsSceneLoaded("Debug")) << "not from a dark screen either";
    StartMenu(false);
    Load("Menu");
    EXPECT_EQ(below.log, "dark ") << "accepted from a dark screen; its caller wants no save";
}

TEST_F(OverlayTest, AfterABattleTheFieldOrItsEventGoesOn) {
    constexpr auto event = static_cast<EventListLabel>(1);
    auto& events = tables.EventListDataObject.ListArray;
    events.resize(EventListLabel::Num);
    events[event].SetLabel(event, "");
    struct Case {
        const char* why;
        EventListLabel event;
        ScpLabel script;
        const char* end;
    };
    for (const Case& c : {
             Case{"no event", EventListLabel::NONE, ScpLabel::NONE, "bright"},
             Case{"an event takes over the dark screen", event, ScpLabel::MainEvent_001, "still dark"},
             Case{"an event that cannot start", event, ScpLabel::NONE, "bright"},
         }) {
        below.log.clear();
        events[event].SCPFile = c.script;
        GlobalParam::I()->endEventLabel = c.event;
        StartBattle();
        Load("Battle");
        GlobalParam::I()->battleEnable = true;
        MMenu::EndBattle();
        WaitForEnd();
        EXPECT_EQ(below.log, std::string("saved at -64 dark rebuilt ") + c.end) << c.why;
        EXPECT_FALSE(GlobalParam::I()->battleEnable);
        Changer().StartFadeIn();
        FramesUntil([&] { return Changer().isIdle(); });
    }
}

TEST_F(OverlayTest, ARetryLoadsTheBattleAnew) {
    StartBattle();
    Load("Battle");
    const Ref<Object> before = world.FindScene("Battle");
    GlobalParam::I()->StartRoutine(GlobalParam::I()->ReloadBattleScene());
    FramesUntil([&] { return !before; });
    Load("Battle");
    EXPECT_TRUE(GlobalParam::I()->battleEnable);
    EXPECT_EQ(below.log, "saved at -64 dark ") << "the screen below is not called";
}

TEST_F(OverlayTest, AnOverlayThatCannotLoadGivesTheScreenBack) {
    world.templates.Forget("Menu.xml");
    ExpectError("There is no scene \"Menu\"");
    StartMenu();
    WaitForEnd();
    EXPECT_EQ(below.log, "saved at -128 dark rebuilt bright");
}

TEST_F(OverlayTest, CallbacksOfAScreenThatIsGoneAreLeftOut) {
    StartMenu();
    Load("Menu");
    world.Destroy(&below.GetObject());
    MMenu::EndMenu();
    Frames(2);
    FramesUntil([&] { return Changer().isIdle(); });
    EXPECT_FALSE(world.IsSceneLoaded("Menu"));
}

}  // namespace
