#include "field/figures/map_character_controller.h"

#include <glm/geometric.hpp>

#include "core/packages/pool_resources.h"
#include "engine/walk/walk_space.h"
#include "field/player/map_player_controller.h"

MapCharacterController* MapCharacterController::Load(std::string_view templatePath, Object* parent) {
    const std::string_view name = templatePath.substr(templatePath.rfind('/') + 1);
    return Pool_Resources::I().Load2Create<MapCharacterController>("map_chara", name, parent);
}

void MapCharacterController::OnAwake() {
    if (questIcon) questIcon->SetActive(false);
    m_Collider = GetComponent<Obstacle>();
    m_InitSpeed = m_TrackingSpped = m_NavMeshAgent->speed;
}

void MapCharacterController::SetWarp(glm::vec3 position) {
    m_WarpPosition = position;
    m_MoveTargetPositionList.clear();
}

void MapCharacterController::MoveStop() {
    m_NavMeshAgent->ResetPath();
    SetWarp(nowhere);
    SetPlayerTrackingFlag(false);
    SetWalkFlag(false);
    ForgetMotion();
}

void MapCharacterController::KnockBack() {
    m_WarpDirect = GetDirect();
    MoveStop();
    // Stops at walls. Behind one, the monster would be off the mesh and could not return.
    const glm::vec3 away = (Position() - MapPlayerController::I()->Position()) * 2.0f;
    if (const WalkMesh* mesh = WalkSpace::CurrentMesh()) SetWarp(mesh->Slide(Position(), Flat(away)));
}

void MapCharacterController::SetPlayerTrackingFlag(bool flag) {
    if (std::exchange(m_PlayerTracking, flag) == flag) return;
    m_NavMeshAgent->speed = flag ? m_TrackingSpped : m_InitSpeed;
    if (!flag) m_NavMeshAgent->ResetPath();
}

void MapCharacterController::SetSpeed(float speed, float tracking_speed) {
    m_NavMeshAgent->speed = m_InitSpeed = speed;
    m_TrackingSpped = tracking_speed;
}

void MapCharacterController::SetDirect(eDirect direct) {
    if (direct < eDirect::None) MapFigure::SetDirect(direct);
}

void MapCharacterController::SetPosition(glm::vec3 position) {
    Body().place.position = position;
    ForgetMotion();
}

float MapCharacterController::GetPlayertDistance() const {
    return GetTargetDistance(MapPlayerController::I()->Position());
}

float MapCharacterController::GetTargetDistance(glm::vec3 position) const {
    return glm::distance(Position(), position);
}

float MapCharacterController::GetMoveTargetDistance() const {
    return m_MoveTargetPositionList.empty() ? -1 : GetTargetDistance(m_MoveTargetPositionList.front());
}

void MapCharacterController::SetLarge(bool flag) {
    constexpr float bossScale = 1.4f;
    SetScale(flag ? bossScale : 1);
}

// Nobody walks through a giant: what keeps others away grows with the figure.
void MapCharacterController::SetScale(float scale) {
    glm::vec3& shown = animator->GetObject().place.scale;
    if (auto* obstacle = GetComponent<Obstacle>()) obstacle->radius *= scale / shown.x;
    shown = {scale, scale, 1};
}

void MapCharacterController::Update() {
    isOnNavMesh = m_NavMeshAgent->IsOnMesh();
    if (m_WarpPosition != nowhere) return Warp();
    if (!isOnNavMesh) return;
    m_MovePosition = glm::vec3(0);
    if (m_PlayerTracking && MapPlayerController::Find())
        m_NavMeshAgent->SetDestination(MapPlayerController::I()->Position());
    else
        FollowWaypoints();
    ShowMotion();
}

void MapCharacterController::Warp() {
    Body().SetWorldPosition(m_WarpPosition);
    m_NavMeshAgent->ResetPath();
    m_NavMeshAgent->Warp(std::exchange(m_WarpPosition, nowhere));
    ForgetMotion();
    if (m_WarpDirect != glm::vec2(0)) SetDirect(std::exchange(m_WarpDirect, glm::vec2(0)));
}
