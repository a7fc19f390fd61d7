#pragma once

#include <glm/vec3.hpp>
#include <optional>
#include <vector>

#include "engine/base/objects/listed.h"
#include "engine/base/text/fields.h"
#include "engine/walk/walk_mesh.h"

// Every level above None avoids equally well.
enum class Avoidance { None, Low, Medium, Good, High };
ENUM_NAMES(Avoidance, "None", "Low", "Medium", "Good", "High")

// A round thing on the mesh, such as a chest or a person, that walkers with avoidance slide around.
class Obstacle final : public Listed<Obstacle> {
public:
    float radius = 0.4f;

    void Fields(auto& f) { f("radius", radius); }
};

// Moves its object over the current walk mesh, without acceleration. If something else moves the object, the walker
// goes on from the nearest point of the mesh; more than a unit away from it, the walker is off the mesh and does
// nothing.
class Walker final : public Listed<Walker> {
public:
    float speed = 3.5f;    // units a second along a path
    bool stopped = false;  // keeps the path
    Avoidance avoidance = Avoidance::Low;
    bool jostles = false;  // walkers with this flag and avoidance push each other apart
    int priority = 50;     // of two that jostle, the one with the higher number gives way

    bool IsOnMesh();

    // Moves within the call, sliding along borders. The height follows the ground, whatever `delta` says.
    void Move(glm::vec3 delta);
    // Drops the path. Returns false, and changes nothing, if the point is more than a unit from the mesh.
    bool Warp(glm::vec3 point);

    // Plans within the call. An unreachable goal is replaced by the nearest reachable point. Cheap to repeat.
    void SetDestination(glm::vec3 goal);
    void ResetPath();
    float RemainingDistance() const;  // 0 without a path
    glm::vec3 Velocity() const { return m_Velocity; }

    void OnDisable() override;
    void Fields(auto& f) {
        f("speed", speed);
        f("avoidance", avoidance);
        f("jostles", jostles);
        f("priority", priority);
    }

private:
    friend class WalkSpace;

    void Step(float seconds);
    void FollowPath(float distance);
    void KeepClear();
    void Plan();
    void PlaceAt(glm::vec3 point);

    glm::vec3 m_Position{0};              // on the mesh
    std::optional<glm::vec3> m_PlacedAt;  // the object's position as the walker left it; none while off the mesh
    std::optional<glm::vec3> m_Goal;
    std::vector<glm::vec3> m_Path;  // the corners still ahead
    glm::vec3 m_Velocity{0};
};
