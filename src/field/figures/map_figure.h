#pragma once

#include <deque>
#include <string_view>

#include "engine/base/objects/object.h"
#include "engine/stage/animation/animator.h"
#include "engine/walk/walker.h"

enum class eDirect { Left, Right, Up, Down, None, LeftUp, LeftDown, RightUp, RightDown };
ENUM_NAMES(eDirect, "Left", "Right", "Up", "Down", "None", "LeftUp", "LeftDown", "RightUp", "RightDown")

// (0, 0, 0) means "none" in warp targets and saved positions. No map has walkable ground there.
inline constexpr glm::vec3 nowhere{0};

// What the player, monsters and people share: a walker with waypoints, and a picture that shows the facing and the
// gait. The body never turns. A facing is (x, z) of any length.
class MapFigure : public Component {
public:
    Object& Body() const { return m_NavMeshAgent->GetObject(); }
    glm::vec3 Position() const { return Body().WorldPosition(); }

    virtual void SetWarp(glm::vec3 position) { m_WarpPosition = position; }  // carried out by the next update
    void SetMoveTarget(glm::vec3 position);
    virtual void AddMoveTarget(glm::vec3 position) { m_MoveTargetPositionList.push_back(position); }
    virtual void SetSpeed(float speed) { m_NavMeshAgent->speed = speed; }
    void SetObstacleQuality(Avoidance type) { m_NavMeshAgent->avoidance = type; }

    bool IsMoveing() const;
    bool CanWalk() const;  // false while hidden, switched off, or off the mesh with no warp pending

    void SetDirect(glm::vec2 direct);
    virtual void SetDirect(eDirect direct);
    void SetDirect(const Object& target);
    glm::vec2 GetDirect() const;
    void SetDirectFreezeFlag(bool flag) { m_DirectFreeze = flag; }

    void SetWalkFlag(bool flag) { animator->SetBool(IS_WALK, flag); }
    void SetAnimatorBool(std::string_view name, bool flag) { animator->SetBool(name, flag); }
    void SetAnimatorBool(int id, bool flag) { animator->SetBool(id, flag); }
    void SetImageView(bool flag) { animator->GetObject().SetActive(flag); }
    void SetHide(bool flag);

    void Fields(auto& f) {
        f("animator", animator);
        f("m_NavMeshAgent", m_NavMeshAgent);
    }

protected:
    static constexpr int DIRECTION_X = AnimationId("Direction_X"), DIRECTION_Y = AnimationId("Direction_Y"),
                         IS_WALK = AnimationId("isWalk");

    void WriteDirect(glm::vec2 direct);  // even if the facing is locked
    void FollowWaypoints();
    // Takes the motion since the last call as this frame's movement, unless one was set, and walks and turns by it.
    void ShowMotion();
    void ForgetMotion();

    Ref<Animator> animator;
    Ref<Walker> m_NavMeshAgent;
    Ref<Component> m_Collider;  // switched off while hidden

    glm::vec3 m_WarpPosition = nowhere;
    glm::vec3 m_OldPosition{0};  // local
    glm::vec3 m_MovePosition{0};
    std::deque<glm::vec3> m_MoveTargetPositionList;
    float distaceCheck = 0.5f;  // with more of its path left, it counts as moving
    bool m_DirectFreeze = false;
};
