#include <algorithm>
#include <gtest/gtest.h>

#include "rules/conditions.h"
#include "rules/growth.h"
#include "rules/prices.h"
#include "rules/sort.h"

namespace {

TEST(Growth, BendsFromTheFirstToTheLastLevel) {
    struct Case {
        const char* why;
        float factor;
        Rules::Growth growth;
        int level, value;
    };
    for (const Case& c : {
             Case{"straight", 1, {40, 980, 1.0f}, 50, 510},
             Case{"bent", 1, {40, 980, 1.2f}, 50, 449},
             Case{"with a sub job", 0.9f, {40, 980, 1.2f}, 50, 404},
             Case{"single precision: double gives 124", 0.5f, {10, 745, 1.0f}, 33, 125},
             Case{"type 0 is full-grown at once", 1, {10, 410, 0.0f}, 1, 410},
             Case{"first level", 1, {40, 980, 1.7f}, 1, 40},
             Case{"last level", 1, {40, 980, 1.7f}, 99, 980},
         })
        EXPECT_EQ(Rules::GrowthAt(c.growth, c.factor, c.level), c.value) << c.why;
}

TEST(Growth, ExperienceRaisesSeveralLevelsAtOnce) {
    const auto thresholds = [](int level) { return level == 2 ? 10 : level == 3 ? 25 : level == 4 ? 60 : 40000; };
    struct Case {
        const char* why;
        Rules::Progress before;
        int gain;
        Rules::Progress after;
    };
    for (const Case& c : {
             Case{"over two levels", {1, 4}, 40, {3, 9}},
             Case{"exactly reached", {2, 0}, 25, {3, 0}},
             Case{"no more than 65535 is carried", {4, 0}, 70000, {5, 25535}},
             Case{"the sum does not overflow", {4, 60000}, 2147483647, {5, 25535}},
             Case{"a loss never lowers the level", {3, 5}, -9, {3, 0}},
             Case{"the last level keeps nothing", {98, 0}, 50000, {99, 0}},
             Case{"nor gains more", {99, 0}, 5, {99, 0}},
         }) {
        const Rules::Progress now = Rules::GainExp(c.before, c.gain, thresholds);
        EXPECT_EQ(now.level, c.after.level) << c.why;
        EXPECT_EQ(now.exp, c.after.exp) << c.why;
    }
}

TEST(Conditions, TheFirstOperationBindsTighter) {
    constexpr auto And = LogicalOperationLabel::LOGICAL_01, Or = LogicalOperationLabel::LOGICAL_02,
                   None = LogicalOperationLabel::NONE;
    struct Case {
        std::array<LogicalOperationLabel, 3> operations;
        std::array<bool, 4> conditions;
        bool result;
    };
    for (const Case& c : {
             Case{{Or, And, And}, {1, 0, 0, 0}, false},
             Case{{Or, And, And}, {1, 0, 1, 1}, true},
             Case{{Or, And, Or}, {0, 0, 0, 1}, false},
             Case{{Or, And, Or}, {0, 1, 0, 1}, true},
             Case{{And, Or, And}, {1, 1, 0, 0}, true},
             Case{{And, Or, Or}, {0, 1, 0, 0}, false},
             Case{{And, And, Or}, {0, 1, 1, 1}, true},
             Case{{And, And, Or}, {1, 1, 0, 0}, false},
             Case{{Or, Or, And}, {0, 0, 1, 1}, true},
             Case{{Or, Or, And}, {1, 1, 1, 0}, false},
             Case{{Or, Or, Or}, {0, 1, 0, 0}, true},
             Case{{None, None, None}, {1, 1, 1, 0}, false},
             Case{{None, None, None}, {1, 1, 1, 1}, true},
         })
        EXPECT_EQ(Rules::Join(c.conditions, c.operations), c.result)
            << c.operations[0] << c.operations[1] << c.operations[2];
}

TEST(Prices, FollowThePercentage) {
    EXPECT_EQ(Rules::EquipPrice(1500, 150, 130), 2145);
    EXPECT_EQ(Rules::EquipDemand(130, 10, 130), 107);
    EXPECT_EQ(Rules::EquipDemand(100, 0, 200), 50);
    struct Case {
        int demand, frame;
    };
    for (const Case& c : {Case{39, 0},
                          {40, 1},
                          {64, 1},
                          {65, 2},
                          {89, 2},
                          {90, 3},
                          {109, 3},
                          {110, 4},
                          {134, 4},
                          {135, 5},
                          {159, 5},
                          {160, 6}})
        EXPECT_EQ(Rules::DemandArrow(c.demand), c.frame) << c.demand;
    EXPECT_EQ(Rules::ShelfPoints(120, 7, 333), 34965);
}

using Item = std::pair<int, char>;

TEST(Sort, KeepsEqualNeighboursAndTurnsThemRoundForDescendingKeys) {
    constexpr std::array<Rules::Comparator<Item>, 2> comparators{
        [](const Item& r, const Item& l) { return r.second - l.second; },
        [](const Item& r, const Item& l) { return r.first - l.first; }};
    std::vector<Item> list{{3, 'a'}, {1, 'b'}, {2, 'c'}, {1, 'd'}, {0, 'e'}};
    Rules::SortByKey(list, 2, comparators);
    EXPECT_EQ(list, (std::vector<Item>{{0, 'e'}, {1, 'b'}, {1, 'd'}, {2, 'c'}, {3, 'a'}}));
    Rules::SortByKey(list, 3, comparators);
    EXPECT_EQ(list, (std::vector<Item>{{3, 'a'}, {2, 'c'}, {1, 'd'}, {1, 'b'}, {0, 'e'}}));
}

TEST(Sort, LosesNothingToAComparatorThatIsNoOrder) {
    std::vector<int> list(1000);
    for (int i = 0; i < 1000; ++i) list[static_cast<std::size_t>(i)] = i * 7919 % 1000;
    // Rock, paper, scissors: nobody is first.
    Rules::Sort(list, [](int r, int l) { return (r - l + 3000) % 3 == 1 ? 1 : -1; });
    std::sort(list.begin(), list.end());
    for (int i = 0; i < 1000; ++i) EXPECT_EQ(list[static_cast<std::size_t>(i)], i);
}

}  // namespace
