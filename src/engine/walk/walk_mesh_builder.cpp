/*
 * Turns a height function into the bytes of a Detour navigation mesh. BuildWalkMesh samples the
 * ground into a GroundGrid, Erode narrows it by the clearance, and FillHeightfield gives Recast
 * one solid span per open cell. Recast derives regions, contours, polygons and a detail mesh from
 * that, and Serialize packs the last two. Heights are rounded to cellHeight on the way, so
 * PutOnGround asks the sampler again before packing. A failure at any stage ends in an empty
 * string.
 */
#include "engine/walk/walk_mesh_builder.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>
#include <recastnavigation/DetourAlloc.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>
#include <vector>

#include "engine/walk/walk_mesh.h"

namespace {

constexpr float cellSize = 0.1f, cellHeight = 0.02f;
constexpr float outlineError = 1;  // cells by which a straightened border may leave the sampled one
// The margin covers that error and the sampling error.
constexpr float clearance = walkerRadius + (outlineError + 0.5f) * cellSize;
constexpr int headroom = static_cast<int>(walkerHeight / cellHeight);
constexpr int highestStep = static_cast<int>(0.3f / cellHeight);
constexpr int smallestIsland = 25, smallestRegion = 400, longestEdge = 60;  // in cells

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

// Cells are stored row by row along x, and an empty entry is closed ground. IsOpen accepts
// coordinates outside the grid; Index does not check them.
struct GroundGrid {
    int width, depth;
    std::vector<std::optional<float>> heights;

    bool Contains(int x, int z) const { return x >= 0 && z >= 0 && x < width && z < depth; }
    std::size_t Index(int x, int z) const { return static_cast<std::size_t>(z * width + x); }
    bool IsOpen(int x, int z) const { return Contains(x, z) && heights[Index(x, z)]; }
};

GroundGrid Sample(glm::vec2 min, glm::vec2 max, const GroundSampler& ground) {
    const glm::vec2 cells = (max - min) / cellSize;
    // Rounds to whole cells: a side of 10.04 units gets 100. FillHeightfield derives its far
    // corner from these counts, not from the caller's `max`, so that bounds and cells agree.
    GroundGrid grid{static_cast<int>(std::lround(cells.x)), static_cast<int>(std::lround(cells.y))};
    // z must be the outer loop, because push_back has to follow the order that Index computes.
    for (int z = 0; z < grid.depth; ++z)
        for (int x = 0; x < grid.width; ++x) grid.heights.push_back(ground(min + (glm::vec2(x, z) + 0.5f) * cellSize));
    return grid;
}

// Closes a disc around every cell of the outline. Recast's own erosion approximates distances, and would let walkers
// up to 12% closer to a slanted wall.
GroundGrid Erode(const GroundGrid& grid) {
    // A clearance of 0.55 makes a reach of 5.5 cells, so offsets run from -5 to 5. The offset (5,
    // 2) gets closed, as 29 <= 30.25, but (4, 4) with 32 does not.
    constexpr float reach = clearance / cellSize;
    constexpr int cells = static_cast<int>(reach);
    // The tests read `grid` and only the copy changes. Done in place, freshly closed cells would
    // pass for outline later in the scan and spread again.
    GroundGrid eroded = grid;
    // Starts one cell before the grid and ends one past it, so that the edge of the rectangle
    // counts as a wall.
    for (int z = -1; z <= grid.depth; ++z)
        for (int x = -1; x <= grid.width; ++x) {
            if (grid.IsOpen(x, z)) continue;
            if (!grid.IsOpen(x - 1, z) && !grid.IsOpen(x + 1, z) && !grid.IsOpen(x, z - 1) && !grid.IsOpen(x, z + 1))
                continue;
            for (int dz = -cells; dz <= cells; ++dz)
                for (int dx = -cells; dx <= cells; ++dx)
                    if (static_cast<float>(dx * dx + dz * dz) <= reach * reach && grid.Contains(x + dx, z + dz))
                        eroded.heights[grid.Index(x + dx, z + dz)].reset();
        }
    return eroded;
}

bool FillHeightfield(rcContext& context, const GroundGrid& grid, glm::vec2 min, rcCompactHeightfield& compact) {
    float lowest = std::numeric_limits<float>::max(), highest = -lowest;
    for (const auto& height : grid.heights)
        if (height) lowest = std::min(lowest, *height), highest = std::max(highest, *height);
    // Without an open cell the starting values remain, and lowest is still above highest.
    if (lowest > highest) return false;

    const glm::vec2 max = min + glm::vec2(grid.width, grid.depth) * cellSize;
    // The floor lies one cellHeight below the lowest ground, so that even there the span has a top
    // of 1 and is not empty. If the lowest height is 2, ground at 2.1 gets (2.1 - 1.98) / 0.02 =
    // 6.
    const float from[] = {min.x, lowest - cellHeight, min.y}, to[] = {max.x, highest + walkerHeight, max.y};
    const Owned<rcHeightfield> field(rcAllocHeightfield(), rcFreeHeightField);
    if (!rcCreateHeightfield(&context, *field, grid.width, grid.depth, from, to, cellSize, cellHeight)) return false;
    for (int z = 0; z < grid.depth; ++z)
        for (int x = 0; x < grid.width; ++x) {
            if (!grid.IsOpen(x, z)) continue;
            const auto top = std::lround((*grid.heights[grid.Index(x, z)] - from[1]) / cellHeight);
            rcAddSpan(&context, *field, x, z, 0, static_cast<unsigned short>(top), RC_WALKABLE_AREA, 1);
        }
    return rcBuildCompactHeightfield(&context, headroom, highestStep, *field, compact);
}

// Recast raises the detail mesh by one cell, and leaves a vertex a thousand units high where it finds no height for it.
void PutOnGround(rcPolyMeshDetail& detail, const GroundSampler& ground) {
    for (float* vertex = detail.verts; vertex < detail.verts + 3 * detail.nverts; vertex += 3)
        vertex[1] = ground({vertex[0], vertex[2]}).value_or(vertex[1] - cellHeight);
}

std::string Serialize(rcPolyMesh& polygons, rcPolyMeshDetail& detail) {
    // Detour's default query filter rejects polygons that have no flag set.
    std::fill_n(polygons.flags, polygons.npolys, 1);

    dtNavMeshCreateParams params{};
    params.verts = polygons.verts;
    params.vertCount = polygons.nverts;
    params.polys = polygons.polys;
    params.polyAreas = polygons.areas;
    params.polyFlags = polygons.flags;
    params.polyCount = polygons.npolys;
    params.nvp = polygons.nvp;
    params.detailMeshes = detail.meshes;
    params.detailVerts = detail.verts;
    params.detailVertsCount = detail.nverts;
    params.detailTris = detail.tris;
    params.detailTriCount = detail.ntris;
    params.walkableHeight = walkerHeight;
    params.walkableRadius = walkerRadius;
    params.walkableClimb = highestStep * cellHeight;
    rcVcopy(params.bmin, polygons.bmin);
    rcVcopy(params.bmax, polygons.bmax);
    params.cs = cellSize;
    params.ch = cellHeight;
    params.buildBvTree = true;

    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&params, &data, &size)) return {};
    // The returned string is a copy, made before `owner` frees Detour's buffer.
    const Owned<void> owner(data, dtFree);
    return {reinterpret_cast<const char*>(data), static_cast<std::size_t>(size)};
}

}  // namespace

std::string BuildWalkMesh(glm::vec2 min, glm::vec2 max, const GroundSampler& ground) {
    constexpr int cornersOfAPolygon = 6;
    constexpr float heightSampleDistance = 1, heightError = 0.04f;

    rcContext context(false);
    const Owned<rcCompactHeightfield> field(rcAllocCompactHeightfield(), rcFreeCompactHeightfield);
    const Owned<rcContourSet> contours(rcAllocContourSet(), rcFreeContourSet);
    const Owned<rcPolyMesh> polygons(rcAllocPolyMesh(), rcFreePolyMesh);
    const Owned<rcPolyMeshDetail> detail(rcAllocPolyMeshDetail(), rcFreePolyMeshDetail);
    // Each stage needs the results of those before it, and && stops at the first failure. Erode
    // has already applied the walker's radius, so adding Recast's erosion would narrow the ground
    // twice.
    const bool built = FillHeightfield(context, Erode(Sample(min, max, ground)), min, *field) &&
                       rcBuildDistanceField(&context, *field) &&
                       rcBuildRegions(&context, *field, 0, smallestIsland, smallestRegion) &&
                       rcBuildContours(&context, *field, outlineError, longestEdge, *contours) &&
                       rcBuildPolyMesh(&context, *contours, cornersOfAPolygon, *polygons) &&
                       rcBuildPolyMeshDetail(&context, *polygons, *field, heightSampleDistance, heightError, *detail);
    if (!built) return {};
    PutOnGround(*detail, ground);
    return Serialize(*polygons, *detail);
}
