#include <random>

#include "blacksmith/rules/rune_work.h"
#include "catalog/categories.h"
#include "tables/EnchantMagicCategoryLabel.h"
#include "workshop_rules_test.h"

namespace {

using enum EquipCategoryLabel;
using enum EquipParts;
constexpr EquipLabel sword = EquipLabel::EQUIP_ONESWORD_01, knife = EquipLabel::EQUIP_KNIFE_01,
                     greatsword = EquipLabel::EQUIP_TWOSWORD_01, shield = EquipLabel::EQUIP_SHIELD_01,
                     helm = EquipLabel::EQUIP_HELM_01, bareHands = EquipLabel::EQUIP_NOWEAPON;
constexpr RuneLabel none = RuneLabel::NONE;
constexpr auto r1 = static_cast<RuneLabel>(1), r2 = static_cast<RuneLabel>(2), r3 = static_cast<RuneLabel>(3),
               likeR1 = static_cast<RuneLabel>(4);
constexpr auto trophy = TrophyTableLabel::TROPHY_TABLE_M7SHOP_25;

EquipInfo Runed(EquipLabel label, RuneLabel first, RuneLabel second = none) { return {label, 0, first, second}; }

class RunesTest : public WorkshopRulesTest {
protected:
    RunesTest() {
        Define(sword, EQUIP_CATEGORY_ONESWORD);
        Define(knife, EQUIP_CATEGORY_KNIFE);
        Define(greatsword, EQUIP_CATEGORY_TWOSWORD).TwoHand = true;
        Define(shield, EQUIP_CATEGORY_SHIELD);
        Define(helm, EQUIP_CATEGORY_HELM);
        for (const RuneLabel rune : {r1, r2, r3, likeR1}) {
            Row(rune).EnchantParts.fill(true);
            Row(rune).EnchantMagicCategory = static_cast<EnchantMagicCategoryLabel>(20 + (rune == likeR1 ? r1 : rune));
            MItem::AddItem(ITEM_TYPE::RUNE, rune, 10);
        }
        Row(trophy).TrophyValMax = 999;
    }

    // Each adds a piece to the party's and returns its row.
    EquipUpgradeInfo Spare(const EquipInfo& piece, int count = 1) {
        Stock::Add(piece, count);
        return Find(piece, nullptr);
    }
    EquipUpgradeInfo Wear(int member, EquipParts slot, const EquipInfo& piece) {
        Stock::Add(piece, 1);
        Worn(member, slot) = piece;
        return Find(piece, &game.playerInfo[member]);
    }

    static EquipUpgradeInfo Find(const EquipInfo& piece, const CharacterInfo* wearer) {
        for (const EquipUpgradeInfo& row : Runes::Pieces(Catalog::everything))
            if (row.equip.Equals(piece) && row.chara == wearer) return row;
        ADD_FAILURE() << "the piece is not listed";
        return {};
    }

    void ChooseBoth(const EquipUpgradeInfo& source, const EquipUpgradeInfo& destination) {
        transfer.ChoosePiece(RuneTransfer::Source, source);
        transfer.ChoosePiece(RuneTransfer::Destination, destination);
    }

    static int Owned(RuneLabel rune) { return MItem::GetInfo(rune).have; }

    RuneUpgrade upgrade;
    RuneTransfer transfer;
};

TEST_F(RunesTest, UpgradingAWornPiece) {
    upgrade.ChoosePiece(0, Wear(1, RHnd, Runed(sword, r1)));
    EXPECT_FALSE(upgrade.CanCommit());
    EXPECT_FALSE(upgrade.Accepts(likeR1, 1));
    upgrade.ChooseRune(1, r3);
    upgrade.Commit();

    EXPECT_TRUE(Worn(1, RHnd).Equals(Runed(sword, r1, r3)));
    EXPECT_EQ(std::tuple(Stock::Count(Runed(sword, r1)), Stock::Count(Runed(sword, r1, r3))), std::tuple(0, 1));
    EXPECT_EQ(std::tuple(Owned(r1), Owned(r3), game.trophyParam[trophy]), std::tuple(10, 9, 1));
}

TEST_F(RunesTest, ChosenRunesStayOnlyWhereTheyFitTheNextPiece) {
    Row(knife).EnchantMagicAbilityUnique = likeR1;
    Row(r2).EnchantParts[EQUIP_CATEGORY_HELM - 1] = false;
    upgrade.ChoosePiece(0, Spare({sword}));
    upgrade.ChooseRune(0, r1);
    EXPECT_TRUE(upgrade.Accepts(likeR1, 0)) << "a place does not block itself";
    EXPECT_FALSE(upgrade.Accepts(likeR1, 1));
    upgrade.ChooseRune(1, r2);

    upgrade.ChoosePiece(0, Spare({knife}));
    EXPECT_EQ(std::tuple(upgrade.ChosenRune(0), upgrade.ChosenRune(1)), std::tuple(none, r2));
    upgrade.ChoosePiece(0, Spare({helm}));
    EXPECT_EQ(upgrade.ChosenRune(1), none);
}

TEST_F(RunesTest, NothingIsTakenWhileTheNewPieceWouldNotFitItsStack) {
    Spare(Runed(sword, r1), 100);
    upgrade.ChoosePiece(0, Spare({sword}));
    upgrade.ChooseRune(0, r1);
    ChooseBoth(Spare(Runed(knife, r1)), Find({sword}, nullptr));
    for (RuneWork* work : std::array<RuneWork*, 2>{&upgrade, &transfer}) {
        EXPECT_FALSE(work->CanCommit());
        work->Commit();
    }
    EXPECT_EQ(std::tuple(Stock::Count({sword}), Stock::Count(Runed(knife, r1)), Owned(r1)), std::tuple(1, 1, 10));
}

TEST_F(RunesTest, UpgradesStopAt256RunedStacks) {
    for (int i = 0; i < 255; ++i)
        game.equipList.push_back({helm, 1, static_cast<RuneLabel>(1 + i % 200), static_cast<RuneLabel>(i / 200)});
    EXPECT_TRUE(upgrade.IsSlotOpen(0));
    Stock::Add(Runed(sword, r1), 1);
    EXPECT_FALSE(upgrade.IsSlotOpen(0));
}

TEST_F(RunesTest, ARuneThatDoesNotFitTheDestinationReturnsToTheBag) {
    Row(knife).EnchantMagicAbilityUnique = likeR1;
    ChooseBoth(Spare(Runed(sword, r1, r2)), Spare({knife}));
    transfer.Commit();

    ASSERT_EQ(game.equipList.size(), 1u);
    EXPECT_TRUE(game.equipList[0].Equals(Runed(knife, r2)));
    EXPECT_EQ(std::tuple(Owned(r1), Owned(r2), game.trophyParam[trophy]), std::tuple(11, 10, 1));
}

TEST_F(RunesTest, SwappingACarriedRuneForOneFromTheBag) {
    ChooseBoth(Spare(Runed(sword, r1)), Spare({knife}));
    transfer.ChooseRune(0, none);
    EXPECT_FALSE(transfer.CanCommit());
    transfer.ChooseRune(0, r3);
    transfer.Commit();
    EXPECT_EQ(std::tuple(Stock::Count(Runed(knife, r3)), Owned(r1), Owned(r3)), std::tuple(1, 11, 9));
}

TEST_F(RunesTest, ATwoHandedDestinationTakesTheSourcesPlaceAndPushesTheShieldOut) {
    Row(r1).EnchantMagicCategory = EnchantMagicCategoryLabel::ENCHANT_HP_UP;
    Row(r1).ValA = 50;
    Wear(0, LHnd, Runed(shield, r1));
    game.playerInfo[0].saveParam.hpNow = 350;
    ChooseBoth(Wear(0, RHnd, Runed(sword, r2)), Spare({greatsword}));
    transfer.Commit();

    EXPECT_TRUE(Worn(0, RHnd).Equals(Runed(greatsword, r2)));
    EXPECT_EQ(Worn(0, LHnd).label, EquipLabel::NONE);
    EXPECT_EQ(Stock::Count(Runed(shield, r1)), 1);
    EXPECT_EQ(game.playerInfo[0].saveParam.hpNow, 300);
}

TEST_F(RunesTest, WhoWearsWhatAfterATransfer) {
    Row(knife).EquipLimit.fill(false);
    ChooseBoth(Wear(0, RHnd, Runed(sword, r1)), Wear(1, Head, {helm}));
    transfer.Commit();
    EXPECT_EQ(Worn(0, RHnd).label, bareHands);
    EXPECT_TRUE(Worn(1, Head).Equals(Runed(helm, r1)));

    ChooseBoth(Find(Runed(helm, r1), &game.playerInfo[1]), Wear(2, RHnd, {knife}));
    transfer.Commit();
    EXPECT_EQ(Worn(1, Head).label, EquipLabel::NONE);
    EXPECT_EQ(Worn(2, RHnd).label, bareHands) << "the wearer may not use a knife";
    EXPECT_EQ(MItem::SubEquipHave(Runed(knife, r1)), 1);
}

TEST_F(RunesTest, DismantlingSpareAndWornPieces) {
    const EquipInfo piece = Runed(sword, r1, r2);
    const EquipUpgradeInfo worn = Wear(0, RHnd, piece);
    Wear(1, RHnd, piece);
    const EquipUpgradeInfo spare = Spare(piece);
    EXPECT_EQ(Runes::Pieces(Catalog::weapons[0]).size(), 3u);

    Runes::Dismantle(spare);
    EXPECT_EQ(Runes::Pieces(Catalog::weapons[0]).size(), 2u) << "the two worn ones";
    game.playerInfo[0].saveParam.hpNow = 999;
    Runes::Dismantle(worn);
    EXPECT_EQ(std::tuple(Worn(0, RHnd).label, game.playerInfo[0].saveParam.hpNow), std::tuple(bareHands, 300));
    EXPECT_EQ(std::tuple(Stock::Count(piece), Owned(r1), Owned(r2)), std::tuple(1, 12, 12));

    Runes::Dismantle(Wear(0, Head, Runed(helm, r3)));
    EXPECT_EQ(Worn(0, Head).label, EquipLabel::NONE);
}

// Every rune is either in the bag or on a piece, and only a transfer's source or a dismantled piece disappears.
TEST_F(RunesTest, RandomWorkOnANearlyFullBagLosesNothing) {
    Row(knife).EnchantMagicAbilityUnique = likeR1;
    Spare(Runed(sword, r1), 99), Spare(Runed(knife, r2), 100);
    const auto countPieces = [&] {
        int pieces = 0;
        for (const EquipInfo& stack : game.equipList) pieces += stack.have;
        return pieces;
    };
    const auto countRunes = [&] {
        int runes = Owned(r1) + Owned(r2) + Owned(r3) + Owned(likeR1);
        for (const EquipInfo& stack : game.equipList)
            runes += stack.have * ((stack.magic1 != none) + (stack.magic2 != none));
        return runes;
    };
    std::mt19937 random(2);
    const auto any = [&](const auto& list) { return list[random() % list.size()]; };
    int commits = 0;
    for (int step = 0; step < 10'000; ++step) {
        for (const RuneLabel rune : {r1, r2, r3, likeR1}) game.runeList[rune].have = 50;
        if (const EquipInfo plain{any(std::array{sword, knife, helm})}; Stock::Count(plain) < 5) Stock::Add(plain, 1);
        const auto rows = Runes::Pieces(Catalog::everything);
        if (const auto row = any(rows); !row.chara && step % 7 == 0)
            game.playerInfo[step % 5].saveParam.equip[row.equipSlot] = row.equip;
        const int pieces = countPieces(), runes = countRunes();

        RuneWork& work = step % 3 == 0 ? static_cast<RuneWork&>(transfer) : upgrade;
        work.CancelPiece(0);
        for (int slot = 0; slot < work.SlotCount(); ++slot)
            if (const auto row = any(Runes::Pieces(Catalog::everything)); work.Lists(slot, row.equip))
                work.ChoosePiece(slot, row);
        const int place = static_cast<int>(random() % 2);
        const RuneLabel rune = any(std::array{r1, r2, r3, likeR1});
        if (!work.FixedRune(place) && work.Accepts(rune, place)) work.ChooseRune(place, rune);
        const bool commit = work.CanCommit();
        work.Commit();
        commits += commit;

        ASSERT_EQ(countPieces(), pieces - (commit && &work == &transfer)) << step;
        ASSERT_EQ(countRunes(), runes) << step;
        for (const auto& worn : Stock::WornPieces())
            ASSERT_GE(Stock::Count(worn.equip), MItem::GetEquipNum(worn.equip));
    }
    EXPECT_GT(commits, 500);
}

}  // namespace
