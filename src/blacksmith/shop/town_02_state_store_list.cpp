#include "blacksmith/shop/town_02_state_store_list.h"

#include "blacksmith/frame/sort_captions.h"
#include "blacksmith/frame/town_02_controller.h"
#include "blacksmith/rules/shelves.h"
#include "blacksmith/shop/ui_scroll_order_list_child_order.h"
#include "catalog/categories.h"
#include "core/audio/play_sound.h"
#include "engine/base/text/log.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_compare.h"
#include "town/frame/confirmation.h"
#include "ui/animation/clips.h"
#include "ui/bars/top_window_controller.h"
#include "ui/entry/ui_number_window_register.h"

using enum eUIAnimationPlayType;
using Text = SystemStringLabel;

namespace {

// The buttons beside the list that work on all shelves. The one after them opens the shop.
struct ShelfAction {
    Text caption;
    bool (*isPossible)();
    void (*run)();
};
constexpr std::array actions{
    ShelfAction{Text::BUTTON_AUTOSET, Shelves::CanFillAutomatically, Shelves::FillAutomatically},
    ShelfAction{Text::BUTTON_ALLREPLENISH, Shelves::CanRefillAny, Shelves::RefillAll},
    ShelfAction{Text::BUTTON_ALLCANCEL, Shelves::CanTakeBackAny, Shelves::TakeBackAll}};
constexpr int openButton = actions.size();

}  // namespace

void Town_02_State_StoreList::BuildPanels() {
    m_ListMode = m_NumberMode = false;
    for (int id = 0; id <= openButton; ++id) {
        uiButton_Main[id]->SetText(id == openButton ? Text::BUTTON_OPEN : actions[id].caption);
        uiButton_Main[id]->SetCallback({this, &Town_02_State_StoreList::OnButton}, id);
    }
    Clips::Prepare(uiButton_Main);
    Initialize_OrderList();
    Initialize_TopWindow(Text::SCENE_TITLE_SHELF, Text::ANNOUNCE_BLACKSMITH06);
}

Routine Town_02_State_StoreList::ShowPanels() {
    ShowShelves();
    co_await m_ButtonsAppear;
    co_await Clips::Still(uiButton_Main);
}

// The screen is only ever left from the shelves' level.
Routine Town_02_State_StoreList::HidePanels() {
    HideShelves();
    co_await orderList.list->EndAnimationWait();
    co_await Clips::Still(uiButton_Main);
    m_Pieces.Release();
}

void Town_02_State_StoreList::OnBack() {
    PlaySound(Sound::cancel);
    if (m_NumberMode) {
        CloseNumberWindow();
    } else if (m_ListMode) {
        m_Pieces.Hide();
        ShowShelves();
    } else {
        Town_02_Controller::I()->ChangeState(eTown02State::TOP);
    }
}

RegisterInfo& Town_02_State_StoreList::SelectedShelf() const { return Shelves::Usable()[orderList.selectNo]; }

void Town_02_State_StoreList::Initialize_OrderList() {
    constexpr std::array columns{Text::LABEL_LIST_PRICE, Text::LABEL_NUMBER_REQUEST, Text::LABEL_NUMBER_CHANGEPRICE,
                                 Text::LABEL_LIST_STOCK, Text::LABEL_LIST_REGISTER};
    const int count = static_cast<int>(Shelves::Usable().size());
    UIScrollOrderList& list = *orderList.list;
    orderList.selectNo = 0;
    list.Initialize(count, orderList, Text::LABEL_LIST_PRODUCT,
                    {this, &Town_02_State_StoreList::OnUpdateScrollOrderListItem});
    for (int i = 0; i < std::ssize(columns); ++i) list.SetLabelName(i, columns[i]);
    list.SetOrderNume(1, count);
    list.StartAnimation(START, false);
}

void Town_02_State_StoreList::_UpdateOrderList() {
    Shelves::CountChoices();
    orderList.list->UpdateCall();
    orderList.list->SetOrderNume(0, Shelves::CountStocked());
    for (int id = 0; id < openButton; ++id)
        uiButton_Main[id]->SetInterractable(actions[id].isPossible(), GlobalDefine::FCOLOR_DEFAULT());
}

void Town_02_State_StoreList::ShowShelves() {
    m_ListMode = false;
    _UpdateOrderList();
    orderList.list->StartAnimation(START, true);
    m_ButtonsAppear = StartRoutine(Clips::ShowInTurn(uiButton_Main, 2));
    SetGuide(Text::ANNOUNCE_BLACKSMITH06);
}

void Town_02_State_StoreList::HideShelves() {
    m_ButtonsAppear.Stop();
    orderList.list->StartAnimation(END, true);
    Clips::Hide(uiButton_Main);
}

void Town_02_State_StoreList::OnButton(int id) {
    PlaySound(Sound::confirm);
    if (id == openButton) {
        const Text question =
            Shelves::CountStocked() > 0 ? Text::TEXT_DIALOG_CHECK_OPEN : Text::TEXT_DIALOG_CHECK_NOREGISTER;
        return AskConfirmation(question, Sound::confirm, {this, &Town_02_State_StoreList::OpenShop});
    }
    actions[id].run();
    _UpdateOrderList();
}

void Town_02_State_StoreList::OpenShop() {
    TopWindow_Controller::I()->EndAnimation(true);
    Town_02_Controller::I()->ChangeState(eTown02State::OPEN);
}

void Town_02_State_StoreList::OnUpdateScrollOrderListItem(int index, Object& row) {
    row.GetComponent<UIScrollOrderListChild_Order>()->UpdateParam(
        Shelves::Usable()[index], index, orderList.selectNo,
        {this, &Town_02_State_StoreList::OnSelectScrollOrderListItem}, {this, &Town_02_State_StoreList::OnRepleButton},
        {this, &Town_02_State_StoreList::OnRemoveButton});
}

void Town_02_State_StoreList::OnSelectScrollOrderListItem(int index, bool) {
    if (index == orderList.selectNo) return OpenPieces();
    PlaySound(Sound::confirm);
    orderList.selectNo = index;
    orderList.list->UpdateCall();
}

void Town_02_State_StoreList::SelectShelf(int index) {
    orderList.selectNo = index;
    orderList.list->ToScroll(index);
    orderList.list->UpdateCall();
}

void Town_02_State_StoreList::OnRepleButton(int index) {
    SelectShelf(index);
    HideShelves();
    OpenNumberWindow(SelectedShelf().equipInfo, Text::BUTTON_REGISTER2);
}

void Town_02_State_StoreList::OnRemoveButton(int index) {
    PlaySound(SELabel::SE_SYSTEM_026);
    SelectShelf(index);
    Shelves::TakeBack(SelectedShelf());
    _UpdateOrderList();
}

void Town_02_State_StoreList::OpenPieces() {
    if (SelectedShelf().recipeNum < 1) return;
    PlaySound(Sound::confirm);
    HideShelves();
    m_ListMode = true;

    CatalogList::Handlers handlers;
    handlers.build = [this] { return _CreateRecipeList(); };
    handlers.bind = [this](const CatalogList::RowView& row) {
        const EquipInfo& piece = m_EquipInfoList[row.index];
        row->UpdateParam(piece, row.index, row.selectNo, 0, MBook::GetNew(piece),
                         Shelves::CanHold(SelectedShelf(), piece), row.tap);
    };
    handlers.select = [this](int index) {
        MBook::UpdateNew(m_EquipInfoList[index]);
        return m_Details.Show(m_Pieces.Window(), m_EquipInfoList[index]);
    };
    handlers.confirm = [this](int index) { OnPieceChosen(index); };
    m_Pieces.Open(Catalog::equipTabs, std::move(handlers));
    m_Pieces.SetSort(Rules::Game().sortTown02StoreEquip, SortCaptions::storeEquip);
    m_Pieces.Show();
    SetGuide(Text::ANNOUNCE_BLACKSMITH01);
}

int Town_02_State_StoreList::_CreateRecipeList() {
    m_EquipInfoList = Shelves::Choices(SelectedShelf(), m_Pieces.Category());
    Rules::SortByKey(m_EquipInfoList, Rules::Game().sortTown02StoreEquip, MCompare::ordersStoreEquip);
    return static_cast<int>(m_EquipInfoList.size());
}

void Town_02_State_StoreList::OnPieceChosen(int index) {
    if (!Shelves::CanHold(SelectedShelf(), m_EquipInfoList[index])) return;
    Log::Notice("new item = {}", NameOf(m_EquipInfoList[index].label));
    if (const EquipLabel old = SelectedShelf().equipInfo.label) Log::Notice("old item = {}", NameOf(old));
    m_Pieces.Hide();
    OpenNumberWindow(m_EquipInfoList[index], Text::BUTTON_REGISTER);
}

void Town_02_State_StoreList::OpenNumberWindow(EquipInfo piece, Text okCaption) {
    if (!uiNumberWindow->registerPanel) return;
    PlaySound(Sound::confirm);
    SetGuide(Text::ANNOUNCE_BLACKSMITH02);
    m_NumberMode = true;
    m_pEquipInfo = piece;

    const auto offer = Shelves::OfferFor(SelectedShelf(), piece);
    const auto prices = Shelves::AllowedPrices();
    UINumberWindow_Register& panel = *uiNumberWindow->registerPanel;
    panel.SetPriceRange(prices.min, prices.max);
    panel.Initialize(*uiNumberWindow, piece, offer.have, offer.start, offer.min, offer.max, offer.pricePer, okCaption);
    uiNumberWindow->okButton->SetCallback({this, &Town_02_State_StoreList::_OnOk_NumWindow});
    uiNumberWindow->uiAnimation.StartAnimation(START);
}

void Town_02_State_StoreList::_OnOk_NumWindow() {
    PlaySound(Sound::confirm);
    const UINumberWindow_Register& panel = *uiNumberWindow->registerPanel;
    Shelves::Put(SelectedShelf(), m_pEquipInfo, panel.GetNow(), panel.GetPricePer());
    m_ListMode = false;
    CloseNumberWindow();
}

void Town_02_State_StoreList::CloseNumberWindow() {
    m_NumberMode = false;
    uiNumberWindow->uiAnimation.StartAnimation(END);
    if (!m_ListMode) return ShowShelves();
    m_Pieces.Show();
    SetGuide(Text::ANNOUNCE_BLACKSMITH01);
}
