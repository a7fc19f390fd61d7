#include "rig/ui_test.h"
#include "tables/ArenaLeague.h"
#include "tables/Equip.h"
#include "tables/EquipCategoryLabel.h"
#include "tables/EventList.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"
#include "tables/Skill.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/lists/ui_scroll_list_child_base.h"
#include "ui/lists/ui_scroll_list_child_one.h"

namespace {

using Text = SystemStringLabel;

template <class Table, class Label>
auto& Fill(DataObject<Table>& table, Label) {
    table.ListArray.resize(Label::Num);
    return table.ListArray;
}

class RowsTest : public UiTest {
protected:
    RowsTest() {
        tables.FontParamDataObject.ListArray[FontParamLabel::FONT_RD18_RED].ColorR = 255;
        tables.FontParamDataObject.ListArray[FontParamLabel::FONT_RD18_BLUE].ColorB = 255;
        Fill(tables.ItemDataObject, ItemLabel::NONE)[1].ItemName = {"薬", "Potion"};
        Fill(tables.PartsDataObject, PartsLabel::NONE)[1].PartsName = {"鉄", "Iron"};
        Fill(tables.RuneDataObject, RuneLabel::NONE);
        Fill(tables.EventListDataObject, EventListLabel::NONE);
        auto& leagues = Fill(tables.ArenaLeagueDataObject, ArenaLeagueLabel::NONE);
        leagues[1].ArenaPoint = 75;
        auto& skills = Fill(tables.SkillDataObject, SkillLabel::NONE);
        skills[1].UseMp = {0};
        skills[2].UseMp = {12};
        auto& pieces = Fill(tables.EquipDataObject, EquipLabel::NONE);
        pieces[5].EquipName = {"剣", "Sword"};
        pieces[5].EquipCategory = EquipCategoryLabel::EQUIP_CATEGORY_ONESWORD;
        pieces[5].Price = {101, 101};
        pieces[5].ProficiencyMax = 10;
    }

    struct Shown {
        std::string text;
        Color color;
        bool isShown;
    };
    Shown See(const char* part) const {
        const auto& label = *FindIn(row.GetObject(), part)->GetComponent<Label>();
        return {label.Text(), label.color, label.IsRunning()};
    }

    UIScrollListChild_Base& row = Make<UIScrollListChild_Base>("ListRow");
    GlobalDefine::CallbackSelectIDBool tap{&row, [this](int id, bool init) { taps.push_back(id); }};
    std::vector<int> taps;
};

TEST_F(RowsTest, AStackShowsWhatIsSpareAndWhatIsWorn) {
    EquipInfo stack{static_cast<EquipLabel>(5)};
    stack.have = 100;
    game.equipList.push_back(stack);
    game.playerInfo[0].saveParam.equip[0] = stack;
    game.playerInfo[0].saveParam.equip[1] = stack;
    row.UpdateParamItem(stack, 3, 3, true, tap);
    EXPECT_EQ(See("Count").text, "98");
    EXPECT_EQ(See("Count").color, GlobalDefine::FCOLOR_RED()) << "the whole stack is full";
    EXPECT_EQ(See("Worn").text, "2");
    EXPECT_TRUE(See("Slash").isShown);
    EXPECT_EQ(See("Price/Amount").text, "101");
    row.UpdateParam(ShopInfo(stack), 3, 3, true, ListRow::Selling, tap);
    EXPECT_EQ(See("Price/Amount").text, "50");

    const EquipInfo runed{stack.label, 1, static_cast<RuneLabel>(1)};
    game.equipList.push_back(runed);
    game.playerInfo[1].saveParam.equip[0] = runed;
    row.UpdateParam(RecipeInfo{.equip = stack.label}, 3, 3, false, true, tap);
    EXPECT_EQ(See("Worn").text, "2") << "a recipe makes pieces without runes";
    Tap(row.GetObject().Name());
    EXPECT_EQ(taps, std::vector{3});
}

TEST_F(RowsTest, APriceIsRedForWhoeverCannotPayIt) {
    const auto item = static_cast<ItemLabel>(1);
    tables.ItemDataObject.ListArray[1].BuyPrice = 100;
    tables.ItemDataObject.ListArray[1].SellPrice = 100;
    for (const auto& [money, mode, color] : {std::tuple(100, ListRow::Buying, GlobalDefine::FCOLOR_DEFAULT()),
                                             {99, ListRow::Buying, GlobalDefine::FCOLOR_RED()},
                                             {99, ListRow::Selling, GlobalDefine::FCOLOR_DEFAULT()}}) {
        game.mony = money;
        row.UpdateParam(ShopInfo(item), 0, -1, true, mode, tap);
        EXPECT_EQ(See("Price/Amount").color, color) << money;
    }
}

TEST_F(RowsTest, ClearedLeaguesPayHalf) {
    row.UpdateParam(static_cast<ArenaLeagueLabel>(1), 0, -1, true, tap);
    EXPECT_EQ(See("Count").text, "75");
    EXPECT_FALSE(See("Mark").isShown);
    game.arenaClear[1] = 1;
    row.UpdateParam(static_cast<ArenaLeagueLabel>(1), 0, -1, true, tap);
    EXPECT_EQ(See("Count").text, "37");
    EXPECT_EQ(See("Count").color, GlobalDefine::FCOLOR_BLUE());
    EXPECT_EQ(See("Mark").text, "TEXT_ARENA_WIN");
}

TEST_F(RowsTest, ASkillsCostStaysThroughALanguageSwitch) {
    CharacterInfo hero;
    hero.saveParam.mpNow = 11;
    for (const int skill : {1, 2}) hero.saveParam.skillList.Add(static_cast<SkillLabel>(skill), 1);
    row.UpdateParam(static_cast<SkillLabel>(1), hero, 0, -1, true, tap, {});
    EXPECT_EQ(See("Count").text, "TEXT_HYPHEN1");
    row.UpdateParam(static_cast<SkillLabel>(2), hero, 0, -1, true, tap, {});
    SetCurrentLanguage(Language::EN);
    EXPECT_EQ(See("Count").text, "12");
    EXPECT_EQ(See("Count").color, GlobalDefine::FCOLOR_RED());
}

TEST_F(RowsTest, DropsShowWhetherTheyAreNewAndFit) {
    auto& line = Make<UIScrollListChild_One>("DialogRow");
    const auto isFull = [&](int have) {
        game.itemList[1].have = have;
        line.UpdateParam(DropItemInfo{ITEM_TYPE::ITEM, 1, 3});
        return FindIn(line.GetObject(), "Line/Full")->IsActive();
    };
    EXPECT_TRUE(isFull(97));
    EXPECT_FALSE(isFull(95));
    EXPECT_EQ(FindIn(line.GetObject(), "Line/Count")->GetComponent<Label>()->Text(), "3");
    EXPECT_TRUE(FindIn(line.GetObject(), "Line/New")->IsActive()) << "before it is in the bag";
    game.wikiItemList[1] = 2;
    line.UpdateParam(DropItemInfo{ITEM_TYPE::ITEM, 1, 1});
    EXPECT_FALSE(FindIn(line.GetObject(), "Line/New")->IsActive());
    line.UpdateParam(DungeonDialogInfo(static_cast<PartsLabel>(1)));
    EXPECT_EQ(FindIn(line.GetObject(), "Line/Name")->GetComponent<Label>()->Text(), "TEXT_QUESTION5")
        << "not in the book";
    EXPECT_FALSE(FindIn(line.GetObject(), "Line/Count")->GetComponent<Label>()->IsEnabled());
}

TEST_F(RowsTest, OnlyAcceptedQuestsCanBeGivenUp) {
    auto& quest = Make<UIScrollListChild_Quest>("QuestRow");
    const auto label = static_cast<EventListLabel>(1);
    const auto canGiveUp = [&](eQuestState state, bool menu) {
        game.questStateList[1] = state;
        quest.UpdateParam(label, 0, -1, true, menu, tap, {});
        return FindIn(quest.GetObject(), "GiveUp")->IsActive();
    };
    EXPECT_TRUE(canGiveUp(eQuestState::GET, false));
    EXPECT_FALSE(canGiveUp(eQuestState::GET, true));
    EXPECT_FALSE(canGiveUp(eQuestState::CLER, false));
    EXPECT_FALSE(FindIn(quest.GetObject(), "New")->IsActive());
    canGiveUp(eQuestState::NEW, false);
    EXPECT_TRUE(FindIn(quest.GetObject(), "New")->IsActive());
}

}  // namespace
