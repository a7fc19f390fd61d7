#include "engine/stage/canvas/button.h"

#include "engine/stage/canvas/image.h"
#include "rig/stage_test.h"

namespace {

// Buttons on one canvas, and which of them were tapped.
class ButtonTest : public StageTest {
protected:
    Button& AddButton(std::string name, glm::vec2 center) {
        Object& object = world.Create(name, &canvas);
        object.place.position = glm::vec3(center, 0);
        object.place.size = {100, 100};
        object.AddComponent<Image>().filled = true;
        auto& button = object.AddComponent<Button>();
        button.onTap.Add({&button, [this, name] { taps += name; }});
        return button;
    }
    std::string Tap(glm::vec2 at) {
        taps.clear();
        StageTest::Tap(at);
        return taps;
    }

    Object& canvas = AddCanvas().GetObject();
    Button& below = AddButton("B", {0, 0});
    std::string taps;
};

TEST_F(ButtonTest, AHeldPressSurvivesAShortClosingOfTheGate) {
    bool changing = false;
    controls.input.AddGateCondition([&] { return !changing; });
    Press({0, 0});
    changing = true;
    Frames(3);
    changing = false;
    Release({0, 0});
    EXPECT_EQ(taps, "B");

    int releases = 0;
    below.onRelease.Add({&below, [&] { ++releases; }});
    Press({0, 0});
    controls.input.SetGateSwitch(false);
    Release({0, 0});
    EXPECT_EQ(taps, "B") << "closed at the release";
    EXPECT_EQ(releases, 1) << "releases always arrive";
    EXPECT_EQ(Tap({0, 0}), "");
    changing = true;
    controls.input.SetGateSwitch(true);
    EXPECT_EQ(Tap({0, 0}), "") << "the switch alone does not open it";
    Press({0, 0});
    changing = false;
    Release({0, 0});
    EXPECT_EQ(taps, "") << "closed at the press";
}

TEST_F(ButtonTest, OnlyAReleaseInsideTaps) {
    auto& other = AddButton("C", {200, 0});
    EXPECT_EQ(Tap({30, 30}), "B");

    taps.clear();
    Press({0, 0});
    EXPECT_EQ(below.Look(), ButtonLook::Pressed);
    Move({90, 0});
    EXPECT_EQ(below.Look(), ButtonLook::Normal) << "letting go here would do nothing";
    Release({200, 0});
    EXPECT_EQ(taps, "") << "neither the one it left nor the one it came to";

    Press({0, 0}, 0);
    Press({200, 0}, 1);
    Release({200, 0}, 1);
    EXPECT_EQ(taps, "") << "one press at a time";
    Release({0, 0}, 0);
    EXPECT_EQ(taps, "B");

    taps.clear();
    Press({0, 0});
    below.GetObject().SetActive(false);
    below.GetObject().SetActive(true);
    Release({0, 0});
    EXPECT_EQ(taps, "") << "it was hidden in between";
    EXPECT_EQ(Tap({200, 0}), "C") << "and holds up nobody";

    taps.clear();
    Press({0, 0});
    controls.input.CancelAll();
    Frames(1);
    EXPECT_EQ(taps, "") << "a cancelled press";
    EXPECT_EQ(below.Look(), ButtonLook::Normal);
    EXPECT_EQ(Tap({200, 0}), "C");

    taps.clear();
    other.onTap = {};
    other.Click();
    below.Click();
    EXPECT_EQ(taps, "B") << "listeners are replaced as a whole, and code can tap";
}

TEST_F(ButtonTest, ShowsTheMouseWhatItWouldHit) {
    controls.input.SetMouse(glm::vec2(10, 0));
    Frames(1);
    EXPECT_EQ(below.Look(), ButtonLook::Highlighted);
    EXPECT_EQ(Tap({10, 0}), "B");
    EXPECT_EQ(below.Look(), ButtonLook::Highlighted) << "still under the mouse";
    controls.input.SetMouse(glm::vec2(300, 0));
    Frames(1);
    EXPECT_EQ(below.Look(), ButtonLook::Normal);
}

TEST_F(ButtonTest, TouchesShowEachChangeForOneFrame) {
    Input& input = controls.input;
    std::string phases;
    const auto show = [&] {
        Frames(1);
        phases += input.Touches().empty() ? '-' : "BMSEC"[static_cast<int>(input.Touches()[0].phase)];
    };
    input.Press(0, {1, 1});
    input.Release(0, {1, 1});
    input.Press(0, {5, 5});
    input.Move(0, {6, 6});
    input.Move(0, {7, 7});
    for (int i = 0; i < 5; ++i) show();
    EXPECT_EQ(phases, "BEBMS") << "a tap shorter than a frame takes two; the next one waits";
    EXPECT_EQ(input.Touches()[0].position, glm::vec2(7, 7));
    input.CancelAll();
    show();
    show();
    EXPECT_EQ(phases, "BEBMSC-");

    input.SetGateSwitch(false);
    input.PressBack();
    Frames(1);
    EXPECT_TRUE(input.BackPressed() && !input.IsGateOpen()) << "whoever serves it asks the gate";
    Frames(1);
    EXPECT_FALSE(input.BackPressed());
}

}  // namespace
