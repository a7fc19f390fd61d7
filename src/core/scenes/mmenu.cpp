#include "core/scenes/mmenu.h"

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_system.h"
#include "core/scenes/overlay_scenes.h"
#include "core/scenes/scene_change_manager.h"
#include "ports/saving.h"
#include "ports/ui.h"
#include "rules/m_func.h"
#include "tables/BGMLabel.h"
#include "tables/EventListLabel.h"
#include "tables/SELabel.h"
#include "tables/ScpLabel.h"

namespace {

using GlobalDefine::CallbackDefault;
using GlobalDefine::CallbackIEnumerator;

constexpr float musicFade = 0.5f;

bool CanLaunch() { return SceneChangeManager::I()->isIdle() || SceneChangeManager::I()->isFadeWait(); }

// Every launch and every close begins so; the music keeps its id while it is silent.
void Darken() {
    // Without any handler, the key would ask about the title in the frame between the fade and the end callback.
    GameSystem::I()->SetEscapeCallback({GameSystem::I(), [] {}});
    SceneChangeManager::I()->StartFadeOut();
}

// A scene change took away the overlay while it was loading: the screen is no longer the launcher's.
bool HasSceneLeft() {
    return GameSystem::I()->isTitleReturn() ||
           SceneChangeManager::I()->GetState() == SceneChangeManager::eState::UnloadSceneWaiting;
}

void SilenceMusic() { SoundManager::I()->FadeOutBGM(SceneChangeManager::DEFAULT_FADE_TIME, 0, false); }
void RestoreMusic() {
    if (const int music = GlobalParam::I()->backBGMID; music > 0)
        SoundManager::I()->PlayBGM(music, musicFade);
    else
        SoundManager::I()->StopBGM(0);  // silent but playing, the overlay's track would be taken for the place's own
}

// The end of the fade turns input back on. `end` comes a frame later, when the player may have started something else.
Routine BrightenAndCall(CallbackDefault end) {
    SceneChangeManager::I()->StartFadeIn();
    co_await SceneChangeManager::FadeEnd();
    end();
}

Routine CloseMenu() {
    Darken();
    SilenceMusic();
    co_await SceneChangeManager::FadeEnd();
    if (GlobalParam::I()->menuTopEndFunc == eMenuTopEndFunc::CLOSE_UP_DOWN) Ports::HeaderBar::EndAnimation(true);
    Ports::KeyGuide::SkipToEnd();
    co_await GlobalParam::I()->DestroyMenu();
    co_await GlobalParam::I()->menuDestroyCallbacl();
    if (SceneChangeManager::I()->isChanging()) co_return;  // the caller has left for another scene
    co_await WaitUntil{[] { return !Ports::HeaderBar::isAnimation(); }};
    RestoreMusic();
    co_await BrightenAndCall(GlobalParam::I()->menuEndCallbacl);
}

Routine OpenMenu(bool auto_save, CallbackIEnumerator fadeout_callback) {
    Darken();
    GlobalParam::I()->backBGMID = SoundManager::I()->GetWantedBGMID();
    SilenceMusic();
    co_await SceneChangeManager::FadeEnd();
    if (auto_save) Ports::Saving::AutoSave(GlobalDefine::SAVE_BADGE_BELOW_HEADER);
    co_await NextFrame();
    co_await fadeout_callback();
    co_await LoadOverlay(eSceneType::Menu);
    if (HasSceneLeft()) co_return;
    if (!IsOverlayLoaded(eSceneType::Menu)) {
        co_await CloseMenu();
        co_return;
    }
    SoundManager::I()->PlayBGM(BGMLabel::BGM_MENU, musicFade, 1);
    co_await NextFrame();
}

// An event follows and takes over the dark, silent screen. Where its conditions no longer hold, the field goes on.
bool EventFollows() {
    const EventListLabel event = GlobalParam::I()->endEventLabel;
    return event != EventListLabel::NONE && MFunc::CheckEvent(event) != ScpLabel::NONE;
}

Routine CloseBattle() {
    Darken();
    SilenceMusic();
    co_await SceneChangeManager::FadeEnd();
    GameSystem::I()->ShowLoading(true);
    co_await NextFrame();
    co_await GlobalParam::I()->DestroyBattle(false);
    co_await GlobalParam::I()->battleDestroyCallbacl();
    GameSystem::I()->HideLoading();
    if (EventFollows()) {
        GlobalParam::I()->battleEndCallbacl();
        co_return;
    }
    RestoreMusic();
    co_await BrightenAndCall(GlobalParam::I()->battleEndCallbacl);
}

Routine OpenBattle(bool auto_save, CallbackIEnumerator fadeout_callback) {
    Darken();
    GlobalParam::I()->backBGMID = SoundManager::I()->GetWantedBGMID();
    SoundManager::I()->StopBGM(0.2f);
    SoundManager::I()->PlaySE(SELabel::JIN_008, 0, 1);
    co_await SceneChangeManager::FadeEnd();
    GameSystem::I()->ShowLoading(true);
    co_await NextFrame();
    if (auto_save) {
        Ports::Saving::AutoSave(GlobalDefine::SAVE_BADGE_TOP);
        co_await NextFrame();
    }
    co_await fadeout_callback();
    co_await LoadOverlay(eSceneType::Battle);
    if (HasSceneLeft()) co_return;
    if (!IsOverlayLoaded(eSceneType::Battle)) {
        co_await CloseBattle();
        co_return;
    }
    GameSystem::I()->HideLoading();
    co_await NextFrame();
}

Routine CloseDebug() {
    Darken();
    co_await SceneChangeManager::FadeEnd();
    co_await UnloadOverlay(eSceneType::Debug);
    co_await GlobalParam::I()->menuDestroyCallbacl();
    co_await BrightenAndCall(GlobalParam::I()->menuEndCallbacl);
}

Routine OpenDebug(CallbackIEnumerator fadeout_callback) {
    Darken();
    co_await SceneChangeManager::FadeEnd();
    co_await fadeout_callback();
    co_await LoadOverlay(eSceneType::Debug);
    if (HasSceneLeft()) co_return;
    if (IsOverlayLoaded(eSceneType::Debug))
        GameSystem::I()->SetEscapeCallback(nullptr);  // the key asks about the title
    else
        co_await CloseDebug();
}

void Run(Routine routine) {
    GameSystem::I()->SetEventsystemEnable(false);
    GameSystem::I()->StartRoutine(std::move(routine));
}

}  // namespace

void MMenu::StartMenu(eMenuState menu_state, bool auto_save, CallbackIEnumerator fadeout_callback,
                      CallbackIEnumerator destroy_callback, CallbackDefault end_callback) {
    if (!CanLaunch()) return;
    GlobalParam::I()->menuStartState = menu_state;
    GlobalParam::I()->menuDestroyCallbacl = std::move(destroy_callback);
    GlobalParam::I()->menuEndCallbacl = std::move(end_callback);
    Run(OpenMenu(auto_save, std::move(fadeout_callback)));
}

void MMenu::EndMenu() { Run(CloseMenu()); }

void MMenu::StartBattle(bool auto_save, CallbackIEnumerator fadeout_callback, CallbackIEnumerator destroy_callback,
                        CallbackDefault end_callback) {
    if (!CanLaunch()) return;
    GlobalParam::I()->battleDestroyCallbacl = std::move(destroy_callback);
    GlobalParam::I()->battleEndCallbacl = std::move(end_callback);
    Run(OpenBattle(auto_save, std::move(fadeout_callback)));
}

void MMenu::EndBattle() { Run(CloseBattle()); }

void MFunc::StartDebug(CallbackIEnumerator fadeout_callback, CallbackIEnumerator destroy_callback,
                       CallbackDefault end_callback) {
    if (!SceneChangeManager::I()->isIdle()) return;
    GlobalParam::I()->menuDestroyCallbacl = std::move(destroy_callback);
    GlobalParam::I()->menuEndCallbacl = std::move(end_callback);
    PlaySound(Sound::confirm);
    Run(OpenDebug(std::move(fadeout_callback)));
}

void MFunc::EndDebug() { Run(CloseDebug()); }
