#include "rig/rules_test.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
#include "tables/BillingShopLabel.h"

namespace {

class InventoryTest : public RulesTest {
protected:
    static int Add(ITEM_TYPE type, int id, int num, const EquipInfo* piece = nullptr) {
        return MItem::AddItem(type, id, num, piece);
    }
};

TEST_F(InventoryTest, CountsStopAtTheirCaps) {
    auto& offer = Row(BillingShopLabel::BILLINGSHOP_ITEM_01);
    offer.OnceTimeOnly = true;
    offer.BillingID = ItemLabel::ITEM_HEAL_BOTTLE_S;
    offer.FlagLabel = FlagLabel::Billing_Kago;
    game.itemList[ItemLabel::ITEM_HEAL_BOTTLE_S].have = 97;
    EXPECT_TRUE(MItem::OverCheck(ItemLabel::ITEM_HEAL_BOTTLE_S, 3));
    EXPECT_FALSE(MItem::OverCheck(ItemLabel::ITEM_HEAL_BOTTLE_S, 2));
    EXPECT_EQ(Add(ITEM_TYPE::ITEM, ItemLabel::ITEM_HEAL_BOTTLE_S, 5), 99);
    EXPECT_EQ(MBook::Get(ItemLabel::ITEM_HEAL_BOTTLE_S), 1);
    EXPECT_EQ(MFunc::GetFlagParam(FlagLabel::Billing_Kago), 1) << "an offer made once counts as taken";
    EXPECT_EQ(Add(ITEM_TYPE::ITEM, ItemLabel::ITEM_HEAL_BOTTLE_S, -200), 0);
    EXPECT_EQ(Add(ITEM_TYPE::ITEM, ItemLabel::NONE, 5), 0);

    EXPECT_EQ(MItem::GetItemHaveMax(ITEM_TYPE::PARTS), 100);
    Row(ItemLabel::TOP_MENU_02_01).ValA = 150;
    Row(ItemLabel::TOP_MENU_02_02).ValA = 200;
    Add(ITEM_TYPE::ITEM, ItemLabel::TOP_MENU_02_01, 1);
    Add(ITEM_TYPE::ITEM, ItemLabel::TOP_MENU_02_02, 1);
    EXPECT_EQ(Add(ITEM_TYPE::PARTS, PartsLabel::PARTS_001, 500), 200);
}

TEST_F(InventoryTest, EqualPiecesShareAStack) {
    Row(EquipLabel::EQUIP_BOW_01).BookID = 1;
    Row(EquipLabel::EQUIP_KNIFE_01).BookID = 2;
    const EquipInfo runed{EquipLabel::EQUIP_BOW_01, 0, RuneLabel::ENCHANT_HP_UP_001};
    EXPECT_EQ(Add(ITEM_TYPE::EQUIP, EquipLabel::EQUIP_BOW_01, -1), 0);
    EXPECT_EQ(Add(ITEM_TYPE::EQUIP, EquipLabel::EQUIP_BOW_01, 1, &runed), 1);
    EXPECT_EQ(Add(ITEM_TYPE::EQUIP, EquipLabel::EQUIP_BOW_01, 1), 1);
    EXPECT_EQ(Add(ITEM_TYPE::EQUIP, EquipLabel::EQUIP_BOW_01, 2), 3);
    EXPECT_EQ(Add(ITEM_TYPE::EQUIP, EquipLabel::EQUIP_KNIFE_01, 1), 1);
    EXPECT_EQ(Add(ITEM_TYPE::EQUIP, EquipLabel::EQUIP_NOWEAPON, 1), 0);
    ASSERT_EQ(game.equipList.size(), 3u);
    EXPECT_EQ(game.equipList[0].label, EquipLabel::EQUIP_KNIFE_01);
    EXPECT_EQ(game.equipList[1].have, 3) << "plain pieces before those with runes";
    EXPECT_EQ(MBook::GetRecipe(EquipLabel::EQUIP_BOW_01), 1);
    EXPECT_EQ(game.wikiQuestList[EquipLabel::EQUIP_BOW_01], 1);

    game.playerInfo[1].saveParam.fID = 1;
    for (int member : {0, 1}) game.playerInfo[member].saveParam.equip[0] = {EquipLabel::EQUIP_BOW_01};
    EXPECT_EQ(MItem::SubEquipHave({EquipLabel::EQUIP_BOW_01}), 1);
    EXPECT_EQ(MItem::SubEquipHave(runed), 1) << "a worn plain piece is not this one";
    EXPECT_EQ(Add(ITEM_TYPE::EQUIP, EquipLabel::EQUIP_BOW_01, -1, &runed), 0);
    EXPECT_EQ(game.equipList.size(), 2u);
}

TEST_F(InventoryTest, HandsMakeRoomForEachOther) {
    CharacterInfo& hero = game.playerInfo[0];
    const auto& worn = hero.saveParam.equip;
    Row(EquipLabel::EQUIP_TWOSWORD_01).TwoHand = true;
    for (const auto label : {EquipLabel::EQUIP_TWOSWORD_01, EquipLabel::EQUIP_SHIELD_01, EquipLabel::EQUIP_KNIFE_01}) {
        Row(label).EquipLimit[0] = true;
        Row(label).EquipCategory = EquipCategoryLabel::EQUIP_CATEGORY_KNIFE;
    }
    MItem::EquipItem(hero, EquipParts::LHnd, {EquipLabel::EQUIP_SHIELD_01});
    MItem::EquipItem(hero, EquipParts::RHnd, {EquipLabel::EQUIP_TWOSWORD_01});
    EXPECT_EQ(worn[1].label, EquipLabel::NONE);
    MItem::EquipItem(hero, EquipParts::LHnd, {EquipLabel::EQUIP_SHIELD_01});
    EXPECT_EQ(worn[0].label, EquipLabel::EQUIP_NOWEAPON);
    MItem::EquipItem(hero, EquipParts::RHnd, {EquipLabel::EQUIP_KNIFE_01});
    EXPECT_EQ(worn[1].label, EquipLabel::EQUIP_SHIELD_01);

    hero.saveParam.mainJob = JobLabel::JOB_01_FIGHTER;
    MItem::CheckEquipToRelease(hero);
    EXPECT_EQ(worn[0].label, EquipLabel::EQUIP_KNIFE_01);
    hero.saveParam.mainJob = JobLabel::JOB_02_ARCHER;
    Row(EquipLabel::EQUIP_SHIELD_01).EquipCategory = EquipCategoryLabel::EQUIP_CATEGORY_SHIELD;
    hero.saveParam.passiveSkill[0] = SkillLabel::SKILL_038_KNIGHT_SHIELDMASTERY;
    MItem::CheckEquipToRelease(hero);
    EXPECT_EQ(worn[0].label, EquipLabel::EQUIP_NOWEAPON);
    EXPECT_EQ(worn[1].label, EquipLabel::EQUIP_SHIELD_01) << "mastered";
}

TEST_F(InventoryTest, MasteryAndRunesRaiseThePrice) {
    auto& sword = Row(EquipLabel::EQUIP_ONESWORD_01);
    sword.Price = {1200, 1500};
    sword.Demand = {100, 130};
    sword.ProficiencyMax = 10;
    Row(RuneLabel::ENCHANT_HP_UP_001).PriceBonus = 150;
    Row(RuneLabel::ENCHANT_HP_UP_001).DemandBonus = 10;
    const EquipInfo piece{EquipLabel::EQUIP_ONESWORD_01, 1, RuneLabel::NONE, RuneLabel::ENCHANT_HP_UP_001};
    EXPECT_EQ(MItem::GetEquipPrice(piece, 100), 1350);
    game.proficiencyList[EquipLabel::EQUIP_ONESWORD_01].param = 10;
    EXPECT_EQ(MItem::GetEquipPrice(piece, 130), 2145);
    EXPECT_EQ(MItem::GetEquipDemand(piece, 130), 107);
    EXPECT_EQ(MItem::GetEquipDemandSpriteNo(piece, 130), 3);
}

TEST_F(InventoryTest, TheBookGrowsAndNeverForgets) {
    Add(ITEM_TYPE::ITEM, ItemLabel::ITEM_ANTIDOTE, 1);
    EXPECT_TRUE(MBook::GetNew(ItemLabel::ITEM_ANTIDOTE));
    MBook::UpdateNew(ItemLabel::ITEM_ANTIDOTE);
    Add(ITEM_TYPE::ITEM, ItemLabel::ITEM_ANTIDOTE, 1);
    EXPECT_EQ(MBook::Get(ItemLabel::ITEM_ANTIDOTE), 2);
    MBook::UpdateNew(ItemLabel::ITEM_CUREALL);
    EXPECT_EQ(MBook::Get(ItemLabel::ITEM_CUREALL), 0);
    MBook::UpdateNew(PartsLabel::PARTS_001);
    EXPECT_EQ(MBook::Get(PartsLabel::PARTS_001), 2) << "a list of parts makes them known";
    MBook::UpdateNew(ShopInfo(ItemLabel::ITEM_CUREALL));
    EXPECT_EQ(MBook::Get(ItemLabel::ITEM_CUREALL), 2) << "the shop as well";

    auto& book = Row(BookLabel::BOOK_001);
    book.Equip = {EquipLabel::EQUIP_BOW_01, EquipLabel::NONE};
    book.Parts = {PartsLabel::PARTS_002};
    Row(EquipLabel::EQUIP_BOW_01).BookID = 1;
    Row(EquipLabel::EQUIP_BOW_02).BookID = 2;
    Row(TrophyTableLabel::TROPHY_TABLE_M7SHOP_04).TrophyValMax = 100;
    Add(ITEM_TYPE::BOOK, BookLabel::BOOK_001, 1);
    EXPECT_EQ(MBook::GetEquipPar(), 50) << "a known recipe counts";
    EXPECT_EQ(game.trophyParam[TrophyTableLabel::TROPHY_TABLE_M7SHOP_04], 50);
    EXPECT_EQ(MBook::Get(BookLabel::BOOK_001), 3);
    EXPECT_EQ(MBook::GetRecipe(PartsLabel::PARTS_002), 1);

    Row(RuneLabel::ENCHANT_HP_UP_001).BookID = 1;
    MBook::SetNew(RuneLabel::ENCHANT_HP_UP_001);
    EXPECT_EQ(MBook::GetRunePar(), 100) << "runes without a page do not count";

    for (const auto bit : {MBook::eBookMons::ENCNT, MBook::eBookMons::DEAD, MBook::eBookMons::DROP2})
        MBook::Set(EnemyLabel::ENEMY_001, bit);
    EXPECT_FLOAT_EQ(MBook::GetEnemyPar(), 3.0f * 100 / (6 * (EnemyLabel::Num - 1)));
    EXPECT_FALSE(MBook::Get(EnemyLabel::ENEMY_001, MBook::eBookMons::DROP1));

    game.debugFlag[static_cast<std::size_t>(eDebugType::BookAll)] = 1;
    EXPECT_EQ(MBook::Get(ItemLabel::ITEM_ELIXIR_BOTTLE_L), 2);
    EXPECT_FALSE(MBook::GetNewRecipe(PartsLabel::PARTS_002));
    EXPECT_EQ(MBook::Get(FormationLabel::FORMATION_02), 0) << "formations have a switch of their own";
}

TEST_F(InventoryTest, TrophiesWaitForTheirRewards) {
    constexpr auto trophy = TrophyTableLabel::TROPHY_TABLE_M7ADV_01;
    auto& row = Row(trophy);
    row.TrophyMaxRank = 3;
    row.TrophyValMax = 120;
    for (int i = 1; const int threshold : {10, 50, 100}) {
        const auto present = static_cast<TrophyPresentLabel>(i++);
        Row(present).TrophyVal = threshold;
        row.TrophyPresent.push_back(present);
    }
    MTrophy::AddParam(trophy, 50);
    EXPECT_EQ(MTrophy::GetNowLevel(trophy), 2);
    EXPECT_TRUE(MTrophy::Check(trophy, 2));
    EXPECT_FALSE(MTrophy::Check(trophy, 3));
    game.trophyGet[trophy] = 1;
    EXPECT_EQ(MTrophy::GetPresentNum(), 1);
    MTrophy::AddParam(trophy, 500);
    EXPECT_EQ(game.trophyParam[trophy], 120);
    EXPECT_EQ(MTrophy::GetNowLevel(trophy), 3);
    game.trophyGet[trophy] = 3;
    EXPECT_EQ(MTrophy::GetNextPresentNo(trophy), -1);

    for (const auto present : row.TrophyPresent) Row(present).TrophyVal *= 10;
    game.trophyGet[trophy] = 2;
    EXPECT_EQ(MTrophy::GetNowLevel(trophy), 2) << "an update asks for more than when they were claimed";
    EXPECT_EQ(MTrophy::GetPresentNum(), 0);
}

}  // namespace
