#include <random>

#include "blacksmith/rules/business_day.h"
#include "blacksmith/rules/shelves.h"
#include "catalog/categories.h"
#include "rules/m_func.h"
#include "workshop_rules_test.h"

namespace {

using enum EquipCategoryLabel;
constexpr EquipLabel a = EquipLabel::EQUIP_KNIFE_01, b = EquipLabel::EQUIP_KNIFE_02, c = EquipLabel::EQUIP_KNIFE_03,
                     d = EquipLabel::EQUIP_KNIFE_04;

class ShopTest : public WorkshopRulesTest {
protected:
    ShopTest() {
        for (const EquipLabel label : {a, b, c, d}) Define(label, EQUIP_CATEGORY_KNIFE);
    }

    RegisterInfo& Shelf(int no) { return game.registerList[no]; }

    void Own(EquipLabel label, int count, int worn = 0) {
        Stock::Add({label}, count - Stock::Count({label}));
        for (int member = 0; member < 5; ++member) {
            EquipInfo& hand = Worn(member, EquipParts::RHnd);
            if (member < worn) hand = {label};
            if (member >= worn && hand.label == label) hand = {EquipLabel::EQUIP_NOWEAPON};
        }
    }

    void OwnUpgrade(ItemLabel item, int valA, int valB = 0) {
        Row(item).ValA = valA;
        Row(item).ValB = valB;
        MItem::AddItem(ITEM_TYPE::ITEM, item, 1);
    }

    static std::vector<EquipLabel> Choices(const RegisterInfo& shelf) {
        std::vector<EquipLabel> labels;
        for (const EquipInfo& piece : Shelves::Choices(shelf, Catalog::weapons[0])) labels.push_back(piece.label);
        return labels;
    }

    // Every random number of the day is the same.
    BusinessDay RunDay(int number) {
        game.random = RandomTableManager(std::vector<int>(500, number));
        game.random.SetNowPos(0);
        BusinessDay day;
        while (day.CountOne()) {
        }
        return day;
    }
};

TEST_F(ShopTest, WhatTheQuantityWindowOffers) {
    struct Case {
        const char* why;
        int owned, worn;
        EquipLabel onShelf;
        int stock;
        Shelves::Offer offer;
    };
    for (const Case& test : {
             Case{"the shelf's own piece", 30, 0, a, 20, {50, 0, 50, 20, 120}},
             Case{"not all of it fits back", 95, 0, a, 10, {105, 5, 100, 10, 120}},
             Case{"worn pieces take up room too", 98, 2, a, 10, {108, 8, 100, 10, 120}},
             Case{"none left in the bag", 0, 0, a, 10, {10, 0, 10, 10, 120}},
             Case{"another piece", 14, 2, b, 10, {14, 1, 12, 1, 100}},
         }) {
        Own(a, test.owned, test.worn);
        Shelve(0, test.onShelf, test.stock, 120);
        EXPECT_EQ(Shelves::OfferFor(Shelf(0), {a}), test.offer) << test.why;
    }
}

TEST_F(ShopTest, AutomaticFillRefillsThenPlacesTheBestPiecesThatNoQuestWants) {
    const EquipLabel filler = EquipLabel::EQUIP_KNIFE_05;
    Define(b, EQUIP_CATEGORY_KNIFE, 400, 60);
    Define(c, EQUIP_CATEGORY_KNIFE, 90, 120);
    Define(filler, EQUIP_CATEGORY_KNIFE);
    Own(a, 11, 1), Own(b, 4), Own(d, 99), Own(filler, 30);
    const EquipInfo runed{c, 0, RuneLabel::ENCHANT_ATK_UP_001};
    Stock::Add(runed, 12);
    for (const int shelf : {1, 3, 4, 5, 6}) Shelve(shelf, filler, 98);
    Shelf(0).pricePer = 70;
    const auto quest = static_cast<EventListLabel>(250);
    Row(quest).EndEquipLabel[0] = d;
    Row(quest).EndFlagVal[0] = 1;
    game.questStateList[quest] = eQuestState::GET;

    Shelves::FillAutomatically();
    EXPECT_TRUE(Shelf(0).equipInfo.Equals(runed));
    EXPECT_EQ(std::tuple(Shelf(0).registNum, Shelf(0).pricePer), std::tuple(12, 100));
    EXPECT_EQ(std::tuple(Shelf(2).equipInfo.label, Shelf(2).registNum), std::tuple(a, 10));
    EXPECT_EQ(Shelf(1).registNum, 100);
    EXPECT_FALSE(Shelves::IsStocked(Shelf(7))) << "only seven are usable";
    EXPECT_EQ(std::tuple(Stock::Count({a}), Stock::Count({b}), Stock::Count({filler})), std::tuple(1, 4, 20));
}

TEST_F(ShopTest, ClearingLeavesWhatDoesNotFitIntoTheBag) {
    Own(a, 100), Own(b, 95);
    Shelve(0, a, 10), Shelve(1, b, 10), Shelve(2, c, 10);
    Shelves::TakeBackAll();
    EXPECT_EQ(std::tuple(Shelf(0).registNum, Shelf(1).registNum, Shelf(2).registNum), std::tuple(10, 5, 0));
    EXPECT_EQ(Shelf(2).equipInfo.label, EquipLabel::NONE);
    EXPECT_EQ(Stock::Count({c}), 10);
    EXPECT_FALSE(Shelves::CanTakeBackAny());
    EXPECT_FALSE(Shelves::CanHold(Shelf(0), {c}));
}

TEST_F(ShopTest, AShelfOffersItsOwnPieceAndSparePiecesThatAreNotOnSale) {
    Own(a, 1, 1), Own(b, 5), Own(d, 5);
    Shelve(0, c, 3), Shelve(1, b, 3);
    EXPECT_EQ(Choices(Shelf(0)), std::vector({c, d}));
    EXPECT_EQ(Choices(Shelf(1)), std::vector({b, d}));

    Row(d).Demand = {0, 0};
    Shelves::CountChoices();
    EXPECT_EQ(Choices(Shelf(2)), std::vector<EquipLabel>{});
    EXPECT_EQ(std::tuple(Shelf(0).recipeNum, Shelf(1).recipeNum, Shelf(2).recipeNum), std::tuple(1, 2, 1));
}

TEST_F(ShopTest, TheBestUpgradeSetsShelvesAndPrices) {
    EXPECT_EQ(Shelves::AllowedPrices().max, 130);
    OwnUpgrade(ItemLabel::TOP_MENU_05_01, 50, 150);
    OwnUpgrade(ItemLabel::TOP_MENU_05_02, 30, 170);
    EXPECT_EQ(Shelves::AllowedPrices().min, 30);
    OwnUpgrade(ItemLabel::TOP_MENU_04_03, 12);
    EXPECT_EQ(Shelves::Usable().size(), 10u) << "there are only ten records";
}

TEST_F(ShopTest, NoShelfMoveCreatesOrLosesAPiece) {
    constexpr std::array labels{a, b, c, d};
    Own(a, 99, 2), Own(b, 100), Own(c, 97), Own(d, 3);
    Shelve(0, a, 10), Shelve(1, b, 100), Shelve(2, c, 2);
    const auto totals = [&] {
        std::array<int, 4> counts{};
        for (std::size_t i = 0; i < labels.size(); ++i) {
            counts[i] = Stock::Count({labels[i]});
            for (const RegisterInfo& shelf : game.registerList)
                if (shelf.equipInfo.label == labels[i]) counts[i] += shelf.registNum;
        }
        return counts;
    };
    const auto before = totals();
    std::mt19937 random(1);
    const auto pick = [&](auto count) { return static_cast<int>(random() % count); };
    for (int move = 0; move < 10'000; ++move) {
        RegisterInfo& shelf = Shelves::Usable()[pick(7)];
        const auto choices = Shelves::Choices(shelf, Catalog::everything);
        const int kind = pick(10);
        if (kind == 0) Shelves::FillAutomatically();
        if (kind == 1) Shelves::TakeBackAll();
        if (kind == 2) Shelves::RefillAll();
        if (kind == 3) Shelves::TakeBack(shelf);
        if (kind > 3 && !choices.empty()) {
            const EquipInfo& piece = choices[pick(choices.size())];
            const auto offer = Shelves::OfferFor(shelf, piece);
            if (Shelves::CanHold(shelf, piece)) Shelves::Put(shelf, piece, pick(2) ? offer.min : offer.max, 100);
        }
        ASSERT_EQ(totals(), before) << "move " << move << " of kind " << kind;
        ASSERT_LE(shelf.registNum, 100);
        ASSERT_GE(MItem::SubEquipHave({a}), 0) << "a worn piece went on a shelf";
    }
}

TEST_F(ShopTest, GuestsGrowWithRankSignboardAndCombos) {
    EXPECT_EQ(BusinessDay::GuestLimit(), 35);

    game.shopRank = ShopRankLabel::RANK_04;
    OwnUpgrade(ItemLabel::TOP_MENU_03_01, 3);
    auto& combo = Row(static_cast<ComboLabel>(1));
    combo.ComboID = {a, b};
    combo.ComboNum = 5;
    Shelve(0, a, 1), Shelve(1, c, 1);
    EXPECT_EQ(BusinessDay::GuestLimit(), 62);
    Shelve(2, b, 1);
    EXPECT_EQ(BusinessDay::GuestLimit(), 71);
}

// The weight is 25 and the margin 50. A draw over the whole range of 75 would give 74 and sell nothing.
TEST_F(ShopTest, ADayOfGuestsWhoAllBuy) {
    Define(a, EQUIP_CATEGORY_KNIFE, 200, 30).Rarity = 1;
    Row(TrophyTableLabel::TROPHY_TABLE_M7SHOP_02).TrophyValMax = 1'000'000;
    Shelve(3, a, 100, 130);
    game.mony = 0;
    game.playerInfo[4].saveParam.eatPar = 1;

    const BusinessDay day = RunDay(74);
    EXPECT_EQ(std::tuple(day.Takings(), day.Happiness(), game.mony), std::tuple(7280, 84, 7280));
    EXPECT_EQ(game.random.GetNowPos(), 29);

    day.CreditRank();
    EXPECT_EQ(game.rankMony + game.happyPoint, 0) << "ranks are not introduced yet";
    MFunc::SetFlagParam(FlagLabel::Flag_013, 1);
    day.CreditRank();
    EXPECT_EQ(std::tuple(game.rankMony, game.happyPoint), std::tuple(7280, 84));

    day.RecordBestDay();
    BusinessDay::Close();
    EXPECT_EQ(Shelf(3).registNum, 72);
    EXPECT_EQ(game.playerInfo[4].saveParam.eatPar, 0);

    const BusinessDay emptyDay = RunDay(25);
    emptyDay.RecordBestDay();
    EXPECT_EQ(emptyDay.Takings(), 0) << "every draw fell into the margin";
    EXPECT_EQ(game.trophyParam[TrophyTableLabel::TROPHY_TABLE_M7SHOP_02], 7280);

    int days = 3;
    EXPECT_FALSE(emptyDay.CountTowardsJewel(days));
    EXPECT_TRUE(day.CountTowardsJewel(days));
    EXPECT_EQ(days, 0);
}

TEST_F(ShopTest, ASoldOutShelfLeavesTheDrawAndSalesCountForTheirTrophies) {
    using enum TrophyTableLabel;
    Define(b, EQUIP_CATEGORY_TOOL);
    for (const auto trophy : {TROPHY_TABLE_M7SHOP_06, TROPHY_TABLE_M7SHOP_24}) Row(trophy).TrophyValMax = 999;
    Shelve(0, a, 2), Shelve(1, b, 3);
    game.mony = GlobalDefine::MONY_MAX - 1;

    EXPECT_EQ(RunDay(0).Takings(), 500);
    EXPECT_EQ(game.random.GetNowPos(), 6) << "the guests after the last sale draw nothing";
    EXPECT_EQ(game.mony, GlobalDefine::MONY_MAX);
    EXPECT_EQ(std::tuple(game.trophyParam[TROPHY_TABLE_M7SHOP_06], game.trophyParam[TROPHY_TABLE_M7SHOP_24]),
              std::tuple(2, 3));
    BusinessDay::Close();
    EXPECT_EQ(Shelf(0).equipInfo.label, EquipLabel::NONE);
}

}  // namespace
