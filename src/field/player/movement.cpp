// How the player walks: by stick, by tap and by waypoints; warps; the mining motion.

#include <glm/geometric.hpp>

#include "core/game/global_param.h"
#include "core/input/q_touch.h"
#include "engine/stage/input/input.h"
#include "engine/stage/input/pointer_events.h"
#include "engine/stage/view/map_camera.h"
#include "engine/walk/walk_space.h"
#include "field/events/gathering_point.h"
#include "field/events/story_points.h"
#include "field/game_access.h"
#include "field/hud/joystick.h"
#include "field/map_controller.h"
#include "field/player/map_player_controller.h"
#include "state/current_options.h"

namespace {

constexpr float cursorTime = 0.2f;  // seconds that the marker of a tap outlasts the walk

bool IsAnyTouchOverUI() {
    for (const Touch& touch : Input::Current().Touches())
        if (!HitList(touch.position).empty()) return true;
    return false;
}

}  // namespace

void MapPlayerController::Arrive(glm::vec3 position, glm::vec2 direct) {
    m_WarpPosition = position;
    m_WarpFallsBack = true;
    WriteDirect(direct);
}

void MapPlayerController::SetWarp(glm::vec3 position) {
    m_WarpPosition = position;
    m_WarpFallsBack = false;
}

// Returns false while a warp is still pending.
bool MapPlayerController::WarpFunc() {
    if (m_WarpPosition == nowhere) return true;
    const glm::vec3 target = std::exchange(m_WarpPosition, nowhere);
    m_Collider->SetEnabled(false);
    if (!m_NavMeshAgent->Warp(target)) {
        Log::Warning("There is no ground for the player at ({}, {}, {})", target.x, target.y, target.z);
        if (const MapJumpPoint* start = MapController::I()->initJumpPoint; start && m_WarpFallsBack) {
            SetWarp(start->ArrivalPosition());
            return false;
        }
    }
    ForgetMotion();
    m_Collider->SetEnabled(m_NavMeshAgent->IsEnabled());  // a hidden player stays out of contact
    return true;
}

void MapPlayerController::AddMoveTarget(glm::vec3 position) {
    MapFigure::AddMoveTarget(position);
    m_NavMeshAgent->stopped = false;
}

void MapPlayerController::MoveStop(bool set_freeze) {
    m_NavMeshAgent->ResetPath();
    m_NavMeshAgent->stopped = true;
    m_JoystickPosition = glm::vec2(0);
    m_WarpPosition = nowhere;
    m_MoveTargetPositionList.clear();
    ForgetMotion();
    SetWalkFlag(false);
    if (set_freeze) SetFreezeFlag(true, true);
}

void MapPlayerController::WalkForScript() {
    m_MovePosition = glm::vec3(0);
    if (m_NavMeshAgent->IsOnMesh()) FollowWaypoints();
    ShowMotion();
}

void MapPlayerController::Walk() {
    if (!m_NavMeshAgent->IsOnMesh()) return;
    if (float& coolDown = Field::Game().enemyEncountTime; coolDown > 0) coolDown -= Field::FrameTime();

    m_MovePosition = glm::vec3(0);
    bool tapped = false;
    if (!WalkByStick()) {
        tapped = m_MoveTargetPositionList.empty() && WalkByTap();
        FollowWaypoints();
    }
    ShowMotion();

    if (tapped || m_MovePosition != glm::vec3(0))
        m_MoveCount = cursorTime;
    else if ((m_MoveCount -= Field::FrameTime()) < 0)
        SetMapCursorActive(false);
}

// A script may end, and release the player, behind the question about the title.
bool MapPlayerController::CanSteer() const { return !m_FreezeFlag && !Field::IsDialogOpen(); }

// A released stick takes one more step, which ends the path.
bool MapPlayerController::WalkByStick() {
    const glm::vec2 stick = JoystickManager::I()->GetPosition();
    if (!CanSteer() || (stick == glm::vec2(0) && m_JoystickPosition == glm::vec2(0))) return false;
    m_NavMeshAgent->ResetPath();
    m_JoystickPosition = stick;
    if (glm::dot(stick, stick) > GlobalDefine::MAP_JOYSTICK_MIN) m_MovePosition = {stick.x, 0, stick.y};
    const glm::vec2 velocity = stick * GlobalDefine::MAP_PLAYER_SPEED;
    m_NavMeshAgent->Move(glm::vec3(velocity.x, GlobalDefine::MAP_PLAYER_GRAVITY, velocity.y) * Field::FrameTime());
    return true;
}

// Ignores a finger that touched the screen before the player could walk, such as one held to speed up a scene.
bool MapPlayerController::WalkByTap() {
    const eTouchInfo touch = qTouch::GetTouch();
    m_FingerSteers = CanSteer() && (touch == eTouchInfo::Began || (m_FingerSteers && touch <= eTouchInfo::Stationary));
    if (!m_FingerSteers || touch == eTouchInfo::Stationary) return false;
    if (GlobalStaticParam::OptionData().padMode != PAD_MODE::CHIP_TAP || IsAnyTouchOverUI()) return false;
    if (!m_CameraObject->IsRunning()) return false;
    const auto hit = m_CameraObject->Raycast(m_CameraObject->ScreenPointToRay(glm::vec2(qTouch::GetTouchPosition())));
    if (!hit) return false;
    m_NavMeshAgent->SetDestination(*hit);
    m_MapCursor->SetWorldPosition(*hit);
    SetMapCursorActive(true);
    return true;
}

void MapPlayerController::SetMiningTrigger(MapPartsSearchPoint* point) {
    animator->SetTrigger("MiningTrigger");
    m_SearchPoint = point;
}

void MapPlayerController::OnAnimationState(const AnimationState& state) {
    if (state.name == "mining") SetMiningMode(1);
    if (state.name == "idle") SetMiningMode(0);
}

void MapPlayerController::SetMiningMode(int mode) {
    if (std::exchange(m_MiningMode, mode) == mode) return;
    if (mode > 0) {
        SetFreezeFlag(true, false);
        StartRoutine(Gather());
    } else if (!m_HandedOver && !Field::IsDialogOpen() && !Field::IsScriptRunning()) {
        // Otherwise a battle, a question or a script began meanwhile, and releases the player when it ends.
        SetFreezeFlag(false, false);
    }
}

Routine MapPlayerController::Gather() {
    co_await WaitSeconds{0.2};
    if (m_SearchPoint) m_SearchPoint->GetParts();
}
