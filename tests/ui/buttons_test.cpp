/*
 * Checks a button's callbacks, its brief block on other taps, and its captions. Taps go through
 * the touch input as a player's would, and the callbacks write ids into a shared list that the
 * tests compare. Time matters: a frame is given its length, so a test can land inside or after the
 * block.
 */
#include "rig/ui_test.h"
#include "tables/SystemStringLabel.h"
#include "ui/buttons/ui_button.h"
#include "ui/buttons/ui_button_sync_blocker.h"

namespace {

class ButtonTest : public UiTest {
protected:
    // The x position doubles as the id that the callback reports, so the list of taps names the
    // button: one made at 300 reports 300.
    UIButton& MakeButton(std::string name, float x) {
        Object& object = *world.Instantiate("Button", &canvas.GetObject(), std::move(name));
        object.place.position.x = x;
        object.AddComponent<UIButtonSyncBlocker>();
        auto& button = *object.GetComponent<UIButton>();
        button.SetCallback({&button, [this](int id) { taps.push_back(id); }}, static_cast<int>(x));
        return button;
    }
    void Wait(double seconds) { Frames(1, seconds); }

    std::vector<int> taps;
};

TEST_F(ButtonTest, EachFormOfCallbackReplacesTheOther) {
    UIButton& button = MakeButton("A", 3);
    Tap("A");
    EXPECT_EQ(taps, std::vector{3});
    button.SetCallback({&button, [this] { taps.push_back(-1); }});
    // Outlasts the block that the first tap has set off.
    Wait(0.2);
    Tap("A");
    EXPECT_EQ(taps, (std::vector{3, -1}));
    button.SetActive(false);
    EXPECT_TRUE(HitList({0, 0}).empty()) << "hidden, it takes no touches";
    button.StartAnimation(eUIAnimationPlayType::END);
    EXPECT_EQ(button.GetComponent<AlphaGroup>()->alpha, 1) << "a clip shows it first";
}

TEST_F(ButtonTest, ATapBlocksTheOthersForAMoment) {
    MakeButton("A", 0);
    MakeButton("B", 300);
    UIButton& hidden = MakeButton("C", -300);
    controls.input.Press(0, {0, 0});
    Wait(0.001);
    controls.input.Release(0, {0, 0});
    Wait(0.001);
    ASSERT_EQ(taps, std::vector{0});

    hidden.SetActive(false);
    // 0.048 + 0.001 + 0.001 s put the release on B 50 ms after the tap on A, still within the
    // block.
    Wait(0.048);
    controls.input.Press(0, {300, 0});
    Wait(0.001);
    controls.input.Release(0, {300, 0});
    Wait(0.001);
    EXPECT_EQ(taps, std::vector{0}) << "50 ms later it ignores the tap";
    Wait(0.07);
    EXPECT_TRUE(HitList({-300, 0}).empty()) << "what was hidden meanwhile stays untouchable";
    // 0.05 + 0.07 + 0.03 s make 150 ms since the tap on A, and B answers again.
    Wait(0.03);
    Tap("B");
    EXPECT_EQ(taps, (std::vector{0, 300}));
}

TEST_F(ButtonTest, TextsFollowTheLanguageNumbersDoNot) {
    UIButton& button = MakeButton("A", 0);
    const auto& text = *Find("Text")->GetComponent<Label>();
    button.SetText(SystemStringLabel::BUTTON_OK, Color{1, 0, 0});
    EXPECT_EQ(text.Text(), "BUTTON_OK");
    SetCurrentLanguage(Language::EN);
    EXPECT_EQ(text.Text(), "[BUTTON_OK]");
    button.SetText(12);
    SetCurrentLanguage(Language::JP);
    EXPECT_EQ(text.Text(), "12");
    const Color white{1, 1, 1};
    button.SetInterractable(false, white);
    EXPECT_EQ(text.color, GlobalDefine::FCOLOR_GRAY());
    button.SetInterractable(true, white);
    EXPECT_EQ(text.color, white);
}

}  // namespace
