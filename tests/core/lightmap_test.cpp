#include "core/scenes/lightmap_settings_save_data.h"
#include "rig/world_test.h"

namespace {

class LightmapTest : public WorldTest {
protected:
    ~LightmapTest() override { SceneLighting::Current() = {}; }

    LitSurface& Surface(int id) {
        auto& surface = world.Create("rock").AddComponent<LitSurface>();
        surface.objectID = id;
        return surface;
    }
    static SpritePtr Picture() { return std::make_shared<Sprite>(); }

    const SpritePtr day = Picture(), night = Picture();
    LightmapSettingsSaveData stored{
        {day, night}, {}, LightmapsMode::CombinedDirectional, {{"", 1, 0}, {"", 2, 1, {2, 2, 0, 0}}, {"", 3, 2}}};
};

TEST_F(LightmapTest, ObjectsFindTheirPicturesWhereverTheySitInTheList) {
    LitSurface &first = Surface(1), &second = Surface(2), &outside = Surface(3), &unnamed = Surface(4);
    outside.lightmapIndex = unnamed.lightmapIndex = 5;
    stored.Load();
    EXPECT_EQ(SceneLighting::Current().mode, LightmapsMode::CombinedDirectional);
    EXPECT_EQ(first.lightmapIndex, 0);
    EXPECT_EQ(second.lightmapIndex, 1);
    EXPECT_EQ(second.lightmapTilingOffset, glm::vec4(2, 2, 0, 0));
    EXPECT_EQ(outside.lightmapIndex, -1) << "beyond the stored pictures: unlit";
    EXPECT_EQ(unnamed.lightmapIndex, 5) << "without an entry it keeps what it had";

    SceneLighting::Current().maps = {{Picture(), nullptr}};
    stored.Append();
    EXPECT_EQ(SceneLighting::Current().maps.size(), 3u);
    EXPECT_EQ(first.lightmapIndex, 1);
}

TEST_F(LightmapTest, ASetWithoutObjectsInstallsItsPicturesOnly) {
    LitSurface& surface = Surface(1);
    stored.lightmapIndices.clear();
    stored.Load();
    EXPECT_EQ(SceneLighting::Current().maps.size(), 2u);
    EXPECT_EQ(surface.lightmapIndex, -1);
}

TEST_F(LightmapTest, WhatIsSavedLoadsAgain) {
    LitSurface &first = Surface(1), &twin = Surface(1);
    stored.Load();
    twin.lightmapIndex = 1;
    LightmapSettingsSaveData taken;
    ExpectError("rock already exists.");
    taken.Save();
    EXPECT_EQ(taken.farLightmaps, stored.farLightmaps);
    SceneLighting::Current() = {};
    first.lightmapIndex = -1;
    taken.Load();
    EXPECT_EQ(first.lightmapIndex, 0);
}

}  // namespace
