/*
 * Builds the top screen out of sight, fades it in and turns a button press into a change of state.
 * Initialize sets up the keeper and the captions before it calls OnBuilt, so an override finds the
 * panels ready; music, fade and clips follow. _TopWindowNameUpdate binds the header, the debug
 * button and the back key together, so that one call restores them after another screen has taken
 * them.
 */
#include "town/frame/facility_top_state.h"

#include "core/audio/play_sound.h"
#include "core/scenes/scene_change_manager.h"
#include "rules/m_quest.h"
#include "ui/bars/top_window_controller.h"

Routine FacilityTopState::Initialize() {
    const FacilityInfo& info = Owner().info;
    SetActive(true);
    // Keeps the half-built screen invisible until SetAlpha(1), one frame after OnBuilt.
    SetAlpha(0);
    _TopWindowNameUpdate();
    co_await uiTownTopBase->Initialize(info.town, 0, {this, &FacilityTopState::OnButton},
                                       static_cast<int>(info.buttons.size()), hideCanvas, Owner().sceneCamera,
                                       {this, &FacilityTopState::_TopWindowNameUpdate});
    GameSystem::I()->SetEscapeCallback({this, &FacilityTopState::OnBack});  // the greeting's script cleared it
    SetCaptions();
    OnBuilt();
    co_await NextFrame();

    SetAlpha(1);
    StartMusic();
    SceneChangeManager::I()->StartFadeIn();
    TopWindow_Controller::I()->StartAnimation();
    co_await _StartAnimation_Base();
    co_await uiTownTopBase->AnimationWait();
    co_await SceneChangeManager::FadeEnd();
    // The check waits for the clips and the fade, so that nothing it may show begins over a dark
    // screen.
    MQuest::Quest_CheckEnd();
    co_await StateBehaviour::Initialize();
}

// The header bar stays: the next state sets it up again.
Routine FacilityTopState::DestroyState() {
    _Destroy_Base();
    co_await uiTownTopBase->DestroyWait();
    co_await StateBehaviour::DestroyState();
}

Routine FacilityTopState::_StartAnimation_Base() { return uiTownTopBase->StartAnimation(true); }

void FacilityTopState::_Destroy_Base() { uiTownTopBase->Destroy(true); }

// Also runs when the menu or the debug screen closes; both replace the header and clear the back key.
void FacilityTopState::_TopWindowNameUpdate() {
    // The header's back button and the back key share one callback and so do the same thing.
    const Callback<> back(this, &FacilityTopState::OnBack);
    TopWindow_Controller::I()->Initialize(Title(), {this, &FacilityTopState::OnHome}, back, true);
    OfferDebugScreen({this, &FacilityTopState::_TopWindowNameUpdate});
    GameSystem::I()->SetEscapeCallback(back);
}

void FacilityTopState::SetCaptions() {
    int no = 0;
    // Numbers follow the order of info.buttons, and OnButton reads the same index back. In the
    // arena, caption 0 is the entry and id 0 opens ARENA.
    for (const FacilityButton& button : Owner().info.buttons) uiTownTopBase->SetButtonName(no++, button.caption);
}

Routine FacilityTopState::_UpdateText_Base() {
    SetCaptions();
    co_await uiTownTopBase->UpdateText(Owner().info.town, 0);
    // Reading the greeting again clears the back key, as it does in Initialize.
    GameSystem::I()->SetEscapeCallback({this, &FacilityTopState::OnBack});
}

void FacilityTopState::OnButton(int id) {
    const auto& buttons = Owner().info.buttons;
    // Ids without a button are ignored, without a sound: of two buttons, 0 and 1 pass, while -1
    // and 2 do not.
    if (id < 0 || id >= static_cast<int>(buttons.size())) return;
    PlaySound(Sound::confirm);
    Owner().ChangeStateNo(buttons[static_cast<std::size_t>(id)].state);
}

void FacilityTopState::OnBack() {
    PlaySound(Sound::cancel);
    LeaveForHub();
}
