#include "catalog/quantity_prompt.h"

#include <algorithm>
#include <utility>

#include "core/audio/play_sound.h"

void QuantityPrompt::Show(int min, int max, Handler redraw, Handler accept) {
    m_NumberMode = true;
    m_Num = m_Min = min;
    m_Max = max;
    m_Redraw = std::move(redraw);
    m_Accept = std::move(accept);
    uiNumberWindow->numButton->SetCallback({this, &QuantityPrompt::OnStep});
    uiNumberWindow->okButton->SetCallback({this, &QuantityPrompt::OnOk});
    uiNumberWindow->uiAnimation.StartAnimation(eUIAnimationPlayType::START);
}

void QuantityPrompt::Hide() {
    if (std::exchange(m_NumberMode, false)) uiNumberWindow->uiAnimation.StartAnimation(eUIAnimationPlayType::END);
}

void QuantityPrompt::OnStep(int step) {
    uiNumberWindow->slider->SetParam(std::clamp(m_Num + step, m_Min, m_Max), false);
}

void QuantityPrompt::OnSliderUpdate(int num, bool play_se) {
    if (!m_NumberMode || num == m_Num) return;
    m_Num = num;
    if (play_se) PlaySound(Sound::confirm);
    uiNumberWindow->numButton->SetParam(num);
    m_Redraw(num);
}

void QuantityPrompt::OnOk() {
    if (m_NumberMode) m_Accept(m_Num);
}
