#pragma once

#include "catalog/recipe_list.h"
#include "engine/base/at.h"
#include "menu/frame/menu_page.h"
#include "menu/rules/bag.h"
#include "menu/widgets/target_cards.h"

// The bag. A second tap on an item opens the party's cards to use it; the recipe button lists what a part makes.
class Menu_State_Item final : public MenuPage {
public:
    void OnRecipeButton();
    void OnCharaSelect(int position);

    void Fields(auto& f) {
        f("scrollParam", m_Bag);
        f("scrollRecipeParam", m_Recipes);
        f("targetCards", targetCards);
    }

private:
    void Build() override;
    void Open() override;
    void OnClosed() override;
    void Back() override;

    int BuildRows();
    void BindRow(const CatalogList::RowView& row);
    int SelectRow(int index);
    void OnTab(int tab);
    void ShowBag();
    void StartUsing(int index);
    void FillCards();
    MenuRules::BagTab Tab() const { return static_cast<MenuRules::BagTab>(m_Bag.Tab()); }
    const ItemListInfo& SelectedRow() const { return At(m_ItemList, m_Bag.Selected()); }

    CatalogList m_Bag;
    MaterialRecipeList m_Recipes;
    Ref<TargetCards> targetCards;

    DetailPanels m_Details;
    PanelGroup m_BagView, m_UseView, m_RecipeView;
    std::vector<ItemListInfo> m_ItemList;
};
