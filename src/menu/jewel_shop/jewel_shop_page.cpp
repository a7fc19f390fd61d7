#include "menu/jewel_shop/jewel_shop_page.h"

#include "core/audio/play_sound.h"
#include "core/publisher/vorna_billing.h"
#include "menu/rules/jewel_offers.h"
#include "menu/save_load/save_load_page.h"
#include "rules/game.h"
#include "saving/m_save_load.h"
#include "tables/BillingShop.h"
#include "tables/SystemStringLabel.h"
#include "ui/bars/top_window_controller.h"
#include "ui/dialog/standard_dialogs.h"

using Text = SystemStringLabel;

namespace {

enum Command { Trade, Buy, Restore };
constexpr std::array<std::pair<Text, Text>, 3> commands{{
    {Text::JEWEL_SHOP_1_TITLE, Text::JEWEL_SHOP_1_INFO},
    {Text::JEWEL_SHOP_2_PREMIUM_TITLE, Text::JEWEL_SHOP_2_PREMIUM_INFO},
    {Text::JEWEL_SHOP_3_PREMIUM_TITLE, Text::JEWEL_SHOP_3_PREMIUM_INFO},
}};

enum Tab { ItemTab, RuneTab };
constexpr Catalog::Tab tabs[]{{Text::LIST_TAB_ITEM, Text::LABEL_LIST_ITEM, Text::LABEL_LIST_OWNED},
                              {Text::LIST_TAB_RUNE, Text::LABEL_LIST_RUNE, Text::LABEL_LIST_OWNED}};

Text GuideOf(int tab) { return tab == RuneTab ? Text::ANNOUNCE_ITEMSHOP04 : Text::ANNOUNCE_ITEMSHOP01; }

// The first save also writes the number of jewels, so it must hold what they bought: the rune, which is in the options,
// or the game that "Continue" loads. Each save is tried, even if one before it has failed.
bool SaveExchange(BillingShopLabel offer) {
    bool saved = !MenuRules::IsRuneOffer(offer) || MSaveLoad::SystemSaveSilently();
    for (const int slot : {GlobalDefine::SAVE_AUTO_SLOT, GlobalParam::I()->jewelShopSaveSlot})
        saved &= MSaveLoad::Save(slot, false, GlobalDefine::SAVE_BADGE_TOP);
    return saved;
}

}  // namespace

void Menu_State_JewelShop::Build() {
    for (int id = 0; id < std::ssize(commands); ++id)
        uiCommandButton[id]->Initialize(commands[id].first, commands[id].second, id,
                                        {this, &Menu_State_JewelShop::OnCommandButton});
    m_CommandView.Add(uiCommandAnimation);
    m_ListView.AddHelper(m_List);
}

void Menu_State_JewelShop::Open() {
    m_SaveJewel = Rules::Game().jewel;
    SetHeader(Text::SCENE_TITLE_JEWELSHOP);
    ShowCommands();
}

void Menu_State_JewelShop::UpdatePage() {
    const int jewels = Rules::Game().jewel;
    if (std::exchange(m_SaveJewel, jewels) != jewels) TopWindow_Controller::I()->UpdateParam();
}

void Menu_State_JewelShop::ShowCommands() {
    SetGuide(Text::ANNOUNCE_JEWELSHOP01);
    SetView(m_CommandView);
}

void Menu_State_JewelShop::OnCommandButton(int id) {
    PlaySound(Sound::confirm);
    if (id == Trade) return OpenList();
    id == Buy ? Vorna_Billing::I()->RequestBilling() : Vorna_Billing::I()->RequestRestore();
    StartRoutine(QueryBalance());
}

// The library reports nothing, and may take a moment. A purchase that takes longer arrives when its store closes.
Routine Menu_State_JewelShop::QueryBalance() {
    for (int query = 0; query < 2; ++query) {
        Vorna_Billing::I()->Refresh();
        co_await WaitSeconds{0.5f};
    }
}

void Menu_State_JewelShop::OpenList() {
    const auto build = [this] {
        m_BillingShopList = MenuRules::ListOffers(m_List.Tab() == RuneTab ? Rules::runeOffer : Rules::itemOffer);
        return static_cast<int>(m_BillingShopList.size());
    };
    const auto bind = [this](const CatalogList::RowView& row) {
        const BillingShopLabel offer = m_BillingShopList[row.index];
        row->UpdateParam(offer, row.index, row.selectNo, MenuRules::MostUnits(offer) > 0, row.tap);
    };
    m_List.Open(tabs, {.build = build,
                       .bind = bind,
                       .select = [this](int index) { return ShowDetail(m_BillingShopList[index]); },
                       .confirm = [this](int index) { AskQuantity(m_BillingShopList[index]); },
                       .tabChanged = [](int tab) { SetGuide(GuideOf(tab)); }});
    ShowList();
}

void Menu_State_JewelShop::ShowList() {
    m_Quantity.Hide();
    SetGuide(GuideOf(m_List.Tab()));
    SetView(m_ListView);
}

int Menu_State_JewelShop::ShowDetail(BillingShopLabel offer) {
    if (MenuRules::IsRuneOffer(offer)) return m_Details.Show(m_List.Window(), MenuRules::RuneOf(offer));
    return m_Details.Show(m_List.Window(), static_cast<ItemLabel>(Rules::Row(offer).BillingID));
}

void Menu_State_JewelShop::AskQuantity(BillingShopLabel offer) {
    const int most = MenuRules::MostUnits(offer);
    if (most < 1) return;
    PlaySound(Sound::confirm);
    SetGuide(Text::ANNOUNCE_BLACKSMITH02);
    m_Quantity.Window().Initialize_JewelShop(offer, 1, 1, most, m_Quantity.Slider());
    m_Quantity.Show(
        1, most, [this, offer](int number) { m_Quantity.Window().FillPanel(offer, number); },
        [this, offer](int number) { Exchange(offer, number); });
    SetView(m_QuantityView);
}

void Menu_State_JewelShop::Exchange(BillingShopLabel offer, int number) {
    Vorna_Billing& billing = *Vorna_Billing::I();
    const int price = number * Rules::Row(offer).Jewel;
    if (billing.GetPoint() < price) {  // the mirror was out of date
        PlaySound(Sound::cancel);
        return EndExchange();
    }
    PlaySound(Sound::payment);
    MenuRules::HandOver(offer, number);
    billing.UsePoint(price);
    billing.Refresh();
    const bool saved = SaveExchange(offer);
    TopWindow_Controller::I()->UpdateParam();

    const Callback<> conclude(this, [this, offer] {
        if (!MenuRules::IsRuneOffer(offer)) return EndExchange();
        ShowNotice(Text::TEXT_DIALOG_CHECK_SHOPRUNE, {this, [this] {
                                                          PlaySound(Sound::confirm);
                                                          EndExchange();
                                                      }});
    });
    saved ? conclude() : ShowSaveFailure(conclude);
}

void Menu_State_JewelShop::EndExchange() {
    StartRoutine(QueryBalance());
    m_List.Refresh();
    ShowList();
}

void Menu_State_JewelShop::Back() {
    if (IsView(m_QuantityView)) return ShowList();
    IsView(m_ListView) ? ShowCommands() : MenuPage::Back();
}
