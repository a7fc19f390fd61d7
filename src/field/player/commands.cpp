// The buttons of the command bar, the control scheme, and the hand-over to the menu.

#include "core/audio/play_sound.h"
#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/scenes/mmenu.h"
#include "field/events/map_event_base.h"
#include "field/game_access.h"
#include "field/hud/command_bar.h"
#include "field/hud/field_hud.h"
#include "field/hud/joystick.h"
#include "field/hud/minimap.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "field/player/recovery_dialog.h"
#include "saving/m_save_load.h"
#include "state/current_options.h"

using Field::Game;

void MapPlayerController::OnCommandTap(int id) {
    switch (static_cast<eMapCommandType>(id)) {
        case eMapCommandType::OK:
            return _OnMapOKButtonTap();
        case eMapCommandType::MENU:
            return OnMapMenuButtonTap();
        case eMapCommandType::RECOVERY:
            return _OnMapRecoveryTap();
        case eMapCommandType::EXIT:
            return OnExitButtonTap();
        case eMapCommandType::SAVE:
            return _OnMapSaveTap();
    }
}

void MapPlayerController::_OnMapOKButtonTap() {
    const auto& events = Game().activeEvent;
    if (m_FreezeFlag || events.empty() || !events.back()) return;
    GameSystem::I()->SetEscapeCallback(nullptr);
    events.back()->OnButtonTap();
}

void MapPlayerController::_OnMapRecoveryTap() {
    if (m_FreezeFlag) return;
    MoveStop(true);
    PadStateReset();
    GetComponent<RecoveryDialog>()->Open({this, &MapPlayerController::GiveControlBack});
}

void MapPlayerController::OnMapMenuButtonTap() {
    if (m_FreezeFlag || !Field::IsSceneIdle()) return;
    Game().optionBackFunc = eOptionBackFunc::SYSTEM_TOP;
    OpenMenu(eMenuState::TOP);
}

void MapPlayerController::_OnMapSaveTap() {
    if (m_FreezeFlag || !Field::IsSceneIdle()) return;
    Game().menuSaveLoadType = eMenuSaveLoadType::FieldSaveSlotSelect;
    OpenMenu(eMenuState::SAVE_LOAD);
}

void MapPlayerController::OpenMenu(eMenuState page) {
    HandOver();
    PlaySound(Sound::confirm);
    Game().menuTopEndFunc = eMenuTopEndFunc::CLOSE_UP_DOWN;
    MMenu::StartMenu(page, true, {this, &MapPlayerController::_MenuStartEnumerator},
                     {this, &MapPlayerController::_MenuDestroyEnumerator}, {this, &MapPlayerController::_MenuEnd});
}

void MapPlayerController::OnDebug() {
    if (m_FreezeFlag || !Field::IsSceneIdle() || !SystemDefine::I().GetSystemDefineData("DEBUG_MODE")) return;
    HandOver();
    MFunc::StartDebug({this, &MapPlayerController::_MenuStartEnumerator},
                      {this, &MapPlayerController::_MenuDestroyEnumerator}, {this, &MapPlayerController::_MenuEnd});
}

void MapPlayerController::HandOver() {
    Game().playerPosition = Position();
    Game().playerRotation = {GetDirect().x, GetDirect().y};
    MoveStop(true);
    SetMapCursorActive(false);
    m_HandedOver = true;
}

Routine MapPlayerController::_MenuStartEnumerator() {
    PadStateReset();
    FieldMapUISetController::I()->uiFuncWindowManager->StopAll();
    FieldMapUISetController::I()->SetActive(false);
    SetCameraActive(false);
    qLib_MiniMap::I()->CanvasDisable();
    co_return;
}

Routine MapPlayerController::_MenuDestroyEnumerator() {
    SetCameraActive(true);
    co_await NextFrame();
    FieldMapUISetController::I()->SetActive(true);
    FieldPosNameManager::I()->ShowCurrentPlace();
    co_await MapController::I()->InitializeEventObject();
    MapController::I()->SetIconView();
    qLib_MiniMap::I()->ViewStart();
    PadStateReset();
    JoystickManager::I()->SetActive(false);
    co_await NextFrame();
    MapPadButtonTapSetting();
    GameSystem::I()->SetAppQualityLevel();
    Game().playerPosition = nowhere;
    co_await NextFrame();
}

void MapPlayerController::_MenuEnd() {
    m_HandedOver = false;
    GiveControlBack();
}

void MapPlayerController::GiveControlBack() {
    SetFreezeFlag(false, true);
    m_DirectFreeze = false;
    SetEscapeCallBack_to_Menu();
}

void MapPlayerController::SetEscapeCallBack_to_Menu() {
    GameSystem::I()->SetEscapeCallback({this, &MapPlayerController::OnMapMenuButtonTap}, "OnMapMenuButtonTap");
}

void MapPlayerController::OnMapPadButtonTap() {
    if (m_FreezeFlag) return;
    PAD_MODE& mode = GlobalStaticParam::OptionData().padMode;
    mode = mode == PAD_MODE::JOY_STICK ? PAD_MODE::CHIP_TAP : PAD_MODE::JOY_STICK;
    PlaySound(Sound::confirm);
    MSaveLoad::SystemSave();
    MapPadButtonTapSetting();
}

void MapPlayerController::MapPadButtonTapSetting() {
    MSaveLoad::SystemLoad();
    const OptionData& options = GlobalStaticParam::OptionData();
    if (options.padMode != PAD_MODE::JOY_STICK) return JoystickManager::I()->SetActive(false);
    SetMapCursorActive(false);
    JoystickManager::I()->Show(options.joyStickType, options.joyStickPosition, options.padSize);
}

void MapPlayerController::PadStateReset() {
    if (GlobalStaticParam::OptionData().padMode == PAD_MODE::JOY_STICK) JoystickManager::I()->Initialize();
}
