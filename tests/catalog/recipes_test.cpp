#include "catalog/recipes.h"

#include "catalog/categories.h"
#include "rig/rules_test.h"
#include "rules/m_book.h"
#include "rules/m_item.h"

namespace {

// Ore makes an ingot, a knife, a helm, a tool and a monster's claw; the bow's recipe is not known.
class RecipesTest : public RulesTest {
protected:
    static constexpr PartsLabel ore = PartsLabel::PARTS_001, ingot = PartsLabel::PARTS_002,
                                bulkIngots = PartsLabel::PARTS_003, feather = PartsLabel::PARTS_004;

    RecipesTest() {
        for (const PartsLabel recipe : {ingot, bulkIngots}) {
            auto& row = Row(recipe);
            row.PartsRecipe[0] = ore;
            row.PartsNum[0] = 2;
            row.CraftParts = ingot;
            row.CraftNum = 1;
            MBook::SetNew(recipe);
        }
        MBook::SetNewRecipe(ingot);
        Define(EquipLabel::EQUIP_KNIFE_01, EquipCategoryLabel::EQUIP_CATEGORY_KNIFE, ore, 1);
        Define(EquipLabel::EQUIP_HELM_01, EquipCategoryLabel::EQUIP_CATEGORY_HELM, ore, 9);
        Define(EquipLabel::NOEQUIP_TOOL_01, EquipCategoryLabel::EQUIP_CATEGORY_TOOL, ore, 1);
        Define(EquipLabel::EQUIP_MONSTER_001, EquipCategoryLabel::EQUIP_CATEGORY_MONSTER, ore, 9);
        Row(EquipLabel::EQUIP_BOW_01).PartsRecipe = {ore, feather};
        MItem::AddItem(ITEM_TYPE::PARTS, ore, 5);
        MItem::AddItem(ITEM_TYPE::PARTS, feather, 1);
    }

    void Define(EquipLabel label, EquipCategoryLabel category, PartsLabel material, int count) {
        auto& row = Row(label);
        row.EquipCategory = category;
        row.PartsRecipe[2] = material;
        row.PartsNum[2] = count;
        MBook::SetNewRecipe(label);
    }

    // Parts count negative.
    static std::vector<int> Labels(const std::vector<RecipeInfo>& recipes) {
        std::vector<int> labels;
        for (const RecipeInfo& recipe : recipes) labels.push_back(recipe.equip ? int{recipe.equip} : -recipe.parts);
        return labels;
    }
};

TEST_F(RecipesTest, WhatAMaterialMakes) {
    struct Case {
        int button;
        bool craftableOnly;
        std::vector<int> listed;
    };
    for (const Case& test : {
             Case{0,
                  false,
                  {-ingot, EquipLabel::EQUIP_KNIFE_01, EquipLabel::EQUIP_HELM_01, EquipLabel::NOEQUIP_TOOL_01,
                   EquipLabel::EQUIP_MONSTER_001}},
             Case{0, true, {-ingot, EquipLabel::EQUIP_KNIFE_01, EquipLabel::NOEQUIP_TOOL_01}},
             Case{1, false, {-ingot}},
             Case{2, false, {EquipLabel::EQUIP_KNIFE_01}},
             Case{3, false, {EquipLabel::EQUIP_HELM_01}},
             Case{4, false, {EquipLabel::NOEQUIP_TOOL_01}},
         })
        EXPECT_EQ(Labels(Catalog::RecipesUsing(ore, Catalog::recipes[test.button], test.craftableOnly)), test.listed)
            << "button " << test.button;
    EXPECT_FALSE(Catalog::HasKnownRecipe(feather));
    EXPECT_FALSE(Catalog::HasKnownRecipe(PartsLabel::NONE));
}

TEST_F(RecipesTest, MaterialsAreThoseMetThatAreNotMerelyRecipes) {
    EXPECT_EQ(Labels(Catalog::Materials(Catalog::everything, false)), std::vector({-ore, -ingot, -feather}));
    EXPECT_EQ(Labels(Catalog::Materials(Catalog::everything, true)), std::vector{-ore});
}

}  // namespace
