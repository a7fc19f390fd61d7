#include "engine/walk/walk_mesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <glm/geometric.hpp>
#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <span>

namespace {

constexpr int searchNodes = 4096, longestCorridor = 1024, mostCorners = 256;
constexpr int anyIsland = -1;

struct Spot {
    dtPolyRef polygon;
    glm::vec3 point;
};

// Detour trusts the counts in the header ...
bool HasSizeOfItsHeader(std::string_view bytes) {
    dtMeshHeader header;
    if (bytes.size() < sizeof header) return false;
    std::memcpy(&header, bytes.data(), sizeof header);
    const auto part = [](int count, std::size_t each) { return (static_cast<unsigned>(count) * each + 3) / 4 * 4; };
    return header.polyCount > 0 && header.maxLinkCount > 0 && header.detailMeshCount == header.polyCount &&
           header.offMeshConCount == 0 &&
           bytes.size() == part(1, sizeof header) + part(header.vertCount, 3 * sizeof(float)) +
                               part(header.polyCount, sizeof(dtPoly)) + part(header.maxLinkCount, sizeof(dtLink)) +
                               part(header.detailMeshCount, sizeof(dtPolyDetail)) +
                               part(header.detailVertCount, 3 * sizeof(float)) + part(header.detailTriCount, 4) +
                               part(header.bvNodeCount, sizeof(dtBVNode));
}

// ... and every index in the tile.
bool HasSoundIndices(const dtMeshTile& tile) {
    const dtMeshHeader& header = *tile.header;
    const auto isSoundPolygon = [&](const dtPoly& polygon) {
        if (polygon.getType() != DT_POLYTYPE_GROUND || polygon.vertCount < 3 ||
            polygon.vertCount > DT_VERTS_PER_POLYGON)
            return false;
        const auto corners = std::span(polygon.verts).first(polygon.vertCount);
        const auto neighbours = std::span(polygon.neis).first(polygon.vertCount);  // 0: none, else the index + 1
        return std::ranges::all_of(corners, [&](int corner) { return corner < header.vertCount; }) &&
               std::ranges::all_of(neighbours, [&](int neighbour) { return neighbour <= header.polyCount; });
    };
    const auto isSoundDetail = [&](const dtPolyDetail& detail, const dtPoly& polygon) {
        if (std::uint64_t{detail.vertBase} + detail.vertCount > static_cast<unsigned>(header.detailVertCount) ||
            std::uint64_t{detail.triBase} + detail.triCount > static_cast<unsigned>(header.detailTriCount))
            return false;
        for (unsigned i = detail.triBase; i < detail.triBase + detail.triCount; ++i)
            for (unsigned corner = 0; corner < 3; ++corner)
                if (tile.detailTris[i * 4 + corner] >= polygon.vertCount + detail.vertCount) return false;
        return true;
    };
    for (int i = 0; i < header.polyCount; ++i)
        if (!isSoundPolygon(tile.polys[i]) || !isSoundDetail(tile.detailMeshes[i], tile.polys[i])) return false;
    // A node of the search tree is a polygon, or says how many nodes to skip.
    for (int i = 0; i < header.bvNodeCount; ++i)
        if (const int index = tile.bvTree[i].i; index >= header.polyCount || index < i - header.bvNodeCount)
            return false;
    return true;
}

bool IsFinite(glm::vec2 point) { return std::isfinite(point.x) && std::isfinite(point.y); }

}  // namespace

struct WalkMesh::Detour {
    std::vector<unsigned char> data;
    dtNavMesh mesh;
    dtNavMeshQuery query;
    dtQueryFilter filter;
    const dtMeshTile* tile = nullptr;
    std::vector<int> islands;  // by polygon: those with the same number are connected

    int IslandOf(dtPolyRef polygon) const { return islands[mesh.decodePolyIdPoly(polygon)]; }
    void FindIslands();
    glm::vec3 NearestIn(dtPolyRef polygon, glm::vec3 point) const;
    std::optional<Spot> Locate(glm::vec3 point, float radius, int island = anyIsland) const;
    bool Sees(const Spot& from, glm::vec3 to) const;
    std::vector<Spot> Corners(const Spot& from, const Spot& to) const;
};

void WalkMesh::Detour::FindIslands() {
    islands.assign(static_cast<std::size_t>(tile->header->polyCount), anyIsland);
    std::vector<std::size_t> open;
    for (std::size_t first = 0; first < islands.size(); ++first) {
        open.push_back(first);
        while (!open.empty()) {
            const std::size_t index = open.back();
            open.pop_back();
            if (islands[index] != anyIsland) continue;
            islands[index] = static_cast<int>(first);
            for (auto link = tile->polys[index].firstLink; link != DT_NULL_LINK; link = tile->links[link].next)
                open.push_back(mesh.decodePolyIdPoly(tile->links[link].ref));
        }
    }
}

glm::vec3 WalkMesh::Detour::NearestIn(dtPolyRef polygon, glm::vec3 point) const {
    glm::vec3 nearest = point;
    query.closestPointOnPoly(polygon, &point.x, &nearest.x, nullptr);
    return nearest;
}

std::optional<Spot> WalkMesh::Detour::Locate(glm::vec3 point, float radius, int island) const {
    struct Search : dtPolyQuery {
        const Detour& detour;
        glm::vec3 point;
        float distance;
        int island;
        std::optional<Spot> found;

        Search(const Detour& owner, glm::vec3 at, float radius, int on)
            : detour(owner), point(at), distance(radius), island(on) {}
        void process(const dtMeshTile*, dtPoly**, dtPolyRef* polygons, int count) override {
            for (const dtPolyRef polygon : std::span(polygons, static_cast<std::size_t>(count))) {
                if (island != anyIsland && detour.IslandOf(polygon) != island) continue;
                const glm::vec3 nearest = detour.NearestIn(polygon, point);
                if (const float away = glm::distance(Flat(nearest), Flat(point)); away <= distance) {
                    distance = away;
                    found = Spot{polygon, nearest};
                }
            }
        }
    };
    // The comparison also turns away coordinates that are not numbers, or that overflow Detour's tile arithmetic.
    constexpr float farAway = 1e6f;
    if (!(glm::length(Flat(point)) < farAway)) return std::nullopt;
    point.y = tile->header->bmin[1];
    const glm::vec3 extent{radius, tile->header->bmax[1] - point.y, radius};
    Search search(*this, point, radius, island);
    query.queryPolygons(&point.x, &extent.x, &filter, &search);
    return search.found;
}

bool WalkMesh::Detour::Sees(const Spot& from, glm::vec3 to) const {
    dtRaycastHit hit{};
    return dtStatusSucceed(query.raycast(from.polygon, &from.point.x, &to.x, &filter, 0, &hit)) && hit.t > 0.999f;
}

// Includes both ends.
std::vector<Spot> WalkMesh::Detour::Corners(const Spot& from, const Spot& to) const {
    std::array<dtPolyRef, longestCorridor> corridor;
    std::array<glm::vec3, mostCorners> points;
    std::array<dtPolyRef, mostCorners> polygons;
    int length = 0, count = 0;
    query.findPath(from.polygon, to.polygon, &from.point.x, &to.point.x, &filter, corridor.data(), &length,
                   longestCorridor);
    query.findStraightPath(&from.point.x, &to.point.x, corridor.data(), length, &points[0].x, nullptr, polygons.data(),
                           &count, mostCorners);
    std::vector<Spot> corners;
    for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i) corners.push_back({polygons[i], points[i]});
    return corners;
}

WalkMesh::WalkMesh(std::unique_ptr<Detour> detour) : m_Detour(std::move(detour)) {}
WalkMesh::~WalkMesh() = default;

std::shared_ptr<const WalkMesh> WalkMesh::Load(std::string_view bytes) {
    if (!HasSizeOfItsHeader(bytes)) return nullptr;
    auto detour = std::make_unique<Detour>();
    detour->data.assign(bytes.begin(), bytes.end());
    if (dtStatusFailed(detour->mesh.init(detour->data.data(), static_cast<int>(bytes.size()), 0)) ||
        dtStatusFailed(detour->query.init(&detour->mesh, searchNodes)))
        return nullptr;
    detour->tile = detour->mesh.getTileAt(0, 0, 0);
    if (!detour->tile || !HasSoundIndices(*detour->tile)) return nullptr;
    detour->FindIslands();
    return std::shared_ptr<const WalkMesh>(new WalkMesh(std::move(detour)));
}

std::optional<glm::vec3> WalkMesh::Nearest(glm::vec3 point, float radius) const {
    const auto spot = m_Detour->Locate(point, radius);
    return spot ? std::optional(spot->point) : std::nullopt;
}

bool WalkMesh::Connected(glm::vec3 a, glm::vec3 b) const {
    const auto first = m_Detour->Locate(a, tolerance), second = m_Detour->Locate(b, tolerance);
    return first && second && m_Detour->IslandOf(first->polygon) == m_Detour->IslandOf(second->polygon);
}

glm::vec3 WalkMesh::Slide(glm::vec3 from, glm::vec2 step) const {
    auto spot = m_Detour->Locate(from, tolerance);
    if (!spot || !IsFinite(step)) return from;
    // Detour only searches the polygons close to the start, so a long step is taken in parts.
    constexpr float longestPart = 0.25f, mostParts = 400;
    const float parts = std::clamp(std::ceil(glm::length(step) / longestPart), 1.0f, mostParts);
    for (int i = 0; i < static_cast<int>(parts); ++i) {
        const glm::vec3 target = spot->point + glm::vec3(step.x, 0, step.y) / parts;
        std::array<dtPolyRef, 16> visited;
        int count = 0;
        glm::vec3 reached;
        m_Detour->query.moveAlongSurface(spot->polygon, &spot->point.x, &target.x, &m_Detour->filter, &reached.x,
                                         visited.data(), &count, static_cast<int>(visited.size()));
        if (count == 0) break;
        spot = Spot{visited[static_cast<std::size_t>(count - 1)], reached};
    }
    return {spot->point.x, m_Detour->NearestIn(spot->polygon, spot->point).y, spot->point.z};
}

std::vector<glm::vec3> WalkMesh::FindPath(glm::vec3 from, glm::vec3 goal) const {
    const auto start = m_Detour->Locate(from, tolerance);
    if (!start) return {};
    const int island = m_Detour->IslandOf(start->polygon);
    auto end = m_Detour->Locate(goal, 1, island);
    // The start itself is reachable, so the nearest reachable point is no farther from the goal than the start.
    if (!end) end = m_Detour->Locate(goal, glm::distance(Flat(from), Flat(goal)) + 1, island);
    if (!end) return {};
    if (m_Detour->Sees(*start, end->point)) return {end->point};

    // The search goes by the middles of polygon edges and can take a detour: skip the corners that are not needed.
    const std::vector<Spot> corners = m_Detour->Corners(*start, *end);
    std::vector<glm::vec3> path;
    for (std::size_t at = 0; at + 1 < corners.size();) {
        std::size_t next = corners.size() - 1;
        while (next > at + 1 && !m_Detour->Sees(corners[at], corners[next].point)) --next;
        path.push_back(corners[next].point);
        at = next;
    }
    return path;
}
