#include "state/game_state.h"

#include "gtest/gtest.h"
#include "rig/log_watch.h"

namespace {

TEST(GameState, AFreshStateComesOnlyAfterAReset) {
    GameState game;
    game.Initialize();
    EXPECT_EQ(GameState::I(), &game);
    EXPECT_EQ(game.itemList[7].label, 7);
    EXPECT_EQ(game.proficiencyList.back().label, EquipLabel::Num - 1);
    EXPECT_EQ(game.fieldHeal, 100);

    const CharacterInfo* hero = &game.playerInfo[0];
    game.playerInfo[0].saveParam.sName = "Ida";
    game.mony = 500;
    game.itemList[7].have = 3;
    game.filterEnableMenuSkill = true;
    game.kokoPartsList.push_back({.label = PartsLabel::PARTS_001, .have = 1});
    game.random = RandomTableManager({1, 2, 3});
    game.random.GetRange(0, 9);

    game.Initialize();
    EXPECT_EQ(game.mony, 500);

    game.InitializeFlagReset();
    game.Initialize();
    EXPECT_EQ(game.mony, 0);
    EXPECT_EQ(game.itemList[7].have, 0);
    EXPECT_EQ(hero->saveParam.sName, "");
    EXPECT_TRUE(game.filterEnableMenuSkill) << "lists keep their settings";
    EXPECT_EQ(game.kokoPartsList.size(), 1u);
    EXPECT_EQ(game.random.GetNowPos(), 1) << "a new game goes on with the same random numbers";
}

TEST(Random, DrawsFollowTheTable) {
    GameState game;
    game.random = RandomTableManager({5, 12, 7, 2147483647});
    const auto random = RandomTableManager::I();
    struct Case {
        const char* why;
        int from, min, max, expected, next;
    };
    for (const Case& c : {
             Case{"nothing between", 0, 5, 5, 5, 0},
             Case{"ends swapped", 0, 6, 5, 5, 0},
             Case{"one choice uses a number", 0, 0, 1, 0, 1},
             Case{"an ordinary draw", 1, 3, 13, 5, 2},
             Case{"the last number, then the first", 3, 0, 10, 7, 0},
             Case{"the widest range", 3, -2147483647 - 1, 2147483647, -1, 0},
             Case{"a position from outside wraps", 6, 0, 10, 7, 3},
             Case{"a negative one too", -1, 0, 10, 7, 0},
         }) {
        random->Initialize(c.from);
        EXPECT_EQ(random->GetRange(c.min, c.max), c.expected) << c.why;
        EXPECT_EQ(random->GetNowPos(), c.next) << c.why;
    }
}

TEST(Random, CertainChancesUseNoNumber) {
    RandomTableManager random({149, 50});
    EXPECT_FALSE(random.CheckRandomPercent(0));
    EXPECT_TRUE(random.CheckRandomPercent(100));
    EXPECT_EQ(random.GetNowPos(), 0);
    EXPECT_TRUE(random.CheckRandomPercent(50));
    EXPECT_FALSE(random.CheckRandomPercent(50));
    EXPECT_EQ(random.GetNowPos(), 0);
}

// Chances are felt: the game's own table must neither favour a number nor come in runs.
TEST(Random, TheGamesOwnTableIsFair) {
    RandomTableManager random;
    const int length = random.GetTableLength();
    std::array<int, 100> seen{};
    int longestMiss = 0;
    for (int i = 0, miss = 0; i < length; ++i) {
        const int number = random.GetRange(0, 100);
        ++seen[number];
        miss = number < 30 ? 0 : miss + 1;
        longestMiss = std::max(longestMiss, miss);
    }
    for (const int count : seen) EXPECT_NEAR(count, length / 100, 110);
    EXPECT_LT(longestMiss, 40) << "blows in a row that miss at a chance of 30 %";
}

}  // namespace
