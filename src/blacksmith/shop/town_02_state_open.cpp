#include "blacksmith/shop/town_02_state_open.h"

#include "blacksmith/frame/town_02_controller.h"
#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/scenes/scene_change_manager.h"
#include "panels/ui_town_top_base.h"
#include "ui/animation/clips.h"

Routine Town_02_State_Open::Initialize() {
    constexpr int openShopScript = 2;
    SetActive(true);
    GameSystem::I()->SetEscapeCallback({});  // an opened shop cannot be left
    tapScreen->SetInteractable(false);
    Clips::Prepare(tapWait, signAnimation);
    co_await uiTownTopBase->Initialize(TownLabel::TOWN_02, openShopScript, {}, 0, hideCanvas, Owner().sceneCamera, {});
    co_await NextFrame();

    Clips::Show(signAnimation);
    co_await uiTownTopBase->StartAnimation(true);
    co_await uiTownTopBase->AnimationWait();
    Clips::Show(tapWait);
    tapScreen->SetInteractable(true);
    co_await SceneChangeManager::FadeEnd();
    co_await StateBehaviour::Initialize();
}

void Town_02_State_Open::OnScreenTap() {
    tapScreen->SetInteractable(false);
    PlaySound(Sound::confirm);
    Clips::Hide(tapWait);
    SoundManager::I()->StopBGM(SceneChangeManager::DEFAULT_FADE_TIME);
    SceneChangeManager::I()->StartFadeOut();
    Town_02_Controller::I()->ChangeState(eTown02State::REPORT);
}

Routine Town_02_State_Open::DestroyState() {
    Clips::Hide(signAnimation);
    uiTownTopBase->Destroy(true);
    co_await uiTownTopBase->DestroyWait();
    co_await StateBehaviour::DestroyState();
}
