#pragma once

#include <vector>

#include "catalog/tab.h"
#include "state/inventory.h"

// Which recipes the lists show. All results are in table order.
namespace Catalog {

// Known recipes of a category of Catalog::parts, or of Catalog::weapons, armour and goods.
std::vector<RecipeInfo> PartsRecipes(const Category& category, bool craftableOnly);
std::vector<RecipeInfo> EquipRecipes(const Category& category, bool craftableOnly);

// Known recipes that take the material, in a category of Catalog::recipes; those of parts come first.
std::vector<RecipeInfo> RecipesUsing(PartsLabel material, const Category& category, bool craftableOnly);
bool HasKnownRecipe(PartsLabel material);

// The materials that the player has met, in a category of Catalog::parts. `recipe` is set where a known recipe takes
// it.
std::vector<RecipeInfo> Materials(const Category& category, bool withRecipeOnly);

}  // namespace Catalog
