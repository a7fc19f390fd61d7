#pragma once

#include <vector>

#include "panels/info_panel.h"
#include "ui/entry/ui_number_window.h"

// The details of a recipe book: what it teaches, and which of that the player knows already.
class UIInfoBook final : public InfoPanel {
public:
    void Initialize(BookLabel label);  // recipes beyond the template's rows are logged and left out

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("nameText", nameText);
        f("iconImage", iconImage);
        f("recipeLabel", recipeLabel);
        f("recipeGroup", recipeGroup);
        f("recipeIcon", recipeIcon);
        f("recipeText", recipeText);
        f("recipeKnown", recipeKnown);
        f("infoLabel", infoLabel);
        f("infoText", infoText);
    }

private:
    Ref<Label> nameText, recipeLabel, infoLabel, infoText;
    Ref<Image> iconImage;
    std::vector<Ref<Object>> recipeGroup;
    std::vector<Ref<Image>> recipeIcon;
    std::vector<Ref<Label>> recipeText;
    std::vector<Ref<Object>> recipeKnown;  // a tick
};

// The item shop's panel of the quantity window. It belongs beside a DealSheet.
class UINumberWindow_Buy final : public UINumberWindow_Panel<const ShopInfo&, int> {
public:
    void SetParam(const ShopInfo& row, int number, int shop_type) override;
};
