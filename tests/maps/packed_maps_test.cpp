// Checks of the game's own maps, as they are packed.

#include <fmt/core.h>
#include <glm/glm.hpp>
#include <random>

#include "core/common/system_define.h"
#include "engine/base/storage/package.h"
#include "engine/stage/view/terrain_data.h"
#include "engine/walk/walk_space.h"
#include "engine/walk/walker.h"
#include "rig/world_test.h"

namespace {

struct PackedMap {
    std::string name;
    TerrainData terrain;
    std::shared_ptr<const WalkMesh> mesh;

    // Random points of the walk mesh.
    std::vector<glm::vec3> Places(std::size_t count) const {
        std::mt19937 random(1);
        std::uniform_real_distribution<float> coordinate(-45, 45);
        std::vector<glm::vec3> places;
        while (places.size() < count)
            if (const auto place = mesh->Nearest({coordinate(random), 0, coordinate(random)}, 1))
                places.push_back(*place);
        return places;
    }
};

void ForEachMap(const auto& check) {
    int count = 0;
    for (const auto& file :
         std::filesystem::directory_iterator(fmt::format("build/packages/{}", BuildParam::ASSET_BUNDLE_VERSION))) {
        const auto package = file.path().has_extension() ? nullptr : Package::Open(file);
        if (!package || !package->Has("terrain")) continue;
        SCOPED_TRACE(package->Name());
        check(PackedMap{package->Name(), TerrainData::Read(*package->Read("terrain")).value(),
                        WalkMesh::Load(*package->Read("walk"))});
        ++count;
    }
    EXPECT_GT(count, 0);
}

class PackedMapWalk : public WorldTest {
protected:
    glm::vec3 Where() const { return walker.GetObject().WorldPosition(); }

    WalkSpace& space = world.Create("Space").AddComponent<WalkSpace>();
    Walker& walker = world.Create("Walker").AddComponent<Walker>();
};

// The stick is held for two seconds at a time, for a minute from each of several places.
TEST_F(PackedMapWalk, AWalkerPushedAlongTheBordersNeverLeavesTheMeshOrSticks) {
    constexpr float step = 5.0f / 30, turn = 2.4f;
    ForEachMap([&](const PackedMap& map) {
        space.SetMesh(map.mesh);
        float angle = 0;
        for (const glm::vec3 start : map.Places(4)) {
            ASSERT_TRUE(walker.Warp(start));
            for (int push = 0; push < 30; ++push, angle += turn) {
                const glm::vec3 way(std::cos(angle), 0, std::sin(angle));
                for (int frame = 0; frame < 60; ++frame) walker.Move(way * step);
                const glm::vec3 at = Where();
                ASSERT_TRUE(map.mesh->Contains(at)) << "at " << at.x << ", " << at.z;
                const auto leadsOut = [&](glm::vec3 other) {
                    walker.Warp(at);
                    walker.Move(other * step);
                    return glm::distance(Where(), at) > step / 4;
                };
                ASSERT_TRUE(leadsOut(-way) || leadsOut({way.z, 0, -way.x}) || leadsOut({-way.z, 0, way.x}))
                    << "stuck at " << at.x << ", " << at.z;
            }
        }
    });
}

// The goals are anywhere: on open ground, in cliffs and ponds, and on ground that is cut off.
TEST_F(PackedMapWalk, EveryPathIsWalkedAtFullSpeedAndEndsAsNearAsItCan) {
    constexpr float step = 0.5f;
    walker.speed = step * 30;
    ForEachMap([&](const PackedMap& map) {
        space.SetMesh(map.mesh);
        std::mt19937 random(2);
        std::uniform_real_distribution<float> coordinate(-32, 32);
        const auto places = map.Places(200);
        for (const glm::vec3 start : std::span(places).first(20)) {
            const glm::vec3 goal(coordinate(random), 0, coordinate(random));
            SCOPED_TRACE(fmt::format("from {}, {} to {}, {}", start.x, start.z, goal.x, goal.z));
            ASSERT_TRUE(walker.Warp(start));
            walker.SetDestination(goal);
            for (float left; (left = walker.RemainingDistance()) > 0.001f;) {
                walker.SetDestination(goal);
                Frames(1);
                ASSERT_NEAR(left - walker.RemainingDistance(), std::min(left, step), 0.01f);
            }
            const auto toGoal = [&](glm::vec3 point) { return glm::distance(Flat(point), Flat(goal)); };
            const auto isNearer = [&](glm::vec3 place) {
                return toGoal(place) < toGoal(Where()) - 0.01f && map.mesh->Connected(start, place);
            };
            ASSERT_TRUE(std::ranges::none_of(places, isNearer));
        }
    });
}

TEST(PackedMaps, WalkersStandOnTheDrawnGroundAndNoCliffHidesTheirHeads) {
    constexpr glm::vec3 view{0, -0.7071f, 0.7071f};
    constexpr float head = 2.1f;  // how far up a figure reaches into that view
    ForEachMap([&](const PackedMap& map) {
        for (const glm::vec3 place : map.Places(200)) {
            const auto ground = map.terrain.Raycast({place + glm::vec3(0.003f, 9, 0.007f), {0, -1, 0}}, 100);
            ASSERT_NEAR(ground.value_or(glm::vec3(-9)).y, place.y, 0.3f) << "at " << place.x << ", " << place.z;
            const glm::vec3 top = place + glm::vec3(0, head, 0);
            ASSERT_FALSE(map.terrain.Raycast({top - view * 20.0f, view}, 20))
                << "hidden at " << place.x << ", " << place.z;
        }
    });
}

}  // namespace
