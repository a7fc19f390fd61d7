#pragma once

#include <functional>
#include <vector>

#include "catalog/catalog_list.h"
#include "catalog/detail_panels.h"

// A list of recipes. Those that cannot be crafted now are shaded; selecting one marks it as seen.
class RecipeList {
public:
    using Confirm = std::function<void(RecipeInfo recipe)>;

    // `details` must outlive the list. Without `confirm` a second tap does nothing.
    void Open(std::span<const Catalog::Tab> tabs, DetailPanels& details, std::function<std::vector<RecipeInfo>()> build,
              Confirm confirm = {}, std::function<void(int tab)> tabChanged = {});

    const std::vector<RecipeInfo>& Rows() const { return m_RecipeList; }

    void Fields(auto& f) { list.Fields(f); }

    CatalogList list;

private:
    std::vector<RecipeInfo> m_RecipeList;
};

// The known recipes that take one material. It replaces a list of parts in the shops, the workshop and the menu: the
// screen hides its own list and calls Open; on back it calls Close and shows its own list again.
class MaterialRecipeList {
public:
    // Shows the list and its key guide text. `craftableOnly` is the screen's filter flag in the game state.
    void Open(PartsLabel material, bool& craftableOnly, DetailPanels& details, RecipeList::Confirm confirm = {});
    void Close();
    bool IsOpen() const { return m_BasePartsLabel != PartsLabel::NONE; }
    void ShowKeyGuide() const;

    CatalogList& List() { return m_Recipes.list; }
    const std::vector<RecipeInfo>& Rows() const { return m_Recipes.Rows(); }

    void Fields(auto& f) { m_Recipes.Fields(f); }

private:
    RecipeList m_Recipes;
    PartsLabel m_BasePartsLabel = PartsLabel::NONE;
};
