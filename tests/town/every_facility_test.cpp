#include "visit_test.h"

namespace {

using namespace values_of_SystemStringLabel;

// A screen, the taps that lead to its deepest step, and something that must be there.
struct Screen {
    const char *name, *scene;
    SystemStringLabel button;
    std::vector<const char*> taps;
    const char* shown;
    int depth;  // presses of back that lead to the top screen
};

const Screen screens[]{
    {"Quests", "Town_01", BUTTON_QUEST, {}, "Quests/UIInfoQuest", 1},
    {"Training", "Town_01", BUTTON_TRAINING, {"Skill/Card1", "Categories/4"}, "Skills/UIInfoSkill", 2},
    {"Jobs", "Town_01", BUTTON_JOBCHANGE, {"Job/Card1", "Members/4", "Page/Slot0"}, "Job13", 3},
    {"Meal", "Town_03", BUTTON_MEAL, {"Card1", "Categories/4"}, "DishRow", 2},
    {"Recipes",
     "Town_04",
     BUTTON_BUY,
     {"Goods/Tab1", "Goods/Clip/Recipe", "Recipes/Categories/1"},
     "Recipes/UIInfoParts",
     2},
    {"Selling", "Town_04", BUTTON_SELL, {"Goods/Tab2", "Goods/Categories/10", "GoodsRow#0"}, "Goods/UIInfoEquip", 2},
    {"Healing", "Town_05", BUTTON_HEAL, {}, "Everybody", 1},
    {"Faith", "Town_05", BUTTON_FAITH, {"Faith/Card4"}, "Gods/UIInfoGod", 2},
    {"Leagues", "Town_06", BUTTON_ARENA_ENTRY, {"Arena0"}, "Leagues/ListRow", 2},
    {"Prizes", "Town_06", BUTTON_ARENA_POINTSHOP, {"GoodsRow#0"}, "Goods/UIInfoParts", 2},
};

class EveryFacility : public VisitTest, public testing::WithParamInterface<Screen> {
protected:
    void GoDown(const Screen& screen) {
        TapText(Text(screen.button));
        Settle();
        for (const char* path : screen.taps) Choose(path);
        EXPECT_TRUE(Find(screen.shown));
    }
};

TEST_P(EveryFacility, CanBeLeftByBackMenuAndHomeAndEnteredAgain) {
    const Screen& screen = GetParam();
    Begin(PreparedGame::LateGame);
    for (int visit = 0; visit < 6 && !HasFailure(); ++visit) {
        Open(screen.scene);
        AwaitMusicOfPlace();
        GoDown(screen);
        if (visit == 0) ExpectGoodLayout();
        for (int i = 0; i < screen.depth; ++i) Back();
        Choose("MenuButton");
        WaitUntil([&] { return world.IsSceneLoaded("Menu"); }, "the menu");
        Back();
        WaitUntil([&] { return !world.IsSceneLoaded("Menu"); }, "the menu to close");
        GoDown(screen);
        Choose("TopWindowManager/Home");
        EXPECT_EQ(Scene(), "Town_00");
        AwaitMusicOfPlace();
    }
}

INSTANTIATE_TEST_SUITE_P(Town, EveryFacility, testing::ValuesIn(screens),
                         [](const auto& info) { return info.param.name; });

}  // namespace
