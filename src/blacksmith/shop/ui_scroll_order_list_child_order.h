#pragma once

#include <array>

#include "state/inventory.h"
#include "ui/buttons/ui_button.h"
#include "ui/lists/infinite_scroll.h"
#include "ui/lists/ui_list_window.h"

// One shelf in the list of shelves.
class UIScrollOrderListChild_Order final : public InfiniteScrollItemBase {
public:
    // All three callbacks report `id`.
    void UpdateParam(const RegisterInfo& shelf, int id, int select_id, GlobalDefine::CallbackSelectIDBool callback,
                     UIButtonBase::CallbackSelectID refill_callback, UIButtonBase::CallbackSelectID empty_callback);
    void OnSelect() { m_Callback(m_SelectID, false); }

    void Fields(auto& f) {
        f("buttonGroup", buttonGroup);
        f("priceGroup", priceGroup);
        f("uiButton", uiButton);
        f("arrowImage", arrowImage);
        f("priceText", priceText);
        f("priceParText", priceParText);
        f("priceStockText", priceStockText);
        f("questIcon", questIcon);
        f("questNum", questNum);
        f("comboAnimation", comboAnimation);
        f("comboText", comboText);
        f("iconImage", iconImage);
        f("itemNameText", itemNameText);
        f("listWindow", listWindow);
    }
    static void Handlers(auto& h) { h("OnSelect", &UIScrollOrderListChild_Order::OnSelect); }

private:
    void ShowFigures(const RegisterInfo& shelf);
    void ShowCombo(bool flag);

    Ref<Object> buttonGroup, priceGroup;
    std::array<Ref<UIButton>, 2> uiButton;  // refill, empty
    Ref<SpriteChanger> arrowImage;
    Ref<Label> priceText, priceParText, priceStockText, questNum, comboText, itemNameText;
    Ref<Image> questIcon, iconImage;
    UIAnimationController comboAnimation;
    UIListWindow listWindow;

    GlobalDefine::CallbackSelectIDBool m_Callback;
    int m_SelectID = 0;
};
