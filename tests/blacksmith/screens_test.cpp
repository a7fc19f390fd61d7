#include "blacksmith/crafting/ui_scroll_tree.h"
#include "blacksmith/frame/town_02_controller.h"
#include "blacksmith/rules/stock.h"
#include "blacksmith/shop/ui_rank_up_effect.h"
#include "engine/stage/audio/audio_player.h"
#include "engine/stage/text/label.h"
#include "rig/game_test.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "saving/m_save_load.h"
#include "state/current_options.h"
#include "tables/Equip.h"
#include "tables/EventList.h"
#include "tables/Message5.h"
#include "tables/Parts.h"
#include "tables/SceneFile.h"
#include "tables/ShopRank.h"
#include "tables/SystemString.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

using Rules::Row;
using enum eTown02State;

class WorkshopTest : public GameTest {
protected:
    void Enter() { Open("Town_02"); }
    void Press(std::string_view path) { Tap(path) && Settle(); }
    void PressText(std::string_view text) { TapText(text) && Settle(); }
    void Back() { PressBack(), Settle(); }
    void TapAnywhere() { TapAt({0, -200}), Settle(); }

    void WaitForState(eTown02State state) {
        WaitUntil([state] { return State() == state; }, "a state of the workshop") && Settle();
    }
    static eTown02State State() { return Town_02_Controller::I()->GetState(); }

    bool IsEnabled(std::string_view button) { return Find(button)->GetComponent<Button>()->IsInteractable(); }
    static int Owned(PartsLabel parts) { return MItem::GetInfo(parts).have; }
    static void Own(PartsLabel parts, int count) { MItem::AddItem(ITEM_TYPE::PARTS, parts, count - Owned(parts)); }

    static int TimesPlayed(std::string_view sound) {
        return static_cast<int>(std::ranges::count_if(
            SoundLog(), [&](const PlayedSound& played) { return played.clip.find(sound) != std::string::npos; }));
    }

    // From the shelves to the report, whose count-up has then begun.
    void OpenShop() {
        Press("Action3");
        PressText("Yes");
        WaitForState(OPEN);
        Frames(30);  // the sign drops in
        ExpectGoodLayout();
        TapAnywhere();
        WaitForState(REPORT);
    }
};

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
    EXPECT_EQ(TimesPlayed("JIN_002"), 1);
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

TEST_F(WorkshopTest, StockingAShelfByHand) {
    Begin(PreparedGame::NewParty);
    const EquipInfo piece{EquipLabel::EQUIP_SPEAR_03};
    Stock::Add(piece, 12);
    Enter();
    PressText("Shelves");
    Press("ShelfRow#2");
    Press("ShelfRow#2");
    EXPECT_FALSE(Find("ListRow#0/New")) << "not after a look";
    ExpectGoodLayout();
    Press("ListRow#0");
    Back();
    Press("ListRow#0");
    EXPECT_TRUE(Shows(Row(SystemStringLabel::ANNOUNCE_BLACKSMITH02).text.en));
    Press("Plus1");
    Press("Highest");
    Press("Dearer");
    ExpectGoodLayout();
    Press("Quantity/Ok");
    const RegisterInfo& shelf = Game().registerList[2];
    EXPECT_EQ(std::tuple(shelf.registNum, shelf.pricePer, Stock::Count(piece)), std::tuple(2, 130, 10));
    ExpectGoodLayout();

    Press("ShelfRow#2/Refill");
    Press("Plus10");
    Press("Quantity/Ok");
    EXPECT_EQ(std::tuple(shelf.registNum, shelf.pricePer, Stock::Count(piece)), std::tuple(12, 130, 0));
    EXPECT_FALSE(IsEnabled("Action1"));
    Press("ShelfRow#2/Empty");
    EXPECT_EQ(Stock::Count(piece), 12);
    EXPECT_FALSE(Shows(Row(piece.label).EquipName.en)) << "the shelf is shown as empty";
    Press("Action0");
    EXPECT_TRUE(Shows(Row(piece.label).EquipName.en)) << "and as full again";
    EXPECT_EQ(TextOf("Clip/Number0"), "1") << "of the shelves";
    Back();
    EXPECT_EQ(State(), TOP);
}

TEST_F(WorkshopTest, ABusinessDayWithARankUpEndsInTheSavedNextDay) {
    Begin(PreparedGame::NewParty);
    Stock::Add({EquipLabel::EQUIP_SPEAR_08, 0, RuneLabel::ENCHANT_ATK_UP_001}, 60);
    for (const auto flag : {FlagLabel::Flag_013, FlagLabel::Flag_106}) MFunc::SetFlagParam(flag, 1);
    GlobalStaticParam::OptionData().jewelBarOpenCount = 3;
    Game().CalendarWeek = 5;
    Game().dungeonFlag = true;
    Game().arenaNum = Game().playerInfo[2].saveParam.eatPar = 1;
    Game().rankMony = Row(ShopRankLabel::RANK_02).Sales;
    Game().happyPoint = Row(ShopRankLabel::RANK_02).HappyPoint;
    MFunc::SetFlagParam(FlagLabel::OfferingPoint, 1000);
    const int money = Game().mony, jewels = Game().jewel, days = MFunc::GetFlagParam(FlagLabel::DayCount);
    Enter();
    PressText("Shelves");
    Press("Action0");
    OpenShop();

    Frames(10);
    const RegisterInfo& shelf = Game().registerList[0];
    const int soldSoFar = shelf.orderNum;
    EXPECT_EQ(SoundManager::I()->GetPlayBGMID(), BGMLabel::BGM_SHOP_RESULT);
    SoundLog().clear();
    TapAt({0, 0});
    Frames(90);
    const int sold = shelf.orderNum, takings = sold * MItem::GetEquipPrice(shelf.equipInfo, 100);
    EXPECT_TRUE(soldSoFar > 0 && sold > soldSoFar + 1);
    EXPECT_EQ(Game().mony, money + takings);
    EXPECT_EQ(TextOf("Summary/Takings/Number"), std::to_string(takings));
    EXPECT_EQ(TimesPlayed("SE_SYSTEM_017"), 1);
    EXPECT_EQ(std::tuple(Game().jewel, GlobalStaticParam::OptionData().jewelBarOpenCount), std::tuple(jewels + 1, 0));
    ExpectGoodLayout();

    TapAnywhere();
    EXPECT_TRUE(DialogMessageManager::I()->isActive());
    TapAt({0, 0});
    WaitUntil([] { return UIRankUpEffect::I()->GetEnable(); }, "the rank-up");
    TapAt({0, 0});
    Frames(70);
    EXPECT_TRUE(Shows("RANK UP!")) << "a tap during the animation does not end it";
    EXPECT_EQ(TimesPlayed("JIN_004"), 1);
    ExpectGoodLayout();
    TapAt({0, 0});
    WaitForState(TOP);
    const int music = Row(SceneFileLabel::TOWN_02).BGM;
    EXPECT_NE(SoundManager::I()->GetPlayBGMID(), music) << "the jingle is still playing";
    Press("MenuButton");
    WaitUntil([&] { return world.IsSceneLoaded("Menu"); }, "the menu");
    Back();
    WaitUntil([&] { return !world.IsSceneLoaded("Menu"); }, "the menu to close");
    WaitUntil([music] { return SoundManager::I()->GetPlayBGMID() == music; }, "the workshop's music");

    Game().CalendarWeek = 3;
    ASSERT_TRUE(MSaveLoad::Load(GlobalDefine::SAVE_AUTO_SLOT));
    EXPECT_EQ(std::tuple(Game().CalendarDay, Game().CalendarWeek, Game().dungeonFlag, Game().arenaNum),
              std::tuple(0, 1, false, 0));
    EXPECT_EQ(std::tuple(Game().shopRank, Game().rankMony, Game().happyPoint),
              std::tuple(ShopRankLabel::RANK_02, 0, 0));
    EXPECT_EQ(MFunc::GetFlagParam(FlagLabel::OfferingPoint), 0) << "each rank asks for its own";
    EXPECT_EQ(MFunc::GetFlagParam(FlagLabel::DayCount), days + 1);
    EXPECT_EQ(Game().playerInfo[2].saveParam.eatPar, 0);
    EXPECT_EQ(Game().registerList[0].registNum, 60 - sold);
}

TEST_F(WorkshopTest, EmptyDaysAtTheTopRankPassWithoutADialog) {
    Begin(PreparedGame::LateGame);
    Game().shopRank = ShopRankLabel::RANK_10;
    Game().CalendarWeek = 1;
    const int money = Game().mony;
    Enter();
    for (const int week : {2, 3}) {
        PressText("Shelves");
        OpenShop();
        Frames(30);
        TapAt({0, 0});
        WaitForState(TOP);
        EXPECT_EQ(std::tuple(Game().CalendarWeek, Game().mony), std::tuple(week, money));
    }
}

TEST_F(WorkshopTest, TheMasterSpeaksOfYesterdayAllDay) {
    constexpr EquipLabel piece = EquipLabel::EQUIP_KNIFE_01;
    const auto greeting = [this] { return TextOf("Greeting/Line"); };
    Begin(PreparedGame::NewParty);
    MFunc::SetFlagParam(FlagLabel::Flag_002, 12);  // the story asks for nothing in the smithy
    Game().shopRank = ShopRankLabel::RANK_10;      // no dialog after the report
    Stock::Add({piece}, 40);
    Enter();
    PressText("Shelves");
    Press("Action0");
    OpenShop();
    Frames(30);
    TapAt({0, 0});
    Frames(30);
    TapAnywhere();
    WaitUntil([] { return State() == DAY_CHANGE && Input::Current().IsGateOpen(); }, "the night");
    PressBack();
    Frames(5);
    EXPECT_FALSE(DialogMessageManager::I()->isActive()) << "the night cannot be left";
    WaitForState(TOP);
    EXPECT_EQ(greeting(), Row(Message5Label::MES_310_0010).MessageText.en);

    Game().mony = 0;
    PressText("Craft");
    Back();
    EXPECT_EQ(greeting(), Row(Message5Label::MES_310_0010).MessageText.en) << "spending changes nothing";

    Game().mony = 100;
    Game().registerList = {};
    PressText("Shelves");
    OpenShop();
    Frames(30);
    TapAnywhere();
    WaitForState(TOP);
    EXPECT_EQ(greeting(), Row(Message5Label::MES_311_0020).MessageText.en) << "nothing was sold";
}

TEST_F(WorkshopTest, EveryGreetingFitsItsWindow) {
    Begin(PreparedGame::NewParty);
    Enter();
    Rules::ForEachLabel<Message5Label>([this](Message5Label label) {
        if (!NameOf(label).starts_with("MES_3") || Row(label).MessageText.en.empty()) return;
        const auto& text = Row(label).MessageText;
        Find("Greeting/Line")->GetComponent<Label>()->SetTexts(text.ja, text.en);
        ExpectGoodLayout();
    });
}

TEST_F(WorkshopTest, AnEventOfTheNewDayPlaysBeforeTheTopScreen) {
    Begin(PreparedGame::LateGame);
    Game().shopRank = ShopRankLabel::RANK_10;
    db::EventList& event = Edit(EventListLabel::EVENT_LIST_001) = {};
    event.EventListLabel = EventListLabel::EVENT_LIST_001;
    event.StackIDLabel = EventListLabel::EVENT_SYSTEM_03;
    event.FlagLabel[0] = FlagLabel::DayCount;
    event.ComparisonOperationLabel[0] = ComparisonOperationLabel::COMPL_01;
    event.FlagVal[0] = MFunc::GetFlagParam(FlagLabel::DayCount) + 1;
    event.SCPFile = ScpLabel::SystemEvent_04_BARTOP;
    Enter();
    PressText("Shelves");
    OpenShop();
    Frames(30);
    TapAt({0, 0});
    WaitUntil([] { return Game().townBustupLabel == BustupLabel::Bup07_Carmela; }, "the event");
    EXPECT_EQ(State(), INIT);
    event.FlagVal[0] = -1;
    WaitForState(TOP);
}

TEST_F(WorkshopTest, BackDoesNotLeaveTheOpenedShop) {
    Begin(PreparedGame::NewParty);
    Enter();
    PressText("Shelves");
    Press("Action3");
    PressText("Yes");
    Back();
    EXPECT_EQ(State(), OPEN);

    PressText("No");
    TapAnywhere();
    WaitForState(REPORT);
    Frames(60);
    controls.input.Press(0, {0, 0});
    Frames(1);
    controls.input.Release(0, {0, 0});  // the tap that ends the day, and the key in the same frame
    controls.input.PressBack();
    Frames(30);
    PressText("No");
    Frames(15);
    TapAnywhere();  // what the next rank still needs
    WaitForState(TOP);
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
