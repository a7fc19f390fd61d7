#include "ui/animation/ui_base.h"

void UIBase::StartAnimation(bool animation_skip) {
    if (m_Active || animation_skip) return Jump("on", true);
    m_Routine.Stop();
    m_Routine = StartRoutine(Play("on", true));
}

void UIBase::End(bool animation_skip) {
    if (!m_Active || animation_skip) return Jump("off", false);
    m_Routine.Stop();
    m_Routine = StartRoutine(Play("off", false));
}

void UIBase::Jump(std::string_view state, bool active) {
    m_Routine.Stop();
    animator->Play(state, 1);
    m_Active = active;
}

Routine UIBase::Play(std::string state, bool active) {
    animator->Play(state);
    co_await NextFrame();
    co_await WaitUntil{[this] { return animator->NormalizedTime() >= 1; }};
    m_Active = active;
}
