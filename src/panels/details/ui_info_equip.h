#pragma once

#include <array>
#include <vector>

#include "panels/details/ui_limit_icon.h"
#include "panels/info_panel.h"
#include "state/inventory.h"
#include "ui/buttons/ui_button.h"

namespace db {
struct Equip;
}

// The details of a piece of equipment. Page 0 shows how it is made and what it is worth, page 1 what it does and who
// can wear it. The screen keeps the page number: the page button only calls `callback`.
class UIInfoEquip final : public InfoPanel {
public:
    // NONE hides the panel. With `book_flag` so does a piece that the encyclopedia lacks; for the form that takes a
    // label, knowing the recipe is enough.
    void Initialize(EquipLabel label, bool book_flag, int page, UIButtonBase::CallbackDefault callback);
    void Initialize(const EquipInfo& pInfo, bool book_flag, int page, UIButtonBase::CallbackDefault callback);
    void SetPageParam(int page);  // of the piece shown last

    void Fields(auto& f) {
        InfoPanel::Fields(f);
        f("noText", noText);
        f("nameText", nameText);
        f("equipIcon", equipIcon);
        f("pageButton", pageButton);
        f("bodyGroup", bodyGroup);
        f("recipeLabel", recipeLabel);
        f("recipeGroup", recipeGroup);
        f("recipeText", recipeText);
        f("recipeNumText", recipeNumText);
        f("recipeHaveText", recipeHaveText);
        f("recipetIcon", recipetIcon);
        f("productLabel", productLabel);
        f("rareLabel", rareLabel);
        f("rareSprite", rareSprite);
        f("categoryLabel", categoryLabel);
        f("categoryNameText", categoryNameText);
        f("priceLabel", priceLabel);
        f("priceNumText", priceNumText);
        f("proficiencyLabel", proficiencyLabel);
        f("proficiencyNumText", proficiencyNumText);
        f("proficiencyInfoText", proficiencyInfoText);
        f("infoLabel", infoLabel);
        f("infoText", infoText);
        f("specLabel", specLabel);
        f("specNumGroup", specNumGroup);
        f("specNumLabel", specNumLabel);
        f("specNumText", specNumText);
        f("enchantLabel", enchantLabel);
        f("elementLabel", elementLabel);
        f("elementText", elementText);
        f("elementIcon", elementIcon);
        f("enchantUniqueLabel", enchantUniqueLabel);
        f("enchantUniqueText", enchantUniqueText);
        f("enchantAddLabel", enchantAddLabel);
        f("enchantAddText", enchantAddText);
        f("equiplimitLabel", equiplimitLabel);
        f("equiplimitText", equiplimitText);
        f("equiplimitImage", equiplimitImage);
    }

private:
    void Show(const EquipInfo& piece, int page, UIButtonBase::CallbackDefault callback);
    void ShowRecipe(const db::Equip& row);
    void ShowProduct(const db::Equip& row);
    void ShowStatistics(const db::Equip& row);
    void ShowAbilities(const db::Equip& row);
    void ShowJobs(const db::Equip& row);

    Ref<Label> noText, nameText;
    Ref<Image> equipIcon;
    Ref<UIButton> pageButton;
    std::array<Ref<Object>, 2> bodyGroup;

    // Page 0.
    std::array<Ref<Label>, 3> recipeLabel;  // the heading and two column captions
    std::array<Ref<Object>, 3> recipeGroup;
    std::array<Ref<Label>, 3> recipeText, recipeNumText, recipeHaveText;
    std::array<Ref<Image>, 3> recipetIcon;
    Ref<Label> productLabel, rareLabel;
    std::array<Ref<SpriteChanger>, 5> rareSprite;  // frames: empty, half, full
    Ref<Label> categoryLabel, categoryNameText, priceLabel, priceNumText;
    Ref<Label> proficiencyLabel, proficiencyNumText, proficiencyInfoText, infoLabel, infoText;

    // Page 1.
    Ref<Label> specLabel;
    std::array<Ref<Object>, 6> specNumGroup;
    std::array<Ref<Label>, 6> specNumLabel, specNumText;
    Ref<Label> enchantLabel, elementLabel, elementText;
    Ref<Image> elementIcon;
    Ref<Label> enchantUniqueLabel, enchantUniqueText;
    std::array<Ref<Label>, 2> enchantAddLabel, enchantAddText;
    Ref<Label> equiplimitLabel;
    std::array<Ref<Label>, 14> equiplimitText;         // the jobs by name, in Japanese
    std::array<Ref<UILimitIcon>, 14> equiplimitImage;  // and as icons, in other languages

    EquipInfo m_EquipInfo;  // a copy: the bag may change while the panel is shown
};
