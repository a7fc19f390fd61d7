#pragma once

#include "ui/entry/ui_number_window.h"

// The shelf panel of the quantity window. Unlike the other panels it keeps the quantity itself, and a price beside it.
class UINumberWindow_Register final : public Component {
public:
    void SetPriceRange(int lowest, int highest);  // percent of the list price
    // `have` is the count from which the quantity is taken. A price outside the range stays until the first step.
    void Initialize(UINumberWindow& parent, const EquipInfo& piece, int have, int now, int min, int max, int price_per,
                    SystemStringLabel ok_button_text);

    int GetNow() const { return m_Now; }
    int GetPricePer() const { return m_PricePer; }

    void OnAwake() override;

    void Fields(auto& f) {
        f("item", item);
        f("buttonVolumeText", buttonVolumeText);
        f("p01Button", p01Button);
        f("p10Button", p10Button);
        f("m01Button", m01Button);
        f("m10Button", m10Button);
    }

private:
    void SetPrice(int percent);
    void _OnSliderUpdate(int num, bool play_se);
    void Redraw();

    Ref<UINumberWindow_TopItem> item;
    Ref<Label> buttonVolumeText;                               // the price percentage
    Ref<UIButton> p01Button, p10Button, m01Button, m10Button;  // a step up, highest, a step down, lowest

    Ref<UINumberWindow> m_Parent;
    EquipInfo m_EquipInfo;
    int m_M10 = 100, m_P10 = 100;  // the price range
    int m_Now = 0, m_Have = 0, m_PricePer = 100;
};
