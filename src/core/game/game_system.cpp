#include "core/game/game_system.h"

#include "core/audio/sound_manager.h"
#include "core/common/system_define.h"
#include "core/game/global_define.h"
#include "core/game/global_param.h"
#include "core/game/global_static_param.h"
#include "core/game/save_failure.h"
#include "core/input/q_touch.h"
#include "core/packages/asset_bundle_system_manager.h"
#include "core/platform/custom_plugin.h"
#include "core/platform/device.h"
#include "core/scenes/scene_change_manager.h"
#include "core/scenes/state_behaviour_manager.h"
#include "engine/base/objects/world.h"
#include "engine/stage/input/input.h"
#include "ports/debug.h"
#include "ports/script.h"
#include "ports/system.h"
#include "ports/ui.h"
#include "state/random_table.h"
#include "tables/SystemStringLabel.h"

namespace {

// While the screen is dark, fades or changes its scene, sounds and the back key are dropped.
bool IsSceneBusy() {
    if (!SceneChangeManager::IsActive(false)) return false;
    const auto* changer = SceneChangeManager::I();
    return !changer->isIdle() || changer->IsDark();  // a new scene is idle, but dark until it is ready
}

bool MayOpenDialog() { return Input::Current().IsGateOpen() && !IsSceneBusy() && !Ports::Dialog::isActive(); }

// The notice is shown again until it is tapped away, because a scene change closes every dialog.
void ShowPackageNotice() {
    auto* packages = AssetBundleSystemManager::Find();
    if (!packages || !packages->notice || !MayOpenDialog()) return;
    const auto& [japanese, english] = *packages->notice;
    Ports::Dialog::Tell(japanese, english, {packages, [packages] { packages->notice = nullptr; }});
}

}  // namespace

void GameSystem::OnAwake() {
    initLoadObject->SetActive(false);
    autoSaveObject->SetActive(false);
    Input::Current().AddGateCondition([] { return !StateBehaviourManager::IsAnyChanging(); });
}

bool GameSystem::isLoad() const {
    return !m_StartLoad || m_isLoad || !GlobalParam::IsActive(false) || !GlobalParam::I()->Initialized();
}

Routine GameSystem::systemLoad() {
    SetSceneLoadCall();
    co_await Ports::System::LoadGame();
    m_isLoad = false;
}

void GameSystem::Update() {
    if (!std::exchange(m_StartLoad, true)) {
        m_isLoad = true;
        StartRoutine(systemLoad());
    }
    if (isLoad()) return;
    ShowTapEffect();
    AdvancePlaySE(false);
    ServeBackKey();
    ShowPackageNotice();
}

void GameSystem::ShowTapEffect() {
    if (!tapEffect || qTouch::GetTouch() != eTouchInfo::Began) return;
    tapEffect->SetWorldPosition(qTouch::GetTouchPosition());
    tapEffect->SetActive(false);
    tapEffect->SetActive(true);
}

void GameSystem::AddPlaySE(SELabel label) {
    m_PlaySE.push_back(label);
    if (m_PlaySE.size() == 1 && m_PlaySEDelay <= 0) AdvancePlaySE(true);
}

void GameSystem::AdvancePlaySE(bool fresh) {
    if (!SoundManager::IsActive(false)) return;
    if (fresh)
        m_PlaySEDelay = 0;
    else if (m_PlaySEDelay > 0)
        m_PlaySEDelay -= World::Current().clock.Delta();
    if (m_PlaySE.empty()) return;
    if (m_PlaySEDelay <= 0) {
        SoundManager::I()->PlaySE(m_PlaySE.front(), 0, 1);
        m_PlaySE.pop_front();
        m_PlaySEDelay = static_cast<float>(RandomTableManager::I()->GetRange(2, 5)) * 0.02f;
    }
    if (!IsSceneBusy()) return;
    m_PlaySE.clear();
    m_PlaySEDelay = 0;
}

void GameSystem::SetEscapeCallback(Callback<> callback, std::string_view) {
    GlobalParam::I()->escapeCallback = std::move(callback);
}

void GameSystem::ServeBackKey() {
    if (!Input::Current().BackPressed() || !MayOpenDialog()) return;
    if (const auto callback = GlobalParam::I()->escapeCallback) {
        callback();
    } else if (m_TitleInit) {
        Ports::Dialog::Ask(SystemStringLabel::TEXT_DIALOG_CHECK_GO_TITLE, Callback<int>(this, [this](int answer) {
                               if (answer == 1) GoTitle();
                           }));
    }
}

void GameSystem::SetEventsystemEnable(bool flag) { Input::Current().SetGateSwitch(flag); }
bool GameSystem::GetEventsystemEnable() const { return Input::Current().GateSwitch(); }

void GameSystem::ShowLoading(bool indicator) {
    initLoadObject->SetActive(true);
    initNowLoadObject->SetActive(indicator);
    initLoadText->SetText("");
}

void GameSystem::HideLoading() { initLoadObject->SetActive(false); }

void GameSystem::GoTitle() {
    if (!std::exchange(m_TitleReturn, true)) StartRoutine(ReturnToTitle());
}

Routine GameSystem::ReturnToTitle() {
    if (Ports::Script::isEnable()) Ports::Script::Stop();
    SetEscapeCallback(nullptr);
    co_await WaitUntil{[] { return !SceneChangeManager::I()->isChanging(); }};  // it could not be interrupted
    SetEventsystemEnable(false);
    SoundManager::I()->FadeOutBGM(SceneChangeManager::DEFAULT_FADE_TIME, 0, false);
    SceneChangeManager::I()->StartFadeOut();
    co_await SceneChangeManager::FadeEnd();
    ShowLoading(true);
    co_await NextFrame();

    Ports::HeaderBar::EndAnimation(true);
    Ports::Script::CloseSystem();
    co_await GlobalParam::I()->DestroyMenu();
    co_await GlobalParam::I()->DestroyBattle(false);

    // Without the check for the same scene: the opening script of a new game runs over the title itself.
    // A fade or a change that the closing screens have begun would refuse this one.
    co_await WaitUntil{[] { return !SceneChangeManager::I()->isFade() && !SceneChangeManager::I()->isChanging(); }};
    SetEventsystemEnable(true);
    SceneChangeManager::I()->SceneChange(NameOf(eSceneType::Title), false);
}

void GameSystem::SetTitleInit() {
    m_TitleInit = true;
    m_TitleReturn = false;
    if (SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) Ports::Debug::MoveToFront();
}

void GameSystem::ViewAutoSave(float pos_y, bool saved) {
    m_AutoSaveBadge.Stop();
    autoSaveObject->place.position.y = pos_y;
    if (!saved) GlobalDefine::LabelSetText(saveFailedText, SaveFailure("保存できませんでした。", "Saving failed."));
    m_AutoSaveBadge = StartRoutine(AutoSaveBadge(saved));
}

Routine GameSystem::AutoSaveBadge(bool saved) {
    autoSaveObject->SetActive(saved);
    saveFailedObject->SetActive(!saved);
    co_await WaitSeconds{saved ? 1.0 : 5.0};
    autoSaveObject->SetActive(false);
    saveFailedObject->SetActive(false);
}

void GameSystem::SetVibration(long time_int) {
    if (GlobalStaticParam::OptionData().Vibration != eOptionParam_OnOff::Off) CustomPlugin::Vibrate(time_int);
}

// The game mode changes how many pixels are drawn, never the window.
void GameSystem::SetAppQualityLevel() {
    const bool fast = GlobalStaticParam::OptionData().GameMode != eOptionParam_GameMode::Normal;
    TheDevice().SetPictureScale(fast ? 0.5f : 1.f);

    int rate = 30;
    if (SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) {
        int& wanted = GlobalParam::I()->debugFlag[2];
        if (wanted <= 9) {
            wanted = 30;
            // A new or loaded game takes its switches from the options again.
            if (auto& stored = GlobalStaticParam::OptionData().debugFlag; stored.size() > 2) stored[2] = wanted;
        }
        rate = wanted;
    }
    if (rate != TheDevice().targetFrameRate) {
        TheDevice().SetVerticalSyncFor(rate);
        TheDevice().targetFrameRate = rate;
    }
    GlobalParam::I()->optionChangeCallback();
}
