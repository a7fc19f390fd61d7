/*
 * Checks the small display parts around a screen: gauge, header bar, key guide, slider, selection
 * pulse and badge. The tests create a part from its template, feed it values and read the
 * resulting sizes, positions, colours or clip states from the object tree. Clips and layouts need
 * frames to take effect, so the steps between a call and its check matter. The fixture supplies
 * the table rows that the header and the key guide look up.
 */
#include "core/common/system_define.h"
#include "core/game/global_param.h"
#include "core/platform/app_folders.h"
#include "rig/ui_test.h"
#include "tables/KeyText.h"
#include "tables/ShopRank.h"
#include "tables/SystemStringLabel.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/bars/top_window_controller.h"
#include "ui/buttons/ui_slider.h"
#include "ui/lists/ui_list_window.h"
#include "ui/parts/badge_object.h"

namespace {

using enum eUIAnimationPlayType;
using Text = SystemStringLabel;

class BarsTest : public UiTest {
protected:
    // The tables get a row for each label before any part is made. The sales of 2000 for RANK_04
    // are the goal against which the header measures its gauge.
    BarsTest() {
        tables.ShopRankDataObject.ListArray.resize(ShopRankLabel::Num);
        tables.ShopRankDataObject.ListArray[ShopRankLabel::RANK_04].Sales = 2000;
        tables.KeyTextDataObject.ListArray.resize(KeyTextLabel::Num);
    }
    int Width(std::string_view object) const { return static_cast<int>(Find(object)->Size().x); }
};

TEST_F(BarsTest, AGaugeShowsItsShare) {
    auto& gauge = Make<UIGauge>("Gauge");
    struct Case {
        float full;
        int now, max;
        float width;
    };
    // The plain share is width * now / max, as in 200 * 250 / 1000 = 50. A tiny share is raised,
    // so 1 of 1000 gives 6 instead of 0.2, while 0 gives 1. A maximum of 0 gives the full width
    // instead of a division by zero, and a full width of 200.7 loses its fraction.
    for (const Case& c : {Case{200, 1, 1000, 6}, Case{200, 0, 1000, 1}, Case{200, 999, 1000, 199.8f},
                          Case{200, 5, 0, 200}, Case{200.7f, 1000, 1000, 200}, Case{200, 250, 1000, 50}}) {
        gauge.GetObject().SetSize({c.full, 16});
        gauge.SetGuage(c.now, c.max);
        EXPECT_FLOAT_EQ(Find("Mask")->Size().x, c.width) << c.now << " of " << c.max;
        EXPECT_FLOAT_EQ(Find("Fill")->Size().x, c.full);
    }
}

TEST_F(BarsTest, TheHeaderShowsRankAndStars) {
    auto& bar = MakeScreen<TopWindow_Controller>("TopWindowManager");
    int home = 0;
    game.shopRank = ShopRankLabel::RANK_03;
    game.rankMony = 500;
    game.itemList[ItemLabel::TOP_MENU_02_01].have = game.itemList[ItemLabel::TOP_MENU_02_03].have = 1;
    bar.Initialize(Text::LABEL_SORT_TITLE, {&bar, [&] { ++home; }}, {}, true);
    bar.StartAnimation();
    Frames(12);
    // The rank is RANK_03 and the money 500, so the bar stands at 500 / 2000 of the way to
    // RANK_04.
    EXPECT_EQ(Width("Mask"), Width("Gauge") / 4);
    // Adds up the sprite numbers of the stars; children without a SpriteChanger are passed over.
    const auto lit = [&](std::string_view facility) {
        int count = 0;
        for (const auto& star : Find(facility)->Children())
            if (auto* changer = star->GetComponent<SpriteChanger>()) count += changer->GetSpriteNo();
        return count;
    };
    EXPECT_EQ(lit("Stars0"), 0);
    // Items 01 and 03 are owned but 02 is not. Three stars show that the level is not the number
    // of owned items, which would be 2.
    EXPECT_EQ(lit("Stars1"), 3) << "the highest level counts";

    Tap("Home");
    EXPECT_EQ(home, 1);
    EXPECT_EQ(Find("Back")->GetComponent<AlphaGroup>()->alpha, 0) << "nobody wants it";
    bar.EndAnimation(false);
    Frames(12);
    // The second start in a row must change nothing: the tap below still has to reach the callback
    // exactly once.
    bar.StartAnimation();
    bar.StartAnimation();
    Frames(12);
    Tap("Home");
    EXPECT_EQ(home, 2) << "shown again with the same callbacks";
}

TEST_F(BarsTest, TheKeyGuideLaysOutItsKeys) {
    auto& keys = MakeScreen<KeyAnnounceButtonManager>("KeyAnnounceButtonManager");
    keys.InitInfo(true, false);
    keys.StartInfo();
    EXPECT_EQ(keys.uiAnimation.GetAnimationPlayType(), NONE) << "nothing to show";
    keys.AddInfo(KeyIconLabel::A, qLanguageText{"", ""});
    keys.AddInfo(KeyIconLabel::LR, qLanguageText{"", ""});
    keys.StartInfo();
    EXPECT_EQ(keys.uiAnimation.GetAnimationPlayType(), START);
    EXPECT_EQ(Find("Slot0")->place.position.x, -8 - 32);
    // Slots run leftwards from the right: the first stands at -40, the second 84 further on, at
    // -124.
    EXPECT_EQ(Find("Slot1")->place.position.x, -8 - 32 - 20 - 64);
    const float before = Find("Slot1")->place.position.x;
    keys.InitInfo(true, false);
    keys.AddInfo(KeyIconLabel::A, qLanguageText{"", "Confirm"});
    keys.AddInfo(KeyIconLabel::LR, qLanguageText{"", ""});
    // The first key's caption is empty in Japanese, so it takes up room once the language is
    // English. The frame that follows lets the guide lay itself out again.
    SetCurrentLanguage(Language::EN);
    Frames(1);
    EXPECT_LT(Find("Slot1")->place.position.x, before) << "a longer caption moves the next one";
    keys.EndKeyButton();
    EXPECT_EQ(keys.uiAnimation.GetAnimationPlayType(), END);
}

TEST_F(BarsTest, ASliderReachesEveryNumber) {
    auto& slider = Make<UISlider>("Slider");
    std::vector<std::pair<int, bool>> heard;
    const GlobalDefine::CallbackSelectIDBool listen{&slider,
                                                    [&](int number, bool sound) { heard.emplace_back(number, sound); }};
    slider.Initialize(1, 24, 1, listen);
    EXPECT_TRUE(heard.empty());
    Press(glm::vec2(-190, 0));
    for (int x = -190; x <= 200; ++x) Move(glm::vec2(x, 0));
    Release(glm::vec2(200, 0));
    // Starting on 1, the drag passes 2 to 24, which makes 23 reports. The many small moves that
    // stay on the same number add none.
    ASSERT_EQ(heard.size(), 23u);
    for (int i = 0; i < 23; ++i) EXPECT_EQ(heard[i], std::pair(i + 2, true));

    heard.clear();
    auto* bar = slider.GetComponent<ScrollBar>();
    slider.Initialize(1, 10, 4, listen);
    // The bar's value is (number - min) / (max - min): 3 / 9 here, and 6 / 9 after the step to 7.
    EXPECT_FLOAT_EQ(bar->Value(), 1 / 3.f);
    slider.SetParam(7, false);
    EXPECT_FLOAT_EQ(bar->Value(), 2 / 3.f);
    // With min equal to max that division has no result, so the bar rests at 0.
    slider.Initialize(5, 5, 5, listen);
    EXPECT_EQ(bar->Value(), 0);
    EXPECT_EQ(heard, (std::vector{std::pair(7, false)}));
}

TEST_F(BarsTest, TheSelectedRowPulses) {
    Object& row = world.Create("Row", &canvas.GetObject());
    row.SetSize({200, 50});
    auto& image = row.AddComponent<Image>();
    world.templates.LoadText(
        "<template name='P' size='200,50'><Image/><UISelectAnimation m_ScaleImage='.' m_MoveDot='10'/></template>",
        "p.xml");
    auto& pulse = Make<UISelectAnimation>("P");
    // A reference, so the checks below read the scale as it is at that moment.
    const glm::vec3& scale = pulse.GetObject().place.scale;
    const UIListWindow window{&pulse, &image};
    window.SetParamJobSlot(true, false);
    EXPECT_FALSE(pulse.isPlay()) << "disabled, it never begins";
    EXPECT_TRUE(window.GetDisableFlag());
    window.SetParam(true, true);
    Frames(30);
    // The pulse grows by 10 units on both axes whatever the size of the row: 210 / 200 = 1.05 and
    // 60 / 50 = 1.2.
    EXPECT_FLOAT_EQ(scale.x, 1.05f);
    EXPECT_FLOAT_EQ(scale.y, 1.2f);
    EXPECT_NEAR(pulse.GetComponent<Image>()->color.a, 0, 1e-5);
    window.SetParamJobSlot(true, false);
    EXPECT_TRUE(pulse.isPause());
    EXPECT_EQ(scale.x, 1);
    // SetParam does not lift a pause that SetParamJobSlot has set; it takes SetParamJobSlot with
    // the enabled flag to resume.
    window.SetParam(true, true);
    EXPECT_TRUE(pulse.isPause());
    window.SetParamJobSlot(true, true);
    EXPECT_FALSE(pulse.isPause());
    window.SetParam(false, true);
    EXPECT_FALSE(pulse.GetComponent<Image>()->IsEnabled());
}

TEST_F(BarsTest, ABadgeCountsToNinetyNine) {
    world.templates.LoadText("<template name='B'><label name='N'/><BadgeObject textObject='N'/></template>", "b.xml");
    auto& badge = Make<BadgeObject>("B");
    const auto& text = *FindIn(badge.GetObject(), "N")->GetComponent<Label>();
    badge.SetText(99);
    EXPECT_EQ(text.Text(), "99");
    badge.SetText(150);
    EXPECT_EQ(text.Text(), "!");
    badge.SetText(0);
    EXPECT_FALSE(badge.GetObject().IsActive());
}

}  // namespace
