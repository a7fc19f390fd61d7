#include "ui/animation/ui_animation.h"

#include "rig/world_test.h"

namespace {

using enum eUIAnimationPlayType;
using Tmp = eUIAnimationTmp;

class UIAnimationTest : public WorldTest {
protected:
    UIAnimationTest() : object(world.Create("Panel")) {
        object.place.position = {100, 40, 0};
        group = &object.AddComponent<AlphaGroup>();
        panel = &object.AddComponent<UIAnimation>();
    }
    float X() const { return object.place.position.x; }
    float Y() const { return object.place.position.y - 40; }
    UIAnimation::OnAnimationEnd Count() {
        return {panel, [this] { ++ended; }};
    }

    Object& object;
    AlphaGroup* group;
    UIAnimation* panel;
    int ended = 0;
};

TEST_F(UIAnimationTest, AShowClipBeginsOneFrameLaterAndEndsOnce) {
    panel->startFunc.tempType = Tmp::MOVE_LEFT_IN;
    panel->StartAnimation(START, true, false, Count());
    EXPECT_TRUE(panel->isAnimation());
    EXPECT_EQ(X(), 84);
    EXPECT_EQ(group->alpha, 0);
    EXPECT_FALSE(group->takesTouches);
    for (const float x : {84.f, 86.343f, 92.f, 97.657f, 100.f}) {
        Frames(1, 0.05);
        EXPECT_NEAR(X(), x, 0.001f);
        EXPECT_FALSE(group->takesTouches);
        EXPECT_EQ(ended, 0);
    }
    Frames(1, 0.05);
    EXPECT_TRUE(group->takesTouches);
    EXPECT_EQ(group->alpha, 1);
    EXPECT_FALSE(panel->isAnimation());
    panel->StartAnimation(START, true, false, Count());
    EXPECT_FALSE(panel->isAnimation()) << "the same request again does nothing";
    Frames(3);
    EXPECT_EQ(ended, 1);
    panel->StartAnimation(START, true, true);
    EXPECT_EQ(X(), 84) << "unless it restarts";
}

TEST_F(UIAnimationTest, TemplatesMoveAsDesigned) {
    struct Case {
        eUIAnimationTmp type;
        float seconds;
        float x, y, scale, alpha;
    };
    for (const Case& c : {
             Case{Tmp::SCALE_IN, 0.1f, 0, 0, 1.01754f, 1.0877f},
             Case{Tmp::SCALE_OUT, 0.2f, 0, 0, 0.7f, 0},
             Case{Tmp::CLOCK_MOVE_IN, 0.25f, 0, 263.67f, 1, 1},
             Case{Tmp::CLOCK_MOVE_IN, 0.5f, 0, 117.19f, 1, 1},
             Case{Tmp::CLOCK_MOVE_IN, 0.75f, 0, 13.67f, 1, 1},
             Case{Tmp::FUNC_WINDOW_IN, 0.05f, 279, 0, 1, 0.25f},
             Case{Tmp::BATTLE_TARGET, 0.4f, 0, 0, 1.1f, 0.75f},
             Case{Tmp::MOVE_DOWN_OUT, 0.2f, 0, -16, 1, 0},
         }) {
        panel->startFunc.tempType = c.type;
        panel->StartAnimation(START, true, true);
        Frames(1, 0);
        Frames(5, c.seconds / 5);
        const auto name = NameOf(c.type);
        EXPECT_NEAR(X() - 100, c.x, 0.01f) << name;
        EXPECT_NEAR(Y(), c.y, 0.01f) << name;
        EXPECT_NEAR(object.place.scale.x, c.scale, 0.00002f) << name;
        EXPECT_NEAR(group->alpha, c.alpha, 0.0001f) << name;
        panel->InitFunc();
    }
    EXPECT_EQ(SetupOf({Tmp::CLOCK_MOVE_IN, 3, 2}).funcTime, 1) << "its time is fixed";
    EXPECT_EQ(SetupOf({Tmp::CLOCK_MOVE_IN, 3, 2}).moveStart.y, 1000);
    EXPECT_EQ(SetupOf({Tmp::SCALE_IN, 3, 1, 0.5f}).scleStart.x, 0.4f);
}

TEST_F(UIAnimationTest, AClipThatChainsToTheLoopNeverReports) {
    panel->startFunc.tempType = Tmp::FIELD_POINT_IN;
    panel->idleFunc.tempType = Tmp::FIELD_POINT_IDLE;
    panel->StartAnimation(START, true, false, Count());
    Frames(1, 0);
    Frames(2, 0.1);
    EXPECT_EQ(panel->GetAnimationPlayType(), IDLE);
    EXPECT_TRUE(group->takesTouches) << "a loop blocks nothing";
    Frames(60);
    EXPECT_TRUE(panel->isAnimation());
    EXPECT_EQ(ended, 0);
}

TEST_F(UIAnimationTest, HiddenPanelsStayUntouchable) {
    panel->endFunc.tempType = Tmp::ALPHA_OUT;
    panel->StartAnimation(END, true, false, Count());
    Frames(12);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(group->alpha, 0);
    EXPECT_FALSE(group->takesTouches);

    panel->SkipAnimation(START);
    EXPECT_TRUE(group->takesTouches);
    panel->StartAnimation(END, true, false, Count());
    panel->SkipAnimation(END);
    EXPECT_FALSE(group->takesTouches);
    EXPECT_FALSE(panel->isAnimation());
    Frames(12);
    EXPECT_EQ(ended, 1) << "a skipped clip does not report";

    panel->SetDisable();
    panel->SkipAnimation(START);
    EXPECT_TRUE(group->takesTouches) << "switched off is not for good";
}

TEST_F(UIAnimationTest, PreparingShowsTheFirstPoseAndBlocksNoLaterClip) {
    panel->startFunc.tempType = Tmp::MOVE_LEFT_IN;
    panel->StartAnimation(START, false);
    Frames(5);
    EXPECT_EQ(X(), 84);
    EXPECT_FALSE(panel->isAnimation());
    EXPECT_FALSE(group->takesTouches);
    panel->debugStop = true;
    panel->StartAnimation(START);
    EXPECT_FALSE(panel->isAnimation());
    panel->debugStop = false;
    panel->StartAnimation(START);
    Frames(12);
    EXPECT_EQ(X(), 100);
}

TEST_F(UIAnimationTest, AnInactivePanelPausesItsClip) {
    panel->startFunc.tempType = Tmp::MOVE_LEFT_IN;
    panel->StartAnimation(START, true, false, Count());
    Frames(3);
    const float x = X();
    object.SetActive(false);
    EXPECT_FALSE(panel->isAnimation());
    Frames(20);
    EXPECT_EQ(X(), x);
    object.SetActive(true);
    EXPECT_TRUE(panel->isAnimation());
    Frames(12);
    EXPECT_EQ(ended, 1);
}

TEST_F(UIAnimationTest, TheEndCallbackMayAskForTheNextClip) {
    panel->startFunc.tempType = Tmp::ALPHA_IN;
    panel->endFunc = {Tmp::MOVE_UP_OUT, 0};  // no duration: complete at once
    panel->StartAnimation(START, true, false, {panel, [this] { panel->StartAnimation(END, true, false, Count()); }});
    Frames(8);
    EXPECT_EQ(ended, 0);
    EXPECT_TRUE(panel->isAnimation());
    Frames(3);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(Y(), 16);
    EXPECT_FALSE(panel->isAnimation());
}

TEST_F(UIAnimationTest, AReversingClipEndsWhereItBegan) {
    panel->setupParam.moveEnd = {50, 0};
    panel->setupParam.reverse = true;
    panel->setupParam.easingCurve = EasingCurve::Elastic;
    panel->StartAnimation(START, true, false, Count());
    Frames(8);
    EXPECT_EQ(X(), 150);
    Frames(12);
    EXPECT_EQ(X(), 100);
    EXPECT_EQ(ended, 1);
}

}  // namespace
