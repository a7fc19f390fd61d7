#pragma once

#include <glm/vec3.hpp>
#include <string_view>

#include "engine/base/port.h"
#include "engine/base/routine.h"

// What scripts ask of the map and its player. The field sets it when it registers its components; elsewhere there is no
// player.
struct ScpFieldPort {
    Port<bool()> hasPlayer;  // the others are called only while there is one
    Port<bool()> GetInit;    // it stands and can be led

    Port<void(bool player, bool enemies)> SetFreezeFlag;  // enemies: those in view too
    Port<void(bool flag)> SetEventFlag;
    Port<void(bool avoids)> SetObstacleQuality;
    Port<void()> FollowPlayer;  // the camera, after a script led it
    Port<void(glm::vec3 target)> SetCameraTarget;
    Port<bool(std::string_view name)> IsMoveing;  // a person of the map, one of the script, or "Player"

    Port<Routine()> InitializeEventObject;
    Port<void(bool flag)> SetUIEnable;  // the field's controls and its small map
    Port<void()> SetEscapeCallBack_to_Menu;
};

ScpFieldPort& TheScpField();
