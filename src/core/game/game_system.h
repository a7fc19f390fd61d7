#pragma once

#include <deque>
#include <memory>
#include <string_view>
#include <vector>

#include "core/common/singleton_component.h"
#include "data/excel.h"
#include "engine/base/objects/callback.h"
#include "engine/stage/input/pointer_events.h"
#include "engine/stage/text/label.h"
#include "tables/SELabel.h"

// The host of the common-system scene: the loading sequence, and what every screen shares for the whole run. Routines
// that must outlive the object that starts them run here; a member routine of a screen still ends with that screen.
class GameSystem final : public SingletonComponent<GameSystem> {
public:
    std::unique_ptr<ExcelDBController> excel;  // made by the loading sequence; Excel::I()

    // True from creation until the loading sequence has ended; no screen opens and no service runs before.
    bool isLoad() const;

    // The one handler of the back key; a new one replaces it, none clears it.
    void SetEscapeCallback(Callback<> callback, std::string_view s_name = {});

    // The input switch, which screens, dialogs and scene changes turn on and off. The input gate is also shut while a
    // screen state opens or closes.
    void SetEventsystemEnable(bool flag);
    bool GetEventsystemEnable() const;
    // Every element under the pointer that catches touches, front to back, whatever the switch says.
    std::vector<Object*> EventsystemRaycastAll(const PointerEvent& pointer) const { return HitList(pointer.position); }

    void AddPlaySE(SELabel label);                      // one after another, a moment apart
    void ViewAutoSave(float pos_y, bool saved = true);  // the badge for a second, or the warning for longer
    void SetVibration(long time_int);                   // milliseconds; nothing when the option is off
    void SetAppQualityLevel();  // the game-mode option and the frame rate, after the options changed

    void ShowLoading(bool indicator);  // the overlay of scene changes and launches
    void HideLoading();

    void GoTitle();                                       // leaves whatever runs
    void SetTitleInit();                                  // the title is ready
    bool isTitleReturn() const { return m_TitleReturn; }  // a return to the title is under way

    void OnAwake() override;
    void Update() override;

    void Fields(auto& f) {
        f("tapEffect", tapEffect, Optional);
        f("initLoadObject", initLoadObject);
        f("initNowLoadObject", initNowLoadObject);
        f("initLoadText", initLoadText);
        f("autoSaveObject", autoSaveObject);
        f("saveFailedObject", saveFailedObject);
        f("saveFailedText", saveFailedText);
    }

private:
    Routine systemLoad();
    void SetSceneLoadCall();
    Routine OnUnLoadSceneStart(std::string scene_name);
    Routine OnUnLoadScene(std::string scene_name);
    Routine OnUnLoadSceneEnd();
    Routine OnLoadScene(std::string load_scene_name, bool asset_bundle_scene);
    Routine OnLoadSceneEnd();
    Routine OpenPackagesOf(std::string scene);

    void ShowTapEffect();
    void AdvancePlaySE(bool fresh);
    void ServeBackKey();
    Routine AutoSaveBadge(bool saved);
    Routine ReturnToTitle();

    Ref<Object> tapEffect, initLoadObject, initNowLoadObject, autoSaveObject, saveFailedObject;
    Ref<Label> initLoadText, saveFailedText;

    bool m_StartLoad = false, m_isLoad = false;
    bool m_TitleInit = false;  // the title has been shown once: the back key without a handler offers the way there
    bool m_TitleReturn = false;
    std::deque<SELabel> m_PlaySE;
    float m_PlaySEDelay = 0;
    RoutineHandle m_AutoSaveBadge;

    std::string m_LoadAssetBundleName, m_LoadAssetBundleSetName;  // the packages that the last scene came from
};
