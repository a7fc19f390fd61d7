#include "start/start_manager.h"

#include <array>
#include <fmt/format.h>

#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/game/global_static_param.h"
#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/download_texts.h"
#include "core/packages/http_request.h"
#include "core/packages/package_places.h"
#include "core/packages/pool_resources.h"
#include "core/platform/device.h"
#include "core/scenes/scene_change_manager.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

using Pair = std::array<const char*, 2>;  // Japanese, English

constexpr Pair message1{
    "ゲームをプレイするにはダウンロードが必要です\nダウンロードを開始してもよろしいですか？\n\n追加データ：約#DL_SIZE#"
    "\n"
    "※Wi-Fi環境でのご利用を推奨します",
    "A download is required to play the game.\nStart the download?\n\nAdditional Data: Approx. #DL_SIZE#\n"
    "*A Wi-Fi connection is recommended."};
constexpr Pair message2{"ゲームを終了しますか？", "Quit the game?"};
constexpr Pair messageYes{"はい", "Yes"}, messageNo{"いいえ", "No"}, messageTitle{"確認", "Check"};
constexpr Pair messageLoading{"ゲームの起動中 ", "Starting the game..."};
constexpr Pair messageQuit{"終了", "Quit"};
constexpr Pair messageIncomplete{"ゲームのデータが足りません。\nゲームをインストールし直してください。",
                                 "Some of the game's data is missing.\nPlease install the game again."};

std::string Replace(std::string text, std::string_view mark, std::string_view value) {
    if (const auto at = text.find(mark); at != text.npos) text.replace(at, mark.size(), value);
    return text;
}

std::string_view FirstScene() {
    const std::string& testScene = BuildSettings::I().debugScene;
    if (!testScene.empty() && SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) return testScene;
    return NameOf(eSceneType::Title);
}

}  // namespace

void StartManager::OnAwake() {
    loadingText->SetText("");
    loadingObject->SetActive(false);
}

void StartManager::Start() {
    TheDevice().SetVerticalSyncFor(30);
    TheDevice().targetFrameRate = 30;
    m_State = eState::Init;
    m_StartLanguage = GlobalStaticParam::GetSaveLanguage() == Language::JP ? 0 : 1;
    GlobalStaticParam::LoadOption();
}

void StartManager::Update() {
    if (m_State == eState::Init) {
        m_State = eState::LoadAssetBundleSystemWait;
        StartRoutine(_ILoadAssetBundleSystem());
    }
    if (m_State == eState::LoadAssetBundleSystemWait) {
        if (!AssetBundleSystemManager::IsActive(false) || !AssetBundleSystemManager::I()->downloadInited) return;
        m_State = eState::DownloadDialog;
    }
    switch (m_State) {
        case eState::DownloadDialog:
            return AskDownload(AssetBundleSystemManager::I()->GetDownLoadSize());
        case eState::EndDialog:
            return AskQuit();
        case eState::LoadAssetBundle:
            loadingObject->SetActive(true);
            m_State = eState::LoadAssetBundleWait;
            if (m_Download.IsRunning())
                AssetBundleSystemManager::I()->downloadStartWait = false;
            else
                m_Download = StartRoutine(_IDownLoadStart());
            return;
        case eState::LoadAssetBundleWait:  // a new list may need more than the player has agreed to
            if (AssetBundleSystemManager::I()->downloadStartWait) m_State = eState::DownloadDialog;
            return;
        case eState::LoadCommonSystem:
            m_State = eState::LoadCommonSystemWait;
            StartRoutine(ILoadCommonSystem());
            return;
        case eState::End:
            GameSystem::I()->SetEscapeCallback(nullptr);
            SceneChangeManager::I()->SceneChange(FirstScene(), true);
            m_State = eState::Wait;
            return;
        default:
            return;
    }
}

Routine StartManager::_ILoadAssetBundleSystem() {
    const auto load = World::Current().LoadScene(AssetBundleSystemAutoLoader::AssetBundleSystemSceneName);
    co_await WaitUntil{[load] { return load.IsDone() && AssetBundleSystemManager::IsActive(false); }};
    auto& packages = *AssetBundleSystemManager::I();
    packages.m_DownloadCallback = {this,
                                   [this](int num, int max, std::string str) { _SetDownloadText(num, max, str); }};
    packages.m_LoadingCallback = {this, [this](int num, int max, std::string str) { SetCreatingText(num, max, str); }};
    packages.m_StorageCallback = {
        this, [this](std::int64_t bytes) { ShowProgress(DownloadTexts::WaitsForStorage(TextLanguage(), bytes), ""); }};
}

Routine StartManager::_IDownLoadStart() {
    // The packages bring the same blocks and pictures for everybody.
    World::Current().templates.Forget("start/");
    Pool_Resources::I().Forget("start");
    AssetBundleSystemManager::I()->downloadStartWait = false;
    co_await WaitUntil{[] { return !AssetBundleSystemManager::I()->m_Loading; }};
    if (AssetBundleSystemManager::I()->IsComplete())
        m_State = eState::LoadCommonSystem;
    else
        TellMissingPackages();
}

Routine StartManager::ILoadCommonSystem() {
    const auto load = World::Current().LoadScene(AssetBundleSystemAutoLoader::CommonSystemSceneName);
    co_await WaitUntil{[load] { return load.IsDone() && GameSystem::IsActive(false) && !GameSystem::I()->isLoad(); }};
    m_State = eState::End;
}

void StartManager::AskDownload(int size) {
    if (size <= 0) {
        m_State = eState::LoadAssetBundle;
        return;
    }
    m_State = eState::DownloadDialogWait;
    Ask(Replace(message1[m_StartLanguage], "#DL_SIZE#", DownloadTexts::SizeText(size)),
        &StartManager::OnDownloadAnswer);
}

void StartManager::AskQuit() {
    m_State = eState::EndDialogWait;
    Ask(message2[m_StartLanguage], &StartManager::OnQuitAnswer);
}

// One clear message instead of waiting for ever.
void StartManager::TellMissingPackages() {
    loadingObject->SetActive(false);
    auto& dialog = *StartDialogMessageManager::I();
    dialog.buttonArea->Initialize(eDialogMessageButtonType::BUTTON1);
    dialog.buttonArea->SetButtonDebugText(0, messageQuit[m_StartLanguage]);
    // With startAgain, the next start asks the server for another list of packages.
    const Pair& message = PackagePlaces::IsShipped()  ? messageIncomplete
                          : HttpRequest::IsPossible() ? DownloadTexts::startAgain
                                                      : DownloadTexts::cannotDownload;
    dialog.textMiddle->SetDebugParam(message[m_StartLanguage]);
    dialog.StartDialog(messageTitle[m_StartLanguage], 0, {this, [](int) { World::Current().AskToQuit(); }}, false);
}

void StartManager::Ask(const std::string& text, void (StartManager::*answer)(int)) {
    auto& dialog = *StartDialogMessageManager::I();
    dialog.buttonArea->Initialize(eDialogMessageButtonType::BUTTON2);
    dialog.buttonArea->SetButtonDebugText(0, messageNo[m_StartLanguage]);
    dialog.buttonArea->SetSpriteNo(0, eDialogMessageButtonColor::RED);
    dialog.buttonArea->SetButtonDebugText(1, messageYes[m_StartLanguage]);
    dialog.buttonArea->SetSpriteNo(1, eDialogMessageButtonColor::BLUE);
    dialog.textMiddle->SetDebugParam(text);
    dialog.StartDialog(messageTitle[m_StartLanguage], 0, {this, answer}, false);
}

void StartManager::OnDownloadAnswer(int button) {
    if (button == 1) {
        StartDialogMessageManager::I()->EndDialog();
        m_State = eState::LoadAssetBundle;
    } else {
        StartDialogMessageManager::I()->CloseDialog();
        m_State = eState::EndDialog;
    }
}

void StartManager::OnQuitAnswer(int button) {
    if (button == 1) {
        StartDialogMessageManager::I()->EndDialog();
        World::Current().AskToQuit();
    } else {
        StartDialogMessageManager::I()->CloseDialog();
        m_State = eState::DownloadDialog;
    }
}

void StartManager::_SetDownloadText(int num, int max, const std::string& str) {
    ShowProgress(DownloadTexts::Progress(TextLanguage(), num, max), str);
}

void StartManager::SetLoadingText(int num, int max, const std::string& str) {
    ShowProgress(fmt::format("{}{} / {}", messageLoading[m_StartLanguage], num, max), str);
}

void StartManager::ShowProgress(std::string text, const std::string& step) {
    if (!step.empty() && SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) text += "\n" + step;
    loadingText->SetText(std::move(text));
}
