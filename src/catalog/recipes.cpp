#include "catalog/recipes.h"

#include <algorithm>

#include "catalog/categories.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "tables/Equip.h"
#include "tables/Parts.h"

using namespace Rules;

namespace {

RecipeInfo RecipeOf(PartsLabel label) { return {.parts = label}; }
RecipeInfo RecipeOf(EquipLabel label) { return {.equip = label}; }

template <class Label, class Visit>
void ForEachKnownRecipe(Visit visit) {
    ForEachLabel<Label>([&](Label label) {
        const auto& row = Row(label);
        const bool hasMaterials = std::ranges::any_of(row.PartsRecipe, [](PartsLabel parts) { return parts != 0; });
        if (hasMaterials && MBook::GetRecipe(label)) visit(label, row);
    });
}

template <class Label, class Keep>
std::vector<RecipeInfo> KnownRecipes(bool craftableOnly, Keep keep) {
    std::vector<RecipeInfo> recipes;
    ForEachKnownRecipe<Label>([&](Label label, const auto& row) {
        if (keep(row) && (!craftableOnly || MFunc::GetCreateRecipeMin(label) > 0)) recipes.push_back(RecipeOf(label));
    });
    return recipes;
}

PerLabel<bool, PartsLabel> MaterialsInUse() {
    PerLabel<bool, PartsLabel> used{};
    const auto mark = [&](auto, const auto& row) {
        for (const PartsLabel material : row.PartsRecipe)
            if (material) At(used, material) = true;
    };
    ForEachKnownRecipe<PartsLabel>(mark);
    ForEachKnownRecipe<EquipLabel>(mark);
    return used;
}

}  // namespace

namespace Catalog {

std::vector<RecipeInfo> PartsRecipes(const Category& category, bool craftableOnly) {
    return KnownRecipes<PartsLabel>(craftableOnly,
                                    [&](const db::Parts& row) { return category.Admits(row.PartsCategoryLabel); });
}

std::vector<RecipeInfo> EquipRecipes(const Category& category, bool craftableOnly) {
    return KnownRecipes<EquipLabel>(craftableOnly,
                                    [&](const db::Equip& row) { return category.Admits(row.EquipCategory); });
}

std::vector<RecipeInfo> RecipesUsing(PartsLabel material, const Category& category, bool craftableOnly) {
    const auto takesIt = [&](const auto& row) { return material && std::ranges::count(row.PartsRecipe, material) > 0; };
    auto found = KnownRecipes<PartsLabel>(
        craftableOnly, [&](const db::Parts& row) { return takesIt(row) && category.Admits(partsRecipe); });
    const auto equipment = KnownRecipes<EquipLabel>(
        craftableOnly, [&](const db::Equip& row) { return takesIt(row) && category.Admits(row.EquipCategory); });
    found.insert(found.end(), equipment.begin(), equipment.end());
    return found;
}

bool HasKnownRecipe(PartsLabel material) { return !RecipesUsing(material, everything, false).empty(); }

std::vector<RecipeInfo> Materials(const Category& category, bool withRecipeOnly) {
    const auto used = MaterialsInUse();
    std::vector<RecipeInfo> materials;
    ForEachLabel<PartsLabel>([&](PartsLabel label) {
        const auto& row = Row(label);
        const bool isMaterial = !row.CraftParts || row.CraftParts == label;  // else the row is only a recipe
        const bool isUsed = At(used, label);
        if (isMaterial && MBook::Get(label) && (isUsed || !withRecipeOnly) && category.Admits(row.PartsCategoryLabel))
            materials.push_back({.parts = label, .recipe = isUsed});
    });
    return materials;
}

}  // namespace Catalog
