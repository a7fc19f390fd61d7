#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

inline constexpr float walkerRadius = 0.4f, walkerHeight = 1.6f;

// A point of the world as seen from above: (x, z).
inline glm::vec2 Flat(glm::vec3 point) { return {point.x, point.z}; }

// Where the centre of a walker can be. A map has a single level, so queries ignore the height of their arguments and
// measure distances from above; the points they return are on the ground. Use one mesh from one thread at a time.
class WalkMesh {
public:
    // Reads what BuildWalkMesh wrote. Returns null for anything else.
    static std::shared_ptr<const WalkMesh> Load(std::string_view bytes);
    ~WalkMesh();

    std::optional<glm::vec3> Nearest(glm::vec3 point, float radius) const;
    bool Contains(glm::vec3 point) const { return Nearest(point, tolerance).has_value(); }
    // False if either point is off the mesh.
    bool Connected(glm::vec3 a, glm::vec3 b) const;

    // Where a step from a point on the mesh ends. It slides along the borders that it meets.
    glm::vec3 Slide(glm::vec3 from, glm::vec2 step) const;

    // The corners of the way after `from`. The last one is the goal, or the reachable point nearest to it. Empty if
    // `from` is off the mesh.
    std::vector<glm::vec3> FindPath(glm::vec3 from, glm::vec3 goal) const;

private:
    static constexpr float tolerance = 0.02f;
    struct Detour;

    explicit WalkMesh(std::unique_ptr<Detour> detour);

    std::unique_ptr<Detour> m_Detour;
};
