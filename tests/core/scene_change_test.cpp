#include <random>

#include "core/scenes/mmenu.h"
#include "engine/base/templates/template_binder.h"
#include "ports/ui.h"
#include "rig/frame_test.h"

namespace {

// A scene's owner in one: brightens the screen as soon as it is.
struct Opener : Component {
    void Start() override { SceneChangeManager::I()->StartFadeIn(time); }
    float time = SceneChangeManager::DEFAULT_FADE_TIME;
    void Fields(auto& f) { f("time", time); }
};

class SceneChangeTest : public FrameTest {
protected:
    SceneChangeTest() {
        RegisterComponents<Opener>();
        AddScene("Title", "<Opener/>");
        AddScene("Town", "<Opener/>");
        AddScene("Dark");
        AddScene("Menu");
    }
    void GoTo(std::string_view scene) {
        EXPECT_TRUE(Changer().SceneChange(scene, true));
        FramesUntil([&] { return Changer().isIdle(); });
    }
    bool Input() { return GameSystem::I()->GetEventsystemEnable(); }
    // What covers the screen, 0 to 1.
    float Cover() {
        const auto* image = Find("Fade")->GetComponent<Graphic>();
        return image->IsEnabled() ? image->color.a : 0;
    }
};

TEST_F(SceneChangeTest, DarkensChangesAndStaysDarkUntilTheNewSceneBrightens) {
    EXPECT_EQ(Cover(), 0) << "the first screen stays visible while the game is loaded behind it";
    GoTo("Title");
    FramesUntil([&] { return Cover() == 0; });
    world.LoadScene("Menu");
    Frames(2);

    EXPECT_TRUE(Changer().SceneChange("Dark", true));
    EXPECT_FALSE(Changer().isIdle()) << "from the request on";
    EXPECT_FALSE(Input());
    Frames(1);
    EXPECT_TRUE(Changer().isFade());
    const int frames = 1 + FramesUntil([&] { return Changer().isIdle(); });
    EXPECT_LE(frames, 35);
    EXPECT_EQ(world.LoadedScenes(), (std::vector<std::string>{"CommonSystem", "Dark"})) << "overlays go too";
    EXPECT_EQ(world.ActiveScene().Name(), "Dark");
    Frames(20);
    EXPECT_EQ(Cover(), 1);
    EXPECT_FALSE(Input());

    Changer().StartFadeIn();
    FramesUntil([&] { return Changer().isIdle(); });
    EXPECT_EQ(Cover(), 0);
    EXPECT_TRUE(Input());
}

TEST_F(SceneChangeTest, RefusesWithAWarning) {
    GoTo("Title");
    ExpectWarning("[SceneChangeManager] 同じシーンに遷移しようとしました nextScene = Title m_eCurrentScene = Title");
    EXPECT_FALSE(Changer().SceneChange("Title", true));
    EXPECT_TRUE(Input());
    EXPECT_TRUE(Changer().SceneChange("Dark", true));
    EXPECT_TRUE(Changer().SceneChange("Town", true)) << "of two in one frame the later one counts";
    Frames(1);
    ExpectWarning("[SceneChangeManager] 遷移中に遷移しようとしています");
    EXPECT_FALSE(Changer().SceneChange("Dark", true));
    FramesUntil([&] { return Changer().isIdle(); });
    EXPECT_EQ(Changer().GetNowScene(), "Town");
    GoTo("Title");
    EXPECT_TRUE(Changer().SceneChange("Title", false)) << "without the check a scene may be entered anew";
    FramesUntil([&] { return Changer().isIdle(); });
}

TEST_F(SceneChangeTest, FadesOfTheOldSceneCannotCancelTheChange) {
    GoTo("Title");
    Changer().StartFadeOut();
    FramesUntil([&] { return Changer().isFadeWait(); });
    EXPECT_TRUE(Changer().SceneChange("Dark", true)) << "accepted while the screen waits in the dark";
    while (Changer().GetNowScene() != "Dark") {
        Changer().StartFadeOut();
        Changer().StartFadeIn();
        Frames(1);
    }
    FramesUntil([&] { return Changer().isIdle(); });
    EXPECT_EQ(Cover(), 1);
}

TEST_F(SceneChangeTest, AnOverlayThatIsStillLoadingGoesToo) {
    std::string page;
    for (int i = 0; i < 3000; ++i) page += "<object name='row'/>";
    world.templates.Forget("Menu.xml");
    AddScene("Menu", page);
    world.clock.SetSource(
        [now = 0.0]() mutable { return now += 0.001; });  // every look at the clock takes a millisecond
    GoTo("Title");
    FramesUntil([&] { return Changer().isIdle(); });
    for (const bool toTitle : {false, true}) {
        int calls = 0;
        MMenu::StartMenu(eMenuState::TOP, false, nullptr, nullptr, Callback<>(GameSystem::I(), [&] { ++calls; }));
        FramesUntil([&] { return world.LoadedScenes().back() == "Menu"; });
        ASSERT_FALSE(world.IsSceneLoaded("Menu"));
        if (toTitle)
            GameSystem::I()->GoTitle();
        else
            EXPECT_TRUE(Changer().SceneChange("Town", true));
        const std::string goal = toTitle ? "Title" : "Town";
        FramesUntil([&] { return Changer().GetNowScene() == goal && Changer().isIdle() && Cover() == 0; });
        EXPECT_EQ(world.LoadedScenes(), (std::vector<std::string>{"CommonSystem", goal}));
        Frames(60);
        EXPECT_TRUE(Changer().isIdle() && Cover() == 0 && Input());
        EXPECT_EQ(calls, 0) << "the launcher leaves the screen to the new scene";
    }
}

TEST_F(SceneChangeTest, ASceneThatCannotLoadLeadsToTheTitle) {
    AllowErrors("There is no scene");
    ExpectError("[SceneChangeManager] The scene \"Nowhere\" cannot be loaded");
    GoTo("Nowhere");
    EXPECT_EQ(Changer().GetNowScene(), "Title");

    GoTo("Dark");
    world.templates.Forget("Title.xml");
    std::string told;
    Ports::Dialog::Tell = [&](std::string_view, std::string_view en, Callback<> tapped) {
        told = en;
        tapped();
    };
    ExpectError("[SceneChangeManager] The scene \"Title\" cannot be loaded");
    GoTo("Title");
    EXPECT_EQ(told, "The game cannot go on.\nPlease start it again.");
    EXPECT_TRUE(world.WantsToQuit());
}

TEST_F(SceneChangeTest, TwoHundredChangesWithTapsEndBrightAndLeaveNothingBehind) {
    GoTo("Title");
    FramesUntil([&] { return Changer().isIdle(); });
    const std::size_t objects = world.CountObjects();
    std::mt19937 random(7);
    const float times[] = {0, 0.01f, 0.1f, 0.25f, 0.5f};
    for (int i = 0; i < 200; ++i) {
        const std::string_view scene = i % 2 ? "Title" : "Town";
        ASSERT_TRUE(Changer().SceneChange(scene, times[random() % 5], {0, 0, 0, 1}, true));
        for (int frame = 0; frame == 0 || !Changer().isIdle(); ++frame) {
            ASSERT_LT(frame, 100);
            if (random() % 3 == 0) controls.input.Press(0, {static_cast<float>(random() % 600), 0});
            if (random() % 3 == 0) controls.input.Release(0, {0, 0});
            if (random() % 5 == 0) controls.input.PressBack();
            Frames(1);
        }
        ASSERT_EQ(Changer().GetNowScene(), scene);
        ASSERT_EQ(Cover(), 0) << i;
        ASSERT_TRUE(controls.input.IsGateOpen()) << i;
    }
    EXPECT_EQ(world.CountObjects(), objects);
    EXPECT_EQ(world.routines.Count(), 0u);
}

}  // namespace
