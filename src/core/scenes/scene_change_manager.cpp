#include "core/scenes/scene_change_manager.h"

#include "core/audio/sound_manager.h"
#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/packages/download_texts.h"
#include "core/packages/pool_resources.h"
#include "core/scenes/overlay_scenes.h"
#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"
#include "engine/stage/view/lighting.h"
#include "ports/debug.h"
#include "ports/ui.h"

namespace {

const std::string title{NameOf(eSceneType::Title)};

}  // namespace

bool SceneChangeManager::SceneChange(std::string_view extSceneName, bool scene_check) {
    return SceneChange(extSceneName, DEFAULT_FADE_TIME, DEFAULT_FADE_COLOR, scene_check);
}

bool SceneChangeManager::SceneChange(std::string_view nextScene, float fade_time, Color fade_color, bool scene_check) {
    if (IsRefused(nextScene, scene_check)) return false;
    GameSystem::I()->SetEventsystemEnable(false);
    Ports::KeyGuide::EndKeyButton();
    SoundManager::I()->FadeOutBGM(fade_time, 0, false);
    SetFadeParam(fade_time, fade_color);
    m_SceneChangeName = m_ePlanedScene = nextScene;
    m_FadeEndState = eState::UnloadScene;
    return true;
}

bool SceneChangeManager::IsRefused(std::string_view nextScene, bool scene_check) const {
    const auto warnOfSame = [&](std::string_view field, std::string_view scene) {
        Log::Warning("[SceneChangeManager] 同じシーンに遷移しようとしました nextScene = {} {} = {}", nextScene, field,
                     scene);
        return true;
    };
    if (scene_check && nextScene == m_eNextScene) return warnOfSame("m_eNextScene", m_eNextScene);
    if (scene_check && nextScene == m_eCurrentScene) return warnOfSame("m_eCurrentScene", m_eCurrentScene);
    if ((m_State == eState::Idle || m_State == eState::FadeWait) && !m_Change.IsRunning()) return false;
    Log::Warning("[SceneChangeManager] 遷移中に遷移しようとしています");
    return true;
}

bool SceneChangeManager::isIdle() const { return !IsLeaving() && m_State == eState::Idle && !m_Change.IsRunning(); }

void SceneChangeManager::SetFadeParam(float fade_time, Color color) {
    m_FadeTime = fade_time;
    m_FadeColor = color;
}

void SceneChangeManager::StartFadeIn(float fade_time, Color color) {
    if (IsLeaving()) return;
    SetFadeParam(fade_time, color);
    m_FadeEndState = eState::Idle;
    Brighten();
}

void SceneChangeManager::StartFadeOut(float fade_time, Color color) {
    if (IsLeaving()) return;
    SetFadeParam(fade_time, color);
    m_FadeEndState = eState::FadeWait;
    Darken();
}

void SceneChangeManager::Darken() {
    GameSystem::I()->SetEventsystemEnable(false);
    m_State = eState::FadeOut;
    const Callback<> end(this, [this] { m_State = m_FadeEndState; });
    m_Fade&& m_FadeImage ? m_Fade->FadeIn(m_FadeImage, m_FadeTime, m_FadeColor, end) : end();
}

void SceneChangeManager::Brighten() {
    GameSystem::I()->SetEventsystemEnable(false);
    m_State = eState::FadeIn;
    const Callback<> end(this, [this] {
        GameSystem::I()->SetEventsystemEnable(true);
        m_State = eState::Idle;
    });
    m_Fade&& m_FadeImage ? m_Fade->FadeOut(m_FadeImage, m_FadeTime, m_FadeColor, end) : end();
}

void SceneChangeManager::Update() {
    switch (m_State) {
        case eState::Idle:
        case eState::FadeWait:
            if (m_ePlanedScene.empty()) break;
            m_eNextScene = std::exchange(m_ePlanedScene, {});
            Darken();
            break;
        case eState::UnloadScene:
            m_State = eState::UnloadSceneWaiting;
            m_Change = StartRoutine(Unload());
            break;
        case eState::LoadNextScene:
            m_State = eState::LoadNextSceneWait;
            m_Change = StartRoutine(LoadNext());
            break;
        default:
            break;
    }
}

Routine SceneChangeManager::Unload() {
    if (m_UnLoadStartCallback) co_await m_UnLoadStartCallback(m_eNextScene);
    SceneLighting::Current().maps.clear();
    m_UnloadSceneList = World::Current().LoadedScenes();
    std::erase(m_UnloadSceneList, "AssetBundleSystem");
    std::erase(m_UnloadSceneList, "CommonSystem");
    for (const std::string& scene : m_UnloadSceneList) {
        if (m_UnLoadCallback)
            co_await m_UnLoadCallback(scene);
        else
            co_await NextFrame();
        co_await UnloadIfThere(scene);
    }
    if (m_UnLoadEndCallback) co_await m_UnLoadEndCallback();
    co_await NextFrame();

    GlobalParam::I()->UpdateLanguageObject();
    GlobalParam::I()->RemoveLanguageObject();
    co_await NextFrame();
    if (SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) Ports::Debug::MoveToFront();

    m_State = eState::LoadNextScene;
    if (m_FadeTime != 0) co_return;
    m_State = eState::LoadNextSceneWait;
    co_await LoadNext();
}

// From here on fades are the new scene's.
Routine SceneChangeManager::LoadNext() {
    // The title needs few of the icons and faces, a game nearly all: now they load in the dark, not as a list opens.
    if (m_eCurrentScene == title) Pool_Resources::I().PreloadSheet("atlas_image", "system");
    m_eCurrentScene = std::exchange(m_eNextScene, {});
    co_await LoadOrReturnToTitle();
    co_await NextFrame();
    if (m_LoadEndCallback) co_await m_LoadEndCallback();
    if (m_State == eState::LoadNextSceneWait) m_State = eState::Idle;
}

Routine SceneChangeManager::LoadOrReturnToTitle() {
    for (;;) {
        const bool packaged =
            m_eCurrentScene != "Start" && !SystemDefine::I().GetSystemDefineData("ASSET_BUNDLE_DISABLE");
        if (m_LoadCallback) co_await m_LoadCallback(m_eCurrentScene, packaged);
        co_await NextFrame();
        if (World::Current().SetActiveScene(m_eCurrentScene)) {
            Log::Notice("Scene {}", m_eCurrentScene);
            co_return;
        }
        Log::Error("[SceneChangeManager] The scene \"{}\" cannot be loaded", m_eCurrentScene);
        if (m_eCurrentScene == title) break;
        m_eCurrentScene = title;
    }
    StartFadeIn();
    Ports::Dialog::Tell(DownloadTexts::startAgain[0], DownloadTexts::startAgain[1],
                        Callback<>(this, [] { World::Current().AskToQuit(); }));
}
