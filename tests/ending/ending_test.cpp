#include <random>

#include "core/audio/sound_manager.h"
#include "core/game/game_system.h"
#include "core/scenes/scene_change_manager.h"
#include "ending/ending_clips.h"
#include "ending/install.h"
#include "rig/game_test.h"
#include "rig/stage_test.h"
#include "saving/m_save_load.h"
#include "tables/BGMLabel.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

class EndingClipsTest : public StageTest {
protected:
    EndingClipsTest() {
        InstallEnding();
        world.templates.LoadText(R"(<template name="Show" size="1000,900">
            <object name="Shots">
                <image name="P0"/><image name="P1"/><image name="P2"/><image name="P3"/><image name="P4"/>
                <Ending_ScreenShot_Connect childRects="P{0..4}"/>
            </object>
            <object name="Text" size="100,2000"/>
            <object name="Cloud" size="200,50" pos="1099,0"/>
            <Ending_ScreenShot duration="10" ParentRect="Shots"/>
            <Ending_Text duration="60" TargetText="Text"/>
            <Ending_CloudMove TargetImage="Cloud" Speed="2"/>
        </template>)",
                                 "test");
        show = world.Instantiate("Show");
    }

    Ref<Object> show;
};

TEST_F(EndingClipsTest, PicturesFadeInOneByOneAndOutTogether) {
    struct Case {
        float time;
        int picture;
        float alpha, scale;
    };
    auto& clip = *show->GetComponent<Ending_ScreenShot>();
    clip.OnTimelineStart();
    // The step from 0.25 to 2.1 is one slow frame: the first picture must not stay half shown.
    for (const Case& c :
         {Case{0.25f, 0, 0.5f, 1.05f}, Case{0.25f, 1, 0, 1.1f}, Case{2.1f, 1, 0.2f, 1.08f}, Case{2.1f, 0, 1, 1},
          Case{8.9f, 4, 1, 1}, Case{9.45f, 0, 0.5f, 1}, Case{9.45f, 4, 0.5f, 1}, Case{9.95f, 2, 0, 1}}) {
        clip.OnClipFrame(c.time);
        const Object& picture = *FindIn(*show, fmt::format("Shots/P{}", c.picture));
        EXPECT_NEAR(picture.GetComponent<Image>()->color.a, c.alpha, 1e-4) << c.time << " s, picture " << c.picture;
        EXPECT_NEAR(picture.place.scale.x, c.scale, 1e-4) << c.time << " s, picture " << c.picture;
    }
}

TEST_F(EndingClipsTest, TextRisesAndCloudsComeRound) {
    show->GetComponent<Ending_Text>()->OnClipFrame(30);
    EXPECT_FLOAT_EQ(FindIn(*show, "Text")->place.position.y, 1450);

    const float& x = FindIn(*show, "Cloud")->place.position.x;
    Frames(4, 0.125);
    EXPECT_FLOAT_EQ(x, 1100) << "at the very edge it is still on its way";
    Frames(1, 0.125);
    EXPECT_FLOAT_EQ(x, -100);
}

class EndingTest : public GameTest {
protected:
    static bool AsksForATap() { return DialogMessageManager::I()->isActive(); }
    void SkipCredits() {
        Open("Ending");
        Game().activeSceneLabel = SceneFileLabel::TOWN_TOP;  // as the last script leaves it
        world.clock.timeScale = 50;
        WaitUntil([&] { return world.clock.timeScale == 1; }, "the end of the credits");
    }
};

TEST_F(EndingTest, TheCreditsLeadToAClearedSave) {
    Begin(PreparedGame::LateGame);
    SkipCredits();
    EXPECT_EQ(SoundManager::I()->GetPlayBGMID(), BGMLabel::BGM_ENDING);
    PressBack();
    int frames = 0;
    WaitUntil([&] { return ++frames, AsksForATap(); }, "the message");
    EXPECT_GT(frames, 90) << "the back key neither asks nor shortens the rest";
    EXPECT_EQ(Game().clearNum, 0);
    ExpectGoodLayout();

    TapAt({0, 0});
    WaitUntil([&] { return world.IsSceneLoaded("Menu"); }, "the save page");
    Settle();
    EXPECT_EQ(Game().clearNum, 1);
    const Object* home = Find("Home");
    EXPECT_FALSE(home && CanTap(*home));
    Tap("SaveSlotRow#0/Button");
    TapText("Yes");
    Settle();
    for (const int slot : {0, GlobalDefine::SAVE_AUTO_SLOT}) {
        const SaveSlotHeader& header = Game().saveSlotHeader.header[slot];
        EXPECT_TRUE(header.ending) << slot;
        EXPECT_EQ(header.clearNum, 1) << slot;
        EXPECT_EQ(header.mapPos, SceneFileLabel::TOWN_TOP) << slot;
    }
}

TEST_F(EndingTest, ClosingTheSavePageReachesTheTitleWhateverTheFrameTimes) {
    std::mt19937 random(1);
    std::uniform_real_distribution<double> frameTime(0.004, 0.3);
    const auto run = [&](const std::function<bool()>& until) {
        for (int i = 0; i < 2000 && !until(); ++i) Frames(1, frameTime(random));
        return until();
    };
    Begin(PreparedGame::NewParty);
    for (int round = 0; round < 100; ++round) {
        SkipCredits();
        ASSERT_TRUE(run(AsksForATap));
        Settle();
        TapAt({0, 0});
        ASSERT_TRUE(run([&] { return world.IsSceneLoaded("Menu"); }));
        Settle();
        controls.input.PressBack();
        ASSERT_TRUE(run([&] { return Find("Touch") && SceneChangeManager::I()->isIdle(); })) << "round " << round;
        EXPECT_TRUE(controls.input.IsGateOpen());
    }
}

}  // namespace
