#include "ui/dialog/dialog_window.h"

#include <algorithm>

#include "core/scenes/scene_change_manager.h"
#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"
#include "engine/stage/input/input.h"

using enum eUIAnimationPlayType;

namespace {

// A tap so soon after the dialog was asked for is the second of the two that did: nobody has read a notice by then.
constexpr double doubleTap = 0.35;  // seconds

double Now() { return World::Current().clock.UnscaledTime(); }

}  // namespace

void DialogWindow::SetUp() {
    for (const auto& animation : uiAnimations) animation->StartAnimation(START, false);
    _DisableAllObject();
}

void DialogWindow::_DisableAllObject() {
    buttonArea->SetActive(false);
    textMiddle->SetActive(false);
    textTop->SetActive(false);
    hideObject->SetActive(false);
}

void DialogWindow::Open(UIButtonBase::CallbackDefault callback, bool event_system) {
    Show(event_system);
    m_Callback = std::move(callback);
    m_CallbackID = {};
}

void DialogWindow::Open(int no_id, UIButtonBase::CallbackSelectID callback, bool event_system) {
    Show(event_system);
    m_Callback = {};
    m_CallbackID = std::move(callback);
    m_CallbackID_No = no_id;
    buttonArea->SetCallback({this, &DialogWindow::OnButton});
}

void DialogWindow::Show(bool event_system) {
    LeaveClosing();
    hideObject->SetActive(true);
    Input::Current().SetGateSwitch(event_system);
    for (const auto& animation : uiAnimations) animation->StartAnimation(START);
    m_FilterTap = false;
    m_FilterWakes = event_system ? 0 : Now() + doubleTap;
    m_isActive = m_isAnimation = true;
    StartRoutine(Opening());
}

WaitUntil DialogWindow::Still() const {
    return {[this] {
        return std::none_of(uiAnimations.begin(), uiAnimations.end(),
                            [](const auto& clip) { return clip->isAnimation(); });
    }};
}

// CloseDialog does not stop it, because it turns input back on.
Routine DialogWindow::Opening() {
    co_await Still();
    m_isAnimation = false;
    Input::Current().SetGateSwitch(true);
}

Routine DialogWindow::Closing() {
    co_await Still();
    m_isAnimation = m_isActive = false;
    _DisableAllObject();
}

void DialogWindow::EndDialog() {
    if (!m_isActive || m_Closing.IsRunning()) return;
    DropAnswers();
    for (const auto& animation : uiAnimations) animation->StartAnimation(END, true, true);
    m_isAnimation = true;
    m_Closing = StartRoutine(Closing());
}

void DialogWindow::CloseDialog() {
    m_Closing.Stop();
    DropAnswers();
    for (const auto& animation : uiAnimations) animation->SkipAnimation(END);
    m_isAnimation = m_isActive = false;
    _DisableAllObject();
}

void DialogWindow::LeaveClosing() {
    if (m_Closing.IsRunning()) CloseDialog();
}

void DialogWindow::PrepareBody(bool takesTouches) {
    LeaveClosing();
    if (m_isActive) {
        Log::Error("A dialog opens before the last one was answered");
        CloseDialog();  // or both would share their buttons
    }
    bodyPanelGroup->takesTouches = takesTouches;
}

void DialogWindow::DropAnswers() {
    m_Callback = {};
    m_CallbackID = {};
}

void DialogWindow::OnFilterTap() {
    if (Now() < m_FilterWakes || std::exchange(m_FilterTap, true)) return;
    Answer();
}

void DialogWindow::Update() {
    const Input& input = Input::Current();
    if (!m_isActive || m_isAnimation || !input.BackPressed() || !input.IsGateOpen()) return;
    if (SceneChangeManager::IsActive(false) && !SceneChangeManager::I()->isIdle()) return;
    if (m_Callback) return m_Callback();
    m_CallbackID(m_CallbackID_No);
}
