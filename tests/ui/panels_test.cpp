#include "rig/ui_test.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/ui_base.h"
#include "ui/buttons/ui_button.h"
#include "ui/lists/option_choice.h"
#include "ui/parts/safe_area.h"

namespace {

using Text = SystemStringLabel;

class PanelsTest : public UiTest {
protected:
    ~PanelsTest() override { SetCurrentScreen({}); }
    bool Shows(std::string_view object) {
        const auto* image = Find(object)->GetComponent<Image>();
        return image && image->IsEnabled();
    }
};

TEST_F(PanelsTest, AnAnimatedPanelCountsAsOpenUntilItHasClosed) {
    ASSERT_TRUE(world.templates.LoadText(R"(<templates>
        <graph name="door">
            <state name="on" length="0.4"><alpha node="Leaf" keys="0:0 0.4:1"/></state>
            <state name="off" length="0.4"><alpha node="Leaf" keys="0:1 0.4:0"/></state>
        </graph>
        <template name="Door">
            <UIBase animator="."/><Animator graph="door"/>
            <object name="Leaf"><AlphaGroup/></object>
        </template></templates>)",
                                         "test"));
    auto& door = Make<UIBase>("Door");
    const auto alpha = [&] { return Find("Leaf")->GetComponent<AlphaGroup>()->alpha; };
    Frames(1, 0.1);
    EXPECT_FALSE(door.GetActive());
    EXPECT_EQ(alpha(), 0);

    door.StartAnimation(false);
    Frames(2, 0.1);
    EXPECT_TRUE(door.GetActive());
    EXPECT_GT(alpha(), 0);
    EXPECT_LT(alpha(), 1);
    Frames(4, 0.1);
    EXPECT_EQ(alpha(), 1);

    door.End(false);
    Frames(2, 0.1);
    EXPECT_TRUE(door.GetActive()) << "it still closes";
    Frames(4, 0.1);
    EXPECT_FALSE(door.GetActive());
    EXPECT_EQ(alpha(), 0);

    door.StartAnimation(true);
    Frames(1, 0.1);
    EXPECT_EQ(alpha(), 1) << "at once";
    door.End(true);
    EXPECT_FALSE(door.GetActive());
}

TEST_F(PanelsTest, MarginsShowWhereTheSafeAreaLeavesThem) {
    auto& pictures = MakeScreen<UICanvasSetSafeOuterImage>("MarginPictures");
    auto& ground = MakeScreen<UICanvasSetSafeUIBack>("MarginGround");
    struct Case {
        glm::ivec2 screen;
        glm::ivec4 safe;
        float width;  // canvas units
    };
    for (const Case& c : {Case{{1280, 720}, {0, 0, 1280, 720}, 0},
                          {{2400, 1080}, {0, 0, 2400, 1080}, 20},
                          {{1560, 720}, {88, 0, 1384, 720}, 88},
                          {{1280, 720}, {0, 0, 1280, 720}, 0}}) {
        SetCurrentScreen({c.screen, c.safe});
        Frames(1);
        for (const Component* margins : {static_cast<Component*>(&pictures), static_cast<Component*>(&ground)})
            EXPECT_EQ(margins->GetComponent<Canvas>()->visible, c.width > 0) << c.screen.x;
        for (const char* side : {"Left", "Right"}) {
            EXPECT_EQ(Shows(side), c.width > 0) << c.screen.x;
            if (c.width > 0) EXPECT_FLOAT_EQ(Find(side)->Size().x, c.width) << side;
        }
    }
}

TEST_F(PanelsTest, APaintingCoversWindowsOfAllShapes) {
    ASSERT_TRUE(
        world.templates.LoadText(R"(<template name="Painting" size="1560,720"><CoversWindow/></template>)", "test"));
    const Place& place = Make<CoversWindow>("Painting").GetObject().place;
    struct Case {
        glm::ivec2 window;
        float scale;
    };
    for (const Case& c : {Case{{1280, 720}, 1}, {{1024, 768}, 4 / 3.f}, {{2080, 720}, 4 / 3.f}}) {
        SetCurrentScreen(ScreenSize::OfWindow(c.window));
        Frames(1);
        EXPECT_FLOAT_EQ(place.scale.x, c.scale) << c.window.x;
        EXPECT_FLOAT_EQ(place.scale.y, c.scale) << c.window.x;
    }
}

TEST_F(PanelsTest, AChoiceReportsItsNumberUnlessItsRowIsOff) {
    auto& color = Make<UIScrollOptionListChild_Color>("MapColorChoice");
    int chosen = -1;
    const UIButtonBase::CallbackSelectID choose{&color, [&](int id) { chosen = id; }};
    color.UpdateParam(Text::BUTTON_MAPCOLLAR_02, true, choose, 1);
    Frames(1);
    EXPECT_TRUE(Shows("Check"));
    Tap("MapColorChoice");
    EXPECT_EQ(chosen, 1);
    chosen = -1;
    color.UpdateParam(Text::BUTTON_MAPCOLLAR_02, false, choose, -1);
    EXPECT_FALSE(Shows("Check"));
    Tap("MapColorChoice");
    EXPECT_EQ(chosen, -1);
}

}  // namespace
