#pragma once

#include <string_view>

#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "tables/CookLabel.h"

// One course of a meal at the tavern.
class UICookSlot final : public Component {
public:
    void Initialize(std::string_view category_icon_name, CookLabel label);  // NONE: nothing is ordered

    void Fields(auto& f) {
        f("labelIconImage", labelIconImage);
        f("iconImage", iconImage);
        f("nameText", nameText);
    }

private:
    Ref<Image> labelIconImage, iconImage;
    Ref<Label> nameText;
};

// The price of one member's meal and the experience it gives.
class UICookPersonal final : public Component {
public:
    void Initialize(int price, int exp);

    void Fields(auto& f) {
        f("expLabel", expLabel);
        f("expText", expText);
        f("priceLabel", priceLabel);
        f("priceText", priceText);
    }

private:
    Ref<Label> expLabel, expText, priceLabel, priceText;
};
