#include "town/shop/town_04_state_buy.h"

#include "catalog/categories.h"
#include "core/audio/play_sound.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "rules/m_trophy.h"
#include "script/scp_controller.h"
#include "tables/Book.h"
#include "town/shop/town_04_controller.h"
#include "ui/bars/top_window_controller.h"

using Text = SystemStringLabel;

namespace {

constexpr int bookSlot = 4;

struct Page {
    ITEM_TYPE kind;
    Catalog::Tab tab;
    Text guide;
};

constexpr Page items{ITEM_TYPE::ITEM,
                     {Text::LIST_TAB_ITEM, Text::LABEL_LIST_ITEM, Text::LABEL_LIST_OWNED_MINI},
                     Text::ANNOUNCE_ITEMSHOP01};
constexpr Page parts{ITEM_TYPE::PARTS, Catalog::partsTab, Text::ANNOUNCE_ITEMSHOP02};
constexpr Page books{ITEM_TYPE::BOOK, {Text::LIST_TAB_BOOK, Text::LABEL_LIST_BOOK}, Text::ANNOUNCE_ITEMSHOP03};
constexpr Page weapons{ITEM_TYPE::EQUIP, Catalog::weaponTab, Text::ANNOUNCE_ITEMLIST03};
constexpr Page armour{ITEM_TYPE::EQUIP, Catalog::armourTab, Text::ANNOUNCE_ITEMLIST04};
constexpr Page goods{ITEM_TYPE::EQUIP, Catalog::goodsTab, Text::ANNOUNCE_ITEMLIST05};
constexpr Page runes{ITEM_TYPE::RUNE, Catalog::runeTab, Text::ANNOUNCE_ITEMSHOP04};

std::span<const Page> PagesOf(Shop::Mode mode) {
    static constexpr Page buying[]{items, parts, books, runes}, selling[]{items, parts, weapons, armour, goods, runes};
    if (mode == Shop::Selling) return selling;
    return buying;
}

// The shop shows its own price, and no demand.
std::vector<Catalog::Tab> TabsOf(Shop::Mode mode) {
    std::vector<Catalog::Tab> tabs;
    for (const Page& page : PagesOf(mode)) {
        Catalog::Tab& tab = tabs.emplace_back(page.tab);
        tab.priceColumns = false;
        tab.plainPriceColumn = Text::LABEL_LIST_PRICE;
    }
    return tabs;
}

}  // namespace

void Town_04_State_Buy::BuildPanels() {
    m_Mode = Town_04_Controller::I()->shopType;
    m_Tabs = TabsOf(m_Mode);
    m_Goods.Open(m_Tabs, {.build = [this] { return _CreateShopList(); },
                          .bind = [this](const auto& row) { BindRow(row); },
                          .select = [this](int index) { return SelectRow(index); },
                          .confirm = [this](int index) { Initialize_NumWindow(m_ShopList[index]); },
                          .tabChanged = [this](int) { OnTab(); }});
    OfferRecipeButton();
    Initialize_TopWindow(m_Mode == Shop::Selling ? Text::BUTTON_SELL : Text::BUTTON_BUY, Guide());
}

ITEM_TYPE Town_04_State_Buy::Kind() const { return PagesOf(m_Mode)[m_Goods.Tab()].kind; }

Text Town_04_State_Buy::Guide() const { return PagesOf(m_Mode)[m_Goods.Tab()].guide; }

PartsLabel Town_04_State_Buy::SelectedMaterial() const {
    return m_Goods.Selected() < 0 ? PartsLabel::NONE : m_ShopList[m_Goods.Selected()].parts;
}

bool& Town_04_State_Buy::RecipeFilter() const { return Rules::Game().filterEnableTown04Recipe; }

int Town_04_State_Buy::_CreateShopList() {
    m_ShopList = Shop::List(Kind(), m_Mode, m_Goods.Category());
    EnableRecipeButton(PartsLabel::NONE);  // until a row is selected
    return static_cast<int>(m_ShopList.size());
}

void Town_04_State_Buy::BindRow(const CatalogList::RowView& row) {
    const ShopInfo& info = m_ShopList[row.index];
    row->UpdateParam(info, row.index, row.selectNo, Shop::MostUnits(info, m_Mode) > 0, m_Mode, row.tap);
}

int Town_04_State_Buy::SelectRow(int index) {
    const ShopInfo& row = m_ShopList[index];
    MBook::UpdateNew(row);
    MTrophy::FoodTrophyUpdate();  // a look is enough to know a material or a rune
    MTrophy::RuneTrophyUpdate();
    EnableRecipeButton(row.parts);
    if (!row.book) return m_Details.Show(m_Goods.Window(), ItemListInfo{row.item, row.equip, row.parts, row.rune});
    m_InfoBook->Initialize(row.book);
    return bookSlot;
}

void Town_04_State_Buy::OnTab() {
    SetGuide(Guide());
    ShowRecipeButton(Kind() == ITEM_TYPE::PARTS);
}

void Town_04_State_Buy::Initialize_NumWindow(ShopInfo row) {
    const int most = Shop::MostUnits(row, m_Mode);
    if (most < 1) return;
    m_Quantity.Window().Initialize_Shop(row, 1, 1, most, m_Mode, m_Quantity.Slider());
    AskQuantity(
        most, [this, row](int number) { m_Quantity.Window().FillPanel(row, number, m_Mode); },
        [this, row](int number) { Trade(row, number); });
}

void Town_04_State_Buy::Trade(const ShopInfo& row, int number) {
    PlaySound(Sound::payment);
    Shop::Trade(row, m_Mode, number);
    TopWindow_Controller::I()->UpdateParam();

    const EventListLabel event = Rules::Row(row.book).EventListLabel;
    if (const ScpLabel script = event ? MFunc::CheckEvent(event) : ScpLabel::NONE) {
        HideTopWindow();
        m_Quantity.Hide();
        ScpController::I()->SetData(script, {this, &Town_04_State_Buy::OnBookEventEnded});
        return;
    }
    m_Goods.Refresh();
    ReturnToGoods();
}

void Town_04_State_Buy::OnBookEventEnded() {
    m_Goods.Refresh();
    ReturnToGoods();
    ShowTopWindow();
}
