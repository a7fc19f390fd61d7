#pragma once

#include <string>
#include <vector>

#include "core/common/singleton_component.h"
#include "core/scenes/fade.h"
#include "engine/base/text/fields.h"

// Main and overlay scenes; a scene's name is the value's name.
enum class eSceneType { None = -1, Title, Town_00, Battle, Menu, Ending, Debug, CharaCreate, Max };
ENUM_NAMES(eSceneType, "None", "Title", "Town_00", "Battle", "Menu", "Ending", "Debug", "CharaCreate")
constexpr int EnumFirst(eSceneType) { return -1; }

// Changes the main scene: darkens the screen, unloads every scene but the two system scenes, and loads the next one.
// The new scene brightens the screen with StartFadeIn once it is ready. Overlays and scripts use the fades alone.
class SceneChangeManager final : public SingletonComponent<SceneChangeManager> {
public:
    enum class eState {
        None,
        Idle,
        UnloadScene,
        UnloadSceneWaiting,
        LoadNextScene,
        LoadNextSceneWait,
        FadeOut,
        FadeIn,
        FadeWait,  // dark, no scene change
    };
    static constexpr float DEFAULT_FADE_TIME = 0.25f;
    static constexpr Color DEFAULT_FADE_COLOR{0, 0, 0, 1};

    // Returns whether the change was accepted. It is refused, with a warning, during another change and, with
    // scene_check, for the current scene. Of two changes accepted in one frame the later one counts.
    bool SceneChange(std::string_view extSceneName, bool scene_check);
    bool SceneChange(std::string_view nextScene, float fade_time, Color fade_color, bool scene_check);

    // Ignored between an accepted scene change and the start of its loading: they would cancel it.
    void StartFadeIn(float fade_time = DEFAULT_FADE_TIME, Color color = DEFAULT_FADE_COLOR);   // brightens
    void StartFadeOut(float fade_time = DEFAULT_FADE_TIME, Color color = DEFAULT_FADE_COLOR);  // darkens and stays dark

    bool isIdle() const;
    bool isChanging() const { return IsLeaving() || m_Change.IsRunning(); }  // from acceptance until loaded
    bool isFade() const { return m_State == eState::FadeOut || m_State == eState::FadeIn; }
    bool isFadeWait() const { return m_State == eState::FadeWait; }
    bool IsDark() const { return m_FadeImage && m_FadeImage->HidesAll(); }  // a fade covers the whole screen
    static WaitUntil FadeEnd() {
        return {[] { return !I()->isFade(); }};
    }  // co_await SceneChangeManager::FadeEnd();
    float fadeRange() const { return m_FadeImage ? m_FadeImage->GetRange() : 0; }

    eState GetState() const { return m_State; }
    const std::string& GetNowScene() const { return m_eCurrentScene; }
    const std::string& SceneChangeName() const { return m_SceneChangeName; }  // of the last accepted change
    void SetFadeParam(float fade_time, Color color);

    // Steps of a change that GameSystem adds; each runs to its end before the change goes on.
    using UnLoadSceneNameCallback = std::function<Routine(std::string scene_name)>;
    using UnLoadSceneCallback = std::function<Routine()>;
    using LoadSceneNameCallback = std::function<Routine(std::string scene_name, bool asset_bundle_scene)>;
    using LoadSceneCallback = std::function<Routine()>;
    void SetUnLoadStartCallback(UnLoadSceneNameCallback callback) { m_UnLoadStartCallback = std::move(callback); }
    void SetUnLoadCallback(UnLoadSceneNameCallback callback) { m_UnLoadCallback = std::move(callback); }
    void SetUnLoadEndCallback(UnLoadSceneCallback callback) { m_UnLoadEndCallback = std::move(callback); }
    void SetLoadCallback(LoadSceneNameCallback callback) { m_LoadCallback = std::move(callback); }
    void SetLoadEndCallback(LoadSceneCallback callback) { m_LoadEndCallback = std::move(callback); }

    void Update() override;

    void Fields(auto& f) {
        f("m_Fade", m_Fade, Optional);
        f("m_FadeImage", m_FadeImage, Optional);
    }

private:
    bool IsRefused(std::string_view nextScene, bool scene_check) const;
    bool IsLeaving() const { return !m_ePlanedScene.empty() || !m_eNextScene.empty(); }
    void Darken();
    void Brighten();
    Routine Unload();
    Routine LoadNext();
    Routine LoadOrReturnToTitle();

    std::string m_eCurrentScene, m_eNextScene, m_ePlanedScene, m_SceneChangeName;
    std::vector<std::string> m_UnloadSceneList;
    UnLoadSceneNameCallback m_UnLoadStartCallback, m_UnLoadCallback;
    UnLoadSceneCallback m_UnLoadEndCallback;
    LoadSceneNameCallback m_LoadCallback;
    LoadSceneCallback m_LoadEndCallback;
    eState m_State = eState::Idle;
    Ref<Fade> m_Fade;
    Ref<FadeImageCustom> m_FadeImage;
    float m_FadeTime = DEFAULT_FADE_TIME;
    Color m_FadeColor = DEFAULT_FADE_COLOR;
    eState m_FadeEndState = eState::Idle;  // entered when a darkening ends
    RoutineHandle m_Change;                // unloads, then loads
};
