#include "ui/animation/ui_animation.h"

#include <algorithm>

#include "engine/base/objects/world.h"

using enum eUIAnimationPlayType;

namespace {

long g_LastMoving = -1;  // the last frame that left a panel on its way

}  // namespace

bool UIAnimation::IsAnyMoving() { return g_LastMoving == World::Current().clock.FrameCount(); }

void UIAnimation::StartAnimation(eUIAnimationPlayType play_type, bool play, bool restart, OnAnimationEnd callback) {
    if (!restart && play_type != DEBUG && play_type == m_PlayingType) return;
    Initialize();
    const bool runs = play && !debugStop;
    if (runs) {
        m_Callback = std::move(callback);
        m_PlayingType = play_type;
    }
    if (play_type > DEBUG) return;
    LoadFuncParam(play_type);
    _StartWait();
    if (!runs) return;
    m_Func = eFunc::START;
    if (!m_IsStepped) World::Current().StepInPhase<&UIAnimation::Step>(Phase::Animation, *this);
    m_IsStepped = true;
}

void UIAnimation::SkipAnimation(eUIAnimationPlayType play_type) {
    Initialize();
    m_Callback = {};
    m_PlayingType = play_type;
    if (play_type > DEBUG) return;
    LoadFuncParam(play_type == DEBUG ? START : play_type);
    _StartWait();
    SetPose(1, false);
    SetTouches(play_type != END);
    m_Func = eFunc::NONE;
}

void UIAnimation::SetDisable() {
    Initialize();  // first, since it stores the touch flag that later clips restore
    if (m_PanelGroup) m_PanelGroup->alpha = 0;
    SetTouches(false);
    m_Func = eFunc::NONE;
    m_PlayingType = NONE;
    ++m_Requests;
}

void UIAnimation::InitFunc() {
    Initialize();
    Place& place = GetObject().place;
    place.position = {m_InitPosition, place.position.z};
    place.scale = m_InitScale;
    if (m_PanelGroup) {
        m_PanelGroup->alpha = m_InitAlpha;
        SetTouches(true);
    }
    m_Func = eFunc::NONE;
    m_PlayingType = NONE;
    ++m_Requests;
}

// Stores the rest pose. All clips are relative to it.
void UIAnimation::Initialize() {
    if (m_Initialize) return;
    m_Initialize = true;
    m_InitPosition = GetObject().place.position;
    m_InitScale = GetObject().place.scale;
    m_PanelGroup = GetComponent<AlphaGroup>();
    if (!m_PanelGroup) return;
    m_InitAlpha = m_PanelGroup->alpha;
    m_RestTouches = m_PanelGroup->takesTouches;
}

void UIAnimation::LoadFuncParam(eUIAnimationPlayType play_type) {
    if (play_type == DEBUG) return;
    const UIAnimationFuncParam& clip = play_type == START ? startFunc : play_type == IDLE ? idleFunc : endFunc;
    if (clip.tempType != eUIAnimationTmp::NONE) setupParam = SetupOf(clip);
}

void UIAnimation::_StartWait() {
    ++m_Requests;
    m_Func = eFunc::WAIT;
    m_Time = 0;
    if (m_PanelGroup && m_PlayingType != IDLE) SetTouches(false);
    SetPose(0, false);
}

void UIAnimation::SetPose(float progress, bool onlyWhatMoves) {
    const UIAnimationSetupParam& clip = setupParam;
    const auto between = [progress](auto start, auto end) { return start + (end - start) * progress; };
    const auto counts = [onlyWhatMoves](auto start, auto end) { return !onlyWhatMoves || start != end; };
    Place& place = GetObject().place;
    if (m_PanelGroup && counts(clip.alphaStart, clip.alphaEnd))
        m_PanelGroup->alpha = between(clip.alphaStart, clip.alphaEnd);
    if (counts(clip.scleStart, clip.scleEnd))
        place.scale = m_InitScale * glm::vec3(between(clip.scleStart, clip.scleEnd), 1);
    if (counts(clip.moveStart, clip.moveEnd))
        place.position = {m_InitPosition + between(clip.moveStart, clip.moveEnd), place.position.z};
}

void UIAnimation::SetTouches(bool on) {
    if (m_PanelGroup) m_PanelGroup->takesTouches = on && m_RestTouches;
    if (m_ParentImage) m_ParentImage->takesTouches = on;
}

// Once a frame while a clip runs; false when there is nothing left to do.
bool UIAnimation::Step() {
    if (m_Func == eFunc::START) {
        m_Func = eFunc::ACTIVE;
    } else if (m_Func >= eFunc::ACTIVE && m_Time < 1) {
        const Clock& clock = World::Current().clock;
        const float delta = setupParam.timescaleEnable ? clock.Delta() : clock.UnscaledDelta();
        m_Time = setupParam.funcTime > 0 ? std::min(m_Time + delta / setupParam.funcTime, 1.0f) : 1;
        const float progress = Ease(setupParam.easingCurve, setupParam.easingDirection, m_Time);
        SetPose(m_Func == eFunc::REVERSE ? 1 - progress : progress, true);
    } else if (m_Func == eFunc::ACTIVE && setupParam.reverse) {
        m_Func = eFunc::REVERSE;
        m_Time = 0;
    } else if (m_Func >= eFunc::ACTIVE && setupParam.loop) {
        m_Func = eFunc::ACTIVE;
        m_Time = 0;
    } else if (m_Func >= eFunc::ACTIVE) {
        EndClip();
    }
    m_IsStepped = m_Func >= eFunc::START;
    if (m_Func >= eFunc::ACTIVE && m_Time < 1 && m_PlayingType != IDLE)
        g_LastMoving = World::Current().clock.FrameCount();
    return m_IsStepped;
}

void UIAnimation::EndClip() {
    if (m_PanelGroup) SetTouches(true);
    if (setupParam.toIdle) return StartAnimation(IDLE);

    const int request = m_Requests;
    std::exchange(m_Callback, {})();
    if (m_Requests != request) return;  // the callback asked for the next clip
    if (m_PlayingType == END && m_PanelGroup) SetTouches(false);
    m_Func = eFunc::NONE;
}

void UIAnimationController::SetActive(bool flag) const {
    if (m_UIAnimation) m_UIAnimation->GetObject().SetActive(flag);
}

bool UIAnimationController::GetActive() const { return m_UIAnimation && m_UIAnimation->GetObject().IsActive(); }

void UIAnimationController::StartAnimation(eUIAnimationPlayType play_type, bool play, bool restart,
                                           UIAnimation::OnAnimationEnd callback) const {
    if (!m_UIAnimation) return;
    SetActive(true);
    m_UIAnimation->StartAnimation(play_type, play, restart, std::move(callback));
}

void UIAnimationController::SkipAnimation(eUIAnimationPlayType play_type) const {
    if (!m_UIAnimation) return;
    SetActive(true);
    m_UIAnimation->SkipAnimation(play_type);
}

eUIAnimationPlayType UIAnimationController::GetAnimationPlayType() const {
    return m_UIAnimation ? m_UIAnimation->GetAnimationPlayType() : NONE;
}
