#pragma once

#include <array>
#include <vector>

#include "catalog/catalog_list.h"
#include "catalog/detail_panels.h"
#include "town/frame/facility_work_state.h"
#include "ui/entry/ui_number_window.h"
#include "ui/lists/ui_scroll_list_dialog.h"

// Stocking the shop, on three levels: the shelves, the pieces that could go on the selected one, and the window for
// quantity and price.
class Town_02_State_StoreList final : public FacilityWorkState {
public:
    void OnBack() override;

    void Fields(auto& f) {
        FacilityWorkState::Fields(f);
        f("uiButton_Main", uiButton_Main);
        f("orderList", orderList);
        f("scrollParam", m_Pieces);
        f("uiNumberWindow", uiNumberWindow);
    }

private:
    void BuildPanels() override;
    Routine ShowPanels() override;
    Routine HidePanels() override;

    RegisterInfo& SelectedShelf() const;
    void Initialize_OrderList();
    void _UpdateOrderList();
    void ShowShelves();
    void HideShelves();
    void OnButton(int id);
    void OpenShop();
    void OnUpdateScrollOrderListItem(int index, Object& row);
    void OnSelectScrollOrderListItem(int index, bool initSelect);
    void SelectShelf(int index);
    void OnRepleButton(int index);
    void OnRemoveButton(int index);

    void OpenPieces();
    int _CreateRecipeList();
    void OnPieceChosen(int index);

    void OpenNumberWindow(EquipInfo piece, SystemStringLabel okCaption);
    void _OnOk_NumWindow();
    void CloseNumberWindow();

    std::array<Ref<UIButton>, 4> uiButton_Main;
    UIScrollOrderParam orderList;
    Ref<UINumberWindow> uiNumberWindow;

    RoutineHandle m_ButtonsAppear;
    CatalogList m_Pieces;
    DetailPanels m_Details;
    std::vector<EquipInfo> m_EquipInfoList;
    EquipInfo m_pEquipInfo;     // in the quantity window
    bool m_ListMode = false;    // the pieces are shown, or the quantity window was opened from them
    bool m_NumberMode = false;  // the quantity window is shown
};
