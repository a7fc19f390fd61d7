/*
 * Declares the two-level screen, in which the base class's recipe hooks act on the second list,
 * the recipes, and not on the materials.
 */
#pragma once

#include "blacksmith/crafting/crafting_state.h"
#include "catalog/recipe_list.h"

// Crafting that starts from a material: first the materials, then the recipes that take the chosen one.
class Town_02_State_CreateReverse final : public CraftingState {
public:
    void Fields(auto& f) {
        CraftingState::Fields(f);
        // Each list has its own key, so the two remain distinct fields.
        f("scrollPartsParam", m_Materials);
        f("scrollRecipeParam", m_Recipes);
    }

private:
    void BuildPanels() override;
    Routine ShowPanels() override { return m_Materials.ShowAndWait(); }
    Routine HidePanels() override;
    void HideRecipes() override { m_Recipes.List().Hide(); }
    void ShowRecipes() override;
    void RefreshRecipes() override { m_Recipes.List().Refresh(); }
    void OnBackFromRecipes() override;

    int _CreatePartsList();
    void OpenRecipes(int index);

    CatalogList m_Materials;
    MaterialRecipeList m_Recipes;
    DetailPanels m_Details;
    // The rows of the material list in display order. In each entry `parts` is the material, and
    // `recipe` tells whether there is anything to open for it.
    std::vector<RecipeInfo> m_PartsList;
};
