/*
 * Checks when held buttons fire and how a button's state colours its graphics. Each test builds
 * one object from template text, calls the pointer handlers directly and steps the frames by hand.
 * Handlers named in the template lead to the counter beside the button, whose count is then
 * compared with the frames that have passed.
 */
#include "ui/buttons/button_ex.h"

#include "engine/base/templates/template_binder.h"
#include "rig/world_test.h"
#include "ui/buttons/long_press.h"

namespace {

// What the buttons colour, and who hears them.
struct Patch : Graphic {
    void Draw(Painter&, const Rect&) override {}
};
struct Counter : Component {
    int fired = 0;
    void OnFire() { ++fired; }
    // Makes OnFire known by name, so that '.:OnFire' in a template can be bound to it.
    static void Handlers(auto& h) { h("OnFire", &Counter::OnFire); }
};

class ButtonsTest : public WorldTest {
protected:
    ButtonsTest() {
        RegisterComponents<Patch, Counter, UIButtonLongPress, UILongPress, ButtonEx, ButtonExDoStateTransition>();
    }

    Object& Make(const char* text) {
        world.templates.LoadText(text, "button.xml");
        return *world.Instantiate("B");
    }
};

TEST_F(ButtonsTest, ALongPressFiresOnceAHold) {
    Object& made = Make("<template name='B'><Counter/><UIButtonLongPress onLongPress='.:OnFire'/></template>");
    auto& button = *made.GetComponent<UIButtonLongPress>();
    const int& fired = made.GetComponent<Counter>()->fired;
    for (int hold = 1; hold <= 2; ++hold) {
        button.OnPointerDown({});
        // The hold completes its second between frame 29 and frame 31. The 45 frames after that
        // exceed another second and must not fire again.
        Frames(29);
        EXPECT_EQ(fired, hold - 1);
        Frames(2);
        EXPECT_EQ(fired, hold) << "after one second";
        Frames(45);
        EXPECT_EQ(fired, hold);
        button.OnPointerUp({});
    }
}

TEST_F(ButtonsTest, AHeldPressRepeatsInRealTime) {
    Object& made = Make("<template name='B'><Counter/><UILongPress _onLongPress='.:OnFire'/></template>");
    auto& press = *made.GetComponent<UILongPress>();
    const int& fired = made.GetComponent<Counter>()->fired;
    // With the game's time stopped, the repeats can advance by real time alone.
    world.clock.timeScale = 0;
    press.OnPointerDown();
    Frames(5);
    EXPECT_EQ(fired, 0);
    Frames(2);
    EXPECT_EQ(fired, 1) << "0.2 s have passed";
    Frames(7);
    EXPECT_EQ(fired, 2) << "the next 0.2 s begin in the frame that fired";
    press.OnPointerUp();
    Frames(30);
    EXPECT_EQ(fired, 2);
}

TEST_F(ButtonsTest, AStateColoursPicturesAndTexts) {
    Object& made = Make(R"(<template name="B"><Patch/><object name="Text"><Patch/></object>
        <ButtonExDoStateTransition imageList="." textMeshList="Text" colorType="Command"/><ButtonEx/></template>)");
    const Color &picture = made.GetComponent<Patch>()->color,
                &text = FindIn(made, "Text")->GetComponent<Patch>()->color;
    made.GetComponent<ButtonEx>()->SetInteractable(false);
    const float gray = 144.f / 255;
    EXPECT_EQ(picture, (Color{gray, gray, gray, 0.5f}));
    // Pictures turn gray and half transparent, while texts keep their white and lose only opacity.
    EXPECT_EQ(text, (Color{1, 1, 1, 0.5f}));
    made.GetComponent<ButtonEx>()->SetInteractable(true);
    EXPECT_EQ(picture, Color{});
}

}  // namespace
