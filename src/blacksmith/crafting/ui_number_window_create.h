#pragma once

#include <array>

#include "ui/entry/ui_number_window.h"

// The crafting panel of the quantity window: the product and what it takes.
class UINumberWindow_Create final : public UINumberWindow_Panel<const RecipeInfo&> {
public:
    void SetParam(const RecipeInfo& recipe, int number) override;

    void Fields(auto& f) {
        f("item", item);
        f("recipeLabel", recipeLabel);
        f("recipe", materials);
    }

private:
    Ref<UINumberWindow_TopItem> item;
    std::array<Ref<Label>, 4> recipeLabel;
    std::array<Ref<UINumberWindow_Create_Parts>, 3> materials;
};
