#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <string_view>

#include "engine/base/objects/routine.h"
#include "ports/upward_port.h"
#include "state/options.h"

// Provided by src/field. Each does nothing where its objects do not exist.
namespace Ports::Field {

// For scene changes and the title.
inline Upward<void()> StopWindows;  // the stick and the notices
inline Upward<void()> HideMap;      // player, camera, cursor, controls, minimap
inline Upward<void()> ResetStick;
inline Upward<void()> ResetStart;                         // the next map begins with its first phase
inline Upward<void(glm::vec3 position)> SetWarpPosition;  // where the next map puts the player

// The field's controls.
inline Upward<void(bool flag)> SetOKButtonInteractable;
inline Upward<void(bool show)> ShowCommandBar;
inline Upward<void(bool show)> ShowMinimap;
inline Upward<void(bool show)> ShowMapImages;
inline Upward<void(JOYSTICK_TYPE type, glm::vec2 position, PAD_SIZE size)> ShowStick;  // replaces the tap marker
inline Upward<void()> HideStick;

// For saving.
struct MapPlayer {
    glm::vec3 position;
    glm::vec2 direction;
};
inline Upward<std::optional<MapPlayer>()> mapPlayer;
inline Upward<void()> SetEnemyInfo;  // writes the monsters' places into the live state

// For the script interpreter, which calls the others only while there is a player.
inline Upward<bool()> hasPlayer;
inline Upward<bool()> GetInit;  // the player is ready to be led
inline Upward<void(bool player, bool enemies)> SetFreezeFlag;
inline Upward<void()> StopWalk;  // of the player, to wherever a script has sent them
inline Upward<void(bool flag)> SetEventFlag;
inline Upward<void(bool avoids)> SetObstacleQuality;
inline Upward<void()> FollowPlayer;  // the camera, after a script has led it
inline Upward<void(glm::vec3 target)> SetCameraTarget;
inline Upward<bool(std::string_view name)> IsMoveing;  // a person of the map, one of the script, or "Player"
inline Upward<Routine()> InitializeEventObject;
inline Upward<void()> SetEscapeCallBack_to_Menu;

}  // namespace Ports::Field
