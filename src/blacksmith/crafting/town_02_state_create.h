/*
 * Declares the crafting screen with the full recipe list, which supplies the list and its refresh
 * while the base class runs the craft itself.
 */
#pragma once

#include "blacksmith/crafting/crafting_state.h"
#include "catalog/recipe_list.h"

// Crafting from the list of known recipes.
class Town_02_State_Create final : public CraftingState {
public:
    // The values are tab indices, 0 for PARTS to 4 for HISTORY, and must keep the order of the tab
    // array in the source file.
    enum eTabType { PARTS, WEAPON, ARMOR, NOTEQUIP, HISTORY };

    void Fields(auto& f) {
        CraftingState::Fields(f);
        f("scrollParam", m_Recipes);
    }

private:
    void BuildPanels() override;
    Routine ShowPanels() override { return m_Recipes.list.ShowAndWait(); }
    Routine HidePanels() override { return m_Recipes.list.Close(); }
    void HideRecipes() override { m_Recipes.list.Hide(); }
    void ShowRecipes() override;
    void RefreshRecipes() override;

    std::vector<RecipeInfo> _CreateRecipeList() const;
    void SetUpButtons(int tab);

    RecipeList m_Recipes;
    DetailPanels m_Details;
};
