#include "maps/bake/mesh.h"

namespace {

constexpr float blockSize = 2;      // larger triangles would show that they are drawn without perspective correction
constexpr float tolerance = 0.07f;  // by which a patch may leave the heights

// Corners of the height grid.
struct Area {
    glm::ivec2 min, max;

    std::array<Area, 2> Halves(int axis) const {
        std::array halves{*this, *this};
        halves[0].max[axis] = halves[1].min[axis] = (min[axis] + max[axis]) / 2;
        return halves;
    }
};

class MeshBuilder {
public:
    MeshBuilder(const Relief& relief, TerrainData& terrain)
        : m_Relief(relief), m_Heights(relief.Heights()), m_Terrain(terrain), m_Vertices(m_Heights.Size(), unused) {}

    void Build() {
        const int block = static_cast<int>(blockSize / m_Relief.Step());
        for (int y = 0; y + block < m_Heights.Size().y; y += block)
            for (int x = 0; x + block < m_Heights.Size().x; x += block) Divide({{x, y}, {x + block, y + block}});
        std::ranges::stable_sort(m_Areas, {}, [](const Area& area) { return area.min.y; });
        for (const auto& [min, max] : m_Areas)
            for (const glm::ivec2 corner : {min, {max.x, min.y}, max, {min.x, max.y}})
                if (m_Vertices[corner] == unused) m_Vertices[corner] = AddVertex(corner);
        for (const Area& area : m_Areas) AddPatch(area);
    }

private:
    // How far the heights are from a plane through the corners.
    float Error(const Area& area) const {
        const auto [min, max] = area;
        const glm::vec2 north(m_Heights[min], m_Heights[{max.x, min.y}]),
            south(m_Heights[{min.x, max.y}], m_Heights[max]);
        float error = std::abs(north.x - north.y - south.x + south.y) / 4;
        for (int y = min.y; y <= max.y; ++y)
            for (int x = min.x; x <= max.x; ++x) {
                const glm::vec2 share = glm::vec2(glm::ivec2(x, y) - min) / glm::vec2(max - min);
                const glm::vec2 ends = glm::mix(north, south, share.y);
                error = std::max(error, std::abs(glm::mix(ends.x, ends.y, share.x) - m_Heights[{x, y}]));
            }
        return error;
    }

    void Divide(const Area& area) {
        const glm::ivec2 size = area.max - area.min;
        if (size == glm::ivec2(1) || Error(area) <= tolerance) return m_Areas.push_back(area);
        const auto errorAfter = [&](int axis) {
            if (size[axis] == 1) return 1e9f;
            const auto halves = area.Halves(axis);
            return Error(halves[0]) + Error(halves[1]);
        };
        for (const Area& half : area.Halves(errorAfter(0) < errorAfter(1) ? 0 : 1)) Divide(half);
    }

    std::uint32_t AddVertex(glm::vec2 corner) {
        const glm::vec2 point = corner * m_Relief.Step();
        const Site site = m_Relief.At(point);
        const float ripples = Ramp(0.15f, 0.7f, site.water) * Ramp(-0.1f, -0.4f, site.bridge);
        m_Terrain.vertices.push_back({m_Relief.ToWorld(point, m_Relief.HeightAt(point)), ripples});
        return static_cast<std::uint32_t>(m_Terrain.vertices.size() - 1);
    }

    // The vertices on its edges, those of smaller neighbours included, clockwise from the north-west.
    std::vector<std::uint32_t> Outline(const Area& area) const {
        std::vector<std::uint32_t> outline;
        const glm::ivec2 size = area.max - area.min;
        glm::ivec2 at = area.min;
        for (const glm::ivec2 way : {glm::ivec2(1, 0), {0, 1}, {-1, 0}, {0, -1}})
            for (int left = way.x ? size.x : size.y; left > 0; --left, at += way)
                if (m_Vertices[at] != unused) outline.push_back(m_Vertices[at]);
        return outline;
    }

    void AddPatch(const Area& area) {
        auto& indices = m_Terrain.indices;
        const auto first = static_cast<std::uint32_t>(indices.size());
        const auto outline = Outline(area);
        if (outline.size() == 4) {
            indices.insert(indices.end(), {outline[0], outline[1], outline[3], outline[1], outline[2], outline[3]});
        } else {
            const std::uint32_t centre = AddVertex(glm::vec2(area.min + area.max) / 2.0f);
            for (std::size_t i = 0; i < outline.size(); ++i)
                indices.insert(indices.end(), {centre, outline[i], outline[(i + 1) % outline.size()]});
        }
        TerrainData::Patch patch{glm::vec3(1e9f), glm::vec3(-1e9f), first,
                                 static_cast<std::uint32_t>(indices.size()) - first};
        for (const std::uint32_t index : m_Terrain.IndicesOf(patch)) {
            patch.min = glm::min(patch.min, m_Terrain.vertices[index].position);
            patch.max = glm::max(patch.max, m_Terrain.vertices[index].position);
        }
        m_Terrain.patches.push_back(patch);
    }

    static constexpr std::uint32_t unused = ~0u;

    const Relief& m_Relief;
    const Grid<float>& m_Heights;
    TerrainData& m_Terrain;
    Grid<std::uint32_t> m_Vertices;
    std::vector<Area> m_Areas;
};

}  // namespace

void BuildMesh(const Relief& relief, TerrainData& terrain) { MeshBuilder(relief, terrain).Build(); }
