/*
 * Runs the services of the game system over simulated frames: queued sounds, the back key, the
 * return to the title, the save badge and the play clock. The fixture registers the scenes and
 * replaces the dialog's ports, so that a test can see a question and answer it itself. Fixed frame
 * counts rest on a frame of 1/30 s. Where a scene change or a fade sets the pace, the tests
 * advance until the changer reports the phase they need.
 */
#include "ports/script.h"
#include "ports/ui.h"
#include "rig/frame_test.h"
#include "state/random_table.h"
#include "tables/SELabel.h"

namespace {

class FrameServicesTest : public FrameTest {
protected:
    FrameServicesTest() {
        AddScene("Title");
        AddScene("Menu");
        // The dialog counts as open for as long as the answer callback is held here.
        Ports::Dialog::Ask = [this](SystemStringLabel, Callback<int> answer) { m_Answer = std::move(answer); };
        Ports::Dialog::isActive = [this] { return static_cast<bool>(m_Answer); };
    }

    bool WasAsked() const { return static_cast<bool>(m_Answer); }
    // The callback is taken out before it runs, so the dialog already counts as closed inside it,
    // and a new question asked from there would not be wiped afterwards.
    void Answer(int choice) { std::exchange(m_Answer, nullptr)(choice); }
    void PressBack() {
        controls.input.PressBack();
        Frames(1);
    }
    GameSystem& System() { return *GameSystem::I(); }

    Callback<int> m_Answer;
};

TEST_F(FrameServicesTest, QueuedSoundsFollowOneAnotherByDrawnGaps) {
    auto& random = GlobalParam::I()->random;
    random = RandomTableManager({2, 0, 1, 0, 0, 0});  // gaps of 0.08, 0.04 and 0.06 s
    random.Initialize(0);
    const auto Played = [&] { return random.GetNowPos(); };  // one number each
    for (const SELabel sound : {SELabel::SE_SYSTEM_001, SELabel::SE_SYSTEM_002, SELabel::SE_SYSTEM_003})
        System().AddPlaySE(sound);
    EXPECT_EQ(Played(), 1) << "the first one at once";
    // Two frames last 0.067 s, short of the 0.08 s gap, and the third makes 0.1 s. The next gap of
    // 0.04 s is likewise open after one frame and over after two.
    Frames(2);
    EXPECT_EQ(Played(), 1);
    Frames(1);
    EXPECT_EQ(Played(), 2);
    Frames(1);
    EXPECT_EQ(Played(), 2);
    Frames(1);
    EXPECT_EQ(Played(), 3);

    // Outlasts the last gap of 0.06 s, so the first of the new sounds plays at once as the fourth
    // draw. Without the fade the other two would bring the count to 6.
    Frames(3);
    for (int i = 0; i < 3; ++i) System().AddPlaySE(SELabel::SE_SYSTEM_001);
    Changer().StartFadeOut();
    Frames(30);
    EXPECT_EQ(Played(), 4) << "a fade empties the queue";
}

TEST_F(FrameServicesTest, TheBackKeyServesTheScreenThenOffersTheTitle) {
    PressBack();
    EXPECT_FALSE(WasAsked()) << "not before the title was seen";
    System().SetTitleInit();

    int served = 0;
    System().SetEscapeCallback(Callback<>(&System(), [&] { ++served; }));
    PressBack();
    EXPECT_EQ(served, 1);
    // Three presses must be lost, one for each cause. Input is switched on again before the fade
    // starts, so that the fade alone has to stop the second press.
    System().SetEventsystemEnable(false);
    PressBack();
    System().SetEventsystemEnable(true);
    Changer().StartFadeOut();
    PressBack();
    FramesUntil([&] { return Changer().isFadeWait(); });
    System().SetEventsystemEnable(true);  // as a dialog does when it closes
    PressBack();
    Changer().StartFadeIn();
    FramesUntil([&] { return Changer().isIdle(); });
    EXPECT_EQ(served, 1) << "dropped while input is off, the screen fades or waits in the dark";

    {
        Object& screen = world.Create("screen");
        System().SetEscapeCallback(Callback<>(&screen, [&] { ++served; }));
        world.Destroy(&screen);
    }
    PressBack();
    EXPECT_TRUE(WasAsked()) << "a handler whose screen is gone counts as none";
    PressBack();
    Answer(0);
    EXPECT_FALSE(System().isTitleReturn());
    // Answer has emptied the callback, so the refusal must leave the key able to ask afresh.
    PressBack();
    Answer(1);
    EXPECT_TRUE(System().isTitleReturn());
}

TEST_F(FrameServicesTest, TheWayToTheTitleEndsEverything) {
    std::string log;
    Ports::Script::isEnable = [] { return true; };
    Ports::Script::Stop = [&] { log += "stop "; };
    Ports::Script::CloseSystem = [&] { log += "close "; };
    Ports::HeaderBar::EndAnimation = [&](bool forget) { log += forget ? "header " : "?"; };
    EXPECT_TRUE(Changer().SceneChange("Title", true));
    FramesUntil([&] { return Changer().isIdle(); });
    world.LoadScene("Menu");
    Frames(1);

    // The second call must change nothing: the log holds each step once.
    System().GoTitle();
    System().GoTitle();
    FramesUntil([&] { return !Changer().isIdle() && !Changer().isFade() && !Changer().isFadeWait(); });
    EXPECT_EQ(log, "stop header close ");
    EXPECT_FALSE(world.IsSceneLoaded("Menu"));
    FramesUntil([&] { return Changer().isIdle(); });
    EXPECT_EQ(Changer().GetNowScene(), "Title") << "also from the title itself";
}

TEST_F(FrameServicesTest, TheSaveBadgeShowsForASecondFromTheLatestSave) {
    const Object& badge = *world.FindScene("CommonSystem")->Find("CommonSystem/LoadingCanvas/AutoSave");
    EXPECT_FALSE(badge.IsActive());
    System().ViewAutoSave(-64);
    Frames(15);
    // Comes half a second after the first save and restarts the time. The badge is still up 44
    // frames after the first call and gone 31 frames after the second.
    System().ViewAutoSave(-128);
    EXPECT_EQ(badge.place.position.y, -128);
    Frames(29);
    EXPECT_TRUE(badge.IsActive());
    Frames(2);
    EXPECT_FALSE(badge.IsActive());
}

TEST_F(FrameServicesTest, ThePlayClockCountsLongHoursWithoutLossAndSkipsTheBackground) {
    GlobalParam& state = *GlobalParam::I();
    // A float near 300000 moves in steps of 1/32 s. Adding 1/30 s to it in every frame would round
    // each time and give 300 * 0.03125 = 9.375 s instead of 10.
    state.CalendarTime = 300000;
    Frames(300);
    EXPECT_NEAR(state.CalendarTime, 300010, 0.04);
    world.NotifyPause(true);
    world.NotifyPause(false);
    Frames(1, 500);
    EXPECT_NEAR(state.CalendarTime, 300010, 0.04);
    // Two more seconds would lead to 360000.5, so the clock has to stop at 359999.
    state.CalendarTime = 359998.5f;
    Frames(60);
    EXPECT_EQ(state.CalendarTime, 359999);
}

TEST_F(FrameServicesTest, TheWayToTheTitleWaitsForARunningSceneChange) {
    AddScene("Elsewhere");
    // Offsets from 0 to 27 frames place the request at different points of the change. Elsewhere
    // must still become the current scene before Title follows.
    for (int frames = 0; frames < 30; frames += 3) {
        ASSERT_TRUE(Changer().SceneChange("Elsewhere", false));
        Frames(frames);
        System().GoTitle();
        FramesUntil([&] { return Changer().GetNowScene() == "Elsewhere"; });
        FramesUntil([&] { return Changer().GetNowScene() == "Title" && Changer().isIdle(); });
        System().SetTitleInit();
    }
}

}  // namespace
