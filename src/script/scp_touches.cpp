// Taps on the screen of a running script, and what they do to its message.

#include "core/audio/sound_manager.h"
#include "core/game/game_system.h"
#include "core/game/global_define.h"
#include "engine/stage/input/input.h"
#include "script/message_window_manager.h"
#include "script/scp_controller.h"
#include "tables/SELabel.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

bool IsOnOwnButton(glm::vec2 position) {
    for (const Object* element : GameSystem::I()->EventsystemRaycastAll({.position = position}))
        for (; element; element = element->Parent())
            if (element->Name() == "SkipButton" || element->Name() == "LanguageButton") return true;
    return false;
}

}  // namespace

void ScpController::ReadTouches() {
    const double now = World::Current().clock.RealTime();
    if (m_Taping && m_TapNextTime < now) {
        OnTapButton();
        m_TapNextTime = now + m_TapIntervalAction;
    }
    for (const Touch& touch : Input::Current().Touches())
        if (touch.phase == TouchPhase::Began) OnPointerDown(touch.position);
}

void ScpController::ReleaseTouches() {
    for (const Touch& touch : Input::Current().Touches())
        if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled) m_Taping = false;
}

void ScpController::OnPointerDown(glm::vec2 touch_position) {
    if (systemStop || IsOnOwnButton(touch_position)) return;
    m_Taping = true;
    OnTapButton();
    m_TapNextTime = World::Current().clock.RealTime() + m_TapStartAction;
}

void ScpController::OnTapButton() {
    if (systemStop || (DialogMessageManager::Find() && DialogMessageManager::I()->isActive())) return;
    OnScreenTap();
    if (!isEnable()) return;
    if (MessageSeq == eMsgSeq::DRAW) {
        MessageWindowManager::I()->textTypingView->TypingSkip = true;
    } else if (MessageSeq == eMsgSeq::WAIT) {
        SoundManager::I()->PlaySE(SELabel::SE_SYSTEM_015);
        MessageSeq = eMsgSeq::IDLE;
    }
}

void ScpController::OnScreenTap() {
    if (screenTapWaitState != 1) return;
    screenTapWaitState = 2;
    MessageWindowManager::I()->TapWaitEnd();
}

// The button reports at the release. A press that was read as a tap has ended one wait already.
void ScpController::OnTapWaitButton() {
    if (!m_Taping) OnScreenTap();
}

void ScpController::MessageUpdate() {
    if (MessageSeq == eMsgSeq::DRAW && MessageWindowManager::I()->textTypingView->IsLastIndex())
        MessageSeq = eMsgSeq::WAIT;
}

void ScpController::MessageDisable() {
    auto& frame = *MessageWindowManager::I()->windowBase;
    if (frame.GetAnimationPlayType() == eUIAnimationPlayType::START) frame.StartAnimation(eUIAnimationPlayType::END);
}

void ScpController::ActiveSkipButton(bool flag) {
    MessageWindowManager::I()->skipButton->SetActive(flag);
    GlobalDefine::SetSpriteChange(MessageWindowManager::I()->skipButtonSprite.Get(), 0, 1);
}
