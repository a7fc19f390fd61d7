#include "creation/chara_create_page.h"

#include "core/audio/play_sound.h"
#include "core/scenes/scene_change_manager.h"
#include "tables/SystemStringLabel.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/bars/top_window_controller.h"

Routine CharaCreatePage::Initialize() {
    SetActive(true);
    const Frame frame = BuildPanels();
    const Callback<> back = frame.hasBack ? Callback<>(this, &CharaCreatePage::OnBack) : nullptr;
    Manager().SetBackKey(back);
    if (frame.hasHeader)
        TopWindow_Controller::I()->Initialize(SystemStringLabel::SCENE_TITLE_CHARACREATE, nullptr, back,
                                              !Manager().IsHeroPass());
    co_await NextFrame();

    if (frame.fadesIn) SceneChangeManager::I()->StartFadeIn();
    if (frame.hasHeader) TopWindow_Controller::I()->StartAnimation();
    KeyAnnounceButtonManager::I()->ShowMessage(frame.guide);
    co_await ShowPanels();
    co_await SceneChangeManager::FadeEnd();
    co_await StateBehaviour::Initialize();
}

Routine CharaCreatePage::DestroyState() {
    KeyAnnounceButtonManager::I()->EndKeyButton();
    co_await HidePanels();
    co_await SceneChangeManager::FadeEnd();
    co_await StateBehaviour::DestroyState();
}

void CharaCreatePage::OnBack() {
    PlaySound(Sound::cancel);
    Manager().ChangeState(eCharaCreateState::CHARA);
}

void CharaCreatePage::GoOn(eCharaCreateState state) {
    PlaySound(Sound::confirm);
    Manager().ChangeState(state);
}
