#include "blacksmith/rules/stock.h"
#include "blacksmith/shop/ui_rank_up_effect.h"
#include "engine/stage/text/label.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "saving/m_save_load.h"
#include "state/current_options.h"
#include "tables/BGMLabel.h"
#include "tables/Equip.h"
#include "tables/EventList.h"
#include "tables/Message5.h"
#include "tables/Message5Label.h"
#include "tables/SceneFile.h"
#include "tables/ShopRank.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"
#include "workshop_test.h"

namespace {

using Rules::Row;
using enum eTown02State;

class BusinessDayTest : public WorkshopTest {
protected:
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

TEST_F(BusinessDayTest, StockingAShelfByHand) {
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

TEST_F(BusinessDayTest, ABusinessDayWithARankUpEndsInTheSavedNextDay) {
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
    EXPECT_EQ(TimesPlayed(SELabel::SE_SYSTEM_017), 1);
    EXPECT_EQ(std::tuple(Game().jewel, GlobalStaticParam::OptionData().jewelBarOpenCount), std::tuple(jewels + 1, 0));
    ExpectGoodLayout();

    TapAnywhere();
    EXPECT_TRUE(DialogMessageManager::I()->isActive());
    TapAt({0, 0});
    WaitUntil([] { return UIRankUpEffect::I()->GetEnable(); }, "the rank-up");
    TapAt({0, 0});
    Frames(70);
    EXPECT_TRUE(Shows("RANK UP!")) << "a tap during the animation does not end it";
    EXPECT_EQ(TimesPlayed(SELabel::JIN_004), 1);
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

TEST_F(BusinessDayTest, EmptyDaysAtTheTopRankPassWithoutADialog) {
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

TEST_F(BusinessDayTest, TheMasterSpeaksOfYesterdayAllDay) {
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

TEST_F(BusinessDayTest, EveryGreetingFitsItsWindow) {
    Begin(PreparedGame::NewParty);
    Enter();
    Rules::ForEachLabel<Message5Label>([this](Message5Label label) {
        if (!NameOf(label).starts_with("MES_3") || Row(label).MessageText.en.empty()) return;
        const auto& text = Row(label).MessageText;
        Find("Greeting/Line")->GetComponent<Label>()->SetTexts(text.ja, text.en);
        ExpectGoodLayout();
    });
}

TEST_F(BusinessDayTest, AnEventOfTheNewDayPlaysBeforeTheTopScreen) {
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

TEST_F(BusinessDayTest, BackDoesNotLeaveTheOpenedShop) {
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

}  // namespace
