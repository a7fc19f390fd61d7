#pragma once

#include "core/common/singleton_component.h"
#include "engine/base/text/language.h"
#include "engine/stage/text/label.h"

// The first scene: asks for the download when there is one, shows how far it is, then brings up everything else in a
// fixed order and goes on to the title. It carries its few texts itself, since no table is there yet.
class StartManager final : public SingletonComponent<StartManager> {
public:
    enum class eState {
        Init,
        LoadAssetBundleSystem,
        LoadAssetBundleSystemWait,
        DownloadDialog,
        DownloadDialogWait,
        EndDialog,
        EndDialogWait,
        LoadAssetBundle,
        LoadAssetBundleWait,
        LoadCommonSystem,
        LoadCommonSystemWait,
        End,
        Wait
    };

    void SetState(eState state) { m_State = state; }
    eState GetState() const { return m_State; }

    void _SetDownloadText(int num, int max, const std::string& str);  // bytes
    void SetCreatingText(int num, int max, const std::string& str) { SetLoadingText(num, max, str); }
    void SetLoadingText(int num, int max, const std::string& str);

    void OnAwake() override;
    void Start() override;
    void Update() override;

    void Fields(auto& f) {
        f("loadingText", loadingText);
        f("loadingObject", loadingObject);
    }

private:
    Routine _ILoadAssetBundleSystem();
    Routine _IDownLoadStart();
    Routine ILoadCommonSystem();

    void AskDownload(int size);
    void AskQuit();
    void TellMissingPackages();
    void Ask(const std::string& text, void (StartManager::*answer)(int));
    void OnDownloadAnswer(int button);
    void OnQuitAnswer(int button);
    void ShowProgress(std::string text, const std::string& step);
    Language TextLanguage() const { return m_StartLanguage == 0 ? Language::JP : Language::EN; }

    Ref<Label> loadingText;
    Ref<Object> loadingObject;
    RoutineHandle m_Download;
    eState m_State = eState::Wait;
    std::size_t m_StartLanguage = 0;  // of its texts: 0 Japanese, 1 English
};
