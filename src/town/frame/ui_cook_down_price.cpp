#include "town/frame/ui_cook_down_price.h"

#include "town/frame/prices.h"

void UICookDownPrice::Initialize(SystemStringLabel window_label, SystemStringLabel button_label, int price,
                                 UIButtonBase::CallbackDefault callback) {
    GlobalDefine::LabelSetText(priceLabel, window_label);
    ShowPrice(priceText, price);
    uiButton->SetText(button_label);
    uiButton->SetCallback(std::move(callback));
    uiButton->SetInterractable(IsPayable(price), GlobalDefine::FCOLOR_DEFAULT());
}
