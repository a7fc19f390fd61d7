/*
 * Declares the point shop's state, which fills the hooks of CounterState with the arena's offers.
 */
#pragma once

#include <vector>

#include "tables/SystemStringLabel.h"
#include "town/shop/counter_state.h"

// The point shop: parts in exchange for arena points.
class Town_06_State_Point final : public CounterState {
private:
    void BuildPanels() override;
    SystemStringLabel Guide() const override { return SystemStringLabel::ANNOUNCE_ITEMSHOP02; }
    PartsLabel SelectedMaterial() const override;
    bool& RecipeFilter() const override;
    void OnRecipesShown(bool isShown) override;

    int _CreateList();
    void BindRow(const CatalogList::RowView& row);
    int SelectRow(int index);
    void Initialize_NumWindow(ArenaShopLabel offer);
    void Exchange(ArenaShopLabel offer, int number);

    // Kept in row order, so a row's index is also an index here; _CreateList replaces the contents
    // whenever it runs.
    std::vector<ArenaShopLabel> m_ArenaShopList;
};
