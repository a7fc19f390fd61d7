#include "panels/ui_cook_slot.h"

#include "panels/fill.h"
#include "rules/game.h"
#include "tables/Cook.h"
#include "tables/SystemStringLabel.h"

using namespace Panel;
using Text = SystemStringLabel;

void UICookSlot::Initialize(std::string_view category_icon_name, CookLabel label) {
    SetIcon(labelIconImage, category_icon_name);
    const auto& dish = Rules::Row(label);
    if (label != CookLabel::NONE) return SetName(nameText, iconImage, dish.RecipeName, dish.IconName);
    SetText(nameText, Text::TEXT_HYPHEN5, GlobalDefine::FCOLOR_LABEL());
    SetIcon(iconImage, {});
}

void UICookPersonal::Initialize(int price, int exp) {
    LabelSetText(priceLabel, Text::LABEL_FOOD_TOTALPRICE);
    priceText->SetNumber(price);
    LabelSetText(expLabel, Text::LABEL_FOOD_EXP);
    expText->SetNumber(exp);
}
