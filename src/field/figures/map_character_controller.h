#pragma once

#include "field/figures/map_figure.h"

// A monster or a person on a map. Each frame it carries out a pending warp, or else chases the player, or else walks to
// its next waypoint.
class MapCharacterController final : public MapFigure {
public:
    // Creates a figure of the package "map_chara" from a table's path. Returns null if there is none.
    static MapCharacterController* Load(std::string_view templatePath, Object* parent);

    void SetWarp(glm::vec3 position) override;  // drops the waypoints
    void MoveStop();
    void KnockBack();  // straight away from the player, by twice their distance

    void SetPlayerTrackingFlag(bool flag);
    bool SetPlayerTrackingFlag() const { return m_PlayerTracking; }

    void SetSpeed(float speed) override { SetSpeed(speed, speed); }
    void SetSpeed(float speed, float tracking_speed);
    void SetPriority(int value) { m_NavMeshAgent->priority = value; }

    using MapFigure::SetDirect;
    void SetDirect(eDirect direct) override;  // ignores the diagonals

    glm::vec3 GetPosition() const { return Body().place.position; }  // local
    void SetPosition(glm::vec3 position);

    float GetPlayertDistance() const;
    float GetTargetDistance(glm::vec3 position) const;
    float GetMoveTargetDistance() const;  // -1 without a waypoint

    void SetLarge(bool flag);  // for bosses
    void SetScale(float scale);

    void OnAwake() override;
    void Start() override { ForgetMotion(); }
    void Update() override;

    void Fields(auto& f) {
        MapFigure::Fields(f);
        f("questIcon", questIcon, Optional);
    }

    Ref<Object> questIcon;
    bool isOnNavMesh = false;

private:
    void Warp();

    glm::vec2 m_WarpDirect{0};
    float m_InitSpeed = 0, m_TrackingSpped = 0;
    bool m_PlayerTracking = false;
};
