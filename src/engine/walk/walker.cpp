#include "engine/walk/walker.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/base/objects/object.h"
#include "engine/walk/walk_space.h"

namespace {

constexpr float snapDistance = 1;

// The step that takes `point` out of a circle; zero if it is outside.
glm::vec2 StepOutOf(glm::vec2 centre, float radius, glm::vec2 point) {
    constexpr float slack = 0.001f;  // so that a walker that was pushed out stays still
    const float distance = glm::distance(centre, point);
    if (distance >= radius - slack) return {0, 0};
    return (distance > 0 ? (point - centre) / distance : glm::vec2(0, -1)) * (radius - distance);
}

// A sampled outline has short edges across the way that nobody sees. A step that comes to little is tried again a bit
// to either side, and replaced if that gets clearly farther in the wanted direction.
glm::vec3 SlidePastSnags(const WalkMesh& mesh, glm::vec3 from, glm::vec2 step) {
    const auto progress = [&](glm::vec3 to) { return glm::dot(Flat(to - from), step) / glm::dot(step, step); };
    glm::vec3 best = mesh.Slide(from, step);
    if (progress(best) > 0.3f) return best;
    for (const float side : {0.7f, -0.7f}) {
        const glm::vec3 other = mesh.Slide(from, (step + glm::vec2(-step.y, step.x) * side) / std::hypot(1.0f, side));
        if (progress(other) > progress(best) + 0.05f) best = other;
    }
    return best;
}

}  // namespace

bool Walker::IsOnMesh() {
    const WalkMesh* mesh = WalkSpace::CurrentMesh();
    if (!mesh || !IsRunning()) return false;
    const glm::vec3 position = GetObject().WorldPosition();
    if (position == m_PlacedAt) return true;

    m_PlacedAt.reset();
    const auto nearest = mesh->Nearest(position, snapDistance);
    if (!nearest) return false;
    PlaceAt(*nearest);
    Plan();
    return true;
}

void Walker::Move(glm::vec3 delta) {
    if (!IsOnMesh() || Flat(delta) == glm::vec2(0)) return;
    PlaceAt(SlidePastSnags(*WalkSpace::CurrentMesh(), m_Position, Flat(delta)));
    KeepClear();
    Plan();
}

bool Walker::Warp(glm::vec3 point) {
    const WalkMesh* mesh = WalkSpace::CurrentMesh();
    const auto nearest = mesh ? mesh->Nearest(point, snapDistance) : std::nullopt;
    if (!nearest) return false;
    ResetPath();
    PlaceAt(*nearest);
    return true;
}

void Walker::SetDestination(glm::vec3 goal) {
    if (!IsOnMesh() || goal == m_Goal) return;
    m_Goal = goal;
    Plan();
}

void Walker::ResetPath() {
    m_Goal.reset();
    m_Path.clear();
    m_Velocity = glm::vec3(0);
}

float Walker::RemainingDistance() const {
    float length = 0;
    glm::vec2 from = Flat(m_Position);
    for (const glm::vec3& corner : m_Path) length += glm::distance(std::exchange(from, Flat(corner)), Flat(corner));
    return length;
}

void Walker::OnDisable() {
    Listed::OnDisable();
    ResetPath();
}

void Walker::Step(float seconds) {
    m_Velocity = glm::vec3(0);
    if (!IsOnMesh() || stopped || m_Path.empty() || seconds <= 0) return;
    const glm::vec3 before = m_Position;
    FollowPath(speed * seconds);
    const glm::vec3 planned = m_Position;
    KeepClear();
    if (m_Position != planned) {
        // Something is in the way. Give up if the walker cannot slide past it, or it would tread there for ever.
        const bool blocked = glm::distance(before, m_Position) < 0.1f * glm::distance(before, planned);
        if (blocked || m_Path.empty()) m_Path.clear();
        if (!m_Path.empty()) Plan();
    }
    if (m_Path.empty()) m_Goal.reset();
    m_Velocity = (m_Position - before) / seconds;
}

void Walker::FollowPath(float distance) {
    glm::vec3 point = m_Position;
    while (!m_Path.empty() && distance > 0) {
        const float ahead = glm::distance(Flat(point), Flat(m_Path.front()));
        if (ahead > distance) {
            point += (m_Path.front() - point) * (distance / ahead);
            break;
        }
        point = m_Path.front();
        m_Path.erase(m_Path.begin());
        distance -= ahead;
    }
    PlaceAt(WalkSpace::CurrentMesh()->Nearest(point, walkerRadius).value_or(m_Position));
}

void Walker::KeepClear() {
    if (avoidance == Avoidance::None) return;
    glm::vec2 push{0};
    for (const Obstacle* obstacle : Obstacle::AllRunning())
        if (!obstacle->GetObject().IsInside(GetObject()))
            push += StepOutOf(Flat(obstacle->GetObject().WorldPosition()), obstacle->radius + walkerRadius,
                              Flat(m_Position));
    if (jostles)
        for (const Walker* other : AllRunning())
            if (other != this && other->jostles && other->m_PlacedAt && other->priority <= priority)
                push += StepOutOf(Flat(other->m_Position), 2 * walkerRadius, Flat(m_Position));
    if (push == glm::vec2(0)) return;
    // Part of the push goes sideways, so that a walker that meets something head-on slides around it.
    const glm::vec2 sideways = m_Path.empty() ? glm::vec2(0) : glm::vec2(-push.y, push.x) * 0.3f;
    const bool helps = m_Path.empty() || glm::dot(sideways, Flat(m_Path.front() - m_Position)) >= 0;
    PlaceAt(WalkSpace::CurrentMesh()->Slide(m_Position, push + (helps ? sideways : -sideways)));
}

void Walker::Plan() {
    if (!m_Goal) return;
    m_Path = WalkSpace::CurrentMesh()->FindPath(m_Position, *m_Goal);
    // A goal inside an obstacle would be circled for ever: the way ends where the walker touches the obstacle.
    if (m_Path.empty() || avoidance == Avoidance::None) return;
    for (const Obstacle* obstacle : Obstacle::AllRunning()) {
        const glm::vec2 centre = Flat(obstacle->GetObject().WorldPosition());
        const float reach = obstacle->radius + walkerRadius;
        if (!obstacle->GetObject().IsInside(GetObject()) && glm::distance(centre, Flat(m_Path.back())) < reach &&
            glm::distance(centre, Flat(m_Position)) < reach + 0.05f)
            return m_Path.clear();
    }
}

void Walker::PlaceAt(glm::vec3 point) {
    m_Position = point;
    GetObject().SetWorldPosition(point);
    m_PlacedAt = GetObject().WorldPosition();
}
