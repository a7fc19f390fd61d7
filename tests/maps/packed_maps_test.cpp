// Checks of the game's own maps, as they are packed.

#include <fmt/core.h>
#include <glm/glm.hpp>
#include <gtest/gtest.h>
#include <random>

#include "core/common/system_define.h"
#include "engine/base/package.h"
#include "engine/stage/view/terrain_data.h"
#include "engine/walk/walk_mesh.h"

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

// The stick is held for two seconds at a time, for a minute from each of several places.
TEST(PackedMaps, AWalkerPushedAlongTheBordersNeverLeavesTheMeshOrSticks) {
    constexpr float step = 5.0f / 30, turn = 2.4f;
    ForEachMap([](const PackedMap& map) {
        float angle = 0;
        for (glm::vec3 at : map.Places(4))
            for (int push = 0; push < 30; ++push, angle += turn) {
                const glm::vec2 way(std::cos(angle), std::sin(angle));
                const glm::vec3 from = at;
                for (int frame = 0; frame < 60; ++frame) at = map.mesh->Slide(at, way * step);
                ASSERT_TRUE(map.mesh->Contains(at)) << "at " << at.x << ", " << at.z;
                if (glm::distance(from, at) < 1) continue;
                const auto leadsOut = [&](glm::vec2 other) {
                    return glm::distance(map.mesh->Slide(at, other * step), at) > step / 4;
                };
                ASSERT_TRUE(leadsOut(-way) || leadsOut({way.y, -way.x}) || leadsOut({-way.y, way.x}))
                    << "stuck at " << at.x << ", " << at.z;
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
