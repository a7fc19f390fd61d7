#pragma once

#include "catalog/quantity_prompt.h"
#include "catalog/recipe_list.h"
#include "town/frame/facility_work_state.h"

// What the item shop and the arena's point shop share: a list of goods that makes way for the quantity window, or for
// the recipes that take the selected material. Back returns from both to the goods.
class CounterState : public FacilityWorkState {
public:
    void OnBack() final;

    void Fields(auto& f) {
        FacilityWorkState::Fields(f);
        m_Quantity.Fields(f);
        f("scrollParam", m_Goods);
        f("scrollRecipeParam", m_Recipes);
    }

protected:
    virtual SystemStringLabel Guide() const = 0;      // the key guide's text for the list of goods
    virtual PartsLabel SelectedMaterial() const = 0;  // NONE unless a row of parts is selected
    virtual bool& RecipeFilter() const = 0;
    virtual void OnRecipesShown(bool isShown) {}

    void OfferRecipeButton();  // after m_Goods.Open; it starts hidden
    void ShowRecipeButton(bool isShown);
    void EnableRecipeButton(PartsLabel material);  // if a known recipe takes it

    // The caller has set up m_Quantity's window for 1 to `most` units.
    void AskQuantity(int most, QuantityPrompt::Handler redraw, QuantityPrompt::Handler accept);
    void ReturnToGoods();

    CatalogList m_Goods;
    DetailPanels m_Details;
    QuantityPrompt m_Quantity;

private:
    Routine ShowPanels() final { return m_Goods.ShowAndWait(); }
    Routine HidePanels() final;
    void OnRecipeButton();

    MaterialRecipeList m_Recipes;
};
