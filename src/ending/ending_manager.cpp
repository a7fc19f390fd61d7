#include "ending/ending_manager.h"

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/scenes/mmenu.h"
#include "core/scenes/scene_change_manager.h"
#include "engine/base/text/log.h"
#include "saving/m_save_load.h"
#include "tables/BGMLabel.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

constexpr Color white;
constexpr float openingFade = 3, restAfterCredits = 5;  // seconds

// Time in which the screen fades does not count.
Routine Rest(float seconds) {
    while (seconds > 0) {
        co_await NextFrame();
        if (!SceneChangeManager::I()->isFade()) seconds -= World::Current().clock.Delta();
    }
}

}  // namespace

Routine EndingManager::Play() {
    co_await WaitUntil{[] { return GameSystem::Find() && !GameSystem::I()->isLoad(); }};
    co_await Open();
    co_await WaitUntil{[this] {
        return !SceneChangeManager::I()->isFade() && !(m_PlayableDirector && m_PlayableDirector->IsPlaying());
    }};
    World::Current().clock.timeScale = 1;
    co_await Rest(restAfterCredits);
    ShowClearMessage();
}

Routine EndingManager::Open() {
    // Without a handler the back key would offer the way to the title, and the cleared game would be lost unsaved.
    GameSystem::I()->SetEscapeCallback({this, [] {}});
    SceneChangeManager::I()->StartFadeOut(0.01f, white);
    co_await SceneChangeManager::FadeEnd();
    endingObject->SetActive(true);
    co_await NextFrame();
    if (m_PlayableDirector)
        m_PlayableDirector->Play();
    else
        Log::Error("[EndingManager] The scene has no timeline");
    SoundManager::I()->PlayBGM(BGMLabel::BGM_ENDING, openingFade, 1);
    SceneChangeManager::I()->StartFadeIn(openingFade, white);
}

void EndingManager::ShowClearMessage() {
    auto& dialog = *DialogMessageManager::I();
    dialog.buttonArea->Initialize(eDialogMessageButtonType::TAP);
    dialog.textMiddle->SetParam(SystemStringLabel::TEXT_CLEAR_MESSAGE);
    const auto tapped = [this] {
        PlaySound(Sound::confirm);
        DialogMessageManager::I()->EndDialog();
        StartRoutine(Save());
    };
    dialog.StartDialog(SystemStringLabel::LABEL_DIALOG_CHECK_TITLE, {this, tapped}, false);
}

Routine EndingManager::Save() {
    SoundManager::I()->FadeOutBGM(SceneChangeManager::DEFAULT_FADE_TIME, 0, false);
    SceneChangeManager::I()->StartFadeOut();
    co_await WaitUntil{[] { return SceneChangeManager::I()->isFadeWait(); }};
    GameSystem::I()->ShowLoading(true);
    co_await NextFrame();

    GlobalParam& game = *GlobalParam::I();
    ++game.clearNum;
    co_await NextFrame();
    GameSystem::I()->HideLoading();
    game.menuSaveLoadType = eMenuSaveLoadType::Ending;
    game.menuTopEndFunc = eMenuTopEndFunc::CLOSE_UP_DOWN;
    // Continue then leads to the cleared game, also for a player who leaves the page without saving.
    MSaveLoad::AutoSaveAlways(GlobalDefine::SAVE_BADGE_TOP, true);
    MMenu::StartMenu(eMenuState::SAVE_LOAD, false, nullptr, {this, &EndingManager::_EndMenu}, nullptr);
}

Routine EndingManager::_EndMenu() {
    GameSystem::I()->SetEscapeCallback(nullptr);
    SceneChangeManager::I()->SceneChange(NameOf(eSceneType::Title), true);
    co_return;
}
