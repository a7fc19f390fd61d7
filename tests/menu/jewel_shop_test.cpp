#include "core/common/system_define.h"
#include "core/game/global_static_param.h"
#include "core/publisher/vorna_billing.h"
#include "menu/rules/jewel_offers.h"
#include "menu_test.h"
#include "rules/m_item.h"
#include "saving/m_save_load.h"
#include "tables/BillingShop.h"
#include "tables/Rune.h"
#include "tables/SystemStringLabel.h"

namespace {

using namespace MenuRules;
using Text = SystemStringLabel;

class JewelShopTest : public MenuTest {
protected:
    static constexpr int slot = 1;
    static constexpr int upgradeRow = 0, cardRow = 5;
    static constexpr ItemLabel card = ItemLabel::ITEM_SKIP_CARD;

    // As a player enters: through the save page.
    void EnterShop(int jewels) {
        Begin(PreparedGame::NewParty);
        Vorna_Billing::I()->UsePoint(Balance());
        Vorna_Billing::I()->AppendPoint(jewels);
        Vorna_Billing::I()->Refresh();
        OpenMenu();
        Choose("Jewels");
        GoBack();
        Choose("SaveSlotRow#1/Button");
        ChooseText("Yes");
        ASSERT_EQ(Page(), eMenuState::SHOP);
    }
    void AskForCards() {
        Choose("Command0");
        for (int tap = 0; tap < 2; ++tap) Choose("ListRow#" + std::to_string(cardRow));
    }
    static int Balance() { return Vorna_Billing::I()->GetPoint(); }
};

TEST_F(JewelShopTest, JewelsAndTheBagLimitTheQuantity) {
    Begin(PreparedGame::NewParty);
    const auto items = ListOffers(Rules::itemOffer);
    const BillingShopLabel cards = items[cardRow], upgrade = items[upgradeRow], rune = ListOffers(Rules::runeOffer)[0];
    Edit(cards).Jewel = 100;
    struct Case {
        int jewels, owned, most;
    };
    for (const Case& c : {Case{250, 98, 1}, Case{250, 50, 2}, Case{250, 99, 0}, Case{99, 0, 0}}) {
        Game().jewel = c.jewels;
        MItem::AddItem(ITEM_TYPE::ITEM, card, c.owned - MItem::GetInfo(card).have);
        EXPECT_EQ(MostUnits(cards), c.most) << c.jewels << " jewels, " << c.owned << " owned";
    }

    Game().jewel = 1000;
    for (const auto& [once, type] : {std::pair{upgrade, Rules::itemOffer}, {rune, Rules::runeOffer}}) {
        EXPECT_EQ(MostUnits(once), 1);
        HandOver(once, 1);
        EXPECT_EQ(MostUnits(once), 0);
        EXPECT_EQ(std::ranges::count(ListOffers(type), once), 0);
    }
}

TEST_F(JewelShopTest, APackArrivesHoweverLongTheChoiceTook) {
    EnterShop(0);
    ExpectGoodLayout();
    Choose("Command1");
    EXPECT_TRUE(Shows("not for sale"));
    ExpectGoodLayout();
    ChooseText("OK");
    SystemDefine::I().SetSystemDefineData("DEBUG_MODE", true);
    Choose("Command1");
    EXPECT_TRUE(Shows("Nothing is bought"));
    ExpectGoodLayout();
    Frames(30 * 60);
    Choose("Choice1");
    EXPECT_EQ(Game().jewel, 120);
    EXPECT_TRUE(Shows("120")) << "in the header bar";
    GoBack();
    EXPECT_EQ(Page(), eMenuState::TOP);
}

TEST_F(JewelShopTest, AnExchangeIsSavedToTheChosenSlotAndTheAutomaticOne) {
    EnterShop(200);
    ASSERT_TRUE(MSaveLoad::Save(0, false, 0));
    AskForCards();
    Choose("Plus10");
    ExpectGoodLayout();
    Choose("Quantity/Ok");
    EXPECT_EQ(std::pair(MItem::GetInfo(card).have, Balance()), std::pair(11, 35));
    ExpectGoodLayout();

    const BillingShopLabel rune = ListOffers(Rules::runeOffer)[0];
    Choose("Offers/Tab1");
    Choose("ListRow#0");
    EXPECT_EQ(TextOf("Quantity/Owned"), "0") << "the rune goes to the town's store, not into the bag";
    Choose("Quantity/Ok");
    EXPECT_TRUE(Says(Text::TEXT_DIALOG_CHECK_SHOPRUNE));
    GoBack();
    EXPECT_TRUE(Says(Text::ANNOUNCE_ITEMSHOP04));
    EXPECT_FALSE(Shows(Rules::Row(MenuRules::RuneOf(rune)).RuneName.en)) << "it can be unlocked only once";
    GoBack();
    EXPECT_TRUE(Says(Text::ANNOUNCE_JEWELSHOP01));

    for (const auto& [saved, cards] : {std::pair{slot, 11}, {GlobalDefine::SAVE_AUTO_SLOT, 11}, {0, 0}}) {
        SCOPED_TRACE(saved);
        ASSERT_TRUE(MSaveLoad::Load(saved));
        Settle();
        GlobalStaticParam::LoadOption();
        EXPECT_EQ(MItem::GetInfo(card).have, cards);
        EXPECT_EQ(Game().jewel, 32);
        EXPECT_NE(ListOffers(Rules::runeOffer)[0], rune);
    }
}

TEST_F(JewelShopTest, AnOutdatedBalanceBuysNothing) {
    EnterShop(100);
    AskForCards();
    Vorna_Billing::I()->UsePoint(98);
    Choose("Quantity/Ok");
    EXPECT_EQ(std::tuple(MItem::GetInfo(card).have, Balance(), Game().jewel), std::tuple(0, 2, 2));
    Choose("ListRow#5");
    EXPECT_TRUE(Says(Text::ANNOUNCE_ITEMSHOP01)) << "the offer is now too dear to open";
}

TEST_F(JewelShopTest, AFailedSaveIsReported) {
    EnterShop(100);
    AskForCards();
    AllowErrors("");
    FailOnWarnings([](std::string_view) { return true; });
    const std::string balance = Preferences::Current().Get("vorna_billing_balance");
    Preferences unwritable("/dev/null/preferences");
    unwritable.Set("vorna_billing_balance", balance);
    Choose("Quantity/Ok");
    EXPECT_TRUE(Shows("could not be saved"));
    GoBack();
    EXPECT_TRUE(Says(Text::ANNOUNCE_ITEMSHOP01));
    EXPECT_EQ(MItem::GetInfo(card).have, 1);
}

}  // namespace
