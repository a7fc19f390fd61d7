#include "ports/ui.h"
#include "rig/rules_test.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "rules/party.h"
#include "tables/ComboCategoryLabel.h"
#include "tables/ComboLabel.h"

namespace {

constexpr auto AtLeast = ComparisonOperationLabel::COMPL_03;

class ProgressTest : public RulesTest {
protected:
    ProgressTest() {
        Ports::Banner::Show = [this](SystemStringLabel) { ++banners; };
    }
    ~ProgressTest() override { Ports::ClearAll(); }

    db::EventList& Quest(EventListLabel label) {
        auto& quest = Row(label);
        quest.EventType = 1;
        return quest;
    }
    eQuestState State(EventListLabel label) const { return game.questStateList[label]; }
    std::vector<QuestInfo> Listed() {
        std::vector<QuestInfo> list;
        MQuest::Quest_Count(list, false);
        return list;
    }

    int banners = 0;
};

TEST_F(ProgressTest, FlagsThatAreNotStored) {
    game.shopRank = ShopRankLabel::RANK_03;
    game.mapMode = MAP_MODE::HARD;
    MFunc::SetFlagParam(FlagLabel::ShopRank, 5);
    EXPECT_EQ(MFunc::GetFlagParam(FlagLabel::ShopRank), 3);
    EXPECT_EQ(MFunc::GetFlagParam(FlagLabel::Flag_MapMode), 1);
    ExpectError("SetFlagParam None::NONE = 4");
    MFunc::SetFlagParam(FlagLabel::NONE, 4);
    EXPECT_EQ(MFunc::GetFlagParam(FlagLabel::NONE), 0);
}

TEST_F(ProgressTest, SomeLevelsOpenASubJobOrAPassiveSlot) {
    struct Case {
        int from, to, hp;
        bool subJob, passive;
    };
    CharacterInfo &member = game.playerInfo[1], *members[]{&game.playerInfo[0], &member};
    for (const Case& c : {Case{9, 10, 1, true, true}, Case{10, 10, 1, false, false}, Case{10, 29, 1, false, false},
                          Case{28, 31, 1, false, true}, Case{69, 70, 1, false, true}, Case{9, 10, 0, false, false}}) {
        member.backLv = c.from;
        member.saveParam.lv = c.to;
        member.saveParam.hpNow = c.hp;
        EXPECT_EQ(Rules::HasOpenedSubJob(members), c.subJob) << c.from << " to " << c.to;
        EXPECT_EQ(Rules::HasOpenedPassiveSlot(members), c.passive) << c.from << " to " << c.to;
    }
}

TEST_F(ProgressTest, AnEventFallsBackToItsFirstAlternativeThatCanStart) {
    auto& event = Row(EventListLabel::EVENT_LIST_005);
    event.SCPFile = ScpLabel::MainEvent_001;
    event.ItemLabel[0] = ItemLabel::ITEM_ANTIDOTE;
    event.ComparisonOperationLabel[0] = AtLeast;
    event.FlagVal[0] = 2;
    for (const auto& [label, script, flag] : {std::tuple{EventListLabel::EVENT_LIST_002, ScpLabel::MainEvent_002, 1},
                                              {EventListLabel::EVENT_LIST_007, ScpLabel::MainEvent_003, 0},
                                              {EventListLabel::EVENT_LIST_009, ScpLabel::MainEvent_004, 0}}) {
        auto& other = Row(label);
        other.StackIDLabel = EventListLabel::EVENT_LIST_005;
        other.SCPFile = script;
        other.FlagLabel[0] = FlagLabel::Flag_001;
        other.ComparisonOperationLabel[0] = AtLeast;
        other.FlagVal[0] = flag;
    }
    EXPECT_EQ(MFunc::CheckEvent(EventListLabel::EVENT_LIST_005), ScpLabel::MainEvent_003);
    MItem::AddItem(ITEM_TYPE::ITEM, ItemLabel::ITEM_ANTIDOTE, 2);
    EXPECT_EQ(MFunc::CheckEvent(EventListLabel::EVENT_LIST_005), ScpLabel::MainEvent_001);
    EXPECT_EQ(MFunc::CheckEvent(EventListLabel::NONE), ScpLabel::NONE);
}

TEST_F(ProgressTest, AHuntFromTheBoardToTheReward) {
    constexpr auto hunt = EventListLabel::EVENT_LIST_010, other = EventListLabel::EVENT_LIST_011;
    constexpr auto wolf = EnemyLabel::ENEMY_007;
    for (const auto& [label, kills] : {std::pair{hunt, 3}, {other, 9}}) {
        auto& quest = Quest(label);
        quest.EndEnemyLabel[0] = wolf;
        quest.EndComparisonOperationLabel[0] = AtLeast;
        quest.EndFlagVal[0] = kills;
    }
    Row(hunt).RewardMoney = 500;
    Row(hunt).RewardRune = RuneLabel::ENCHANT_HP_UP_002;
    Row(hunt).RewardRuneNum = 2;
    Row(EnemyUnitLabel::ENEMY_UNIT_001).Enemy = {EnemyLabel::NONE, wolf};

    ASSERT_EQ(Listed().size(), 2u);
    EXPECT_EQ(State(hunt), eQuestState::NEW);
    EXPECT_EQ(Listed()[0].state, eQuestState::NOW);
    MQuest::Quest_Set(hunt);
    EXPECT_EQ(State(hunt), eQuestState::NEW) << "nobody looked at it yet";
    for (const auto label : {hunt, other}) {
        game.questStateList[label] = eQuestState::NOW;
        game.questEnemy[wolf] = 8;
        EXPECT_FALSE(MQuest::Quest_CheckClear(label)) << "earlier kills don't count";
        MQuest::Quest_Set(label);
        EXPECT_EQ(game.questEnemy[wolf], 0);
    }
    EXPECT_TRUE(MQuest::Quest_CheckGet(EnemyUnitLabel::ENEMY_UNIT_001));
    game.questEnemy[wolf] = 3;
    for (int i = 0; i < 2; ++i) MQuest::Quest_CheckEnd();
    EXPECT_EQ(banners, 1);
    EXPECT_EQ(State(hunt), eQuestState::CLER);
    EXPECT_EQ(State(other), eQuestState::GET);

    game.mony = 99999699;
    MQuest::Quest_Del(hunt);
    EXPECT_EQ(State(hunt), eQuestState::CLER) << "one that is done cannot be given up";
    MQuest::Quest_End(hunt);
    EXPECT_EQ(game.mony, 99999999);
    EXPECT_EQ(MItem::GetInfo(RuneLabel::ENCHANT_HP_UP_002).have, 2);
    EXPECT_EQ(State(hunt), eQuestState::END);
    EXPECT_EQ(Listed().size(), 1u);
    EXPECT_EQ(game.questEnemy[wolf], 3) << "the other hunt goes on";
    MQuest::Quest_Del(other);
    EXPECT_EQ(game.questEnemy[wolf], -1);
}

TEST_F(ProgressTest, ADeliveryCountsSparePieces) {
    constexpr auto delivery = EventListLabel::EVENT_LIST_020, smaller = EventListLabel::EVENT_LIST_021;
    constexpr auto sword = EquipLabel::EQUIP_ONESWORD_01;
    auto& quest = Quest(delivery);
    quest.EndEquipLabel[1] = sword;
    quest.EndComparisonOperationLabel[1] = AtLeast;
    quest.EndFlagVal[1] = 3;
    Row(sword).BookID = 1;
    Quest(smaller).EndEquipLabel[0] = sword;
    Row(smaller).EndFlagVal[0] = 2;
    game.questStateList[delivery] = game.questStateList[smaller] = eQuestState::GET;
    EXPECT_EQ(MQuest::Quest_CheckNeed(ItemLabel::NONE, PartsLabel::NONE, sword), 3);
    game.questStateList[smaller] = eQuestState::NONE;

    MItem::AddItem(ITEM_TYPE::EQUIP, sword, 4);
    auto& worn = game.playerInfo[0].saveParam.equip;
    worn[0] = worn[1] = {sword};
    const auto check = [&] {
        MQuest::Quest_CheckEnd();
        return State(delivery);
    };
    EXPECT_EQ(check(), eQuestState::GET);
    worn[1] = {};
    EXPECT_EQ(check(), eQuestState::CLER);
    MItem::AddItem(ITEM_TYPE::EQUIP, sword, -1);
    EXPECT_EQ(check(), eQuestState::GET);
    EXPECT_EQ(banners, 1);
}

TEST_F(ProgressTest, CraftingTakesWhatItNeeds) {
    constexpr auto sword = EquipLabel::EQUIP_ONESWORD_01;
    auto& recipe = Row(sword);
    recipe.BookID = 1;
    recipe.PartsRecipe = {PartsLabel::PARTS_001, PartsLabel::PARTS_002, PartsLabel::PARTS_003};
    recipe.PartsNum = {2, 3, 0};
    game.partsList[PartsLabel::PARTS_001].have = 9;
    game.partsList[PartsLabel::PARTS_002].have = 100;
    MItem::AddItem(ITEM_TYPE::EQUIP, sword, 95);
    game.recipeHistory = {{EquipLabel::EQUIP_BOW_01}, {sword}};
    EXPECT_EQ(MFunc::GetCreateRecipeMax(sword), 4);
    MFunc::CreateRecipe(sword, 4);
    EXPECT_EQ(game.partsList[PartsLabel::PARTS_001].have, 1);
    EXPECT_EQ(game.partsList[PartsLabel::PARTS_002].have, 88);
    EXPECT_EQ(MItem::GetInfo(sword).have, 99);
    EXPECT_EQ(MFunc::GetCreateRecipeMin(sword), 0);
    ASSERT_EQ(game.recipeHistory.size(), 2u);
    EXPECT_EQ(game.recipeHistory[0].equip, sword);

    auto& parts = Row(PartsLabel::PARTS_010);
    parts.PartsRecipe[0] = PartsLabel::PARTS_002;
    parts.PartsNum[0] = 1;
    EXPECT_EQ(MFunc::GetCreateRecipeMax(PartsLabel::PARTS_010), 0) << "makes nothing";
    parts.CraftParts = PartsLabel::PARTS_011;
    parts.CraftNum = 3;
    EXPECT_EQ(MFunc::GetCreateRecipeMax(PartsLabel::PARTS_010), 33);
    MFunc::CreateRecipe({.parts = PartsLabel::PARTS_010}, 2);
    EXPECT_EQ(game.partsList[PartsLabel::PARTS_011].have, 6);
}

TEST_F(ProgressTest, CraftingStopsAtAFullStack) {
    constexpr auto sword = EquipLabel::EQUIP_ONESWORD_01;
    Row(sword).BookID = 1;
    Row(sword).PartsRecipe = {PartsLabel::PARTS_001, PartsLabel::PARTS_002};
    Row(sword).PartsNum = {3, 2};
    game.partsList[PartsLabel::PARTS_001].have = 10;
    game.partsList[PartsLabel::PARTS_002].have = 7;
    MItem::AddItem(ITEM_TYPE::EQUIP, sword, 98);
    EXPECT_EQ(MFunc::GetCreateRecipeMax(sword), 2) << "the materials are enough for 3";
    MFunc::CreateRecipe(sword, 2);
    EXPECT_EQ(MItem::GetInfo(sword).have, 100);
    EXPECT_EQ(MFunc::GetCreateRecipeMin(sword), 0) << "although the materials are enough for another";
}

TEST_F(ProgressTest, TheHistoryKeepsTheLast100Recipes) {
    const auto piece = [](int no) { return static_cast<EquipLabel>(EquipLabel::EQUIP_NOWEAPON + no); };
    for (int no = 1; no <= 101; ++no) MFunc::CreateRecipe(piece(no), 1);
    const auto& history = game.recipeHistory;
    ASSERT_EQ(history.size(), 100u);
    EXPECT_EQ(history.back().equip, piece(2));

    MFunc::CreateRecipe(history[4].equip, 1);
    ASSERT_EQ(history.size(), 100u);
    EXPECT_EQ(std::tuple(history[0].equip, history[4].equip, history[5].equip, history.back().equip),
              std::tuple(piece(97), piece(98), piece(96), piece(2)));
}

TEST_F(ProgressTest, MasteryIsReachedOnce) {
    constexpr auto sword = EquipLabel::EQUIP_ONESWORD_01;
    auto& row = Row(sword);
    row.ProficiencyMax = 50;
    row.ProficiencyBattle = 3;
    row.ProficiencyCreate = 2;
    row.UpgradeSkill = SkillLabel::SKILL_141_EQUIP_SWORDBREAK;
    for (int battle = 0; battle < 12; ++battle) MItem::AddProficiency(sword, 1, 1, 150);
    EXPECT_EQ(MItem::GetProficiencyPar(sword), 96);
    EXPECT_EQ(MItem::GetProficiencyNo(sword), 0);
    EXPECT_EQ(MItem::GetProficiencyCraftPar(sword, 5), 100);
    MItem::AddProficiency(sword, 1, 1, 150);
    EXPECT_EQ(game.proficiencyList[sword].param, 50);
    EXPECT_EQ(MItem::GetProficiencyNo(sword), 1);
    EXPECT_TRUE(MItem::GetProficiencyNewGet(sword));
    MItem::SetProficiencyNewGet(sword);
    EXPECT_FALSE(MItem::GetProficiencyNewGet(sword));
    EXPECT_EQ(MItem::GetProficiencyNewType(sword), 2);
    for (int i = 0; i < 2; ++i) MItem::GetProficiencySkill(sword);
    EXPECT_EQ(game.proficiencySkill.size(), 1u);
}

TEST_F(ProgressTest, GoodsThatBelongTogether) {
    auto& combo = Row(ComboLabel::COMBO_001);
    combo.EnumType = {0, 1};
    combo.ComboID = {EquipLabel::EQUIP_BOW_01, ComboCategoryLabel::COMBO_CATEGORY_003};
    Row(EquipLabel::EQUIP_HAT_01).ComboCategory = ComboCategoryLabel::COMBO_CATEGORY_003;
    auto& shelves = game.registerList;
    shelves[2] = {.equipInfo = {EquipLabel::EQUIP_HAT_01}, .registNum = 1};
    shelves[7] = {.equipInfo = {EquipLabel::EQUIP_BOW_01}, .registNum = 0};
    EXPECT_FALSE(MFunc::CheckCombo(shelves[2])) << "the bow is sold out";
    shelves[7].registNum = 4;
    EXPECT_TRUE(MFunc::CheckCombo(shelves[2]));
    EXPECT_TRUE(MFunc::CheckCombo(shelves[7]));
}

}  // namespace
