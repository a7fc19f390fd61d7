#pragma once

#include <array>

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "panels/info_panel.h"
#include "tables/PartsLabel.h"

// The details of a crafting material: how it is made and where it is found.
class UIInfoParts final : public InfoPanel {
public:
    // NONE hides the panel; with `book_flag`, so does a material that is known neither itself nor as a recipe.
    void Initialize(PartsLabel label, bool book_flag);

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("noText", noText);
        f("nameText", nameText);
        f("partsIcon", partsIcon);
        f("recipeLabel", recipeLabel);
        f("recipeGroup", recipeGroup);
        f("recipeText", recipeText);
        f("recipeX", recipeX);
        f("recipeNumText", recipeNumText);
        f("recipeHaveText", recipeHaveText);
        f("recipetIcon", recipetIcon);
        f("getLabel", getLabel);
        f("getGroup", getGroup);
        f("getText", getText);
        f("getIcon", getIcon);
        f("infoLabel", infoLabel);
        f("infoText", infoText);
    }

private:
    void ShowRecipe(PartsLabel label);
    void ShowSources(PartsLabel label);

    Ref<Label> noText, nameText;
    Ref<Image> partsIcon;
    std::array<Ref<Label>, 3> recipeLabel;  // the heading and two column captions
    std::array<Ref<Object>, 2> recipeGroup;
    std::array<Ref<Label>, 2> recipeText, recipeX, recipeNumText, recipeHaveText;
    std::array<Ref<Image>, 2> recipetIcon;
    Ref<Label> getLabel;
    std::array<Ref<Object>, 3> getGroup;
    std::array<Ref<Label>, 3> getText;
    std::array<Ref<Image>, 3> getIcon;
    Ref<Label> infoLabel, infoText;
};
