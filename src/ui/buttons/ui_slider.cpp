#include "ui/buttons/ui_slider.h"

#include <cmath>

void UISlider::Initialize(int min, int max, int now, GlobalDefine::CallbackSelectIDBool callback) {
    m_Callback = std::move(callback);
    m_Min = min;
    m_Max = max;
    m_UIScrollbar->SetSteps(max > min ? max - min + 1 : 1);
    MoveBar(now);
}

void UISlider::SetParam(int number, bool play_se) {
    MoveBar(number);
    m_Callback(number, play_se);
}

void UISlider::MoveBar(int number) {
    const int range = m_Max - m_Min;
    m_UIScrollbar->SetValue(range > 0 ? static_cast<float>(number - m_Min) / static_cast<float>(range) : 0);
}

void UISlider::OnScroll() {
    m_Callback(m_Min + static_cast<int>(std::lround(m_UIScrollbar->Value() * static_cast<float>(m_Max - m_Min))), true);
}
