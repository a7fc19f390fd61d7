#include "field/install.h"

#include "engine/base/templates/template_binder.h"
#include "engine/stage/view/map_camera.h"
#include "field/events/register.h"
#include "field/events/story_points.h"
#include "field/figures/dust_trail.h"
#include "field/hud/command_bar.h"
#include "field/hud/field_hud.h"
#include "field/hud/joystick.h"
#include "field/hud/minimap.h"
#include "field/hud/register.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "field/player/recovery_dialog.h"
#include "field/scenery.h"
#include "field/script_commands.h"
#include "ports/field.h"

namespace {

namespace Offered = Ports::Field;
using Player = MapPlayerController;

// A function that calls `action` with the singleton and its own arguments, or does nothing if there is none.
template <class Singleton>
auto With(auto action) {
    return [action](auto... args) {
        if (Singleton* one = Singleton::Find()) std::invoke(action, *one, args...);
    };
}

void ShowCommandBar(MapCommandButonController& bar, bool show) {
    show ? bar.StartAnimation(true) : bar.SetActive(false);
    FieldPosNameManager::I()->SetActive(show);
}

void ShowMinimap(qLib_MiniMap& minimap, bool show) {
    if (!show) return minimap.CanvasDisable();
    if (auto* map = MapController::Find()) map->SetIconView();
    minimap.ViewStart();
}

void ConnectControls() {
    Offered::StopWindows = With<FieldMapUISetController>([](FieldMapUISetController& hud) {
        JoystickManager::I()->SetActive(false);
        hud.uiFuncWindowManager->StopAll();
    });
    Offered::HideMap = With<Player>([](Player& player) {
        player.SetPlayerAndMapCameraActive(false);
        player.SetMapCursorActive(false);
        FieldMapUISetController::I()->SetActive(false);
        qLib_MiniMap::I()->CanvasDisable();
    });
    Offered::SetOKButtonInteractable =
        With<MapCommandButonController>(&MapCommandButonController::SetOKButtonInteractable);
    Offered::ShowCommandBar = With<MapCommandButonController>(ShowCommandBar);
    Offered::ShowMinimap = With<qLib_MiniMap>(ShowMinimap);
    Offered::ShowMapImages = With<MapController>(&MapController::UIImageEnabled);
    Offered::ResetStick = With<JoystickManager>(&JoystickManager::Initialize);
    Offered::HideStick = With<JoystickManager>([](JoystickManager& stick) { stick.SetActive(false); });
    Offered::ShowStick = With<Player>([](Player& player, JOYSTICK_TYPE type, glm::vec2 position, PAD_SIZE size) {
        player.SetMapCursorActive(false);
        JoystickManager::I()->Show(type, position, size);
    });
}

void ConnectSaving() {
    Offered::ResetStart = With<Player>([](Player& player) { player.SetPhase(Player::ePhase::None); });
    Offered::SetWarpPosition = With<Player>(&Player::SetWarp);
    Offered::SetEnemyInfo = With<MapController>(&MapController::SetEnemyInfo);
    Offered::mapPlayer = []() -> std::optional<Offered::MapPlayer> {
        if (const Player* player = Player::Find()) return Offered::MapPlayer{player->Position(), player->GetDirect()};
        return std::nullopt;
    };
}

void ConnectScripts() {
    Offered::hasPlayer = [] { return Player::Find() != nullptr; };
    Offered::GetInit = [] { return Player::I()->GetInit(); };
    Offered::IsMoveing = IsCharacterMoving;
    Offered::InitializeEventObject = [] { return MapController::I()->InitializeEventObject(); };
    Offered::SetFreezeFlag = With<Player>(&Player::SetFreezeFlag);
    Offered::StopWalk = With<Player>([](Player& player) { player.MoveStop(false); });
    Offered::SetEventFlag = With<Player>(&Player::SetEventFlag);
    Offered::SetEscapeCallBack_to_Menu = With<Player>(&Player::SetEscapeCallBack_to_Menu);
    Offered::SetObstacleQuality = With<Player>(
        [](Player& player, bool avoids) { player.SetObstacleQuality(avoids ? Avoidance::Low : Avoidance::None); });
    Offered::FollowPlayer = With<Player>([](Player& player) { player.SetCameraTarget(&player.GetPlayerObject()); });
    Offered::SetCameraTarget = With<Player>([](Player& player, glm::vec3 point) { player.SetCameraTarget(point); });
}

}  // namespace

void InstallField() {
    RegisterCopyFields({"m_IconTemplate"});
    RegisterComponents<MapController, MapEffectPoint, MapPlayerController, RecoveryDialog, MapCharacterController,
                       DustTrail, MapObjectSetActive, MapRenderController, MapPin>();
    RegisterMapEvents();
    RegisterFieldHud();
    ConnectControls();
    ConnectSaving();
    ConnectScripts();
    AddFieldCommands();
}
