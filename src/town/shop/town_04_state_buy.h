#pragma once

#include <vector>

#include "town/shop/counter_state.h"
#include "town/shop/shop_panels.h"
#include "town/shop/shop_rules.h"

// The item shop's counter, for buying or for selling.
class Town_04_State_Buy final : public CounterState {
public:
    void Fields(auto& f) {
        CounterState::Fields(f);
        f("m_InfoBook", m_InfoBook);
    }

private:
    void BuildPanels() override;
    SystemStringLabel Guide() const override;
    PartsLabel SelectedMaterial() const override;
    bool& RecipeFilter() const override;

    ITEM_TYPE Kind() const;  // of the current tab
    int _CreateShopList();
    void BindRow(const CatalogList::RowView& row);
    int SelectRow(int index);
    void OnTab();
    void Initialize_NumWindow(ShopInfo row);
    void Trade(const ShopInfo& row, int number);
    void OnBookEventEnded();

    Ref<UIInfoBook> m_InfoBook;  // in the list's last slot; the other panels are pooled

    Shop::Mode m_Mode = Shop::Buying;
    std::vector<Catalog::Tab> m_Tabs;
    std::vector<ShopInfo> m_ShopList;
};
