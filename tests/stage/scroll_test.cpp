#include "engine/stage/canvas/alpha_group.h"
#include "engine/stage/canvas/bar.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/scroll_view.h"
#include "rig/stage_test.h"

namespace {

constexpr auto templates = R"xml(<templates>
<template name="Row" size="200,100" dock="top"><image filled="true" fill="0"/><Button/></template>
<template name="List">
  <image name="Window" filled="true" size="200,300">
    <object name="Content" anchor="0,1 1,1" pivot="0.5,1" size="0,1000"/>
    <ScrollView content="Content" bar="../Bar"/>
  </image>
  <image name="Bar" filled="true" size="20,300" pos="150,0">
    <AlphaGroup/>
    <image name="Handle" filled="true" fill="0"/>
    <ScrollBar handle="Handle" vertical="true"/>
  </image>
</template>
<template name="Slider" size="250,20">
  <image filled="true" fill="0"/><image name="Handle" filled="true" fill="0"/>
  <ScrollBar handle="Handle" steps="25" handleSize="0.01"/>
</template>
</templates>)xml";

// A window of 300 onto ten rows of 100, with a bar beside it.
class ScrollTest : public StageTest {
protected:
    ScrollTest() {
        world.templates.Clear();
        world.templates.LoadText(templates, "test");
        Object& made = *world.Instantiate("List", &canvas);
        list = made.GetComponentInChildren<ScrollView>();
        bar = made.GetComponentInChildren<ScrollBar>();
        for (int i = 0; i < 10; ++i) {
            Object& row = *world.Instantiate("Row", list->Content());
            row.place.position.y = static_cast<float>(-100 * i);
            row.GetComponent<Button>()->onTap.Add({bar, [this, i] { taps += std::to_string(i); }});
        }
        Frames(1);
    }
    std::string Tap(glm::vec2 at) {
        taps.clear();
        StageTest::Tap(at);
        return taps;
    }

    Object& canvas = AddCanvas().GetObject();
    ScrollView* list;
    ScrollBar* bar;
    std::string taps;  // the rows that were tapped
};

TEST_F(ScrollTest, ADragMovesTheListAndTapsNothing) {
    EXPECT_EQ(Tap({0, 100}), "0");
    taps.clear();
    Press({0, 0});
    Move({0, 8});
    EXPECT_EQ(list->Position(), 0) << "a finger is never quite still";
    Move({0, 30});
    EXPECT_FLOAT_EQ(list->Position(), 30 - dragThreshold);
    Frames(10);
    Release({0, 30});
    EXPECT_EQ(taps, "") << "released over the same row";
    Frames(30);
    EXPECT_FLOAT_EQ(list->Position(), 30 - dragThreshold) << "no glide after a rest";

    Press({0, 0});
    controls.input.SetGateSwitch(false);
    Move({0, 60});
    EXPECT_FLOAT_EQ(list->Position(), 30 - dragThreshold) << "the gate is shut";
    Release({0, 60});
    controls.input.SetGateSwitch(true);

    Press({0, 0});
    controls.input.Move(0, {0, 30});
    Release({0, 30});
    EXPECT_EQ(taps, "") << "moved and let go within a frame";
    EXPECT_TRUE(list->IsMoving()) << "and thrown by it";
}

TEST_F(ScrollTest, TheLastOfSeveralFingersLeads) {
    Press({-50, -100});
    Move({-50, -50});
    Press({50, 100}, 1);
    Move({50, 130}, 1);
    const float led = list->Position();
    EXPECT_FLOAT_EQ(led, 38 + 18);
    Move({-50, -40});
    EXPECT_FLOAT_EQ(list->Position(), led) << "it must not jump from one to the other";
    Release({-50, -40});
    Move({50, 140}, 1);
    EXPECT_FLOAT_EQ(list->Position(), led + 10);

    Press({-50, -100});
    Move({-50, -50});
    Release({-50, -50});
    list->Stop();
    const float left = list->Position();
    Move({50, 145}, 1);
    EXPECT_FLOAT_EQ(list->Position(), left + 5) << "the finger that stays takes over";
    Release({50, 145}, 1);
}

TEST_F(ScrollTest, AThrownListGlidesUntilItIsTouched) {
    for (const int way : {1, -1}) {  // forward and back
        list->SetPosition(350);
        Press({0, -100 * way});
        for (int i = 1; i <= 4; ++i) Move({0, (-100 + 40 * i) * way});
        Release({0, 60 * way});
        const float thrown = list->Position();
        Frames(5);
        EXPECT_GT((list->Position() - thrown) * static_cast<float>(way), 50);
        EXPECT_EQ(Tap({0, 0}), "") << "this touch only stops it";
        EXPECT_FALSE(list->IsMoving());
        EXPECT_EQ(Tap({0, 0}).size(), 1u);
    }
}

TEST_F(ScrollTest, ItsEndsAreElastic) {
    Press({0, 100});
    Move({0, 0});
    Move({0, -100});
    const float pulled = list->Position();
    EXPECT_LT(pulled, -30);
    EXPECT_GT(pulled, -100) << "harder to pull than to scroll";
    Release({0, -100});
    Frames(30);
    EXPECT_EQ(list->Position(), 0);

    list->SetPosition(690);
    Press({0, -100});
    for (int i = 1; i <= 3; ++i) Move({0, -100 + 60 * i});
    Release({0, 80});
    for (int i = 0; i < 60; ++i) {
        Frames(1, i == 3 ? 0.4 : frame);  // a long frame must not throw it about
        ASSERT_LT(list->Position(), 900);
    }
    EXPECT_EQ(list->Position(), 700);
}

TEST_F(ScrollTest, TheBarFollowsAndLeads) {
    int notices = 0;
    bar->onValue.Add({bar, [&] { ++notices; }});
    list->SetPosition(350);
    Frames(1);
    EXPECT_FLOAT_EQ(bar->Value(), 0.5f);
    EXPECT_FLOAT_EQ(bar->HandleSize(), 0.3f);
    EXPECT_EQ(notices, 0);

    Press({150, 0});
    Move({150, -200});
    EXPECT_EQ(list->Position(), 700);
    EXPECT_EQ(notices, 1);
    Press({150, 0}, 1);
    Move({150, 50}, 1);
    const float led = list->Position();
    EXPECT_LT(led, 350);
    Move({150, -190});
    EXPECT_EQ(list->Position(), led) << "the second finger leads";
    Release({150, 50}, 1);
    Release({150, -190});

    controls.input.SetMouse(glm::vec2(0, 0));
    controls.input.TurnWheel(1);
    Frames(1);
    EXPECT_LT(list->Position(), 700);

    list->Content()->SetSize({200, 300});
    Frames(60);
    EXPECT_EQ(list->Position(), 0);
    EXPECT_EQ(bar->GetComponent<AlphaGroup>()->alpha, 0) << "all fits";
    Press({0, 100});
    Move({0, 60});
    Release({0, 60});
    EXPECT_EQ(list->Position(), 0);
    EXPECT_EQ(taps, "0") << "nothing to scroll: a shaky tap stays one";
}

TEST_F(ScrollTest, ASliderInARowLeavesTheListItsDrags) {
    auto* slider = world.Instantiate("Slider", list->Content()->Children()[0].get())->GetComponent<ScrollBar>();
    const glm::vec2 handle = FindIn(slider->GetObject(), "Handle")->WorldPosition();
    Press(handle);
    Move(handle + glm::vec2(5, 30));
    Release(handle + glm::vec2(5, 30));
    EXPECT_EQ(slider->Value(), 0);
    EXPECT_GT(list->Position(), 10);
    list->Stop();
    list->SetPosition(0);
    Press(handle);
    Move(handle + glm::vec2(60, 20));
    Release(handle + glm::vec2(60, 20));
    EXPECT_GT(slider->Value(), 0.2f);
    EXPECT_EQ(list->Position(), 0);
    EXPECT_EQ(taps, "");
}

TEST_F(ScrollTest, ASteppedBarTellsOnlyThePlayersSteps) {
    list->GetObject().Parent()->SetActive(false);
    auto* slider = world.Instantiate("Slider", &canvas)->GetComponent<ScrollBar>();
    std::vector<float> told;
    slider->onValue.Add({slider, [&] { told.push_back(slider->Value() * 24); }});
    slider->SetValue(7 / 24.0f);
    EXPECT_FLOAT_EQ(slider->Value() * 24, 7);
    EXPECT_TRUE(told.empty());
    const Object& handle = *FindIn(slider->GetObject(), "Handle");
    EXPECT_FLOAT_EQ(handle.Size().x, 25) << "never smaller than a tenth";

    const float start = handle.WorldPosition().x, step = 225 / 24.0f;
    Press({start, 0});
    Move({start + step * 2, 0});
    Move({start + step * 2.3f, 0});
    Move({start + step * 3.1f, 0});
    Release({start + step * 3.1f, 0});
    EXPECT_EQ(told, (std::vector<float>{9, 10}));
    Tap({120, 0});
    EXPECT_EQ(slider->Value(), 1);
}

}  // namespace
