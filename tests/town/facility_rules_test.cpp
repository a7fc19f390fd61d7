#include "catalog/categories.h"
#include "catalog/deals.h"
#include "rig/rules_test.h"
#include "rules/item_kinds.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "state/current_options.h"
#include "tables/ComparisonOperationLabel.h"
#include "town/arena/arena_rules.h"
#include "town/guild/guild_rules.h"
#include "town/shop/shop_rules.h"
#include "town/tavern/meals.h"

namespace {

constexpr auto equals = ComparisonOperationLabel::COMPL_01;  // in a row without a flag, it always holds

TEST(Deals, TheBalanceAndTheStackLimitAPurchase) {
    struct Case {
        const char* why;
        int balance, price, owned, cap, most;
    };
    for (const Case& c : {
             Case{"the balance", 560, 100, 50, 99, 5},
             Case{"the stack", 560, 100, 97, 99, 2},
             Case{"a full stack", 560, 100, 99, 99, 0},
             Case{"more than the cap is owned", 560, 100, 120, 99, 0},
             Case{"one short", 99, 100, 0, 99, 0},
             Case{"no price", 560, 0, 0, 99, 0},
         })
        EXPECT_EQ(Catalog::MostAffordable(c.balance, c.price, c.owned, c.cap), c.most) << c.why;
}

class ShopRules : public RulesTest {
protected:
    static std::vector<int> Listed(ITEM_TYPE kind, Shop::Mode mode,
                                   const Catalog::Category& category = Catalog::everything) {
        std::vector<int> ids;
        for (const ShopInfo& row : Shop::List(kind, mode, category)) ids.push_back(Shop::GoodsOf(row, mode).id);
        return ids;
    }
};

TEST_F(ShopRules, ListsWhatIsOnOfferOrOwnedInItsOrder) {
    const auto add = [&](int id, int listId, int category, int buy, int sell) -> db::Parts& {
        db::Parts& row = Row(static_cast<PartsLabel>(id));
        row.Operation = equals;
        row.ListID = listId;
        row.PartsCategoryLabel = static_cast<PartsCategoryLabel>(category);
        row.BuyPrice = buy;
        row.SellPrice = sell;
        return row;
    };
    add(1, 9, 1, 10, 5);
    add(2, 3, 2, 10, 0);
    add(3, 4, 1, 0, 5);
    db::Parts& later = add(4, 5, 1, 10, 5);
    later.FlagLabel = FlagLabel::Flag_001;
    later.OperationParam = 1;
    for (const int id : {2, 3, 4}) game.partsList[id].have = 1;

    EXPECT_EQ(Listed(ITEM_TYPE::PARTS, Shop::Buying), (std::vector{2, 1}));
    EXPECT_EQ(Listed(ITEM_TYPE::PARTS, Shop::Buying, Catalog::parts[1]), std::vector{1});
    EXPECT_EQ(Listed(ITEM_TYPE::PARTS, Shop::Selling), (std::vector{3, 4}));
}

TEST_F(ShopRules, ARuneFromTheJewelShopIsListedOnceEvenWithoutAPrice) {
    const auto priced = static_cast<RuneLabel>(7), priceless = static_cast<RuneLabel>(3);
    Row(priced).BuyPrice = 10;
    Row(static_cast<RuneFlagLabel>(1)).RuneLabel = priced;
    Row(static_cast<RuneFlagLabel>(2)).RuneLabel = priceless;
    game.mony = 100;
    auto& unlocked = GlobalStaticParam::OptionData().runeShopFlag;
    unlocked[1] = unlocked[2] = 1;
    EXPECT_EQ(Listed(ITEM_TYPE::RUNE, Shop::Buying), (std::vector{3, 7}));
    EXPECT_EQ(Shop::MostUnits(ShopInfo(priceless), Shop::Buying), 0);
    EXPECT_TRUE(Listed(ITEM_TYPE::RUNE, Shop::Selling).empty());
    unlocked = {};
}

TEST_F(ShopRules, SparePiecesSellForHalfTheirPriceEach) {
    const EquipInfo knives{EquipLabel::EQUIP_KNIFE_01, 3};
    db::Equip& row = Row(knives.label);
    row.BookID = 1;
    row.Price = {1001, 1001};
    game.equipList = {knives};
    for (int no = 0; CharacterInfo & member : game.playerInfo) member.saveParam.fID = no++;
    for (const int wearer : {0, 1}) game.playerInfo[wearer].saveParam.equip[0] = knives;
    EXPECT_EQ(Shop::MostUnits(ShopInfo(knives), Shop::Selling), 1);
    game.playerInfo[2].saveParam.equip[0] = knives;
    EXPECT_TRUE(Listed(ITEM_TYPE::EQUIP, Shop::Selling).empty()) << "all are worn";

    game.playerInfo = {};
    game.mony = 99'999'990;
    EXPECT_EQ(Shop::MoneyAfter(ShopInfo(knives), Shop::Selling, 1), 99'999'999);
    game.mony = 0;
    Shop::Trade(ShopInfo(knives), Shop::Selling, 3);
    EXPECT_EQ(game.mony, 1500);
    EXPECT_TRUE(game.equipList.empty());
}

TEST_F(ShopRules, BuyingCanCompleteAQuest) {
    constexpr auto delivery = EventListLabel::EVENT_LIST_020;
    constexpr auto ore = PartsLabel::PARTS_001;
    Row(delivery).EndPartsLabel[0] = ore;
    Row(delivery).EndComparisonOperationLabel[0] = ComparisonOperationLabel::COMPL_03;
    Row(delivery).EndFlagVal[0] = 2;
    game.questStateList[delivery] = eQuestState::GET;
    Shop::Trade(ShopInfo(ore), Shop::Buying, 2);
    EXPECT_EQ(game.questStateList[delivery], eQuestState::CLER);
}

using GuildRules = RulesTest;

TEST_F(GuildRules, ARewardMustFitIntoTheBag) {
    constexpr auto quest = EventListLabel::EVENT_LIST_020;
    constexpr auto item = ItemLabel::ITEM_ANTIDOTE;
    constexpr auto parts = PartsLabel::PARTS_001;
    constexpr auto rune = RuneLabel::ENCHANT_HP_UP_002;
    db::EventList& row = Row(quest);
    row.RewardItem = item;
    row.RewardParts = parts;
    row.RewardRune = rune;
    row.RewardItemNum = row.RewardMaterialNum = row.RewardRuneNum = 2;
    for (int* have : {&game.itemList[item].have, &game.partsList[parts].have, &game.runeList[rune].have}) {
        *have = 97;
        EXPECT_FALSE(Guild::IsRewardTooMuch(quest));
        *have = 99;
        EXPECT_TRUE(Guild::IsRewardTooMuch(quest));
        *have = 0;
    }
}

class PointShop : public RulesTest {
protected:
    PointShop() {
        row.Operation = equals;
        row.EnumType = Rules::partsOffer;
        row.ExchangeID = PartsLabel::PARTS_101;
        row.ArenaPoint = 100;
        game.arenaPoint = 250;
    }

    static constexpr auto offer = ArenaShopLabel::ARENASHOP_PARTS_01;
    db::ArenaShop& row = Row(offer);
    int& owned = game.partsList[PartsLabel::PARTS_101].have;
};

TEST_F(PointShop, PointsAndTheBagLimitAnExchange) {
    owned = 99;
    EXPECT_EQ(ArenaRules::MostUnits(offer), 1);
    owned = 10;
    EXPECT_EQ(ArenaRules::MostUnits(offer), 2);
    ArenaRules::Exchange(offer, 2);
    EXPECT_EQ(owned, 12);
    EXPECT_EQ(game.arenaPoint, 50);
    row.ArenaPoint = 0;
    EXPECT_EQ(ArenaRules::MostUnits(offer), 0);
}

TEST_F(PointShop, AOnceOnlyOfferIsWithdrawnWhileItIsOwned) {
    row.OnceTimeOnly = true;
    EXPECT_EQ(ArenaRules::MostUnits(offer), 1);
    ArenaRules::Exchange(offer, 1);
    EXPECT_TRUE(ArenaRules::Offers().empty());
    owned = 0;
    EXPECT_EQ(ArenaRules::Offers().size(), 1u);
}

TEST_F(PointShop, OffersAreInTheOrderOfTheMaterials) {
    constexpr auto other = ArenaShopLabel::ARENASHOP_PARTS_02;
    Row(other) = row;
    Row(other).ExchangeID = PartsLabel::PARTS_102;
    Row(PartsLabel::PARTS_101).ListID = 2;
    Row(PartsLabel::PARTS_102).ListID = 1;
    EXPECT_EQ(ArenaRules::Offers(), (std::vector{other, offer}));
}

using Leagues = RulesTest;

TEST_F(Leagues, OpponentsAndSpoilsAreListedOnce) {
    const auto league = ArenaLeagueLabel::ARENALEAGUE_R1_01;
    const auto rat = static_cast<EnemyLabel>(1), bat = static_cast<EnemyLabel>(2);
    Row(league).Unit = EnemyUnitLabel::ENEMY_UNIT_R1_01;
    Row(EnemyUnitLabel::ENEMY_UNIT_R1_01).Enemy = {bat, EnemyLabel::NONE, rat, bat};
    Row(rat).DropParts = {PartsLabel::PARTS_002, PartsLabel::PARTS_001};
    Row(bat).DropParts = {PartsLabel::PARTS_002};
    Row(bat).DropItem[2] = ItemLabel::ITEM_ANTIDOTE;

    EXPECT_EQ(ArenaRules::Opponents(league), (std::vector{rat, bat}));
    const auto spoils = ArenaRules::Spoils(league);
    ASSERT_EQ(spoils.size(), 3u);
    EXPECT_EQ(spoils[0].item, ItemLabel::ITEM_ANTIDOTE);
    EXPECT_EQ(spoils[1].parts, PartsLabel::PARTS_001);
}

class Meals : public RulesTest {
protected:
    // Three can eat: one has fallen, and one is at the top level.
    Meals() {
        for (CharacterInfo& member : game.playerInfo) member.saveParam.hpNow = member.saveParam.lv = 1;
        game.playerInfo[3].saveParam.hpNow = 0;
        game.playerInfo[4].saveParam.lv = 99;
        for (int level = 1; level < 99; ++level) Row(static_cast<ExpTableLabel>(level)).NextPoint = 1000;
        int id = 0;
        for (const auto& [course, price] :
             {std::pair{1, 50}, {1, 200}, {1, 400}, {2, 100}, {2, 300}, {3, 80}, {3, 334}}) {
            db::Cook& dish = Row(static_cast<CookLabel>(++id));
            dish.Category = static_cast<CookCategoryLabel>(course);
            dish.Operation = equals;
            dish.Price = price;
        }
    }

    Tavern::Meal MealOf(int exp) {
        Row(static_cast<CookLabel>(1)).Exp = exp;
        return {{{static_cast<CookLabel>(1)}}, Tavern::HungryMembers()};
    }
};

TEST_F(Meals, TheFullCourseTakesTheLastDishWithinAnEatersShare) {
    struct Case {
        const char* why;
        int money, price;
    };
    for (const Case& c : {
             Case{"200 + 300 + 80 is out of reach", 1000, 1740},
             Case{"400 + 300 + 334", 3200, 3102},
             Case{"no main dish: 50 + 80", 299, 390},
             Case{"no dish at all", 149, 0},
         }) {
        game.mony = c.money;
        EXPECT_EQ(Tavern::FullCoursePrice(), c.price) << c.why;
    }
    game.mony = 3200;
    for (CharacterInfo& member : game.playerInfo) member.saveParam.eatPar = 1;
    EXPECT_EQ(Tavern::FullCoursePrice(), 0) << "nobody is hungry";
}

TEST_F(Meals, ExperienceComesInSixtiethsOrAllAtOnce) {
    for (const auto& [exp, frames] : {std::pair{150, 75}, {59, 59}, {121, 61}}) {
        game.playerInfo[0].saveParam.exp = 0;
        Tavern::Meal meal = MealOf(exp);
        int served = 0;
        for (; !meal.IsFinished(); ++served) meal.Serve(false);
        EXPECT_EQ(served, frames) << exp;
        EXPECT_EQ(game.playerInfo[0].saveParam.exp, exp);
    }
    Tavern::Meal meal = MealOf(150);
    meal.Serve(false);
    meal.Serve(true);
    EXPECT_TRUE(meal.IsFinished());
    EXPECT_EQ(game.playerInfo[0].saveParam.exp, 121 + 150);
    EXPECT_EQ(game.playerInfo[3].saveParam.exp, 0);
}

}  // namespace
