// How a script ends: by its own command, by the skip button, by the way back to the title.

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/scenes/scene_change_manager.h"
#include "core/scenes/scene_functions.h"
#include "engine/base/text/log.h"
#include "ports/field.h"
#include "script/message_window_manager.h"
#include "script/scp_controller.h"
#include "script/select_window_controller.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/bars/top_window_controller.h"

namespace {

template <class T>
void DestroyAll(T& objects) {
    for (const auto& [key, object] : objects)
        if (object) World::Current().Destroy(object.Get());
    objects.clear();
}

}  // namespace

// The callback comes last: it may start the next script.
void ScpController::EndScript() {
    const eScpEnd end = EndFlag;
    const Callback<> callback = m_EndCallback;
    CleanUp();
    if (end == eScpEnd::ENDING)
        SceneChangeManager::I()->SceneChange(NameOf(eSceneType::Ending), true);
    else if (end != eScpEnd::BATTLE && std::exchange(m_SkippedDark, false) && SceneChangeManager::I()->isFadeWait())
        SceneChangeManager::I()->StartFadeIn();
    if (Ports::Field::hasPlayer()) ReturnToField(end != eScpEnd::ENDING && end != eScpEnd::BATTLE);
    if (GlobalParam::I()->messageTextTest && end != eScpEnd::ENDING) StartRoutine(ReturnMessageTextTest());
    if (end != eScpEnd::ENDING && end != eScpEnd::BATTLE) callback();
}

void ScpController::ReturnToField(bool released) {
    Ports::Field::FollowPlayer();
    if (released) {
        StartRoutine(Ports::Field::InitializeEventObject());
        // While the place's name is still to be shown, the banner's end releases the player.
        if (GlobalParam::I()->fieldNameView) {
            GameSystem::I()->SetEscapeCallback({GameSystem::I(), [] {}});  // or the key would ask about the title
        } else {
            MFunc::SetUIEnable(true);
            Ports::Field::SetFreezeFlag(false, true);
            Ports::Field::SetEscapeCallBack_to_Menu();
        }
        SceneChangeManager::I()->StartFadeIn();
    }
    Ports::Field::SetObstacleQuality(true);
    Ports::Field::SetEventFlag(false);
}

void ScpController::CloseSystem() {
    systemStop = false;
    m_MissingCallback = {};
    if (activeData) CleanUp();
}

// Nothing of the script is left but what it has changed in the game.
void ScpController::CleanUp() {
    CloseWindows();
    MessageWindowManager::I()->SetActive(false);
    ActiveSkipButton(false);
    skipFlag = false;
    m_Taping = false;
    m_EndCallback = {};
    RemoveCharacters();
    DestroyAll(effectList);
    RemovePictures();
    imageList.clear();
    cameraMoveVectorLerp.Initialize();
    InitData();
    GlobalParam::I()->mapInitEnable = true;
}

// With the picture that covers the scene: a skip can come in the middle of its fade.
void ScpController::CloseWindows() {
    MessageDisable();
    auto& window = *MessageWindowManager::I();
    window.DeleteObject();
    window.TapWaitEnd();
    screenTapWaitState = 0;
    if (SelectWindowController::IsActive(false)) SelectWindowController::I()->EndAnimation();
    window.eventFadeImage->color = {0, 0, 0, 0};
    window.eventFadeImage->takesTouches = false;
}

void ScpController::RemoveCharacters() { DestroyAll(characterList); }

void ScpController::RemovePictures() {
    for (const auto& [place, picture] : eventImageList)
        if (picture) World::Current().Destroy(&picture->GetObject());
    eventImageList.clear();
    DestroyAll(eventTemplateList);
}

void ScpController::OnSkipButton() {
    if (systemStop || skipFlag || !isEnable()) return;
    SoundManager::I()->StopAllSE(0);
    PlaySound(Sound::confirm);
    skipFlag = true;
    if (EndFlag == eScpEnd::NONE) EndFlag = eScpEnd::END;
    SoundManager::I()->FadeOutBGM(SceneChangeManager::DEFAULT_FADE_TIME, 0, false);
    SceneChangeManager::I()->StartFadeOut();
}

// The screen is dark now, and stays so until the script or its end brightens it.
void ScpController::FinishSkip() {
    CloseWindows();
    MessageSeq = eMsgSeq::IDLE;
    cameraMoveVectorLerp.Initialize();
    if (Ports::Field::hasPlayer()) Ports::Field::StopWalk();
    ActiveSkipButton(false);
    skipFlag = false;
    for (const auto& label : activeData->label)
        if (label.name == "SKIP_STOP" && label.linePos > activeData->linePos) {
            m_SkippedDark = true;
            return SetStateActive(label.linePos);
        }
    Log::Error("not found SKIP_STOP label");
    SceneChangeManager::I()->StartFadeIn();
    if (const int music = SoundManager::I()->GetWantedBGMID(); music > 0)
        SoundManager::I()->PlayBGM(music, SceneChangeManager::DEFAULT_FADE_TIME);
}

// Developers play single scripts from a list; it comes back after each.
Routine ScpController::ReturnMessageTextTest() {
    GameSystem::I()->SetEventsystemEnable(false);
    co_await NextFrame();
    co_await WaitUntil{[] { return SceneChangeManager::I()->isIdle() || SceneChangeManager::I()->isFadeWait(); }};
    if (auto* header = TopWindow_Controller::Find()) header->EndAnimation(true);
    if (auto* keyGuide = KeyAnnounceButtonManager::Find()) keyGuide->EndKeyButton();
    SceneChangeManager::I()->SceneChange("MessageText", false);  // also from that scene itself
}
