/*
 * Drives the highlight of list rows: Play registers a Step that turns elapsed time into a pose of
 * the frame, while Pause and Stop set flags that make Step end itself. UIListWindow compares the
 * wanted state with the running one, so binding a row again does not restart its pulse.
 */
#include "ui/lists/ui_list_window.h"

#include <algorithm>

#include "engine/base/easing.h"
#include "engine/base/objects/world.h"

void UISelectAnimation::Play() {
    if (m_Play && !m_Pause) return;
    if (!m_Play) {
        const glm::vec2 size = m_ScaleImage->GetObject().Size();
        // Units become a share of the size: 12 on a frame 240 wide is 0.05, so progress 1 means a
        // scale of 1.05.
        m_MoveScale = static_cast<float>(m_MoveDot) / glm::max(size, 1.0f);
        m_Time = 0;
        ShowImages(true);
        SetPose(0);
    }
    m_Play = true;
    m_Pause = false;
    // The flag outlives Pause and Stop until the next Step, so a quick Play goes on with the old
    // registration instead of adding a second.
    if (!m_IsStepped) World::Current().StepInPhase<&UISelectAnimation::Step>(Phase::Animation, *this);
    m_IsStepped = true;
}

void UISelectAnimation::Pause() {
    m_Time = 0;
    m_Pause = true;
    SetPose(0);
}

void UISelectAnimation::Stop() {
    m_Play = m_Pause = false;
    ShowImages(false);
}

bool UISelectAnimation::Step() {
    m_IsStepped = m_Play && !m_Pause;
    if (!m_IsStepped) return false;
    if (m_Time >= 1) m_Time = 0;
    m_Time = std::min(m_Time + World::Current().clock.Delta() / m_FuncTime, 1.0f);
    SetPose(Ease(EasingCurve::Back, EasingDirection::Out, m_Time));
    return true;
}

void UISelectAnimation::SetPose(float progress) {
    m_ScaleImage->GetObject().place.scale = {1.0f + m_MoveScale * progress, 1};
    m_ScaleImage->color = {1, 1, 1, 1 - progress};
}

void UISelectAnimation::ShowImages(bool flag) {
    m_ScaleImage->SetEnabled(flag);
    if (m_ParentImage) m_ParentImage->SetEnabled(flag);
}

void UIListWindow::SetParam(bool select_flag, bool select_enable) const {
    if (m_SelectAnimation && select_flag != m_SelectAnimation->isPlay())
        select_flag ? m_SelectAnimation->Play() : m_SelectAnimation->Stop();
    if (m_DisableImage) m_DisableImage->SetEnabled(!select_enable);
}

void UIListWindow::SetParamJobSlot(bool select_flag, bool select_enable) const {
    const bool isPlay = m_SelectAnimation && m_SelectAnimation->isPlay();
    // Pause keeps isPlay true, so SetParam below sees no change and the frame stays still; one
    // that was not playing stays off while disabled.
    if (select_flag && isPlay) select_enable ? m_SelectAnimation->Play() : m_SelectAnimation->Pause();
    SetParam(select_flag && (select_enable || isPlay), select_enable);
}
