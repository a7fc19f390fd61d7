#include "blacksmith/crafting/ui_scroll_tree.h"
#include "blacksmith/rules/stock.h"
#include "catalog/categories.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "saving/m_save_load.h"
#include "tables/Equip.h"
#include "tables/Parts.h"
#include "tables/SystemString.h"
#include "ui/dialog/dialog_message_manager.h"
#include "workshop_test.h"

namespace {

using Rules::Row;
using enum eTown02State;

TEST_F(WorkshopTest, TheTopScreenRemembersTheRuneButtons) {
    Begin(PreparedGame::NewParty);
    Enter();
    ExpectGoodLayout();
    PressText("Enhance");
    PressText("Set Runes");
    EXPECT_EQ(State(), UP_GRADE);
    Back();
    EXPECT_TRUE(Shows("Enhancing") && Shows("Dismantle") && !Shows("Shelves"));
    Back();
    EXPECT_TRUE(Shows("Smithy") && Shows("Shelves") && !Shows("Dismantle"));
    Back();
    EXPECT_EQ(Scene(), "Town_00");
}

TEST_F(WorkshopTest, MasteryIsAnnouncedBeforeTheMaterialsAreTaken) {
    constexpr EquipLabel piece = EquipLabel::EQUIP_KNIFE_04;  // teaches two recipes and a skill
    Begin(PreparedGame::NewParty);
    const db::Equip& row = Row(piece);
    ASSERT_TRUE(row.UpgradeEquip[1] && row.UpgradeSkill);
    MBook::SetNewRecipe(piece);
    for (int i = 0; i < 3; ++i) Own(row.PartsRecipe[i], row.PartsNum[i] * 3);
    Game().proficiencyList[piece].param = row.ProficiencyMax - 2 * row.ProficiencyCreate;
    Enter();
    PressText("Craft");
    PressText("Weapons");
    Press("Recipes/Filter");
    ASSERT_TRUE(Shows(row.EquipName.en));
    EXPECT_FALSE(Find("ListRow#0/New")) << "not after a look";
    ExpectGoodLayout();

    Press("ListRow#0");
    Press("Plus10");
    EXPECT_EQ(TextOf("Steps/Number"), "3");
    Press("Minus1");
    ExpectGoodLayout();
    Press("Quantity/Ok");
    EXPECT_EQ(TimesPlayed(SELabel::JIN_002), 1);
    ExpectGoodLayout();
    EXPECT_TRUE(MBook::GetRecipe(row.UpgradeEquip[0]) && MBook::GetRecipe(row.UpgradeEquip[1]));
    EXPECT_TRUE(Find("ItemBottom1/New") && Find("ItemBottom2/New"));
    EXPECT_TRUE(Game().proficiencySkill.empty());
    TapAnywhere();
    EXPECT_EQ(Game().proficiencySkill, std::vector{row.UpgradeSkill});
    EXPECT_EQ(Owned(row.PartsRecipe[0]), row.PartsNum[0] * 3);
    TapAnywhere();
    EXPECT_EQ(std::tuple(Stock::Count({piece}), Owned(row.PartsRecipe[0])), std::tuple(2, row.PartsNum[0]));

    Press("ListRow#0");
    Press("Quantity/Ok");
    EXPECT_TRUE(Shows("100.0") && !Shows("Mastered!"));
    TapAnywhere();
    EXPECT_EQ(Stock::Count({piece}), 3);
    EXPECT_FALSE(Shows(row.EquipName.en)) << "the filter drops what can no longer be crafted";

    PressText("Recent");
    Press("ListRow#0");
    EXPECT_FALSE(IsEnabled("Quantity/Ok"));
    Back();
    Back();
    EXPECT_EQ(State(), TOP);
}

TEST_F(WorkshopTest, PartsAreCraftedOnlyInBatchesThatFitTheBag) {
    constexpr PartsLabel ingot = PartsLabel::PARTS_002;
    Begin(PreparedGame::NewParty);
    auto& row = Edit(ingot);
    row.CraftNum = 5;
    Own(row.PartsRecipe[0], 50);
    Own(ingot, 93);
    Enter();
    PressText("Craft");
    Press("ListRow#0");
    Press("Plus10");
    EXPECT_EQ(TextOf("Quantity/Have"), "98");
    Press("Quantity/Ok");
    EXPECT_FALSE(Shows("Mastery"));
    TapAnywhere();
    EXPECT_EQ(std::tuple(Owned(ingot), Owned(row.PartsRecipe[0])), std::tuple(98, 50 - row.PartsNum[0]));

    Press("ListRow#0");
    EXPECT_EQ(TextOf("Steps/Number"), "0");
    EXPECT_FALSE(IsEnabled("Quantity/Ok"));
}

TEST_F(WorkshopTest, ASortKeyAppliesOnlyWithOkAndOnlyToItsTabs) {
    Begin(PreparedGame::LateGame);
    Enter();
    PressText("Craft");
    PressText("Armour");
    PressText("Helms");
    EXPECT_EQ(TextOf("ListRow#0/Name"), Row(EquipLabel::EQUIP_HELM_01).EquipName.en);
    Press("Recipes/Sort");
    Press("Key1");
    Back();
    Frames(15);
    EXPECT_FALSE(Find("Key1")) << "the back key closes the dialog";
    EXPECT_EQ(State(), CREATE) << "and nothing else";
    Press("Recipes/Sort");
    Press("Key1");
    EXPECT_EQ(Game().sortTown02CreateEquip, 0);
    PressText("OK");
    EXPECT_EQ(TextOf("ListRow#0/Name"), Row(EquipLabel::EQUIP_HELM_20).EquipName.en);
    EXPECT_EQ(std::tuple(Game().sortTown02CreateEquip, Game().sortTown02CreateParts), std::tuple(1, 0));
    ExpectGoodLayout();

    Press("Recipes/Filter");
    ASSERT_TRUE(MSaveLoad::Save(0, false, 0));
    Game().sortTown02CreateEquip = 0;
    Game().filterEnableTown02Create = false;
    ASSERT_TRUE(MSaveLoad::Load(0));
    EXPECT_EQ(Game().sortTown02CreateEquip, 1);
    EXPECT_FALSE(Game().filterEnableTown02Create) << "the filter is not part of a saved game";
}

TEST_F(WorkshopTest, CraftingFromAMaterialReturnsToItsRow) {
    Begin(PreparedGame::LateGame);
    Enter();
    PressText("Craft by Material");
    PressText("Wood");
    Press("ListRow#1");
    const std::string material = TextOf("ListRow#1/Name"), count = TextOf("ListRow#1/Count");
    ExpectGoodLayout();
    Press("ListRow#1");
    ExpectGoodLayout();
    Press("Recipes/ListRow#0");
    Press("Quantity/Ok");
    TapAnywhere();
    EXPECT_TRUE(Shows(material + ": choose a recipe"));
    Back();

    EXPECT_EQ(TextOf("Materials/ListRow#1/Name"), material);
    EXPECT_LT(std::stoi(TextOf("Materials/ListRow#1/Count")), std::stoi(count));
    EXPECT_TRUE(Find("Materials/UIInfoParts"));
    Back();
    EXPECT_EQ(State(), TOP);
}

TEST_F(WorkshopTest, EveryTreeHasANodeForEachPieceAndOnlyOneIsLent) {
    Begin(PreparedGame::NewParty);
    const db::Equip& knife = Row(EquipLabel::EQUIP_KNIFE_01);
    MBook::SetNewRecipe(knife.EquipLabel);
    for (int i = 0; i < 3; ++i) Own(knife.PartsRecipe[i], knife.PartsNum[i]);
    const int owned = Stock::Count({knife.EquipLabel});
    Enter();
    PressText("Equipment Tree");
    EXPECT_FALSE(IsEnabled("Node5/Window"));
    EXPECT_NE(TextOf("Node5/Name"), Row(EquipLabel::EQUIP_KNIFE_06).EquipName.en);
    ExpectGoodLayout();
    Press("Node0");
    EXPECT_EQ(TextOf("Quantity/Have"), "1") << "the one to be made: worn pieces are none to spare";
    Press("Quantity/Ok");
    TapAnywhere();
    EXPECT_EQ(Stock::Count({knife.EquipLabel}), owned + 1);
    EXPECT_NE(TextOf("Node0/Mastery"), "0.0");

    Game().wikiQuestList.fill(1);  // every name
    for (int tab = 0; tab < 3; ++tab) {
        Press(fmt::format("Tree/Tab{}", tab));
        for (int button = 0; const Catalog::Category& category : Catalog::equipTabs[tab].categories.subspan(1)) {
            Press(fmt::format("Tree/Categories/{}", button++));
            std::size_t pieces = 0;
            Rules::ForEachLabel<EquipLabel>([&](EquipLabel label) {
                pieces += Row(label).BookID > 0 && category.Admits(Row(label).EquipCategory);
            });
            const auto lent = Find("Tree/Rows")->Children();
            ASSERT_EQ(lent.size(), 1u);
            EXPECT_EQ(lent[0]->Name(), fmt::format("EquipTree{:02}", category.first));
            EXPECT_EQ(lent[0]->GetComponent<UIEquipTree>()->child.size(), pieces);
            ExpectGoodLayout();
        }
    }
    Press("Home");
    Enter();
    PressText("Equipment Tree");
    EXPECT_TRUE(Shows(knife.EquipName.en));
}

TEST_F(WorkshopTest, ARuneIsSetMovedAndRecovered) {
    constexpr RuneLabel rune = RuneLabel::ENCHANT_HP_UP_001;
    const EquipInfo shield{EquipLabel::EQUIP_SHIELD_09}, helm{EquipLabel::EQUIP_HELM_09};
    const auto withRune = [](EquipInfo piece) { return piece.magic1 = rune, piece; };
    const auto choose = [this](std::string_view slot, const EquipInfo& piece) {
        if (Press(slot); !Shows("Spare/Worn")) Press(slot);
        PressText("Armour");
        PressText(piece.label == EquipLabel::EQUIP_HELM_09 ? "Helms" : "Shields");
        for (int tap = 0; tap < 2 && Shows("Spare/Worn"); ++tap) PressText(Row(piece.label).EquipName.en);
    };
    Begin(PreparedGame::NewParty);
    Stock::Add(shield, 1), Stock::Add(helm, 1);
    MItem::AddItem(ITEM_TYPE::RUNE, rune, 1);
    Enter();
    PressText("Enhance");

    PressText("Set Runes");
    ExpectGoodLayout();
    choose("Slots/Piece", shield);
    EXPECT_FALSE(IsEnabled("Build"));
    Press("Rune1");
    Press("Rune1");
    EXPECT_TRUE(Shows("Select a rune"));
    EXPECT_FALSE(Find("ListRow#0/New")) << "not after a look";
    ExpectGoodLayout();
    Press("ListRow#0");
    EXPECT_TRUE(Shows("Select a slot"));
    ExpectGoodLayout();
    Press("Build");
    PressText("No");
    EXPECT_EQ(MItem::GetInfo(rune).have, 1);
    Press("Build");
    PressText("Yes");
    EXPECT_EQ(Stock::Count(withRune(shield)), 1);
    EXPECT_EQ(TextOf("Counter/Now"), "1");
    Back();

    PressText("Move Runes");
    EXPECT_EQ(TextOf("Slots/Source"), Row(SystemStringLabel::BOX_CATEGORY_UPGRADED).text.en);
    choose("Slots/Source", shield);
    choose("Slots/Piece", helm);
    Press("Slots/Piece/Cancel");
    EXPECT_FALSE(IsEnabled("Build"));
    choose("Slots/Piece", helm);
    ExpectGoodLayout();
    Press("Build");
    PressText("Yes");
    EXPECT_EQ(std::tuple(Stock::Count(withRune(shield)), Stock::Count(withRune(helm))), std::tuple(0, 1));
    Back();

    Stock::Add(withRune(helm), 1);
    MItem::AddItem(ITEM_TYPE::RUNE, rune, 98);
    PressText("Dismantle");
    PressText("Armour");
    Press("ListRow#0");
    ExpectGoodLayout();
    PressText("Yes");
    EXPECT_TRUE(Shows(Row(SystemStringLabel::LABEL_DIALOG_GET_TITLE).text.en));
    ExpectGoodLayout();
    TapAnywhere();
    EXPECT_EQ(std::tuple(Stock::Count(withRune(helm)), MItem::GetInfo(rune).have), std::tuple(1, 99));
    EXPECT_EQ(TextOf("ListRow#0/Count"), "1") << "the dismantled piece has left the list";
    Press("ListRow#0");
    EXPECT_TRUE(Shows("Dismantle this piece?"));
    PressText("Yes");
    EXPECT_FALSE(DialogMessageManager::I()->isActive()) << "there is no room for the rune, so none is reported";
    EXPECT_FALSE(Shows(Row(helm.label).EquipName.en));
}

}  // namespace
