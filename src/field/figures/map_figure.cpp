#include "field/figures/map_figure.h"

#include <array>

void MapFigure::SetMoveTarget(glm::vec3 position) {
    m_MoveTargetPositionList.clear();
    AddMoveTarget(position);
}

bool MapFigure::IsMoveing() const {
    return m_MovePosition != glm::vec3(0) || Body().place.position != m_OldPosition ||
           !m_MoveTargetPositionList.empty() || m_NavMeshAgent->RemainingDistance() > distaceCheck;
}

bool MapFigure::CanWalk() const {
    return m_NavMeshAgent->IsRunning() && (m_WarpPosition != nowhere || m_NavMeshAgent->IsOnMesh());
}

void MapFigure::SetDirect(glm::vec2 direct) {
    if (!m_DirectFreeze) WriteDirect(direct);
}

void MapFigure::SetDirect(eDirect direct) {
    static constexpr std::array<glm::vec2, 9> ways{
        {{-1, 0}, {1, 0}, {0, 1}, {0, -1}, {0, 0}, {-1, 1}, {-1, -1}, {1, 1}, {1, -1}}};
    if (direct != eDirect::None) SetDirect(ways[static_cast<std::size_t>(direct)]);
}

void MapFigure::SetDirect(const Object& target) {
    m_MovePosition = target.WorldPosition();
    SetDirect(Flat(m_MovePosition - Position()));
}

glm::vec2 MapFigure::GetDirect() const { return {animator->GetFloat(DIRECTION_X), animator->GetFloat(DIRECTION_Y)}; }

void MapFigure::WriteDirect(glm::vec2 direct) {
    animator->SetFloat(DIRECTION_X, direct.x);
    animator->SetFloat(DIRECTION_Y, direct.y);
}

void MapFigure::SetHide(bool flag) {
    m_NavMeshAgent->SetEnabled(!flag);
    if (m_Collider) m_Collider->SetEnabled(!flag);
    SetImageView(!flag);
}

void MapFigure::FollowWaypoints() {
    constexpr float closeEnough = 0.5f;
    if (m_MoveTargetPositionList.empty()) return;
    m_NavMeshAgent->SetDestination(m_MoveTargetPositionList.front());
    if (m_NavMeshAgent->RemainingDistance() < closeEnough) m_MoveTargetPositionList.pop_front();
}

void MapFigure::ShowMotion() {
    if (m_MovePosition == glm::vec3(0)) m_MovePosition = (Body().place.position - m_OldPosition) * 10.0f;
    m_OldPosition = Body().place.position;
    SetWalkFlag(m_MovePosition != glm::vec3(0));
    if (Flat(m_MovePosition) != glm::vec2(0)) SetDirect(Flat(m_MovePosition));
}

void MapFigure::ForgetMotion() {
    m_MovePosition = glm::vec3(0);
    m_OldPosition = Body().place.position;
}
