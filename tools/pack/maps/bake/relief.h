#pragma once

#include "engine/stage/view/terrain_data.h"
#include "maps/bake/blueprint.h"

// What is at a place. The first members are signed distances to outlines, positive inside.
struct Site {
    float wall, wood, water, chasm, path, patch, bridge;
    float blocked;     // of all that nobody can walk on
    float away;        // the distance to walkable ground
    float bridgeEast;  // above 0 where the nearest bridge runs from west to east
    float slope;       // rise per unit
    float unevenness;  // noise at the size of a bush

    Site operator*(float factor) const {
        return {wall * factor, wood * factor,       water * factor,  chasm * factor,
                path * factor, patch * factor,      bridge * factor, blocked * factor,
                away * factor, bridgeEast * factor, slope * factor,  unevenness * factor};
    }
    Site operator+(const Site& o) const {
        return {wall + o.wall,     wood + o.wood,
                water + o.water,   chasm + o.chasm,
                path + o.path,     patch + o.patch,
                bridge + o.bridge, blocked + o.blocked,
                away + o.away,     bridgeEast + o.bridgeEast,
                slope + o.slope,   unevenness + o.unevenness};
    }
};

// How the baked area is seen.
struct Framing {
    glm::vec4 margin;  // what must be covered around walkable ground: west, north, east, south
    float lean;        // see TerrainData::Layout
    float texelsPerUnit;
};

// The shape of a map: natural outlines and heights, worked out from the cells of its plan. Where the camera can see
// beyond the plan, its outermost cells are continued.
//
// Points are in map units from the north-west corner of that whole area, y to the south. Heights count from the
// walkable level.
class Relief {
public:
    static constexpr float samplesPerUnit = 8;

    Relief(const Blueprint& blueprint, const Framing& framing);

    const TerrainData::Layout& Layout() const { return m_Layout; }
    glm::vec2 Size() const { return m_Layout.size; }
    glm::vec2 FromWorld(glm::vec2 xz) const { return (xz - m_Layout.northWest) * glm::vec2(1, -1); }
    glm::vec3 ToWorld(glm::vec2 point, float height) const {
        return {m_Layout.northWest.x + point.x, m_Layout.level + height, m_Layout.northWest.y - point.y};
    }

    const Grid<Site>& Sites() const { return m_Sites; }
    Site At(glm::vec2 point) const { return m_Sites.Sample(point * samplesPerUnit); }
    static glm::vec2 PointOf(glm::ivec2 sample) { return CentreOf(sample) / samplesPerUnit; }
    bool IsWalkable(glm::vec2 point) const;  // open, and within the plan

    // The heights at the corners of the mesh, which are `Step` apart.
    const Grid<float>& Heights() const { return m_Heights; }
    float Step() const { return m_Step; }
    float HeightAt(glm::vec2 point) const { return m_Heights.Sample(point / m_Step + 0.5f); }
    glm::vec2 GradientAt(glm::vec2 point, float reach) const;  // the mean rise per unit within that distance
    Grid<float> SampledHeights() const;                        // on the grid of the sites

    // The point of the ground that the baked picture shows at that place: the frontmost one along its slanted view.
    glm::vec2 ShownAt(glm::vec2 place) const;
    glm::vec2 PlaceOf(glm::vec2 point) const { return {point.x, point.y - HeightAt(point) * m_Layout.lean}; }

private:
    void Frame(const Framing& framing);
    char CellAt(glm::vec2 point) const;
    char GroundAt(glm::vec2 point) const;
    bool IsOnBridge(glm::vec2 point, char bridge) const;
    Grid<float> DistanceTo(bool isRounded, const auto& isInside) const;
    void TraceOutlines();
    void KeepClearingsOpen();
    void MeasureOpenGround();
    float Gentleness(glm::vec2 point) const;
    void RaiseCliffs();
    void RaiseWalls();
    void SlopeSideWalls();
    static float DepthBeside(const Grid<float>& heights, glm::ivec2 at);
    void MeasureSlopes();

    const Blueprint& m_Blueprint;
    TerrainData::Layout m_Layout;
    glm::vec2 m_PlanCorner{0};
    Grid<Site> m_Sites;
    Grid<float> m_Heights;
    float m_Step, m_Highest = 0;
};
