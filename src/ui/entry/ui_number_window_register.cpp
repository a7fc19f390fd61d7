#include "ui/entry/ui_number_window_register.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/audio/play_sound.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"

void UINumberWindow_Register::OnAwake() {
    constexpr int step = 10;
    p01Button->SetCallback({this, [this] { SetPrice(m_PricePer + step); }});
    m01Button->SetCallback({this, [this] { SetPrice(m_PricePer - step); }});
    p10Button->SetCallback({this, [this] { SetPrice(m_P10); }});
    m10Button->SetCallback({this, [this] { SetPrice(m_M10); }});
}

void UINumberWindow_Register::SetPriceRange(int lowest, int highest) {
    m_M10 = lowest;
    m_P10 = std::max(lowest, highest);
    m10Button->SetDebugText(fmt::format("MIN\n{}％", m_M10));
    p10Button->SetDebugText(fmt::format("MAX\n{}％", m_P10));
}

void UINumberWindow_Register::Initialize(UINumberWindow& parent, const EquipInfo& piece, int have, int now, int min,
                                         int max, int price_per, SystemStringLabel ok_button_text) {
    m_Parent = &parent;
    m_EquipInfo = piece;
    m_Have = have;
    m_Now = now;
    m_PricePer = price_per;
    parent.Open(ok_button_text, now, min, max, min < max, {this, &UINumberWindow_Register::_OnSliderUpdate});
    const auto onStep = [this, min, max](int step) {
        m_Parent->slider->SetParam(std::clamp(m_Now + step, min, max), false);
    };
    parent.numButton->SetCallback({this, onStep});
    Redraw();
}

void UINumberWindow_Register::SetPrice(int percent) {
    PlaySound(SELabel::SE_SYSTEM_007);
    m_PricePer = std::clamp(percent, m_M10, m_P10);
    Redraw();
}

void UINumberWindow_Register::_OnSliderUpdate(int num, bool play_se) {
    if (num == m_Now) return;
    m_Now = num;
    if (play_se) PlaySound(Sound::confirm);
    m_Parent->numButton->SetParam(num);
    Redraw();
}

void UINumberWindow_Register::Redraw() {
    item->SetParam_Register(m_EquipInfo, m_Have - m_Now, m_PricePer);
    MItem::ShowPricePercent(*buttonVolumeText, m_PricePer);
}
