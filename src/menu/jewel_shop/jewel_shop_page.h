#pragma once

#include <array>
#include <vector>

#include "catalog/catalog_list.h"
#include "catalog/detail_panels.h"
#include "catalog/quantity_prompt.h"
#include "menu/frame/menu_page.h"
#include "menu/jewel_shop/jewel_shop_widgets.h"

// Trades jewels for goods, and leads to the billing library's store. The balance belongs to that library and to no save
// slot, so every exchange is saved at once: otherwise the jewels would be gone and the goods too.
class Menu_State_JewelShop final : public MenuPage {
public:
    void Fields(auto& f) {
        f("scrollParam", m_List);
        m_Quantity.Fields(f);
        f("uiCommandAnimation", uiCommandAnimation);
        f("uiCommandButton", uiCommandButton);
    }

private:
    void Build() override;
    void Open() override;
    void UpdatePage() override;
    void Back() override;
    void OnClosed() override { m_List.Release(); }

    void ShowCommands();
    void OnCommandButton(int id);
    Routine QueryBalance();

    void OpenList();
    void ShowList();
    int ShowDetail(BillingShopLabel offer);
    void AskQuantity(BillingShopLabel offer);
    void Exchange(BillingShopLabel offer, int number);
    void EndExchange();

    Ref<UIAnimation> uiCommandAnimation;
    std::array<Ref<UIJewelShopWindow>, 3> uiCommandButton;
    CatalogList m_List;
    DetailPanels m_Details;
    QuantityPrompt m_Quantity;

    PanelGroup m_CommandView, m_ListView;
    PanelGroup m_QuantityView;  // empty: the prompt plays its own clips
    std::vector<BillingShopLabel> m_BillingShopList;
    int m_SaveJewel = 0;  // the balance that the header bar shows
};
