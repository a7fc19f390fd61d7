#include "battle/flow/battle_manager.h"
#include "pilot/battles.h"
#include "saving/m_save_load.h"
#include "town/arena/arena_rules.h"
#include "visit_test.h"

namespace {

class ArenaVisit : public VisitTest {
protected:
    void OpenFirstArena() {
        Visit("Town_06", 0);
        Choose("Arena0");
    }
    void StartFirstLeague() {
        Tap("Leagues/ListRow#0");
        Answer(true);
        AwaitCommandInput(*this);
    }
    void Win() {
        for (const auto& enemy : Battle().enemyList) enemy->saveParam.hpNow = enemy->saveParam.lv = 1;
        FightAutomatically(*this);
        LeaveResults(*this);
    }
    static EnemyUnitLabel Strongest() {
        return Rules::Row(static_cast<ArenaLeagueLabel>(ArenaLeagueLabel::Num - 1)).Unit;
    }

    static constexpr auto first = ArenaLeagueLabel::ARENALEAGUE_R1_01;
};

TEST_F(ArenaVisit, WinsPayPointsOpenTheNextLeagueAndUseUpTheDay) {
    Edit(first).ArenaPoint = 75;
    Game().arenaNum = 3;
    Visit("Town_06", 0);
    ExpectGoodLayout();
    EXPECT_FALSE(IsEnabled("Arena1"));
    Choose("Arena0");
    Tap("League/PageButton");
    ExpectGoodLayout();
    for (int taps = 0; taps < 2; ++taps) Tap("Leagues/ListRow#1");
    EXPECT_FALSE(IsDialogOpen()) << "the first league comes first";

    Tap("Leagues/ListRow#0");
    StartFirstLeague();
    EXPECT_EQ(Game().mapMode, MAP_MODE::HARD);
    Win();
    EXPECT_EQ(TextOf("Points/Number"), "75");
    EXPECT_FALSE(IsShaded("Leagues/ListRow#1"));
    EXPECT_TRUE(Find("League/Spoils")) << "the panel keeps its page";

    StartFirstLeague();
    Win();
    EXPECT_EQ(Game().arenaPoint, 75 + 37);
    EXPECT_EQ(Game().arenaLeague, ArenaLeagueLabel::NONE);
    EXPECT_TRUE(Says(Label::ANNOUNCE_ARENA01));
    EXPECT_FALSE(IsEnabled("Arena0"));
    EXPECT_LT(Find("Entry0")->GetComponent<Image>()->color.r, 1);
    Back();
    EXPECT_TRUE(Says(Label::BUTTON_ARENA_POINTSHOP));

    ASSERT_TRUE(MSaveLoad::Load(GlobalDefine::SAVE_AUTO_SLOT));
    EXPECT_EQ(Game().arenaNum, 4) << "saved before the entry was counted";
}

TEST_F(ArenaVisit, ADefeatCostsOnlyTheEntry) {
    Edit(first).Unit = Strongest();
    OpenFirstArena();
    for (const int attempt : {1, 2}) {
        Tap("Leagues/ListRow#0");
        Answer(true);
        WaitUntil([] { return BattleManager::Find() && Battle().GetState() == BattleState::TURN; }, "the first round");
        FightAutomatically(*this);
        WaitUntil([] { return !BattleManager::Find(); }, "the battle to close without a question");
        Settle();
        for (int position = 0; position < 5; ++position) EXPECT_EQ(Member(position).hpNow, 1);
        EXPECT_EQ(Game().arenaNum, attempt);
    }
    EXPECT_EQ(Game().arenaPoint, 0);
    EXPECT_TRUE(IsShaded("Leagues/ListRow#1"));
    Back();
    EXPECT_TRUE(IsEnabled("Arena0"));
}

TEST_F(ArenaVisit, AFightLeftForTheTitleDoesNotMarkTheNextBattle) {
    OpenFirstArena();
    StartFirstLeague();
    GameSystem::I()->GoTitle();
    WaitUntil([&] { return Scene() == "Title"; }, "the title");
    Settle();
    ASSERT_TRUE(MSaveLoad::Load(GlobalDefine::SAVE_AUTO_SLOT));
    Settle();
    EXPECT_EQ(Scene(), "Town_06");
    EXPECT_EQ(Game().arenaNum, 0) << "saved before the entry was counted";

    StartBattle(*this, Strongest());
    FightAutomatically(*this);
    EXPECT_TRUE(WaitFor("Revive")) << "an ordinary defeat offers the game-over choices";
}

TEST_F(ArenaVisit, PointsAreExchangedForParts) {
    const ArenaShopLabel offer = ArenaRules::Offers().at(0);
    Edit(offer).ArenaPoint = 100;
    Edit(EquipLabel::EQUIP_KNIFE_05).PartsRecipe = {ArenaRules::PartsOf(offer)};
    MItem::AddItem(ITEM_TYPE::RECIPE_EQUIP, EquipLabel::EQUIP_KNIFE_05, 1);
    Game().arenaPoint = 250;
    Visit("Town_06", 1);
    ExpectGoodLayout();
    Choose("GoodsRow#0");
    Tap("Plus10");
    ExpectGoodLayout();
    EXPECT_EQ(TextOf("Balance/Value"), "50");
    Choose("Quantity/Ok");
    EXPECT_EQ(TextOf("Points/Number"), "50");
    EXPECT_EQ(TextOf("GoodsRow#0/Count"), "2");

    Choose("Goods/Clip/Recipe");
    EXPECT_FALSE(Says(Label::TEXT_ARENA_POINT));
    Back();
    EXPECT_TRUE(Says(Label::TEXT_ARENA_POINT));
}

TEST_F(ArenaVisit, TheSpoilsOfEveryLeagueFitItsPanel) {
    Rules::ForEachLabel<ArenaLeagueLabel>(
        [](ArenaLeagueLabel league) { EXPECT_LE(ArenaRules::Spoils(league).size(), 11u) << league; });
}

}  // namespace
