#include "rig/rules_test.h"
#include "rules/drops.h"
#include "rules/list_names.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "rules/m_compare.h"
#include "rules/m_cook.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_skill.h"
#include "rules/sort.h"
#include "tables/SystemStringLabel.h"

namespace {

class TownTest : public RulesTest {
protected:
    TownTest() {
        auto& job = Row(JobLabel::JOB_01_FIGHTER);
        job.InitHP = job.LimitHP = {300, 300};
        job.InitMP = job.LimitMP = {40, 40};
        for (int no = 0; CharacterInfo & member : game.playerInfo) {
            member.characterType = eCharacterType::Player;
            member.saveParam.fID = no++;
        }
    }
};

TEST_F(TownTest, PriceOfHealingOneMember) {
    auto& member = game.playerInfo[0].saveParam;
    member.mainJob = JobLabel::JOB_01_FIGHTER;
    struct Case {
        const char* why;
        int level, hp, mp, price;
    };
    for (const Case& c : {
             Case{"half the HP", 30, 150, 40, 200},
             Case{"fallen", 25, 0, 0, 490},
             Case{"each division truncates", 9, 1, 40, 100},
             Case{"unhurt is free", 25, 300, 40, 0},
             Case{"more than everything never pays out", 25, 900, 90, 0},
         }) {
        member.lv = c.level;
        member.hpNow = c.hp;
        member.mpNow = c.mp;
        EXPECT_EQ(MFunc::GetHealMoney(game.playerInfo[0]), c.price) << c.why;
    }
    Row(JobLabel::JOB_01_FIGHTER).LimitMP = Row(JobLabel::JOB_01_FIGHTER).InitMP = {};
    member.hpNow = 300;
    member.mpNow = 0;
    EXPECT_EQ(MFunc::GetHealMoney(game.playerInfo[0]), 0) << "without any MP nothing is missing";
}

TEST_F(TownTest, AGatheringPointIsDrawnByItsWeights) {
    constexpr auto point = static_cast<PartsPointLabel>(1);
    Row(point).Par = {0, 30, 0, 70, 0, 0};
    for (int i = 0; i < 6; ++i) Row(point).Parts[static_cast<std::size_t>(i)] = static_cast<PartsLabel>(10 + i);
    game.random = RandomTableManager({12, 5, 99, 30, 31, 70, 250, 8, 8});
    game.random.Initialize(0);
    MFunc::GetSearchPointParts(point);
    EXPECT_EQ(game.searchPartsList[11], 1);
    EXPECT_EQ(game.searchPartsList[13], 5);
    EXPECT_EQ(game.random.GetNowPos(), 7);

    game.mapMode = MAP_MODE::HARD;
    game.random.Initialize(0);
    MFunc::GetSearchPointParts(point);
    EXPECT_EQ(game.searchPartsList[11] + game.searchPartsList[13], 11) << "6 to 12 instead of 4 to 8";

    constexpr auto gatherings = TrophyTableLabel::TROPHY_TABLE_M7ADV_06;
    Row(gatherings).TrophyValMax = 9;
    game.random.Initialize(0);
    Rules::Gather(point);
    EXPECT_EQ(game.partsList[11].have + game.partsList[13].have, 11) << "it goes into the bag";
    EXPECT_EQ(game.trophyParam[gatherings], 1);
}

TEST_F(TownTest, TheNextRankAsksForFourThings) {
    auto& next = Row(ShopRankLabel::RANK_03);
    next.Sales = 5000;
    next.HappyPoint = 20;
    next.FlagLabel = FlagLabel::Flag_010;
    next.Operation = ComparisonOperationLabel::COMPL_03;
    next.OperationParam = 1;
    game.shopRank = ShopRankLabel::RANK_02;
    game.rankMony = 4999;
    EXPECT_FALSE(MFunc::LankUpCheck_RankMony());
    game.rankMony = 5000;
    EXPECT_TRUE(MFunc::LankUpCheck_RankMony());
    EXPECT_FALSE(MFunc::LankUpCheck_HappyPoint());
    EXPECT_TRUE(MFunc::LankUpCheck_ServicesPoint());
    EXPECT_FALSE(MFunc::LankUpCheck_Event());
    MFunc::SetFlagParam(FlagLabel::Flag_010, 1);
    EXPECT_TRUE(MFunc::LankUpCheck_Event());
    game.shopRank = ShopRankLabel::RANK_10;
    EXPECT_FALSE(MFunc::LankUpCheck_RankMony());
}

TEST_F(TownTest, TrainingAndMeals) {
    constexpr auto skill = SkillLabel::SKILL_001_FIGHTER_HARDBLOW;
    Row(skill).UpgradeCost = {100, 200, 400, 800, 1600};
    Row(skill).SkillLvMax = 5;
    EXPECT_EQ(MSkill::GetLvupMony(skill, 0, 1), 100);
    EXPECT_EQ(MSkill::GetLvupMony(skill, 2, 5), 2800);
    game.mony = 2799;
    EXPECT_FALSE(MSkill::CheckLvup(skill, 2, 5));
    game.mony = 2800;
    EXPECT_TRUE(MSkill::CheckLvup(skill, 2, 5));
    EXPECT_FALSE(MSkill::CheckLvup(skill, 5, 5));
    EXPECT_EQ(MSkill::GetNextLv(skill, 1, -1), 1);
    EXPECT_EQ(MSkill::GetNextLv(skill, 5, 1), 5);
    Row(CookLabel::COOK_MAIN01).Price = 70;
    Row(CookLabel::COOK_DRINK01).Price = 20;
    EXPECT_EQ(MCook::GetMony(CookLabel::COOK_DRINK01, CookLabel::COOK_MAIN01, CookLabel::NONE), 90);
}

TEST_F(TownTest, ListsAreSortedTheSameWayEachTime) {
    const EquipInfo plain{EquipLabel::EQUIP_BOW_01, 3}, knife{EquipLabel::EQUIP_KNIFE_01, 1};
    std::vector<EquipUpgradeInfo> rows{{plain, &game.playerInfo[2]}, {plain, &game.playerInfo[1]}, {plain}, {knife}};
    game.playerInfo[1].dID = 1;
    game.playerInfo[2].dID = 2;
    Rules::Sort(rows, MCompare::EquipUpgradeInfoID);
    EXPECT_EQ(rows[0].equip.label, EquipLabel::EQUIP_KNIFE_01);
    EXPECT_EQ(rows[1].chara, nullptr);
    EXPECT_EQ(rows[2].chara, &game.playerInfo[1]);

    // Descending turns the whole list round, pieces that this order does not tell apart included.
    std::vector<EquipInfo> stock{
        {EquipLabel::EQUIP_BOW_01, 2}, {EquipLabel::EQUIP_BOW_01, 1}, {EquipLabel::EQUIP_KNIFE_01}};
    Rules::SortByKey(stock, 0, MCompare::ordersStoreEquip);
    EXPECT_EQ(stock[1].have, 2);
    Rules::SortByKey(stock, 1, MCompare::ordersStoreEquip);
    EXPECT_EQ(stock[0].have, 1);
    EXPECT_EQ(stock[1].have, 2);
    Rules::Sort(stock, MCompare::EquipInfoOwned);
    for (int have = 0; have < 3; ++have) EXPECT_EQ(stock[have].have, have);

    std::vector<QuestInfo> quests{{.state = eQuestState::NOW, .quest_no = 1},
                                  {.state = eQuestState::CLER, .clear_check = true, .quest_no = 9},
                                  {.state = eQuestState::NOW, .event_type = 2, .quest_no = 8},
                                  {.state = eQuestState::NOW, .clear_check = true, .quest_no = 7}};
    Rules::Sort(quests, MCompare::Quest);
    for (int place = 0; const int no : {9, 7, 8, 1}) EXPECT_EQ(quests[place++].quest_no, no);
}

TEST_F(TownTest, EachOrderOfRecipesComparesItsOwnNumber) {
    constexpr auto dear = EquipLabel::EQUIP_BOW_01, rare = EquipLabel::EQUIP_BOW_02;
    Row(dear).Price = {500, 500};
    Row(rare).Price = {100, 100};
    Row(rare).Rarity = 3;
    Row(dear).ProficiencyMax = Row(rare).ProficiencyMax = 50;
    game.proficiencyList[dear].param = 10;
    constexpr auto thread = PartsLabel::PARTS_001, cloth = PartsLabel::PARTS_002;  // cloth is made from thread
    Row(thread).CraftParts = cloth;
    Row(cloth).CraftParts = PartsLabel::PARTS_003;
    game.partsList[thread].have = 1;
    game.partsList[cloth].have = 5;
    struct Case {
        int (*order)(const RecipeInfo&, const RecipeInfo&);
        RecipeInfo first, second;
    };
    for (const Case& c :
         {Case{MCompare::RecipeInfoRea, {dear}, {rare}}, Case{MCompare::RecipeInfoPrice, {rare}, {dear}},
          Case{MCompare::RecipeInfoProficiency, {rare}, {dear}},
          Case{MCompare::RecipeInfoOwned, {.parts = cloth}, {.parts = thread}},
          Case{MCompare::RecipeInfoOwned2, {.parts = thread}, {.parts = cloth}}}) {
        EXPECT_LT(c.order(c.first, c.second), 0);
        EXPECT_GT(c.order(c.second, c.first), 0);
    }
}

TEST_F(TownTest, AMixedListLosesNoRowToAnyComparator) {
    std::vector<RecipeInfo> all;
    for (int i = 1; i <= 40; ++i) {
        const auto equip = static_cast<EquipLabel>(i * 37 % 50 + 1);
        const auto parts = static_cast<PartsLabel>(i * 23 % 50 + 1);
        Row(equip).Rarity = i % 5;
        Row(parts).ListID = i % 7;
        all.push_back(i % 3 ? RecipeInfo{equip} : RecipeInfo{.parts = parts});
    }
    const auto sum = [](const std::vector<RecipeInfo>& list) {
        int total = 0;
        for (const RecipeInfo& row : list) total += row.equip * 100 + row.parts;
        return total;
    };
    for (const auto comparator :
         {MCompare::RecipeInfoID, MCompare::RecipeInfoName, MCompare::RecipeInfoOwned, MCompare::RecipeInfoOwned2,
          MCompare::RecipeInfoRea, MCompare::RecipeInfoPrice, MCompare::RecipeInfoProficiency}) {
        auto list = all;
        Rules::Sort(list, comparator);
        EXPECT_EQ(sum(list), sum(all));
    }
}

TEST_F(TownTest, WhatThePlayerDoesNotKnowIsHidden) {
    auto& hyphens = Row(SystemStringLabel::TEXT_HYPHEN5).text;
    auto& questions = Row(SystemStringLabel::TEXT_QUESTION5).text;
    auto& sword = Row(EquipLabel::EQUIP_ONESWORD_01);
    sword.IconName = "sword";
    sword.RecipeIconName = "plan";
    using enum ListName::Colour;
    struct Case {
        const char* why;
        ListName name;
        const qLanguageText* text;
        std::string_view icon;
        ListName::Colour colour;
    };
    const EquipInfo piece{EquipLabel::EQUIP_ONESWORD_01, 0, RuneLabel::ENCHANT_HP_UP_001};
    const auto check = [](const Case& c) {
        EXPECT_EQ(c.name.text, c.text) << c.why;
        EXPECT_EQ(c.name.icon, c.icon) << c.why;
        EXPECT_EQ(c.name.colour, c.colour) << c.why;
    };
    check({"nothing", MItem::GetListName(EquipInfo{}, true), &hyphens, "", Gray});
    check({"unknown", MItem::GetListName(piece, true), &questions, "icon_0012", Gray});
    check({"unchecked", MItem::GetListName(piece, false), &sword.EquipName, "sword", Blue});
    check({"drop not seen", MItem::GetListName(piece, false, true, false), &questions, "icon_0012", Gray});
    check({"drop seen, not in the book", MItem::GetListName(piece, false, true, true), &sword.EquipName, "icon_0012",
           Gray});
    MBook::SetNewRecipe(EquipLabel::EQUIP_ONESWORD_01);
    EXPECT_TRUE(MBook::GetQuest(EquipLabel::EQUIP_ONESWORD_01)) << "the workshop's tree names it";
    check({"known by its recipe", MItem::GetListName(piece, true), &sword.EquipName, "sword", Blue});
    check({"not enough here", MItem::GetListName(piece.label, true), &questions, "icon_0012", Gray});
    check({"as a recipe", MItem::GetRecipeName({piece.label}, true), &sword.EquipName, "plan", Default});
    EXPECT_TRUE(MItem::GetListName(piece, true).mastered) << "no points needed";
}

}  // namespace
