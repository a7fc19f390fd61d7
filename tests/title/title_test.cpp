#include <random>

#include "core/game/global_static_param.h"
#include "core/scenes/mmenu.h"
#include "engine/base/templates/template_binder.h"
#include "ports/saving.h"
#include "ports/script.h"
#include "rig/frame_test.h"
#include "rig/ui_content.h"
#include "tables/ScpLabel.h"
#include "title/install.h"
#include "title/title_manager.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

struct Opener : Component {
    void Start() override { SceneChangeManager::I()->StartFadeIn(); }
};

class TitleTest : public FrameTest {
protected:
    TitleTest() {
        InstallTitle();
        InstallUi();
        world.templates.LoadFile("content/scenes/title.xml");
        world.Instantiate("DialogMessageManager");
        AddScene("Menu");
    }

    void Open() {
        EXPECT_TRUE(Changer().SceneChange("Title", false));
        FramesUntil([&] { return Changer().isIdle() && Find("Touch"); });
        Frames(40);
    }
    void TouchToStart() {
        Tap("Touch");
        Frames(15);
    }
    bool Shows(std::string_view name) const { return Find(name) != nullptr; }
    bool IsOn(std::string_view button) const { return Find(button)->GetComponent<Button>()->IsInteractable(); }
    void PressBack() {
        controls.input.PressBack();
        Frames(12);
    }
    bool Asks() const { return DialogMessageManager::I()->isActive(); }

    UiContent content{world, tables};
};

TEST_F(TitleTest, ATapShowsTheCommandsAndOnlyExistingSavesCanBeChosen) {
    struct Case {
        const char* why;
        int slot;
        bool canContinue, canLoad;
    };
    for (const Case& c :
         {Case{"a fresh installation", -1, false, false}, Case{"the battle's own slot", 11, false, false},
          Case{"the automatic save", 10, true, false}, Case{"the player's last slot", 9, false, true}}) {
        Ports::Saving::LoadHeaders = [&] {
            GlobalParam::I()->saveSlotHeader = {};
            if (c.slot >= 0) GlobalParam::I()->saveSlotHeader.header[static_cast<std::size_t>(c.slot)].enabled = true;
        };
        Open();
        EXPECT_FALSE(Shows("Commands"));
        TouchToStart();
        EXPECT_FALSE(Shows("Touch"));
        EXPECT_TRUE(IsOn("NewGame") && IsOn("Options"));
        EXPECT_EQ(IsOn("Continue"), c.canContinue) << c.why;
        EXPECT_EQ(IsOn("Load"), c.canLoad) << c.why;
    }
}

TEST_F(TitleTest, ANewConsentVersionIsAskedAtEveryTapUntilAccepted) {
    SetFlag("VORNA_LIB_DISABLE", true);
    GlobalStaticParam::OptionData().eulaVersion = "";
    int saved = 0;
    Ports::Saving::SystemSave = [&] { return ++saved > 0; };
    Open();
    for (int tap = 0; tap < 2; ++tap) {
        TouchToStart();
        EXPECT_TRUE(Shows("Yes"));
        PressBack();
        EXPECT_FALSE(Shows("Yes")) << "the back key declines";
        EXPECT_FALSE(Shows("Commands"));
    }
    TouchToStart();
    Tap("Yes");
    Frames(15);
    EXPECT_TRUE(Shows("Commands"));
    EXPECT_EQ(saved, 1);
    EXPECT_EQ(GlobalStaticParam::OptionData().eulaVersion, "EditorVersion");
    Open();
    TouchToStart();
    EXPECT_TRUE(Shows("Commands")) << "never again";
}

TEST_F(TitleTest, TheBackKeyAsksWhetherToQuit) {
    Open();
    PressBack();
    EXPECT_TRUE(Asks());
    PressBack();
    EXPECT_FALSE(world.WantsToQuit()) << "pressed again it means no";
    Frames(20);
    EXPECT_FALSE(Asks());
    TouchToStart();
    PressBack();
    Tap({150, -92});
    EXPECT_TRUE(world.WantsToQuit());
}

TEST_F(TitleTest, TheMenuComesAndGoes) {
    Open();
    TouchToStart();
    Tap("Options");
    FramesUntil([&] { return world.IsSceneLoaded("Menu"); });
    EXPECT_EQ(GlobalParam::I()->menuStartState, eMenuState::OPTION);
    Frames(5);
    MMenu::EndMenu();
    FramesUntil([&] { return Changer().isIdle(); });
    Frames(5);
    PressBack();
    EXPECT_TRUE(Asks()) << "the title has the back key again";
}

TEST_F(TitleTest, ComingAndGoingUnderATappingPlayerEndsBrightAndLeavesNothing) {
    AddScene("Town", "<Opener/>");
    RegisterComponents<Opener>();
    Open();
    const std::size_t objects = world.CountObjects();
    std::mt19937 random(11);
    for (int i = 1; i <= 100; ++i) {
        const std::string_view scene = i % 2 ? "Town" : "Title";
        const float fade = 0.1f * static_cast<float>(random() % 5);
        ASSERT_TRUE(Changer().SceneChange(scene, fade, {0, 0, 0, 1}, true));
        for (int frame = 0; frame < 2 || !Changer().isIdle(); ++frame) {
            ASSERT_LT(frame, 120) << i;
            const glm::vec2 at(static_cast<float>(random() % 1200) - 600, -230);
            frame % 2 ? controls.input.Release(0, at) : controls.input.Press(0, at);
            if (random() % 8 == 0) controls.input.PressBack();
            Frames(1);
        }
        ASSERT_EQ(Changer().GetNowScene(), scene);
        ASSERT_TRUE(controls.input.IsGateOpen()) << i;
        ASSERT_FALSE(Asks());
        controls.input.CancelAll();
    }
    Frames(60);
    EXPECT_EQ(world.CountObjects(), objects);
    EXPECT_TRUE(Shows("Touch")) << "a tap during the change starts nothing";
}

TEST_F(TitleTest, AGameThatCannotGoOnReturnsToTheCommands) {
    AllowErrors("_DB Length is 0");  // a new party reads rows that are not there
    Ports::Saving::LoadHeaders = [] { GlobalParam::I()->saveSlotHeader.header[10].enabled = true; };
    Open();
    TouchToStart();
    Tap("Continue");
    Tap("NewGame");
    Frames(40);
    EXPECT_TRUE(Changer().isIdle());
    EXPECT_FALSE(IsOn("Continue"));
    Tap(glm::vec2(0));  // the notice
    Frames(20);
    Tap("NewGame");
    FramesUntil([&] { return GameSystem::I()->isTitleReturn(); });
    FramesUntil([&] { return !GameSystem::I()->isTitleReturn(); });
    EXPECT_EQ(Changer().GetNowScene(), "Title") << "without a story to tell the title comes back";
}

TEST_F(TitleTest, ANewGameHandsTheDarkScreenToTheOpening) {
    AllowErrors("_DB Length is 0");
    ScpLabel started = ScpLabel::NONE;
    Ports::Script::Start = [&](ScpLabel label, Callback<>) {
        started = label;
        return true;
    };
    Open();
    constexpr glm::vec2 newGame{-135, -232};
    Tap(newGame);
    Frames(4);
    Tap(newGame);
    Frames(40);
    EXPECT_FALSE(Changer().isFadeWait()) << "a double tap chooses nothing";
    Tap("NewGame");
    FramesUntil([&] { return started == ScpLabel::MainEvent_001; });
    Frames(30);
    EXPECT_TRUE(Changer().isFadeWait());
    EXPECT_FALSE(Shows("Loading") || Shows("Logo")) << "nothing hides the scene";
}

}  // namespace
