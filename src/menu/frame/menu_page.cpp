#include "menu/frame/menu_page.h"

#include <algorithm>

#include "core/audio/play_sound.h"
#include "core/game/game_system.h"
#include "core/packages/pool_resources.h"
#include "core/scenes/mmenu.h"
#include "core/scenes/scene_change_manager.h"
#include "menu/frame/menu_manager.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/bars/top_window_controller.h"

namespace {

// Idle clips loop for ever and do not count.
bool IsMoving(const Object& tree) {
    if (!tree.IsActive()) return false;
    const auto* clip = tree.GetComponent<UIAnimation>();
    if (clip && clip->isAnimation() && clip->GetAnimationPlayType() != eUIAnimationPlayType::IDLE) return true;
    return std::ranges::any_of(tree.Children(), [](const auto& child) { return IsMoving(*child); });
}

}  // namespace

void MenuPage::OnBack() {
    PlaySound(Sound::cancel);
    Back();
}

void MenuPage::OnHome() {
    PlaySound(Sound::home);
    CloseMenu();
}

void MenuPage::Back() { ChangePage(eMenuState::TOP); }

void MenuPage::ChangePage(eMenuState page) { Menu_Manager::I()->ChangeState(page); }

void MenuPage::CloseMenu() {
    if (GlobalParam::I()->menuStartState != eMenuState::NONE) MMenu::EndMenu();
}

void MenuPage::SetHeader(SystemStringLabel title, HeaderOptions options) {
    const Callback<> home = options.home ? Callback<>(this, &MenuPage::OnHome) : nullptr;
    TopWindow_Controller::I()->Initialize(title, home, {this, &MenuPage::OnBack}, options.mainParam);
    m_HasHeader = true;
}

void MenuPage::SetGuide(SystemStringLabel text) { KeyAnnounceButtonManager::I()->ShowMessage(text); }

void MenuPage::SetView(PanelGroup& view) {
    PanelGroup* previous = std::exchange(m_View, &view);
    if (!m_IsShown || previous == &view) return;
    if (previous) previous->Hide();
    view.Show(*this);
    StartRoutine(BlockInputWhileMoving());
}

Routine MenuPage::BlockInputWhileMoving() {
    GameSystem::I()->SetEventsystemEnable(false);
    co_await Still();
    GameSystem::I()->SetEventsystemEnable(true);
}

WaitUntil MenuPage::Still() const {
    return {[this] { return !IsMoving(GetObject()); }};
}

Routine MenuPage::Opening() {
    GameSystem::I()->SetEscapeCallback({this, &MenuPage::OnBack});
    Open();
    co_await NextFrame();

    SceneChangeManager::I()->StartFadeIn();
    if (m_HasHeader) TopWindow_Controller::I()->StartAnimation();
    m_IsShown = true;
    m_Panels.Show(*this);
    if (m_View) m_View->Show(*this);
    OnShow();
    co_await Still();
    co_await SceneChangeManager::FadeEnd();
}

Routine MenuPage::Closing() {
    KeyAnnounceButtonManager::I()->EndKeyButton();
    m_IsShown = false;
    m_Panels.Hide();
    if (m_View) m_View->Hide();
    OnHide();
    co_await Still();
    OnClosed();
}

Routine MenuPageState::Initialize() {
    if (!inst) {
        inst = Pool_Resources::I().Load2Create<MenuPage>("menu", m_Template, &GetObject());
        if (inst) SetCreateObject(&inst->GetObject());
        if (inst) inst->Build();
        co_await NextFrame();
    }
    SetActive(true);
    if (inst) co_await inst->Opening();
    co_await StateBehaviour::Initialize();
}

// A page whose template is missing has no back key, so the menu closes by itself.
void MenuPageState::UpdateState() {
    if (inst)
        inst->UpdatePage();
    else if (!std::exchange(m_IsLeaving, true))
        MMenu::EndMenu();
}

Routine MenuPageState::DestroyState() {
    if (inst) co_await inst->Closing();
    co_await StateBehaviour::DestroyState();
}
