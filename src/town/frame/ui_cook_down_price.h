#pragma once

#include "ui/buttons/ui_button.h"

// The bar below the party's cards: a price for everybody, and the button that pays it.
class UICookDownPrice final : public Component {
public:
    // A price below 1 shows as a hyphen. The button works only for a price that the party can pay.
    void Initialize(SystemStringLabel window_label, SystemStringLabel button_label, int price,
                    UIButtonBase::CallbackDefault callback);

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("priceLabel", priceLabel);
        f("priceText", priceText);
        f("uiButton", uiButton);
    }

    UIAnimationController uiAnimation;

private:
    Ref<Label> priceLabel, priceText;
    Ref<UIButton> uiButton;
};
