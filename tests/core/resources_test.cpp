#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/pool_resources.h"
#include "engine/base/storage/preferences.h"
#include "rig/package_server.h"
#include "rig/world_test.h"

namespace {

// Packages that came with the program, opened.
class ResourcesTest : public WorldTest {
protected:
    ResourcesTest() {
        server.SetShipped(true);
        server.Offer("exceldb",
                     {{"a.data", "one"}, {"b.data", "two"}, {"mark.xml", "<template name='Mark' pos='10,20'/>"}});
        packages.downloadStartWait = false;
        while (packages.IsLoading()) Frames(1);
    }
    ~ResourcesTest() override { pool.Forget(); }

    PackageServer server;
    Preferences preferences;
    AssetBundleSystemManager& packages = world.Create("packages").AddComponent<AssetBundleSystemManager>();
    Pool_Resources& pool = Pool_Resources::I();
};

TEST_F(ResourcesTest, AreReadOnceAndKeptUntilCleared) {
    const auto first = pool.Load2Data<std::string>("exceldb", "a", true);
    ASSERT_TRUE(first);
    EXPECT_EQ(*first, "one");
    EXPECT_EQ(pool.Load2Data<std::string>("exceldb", "a"), first);
    const auto second = pool.Load2Data<std::string>("exceldb", "b");
    pool.Load("exceldb", "b", true);  // too late to protect it
    pool.Clear("nowhere");
    pool.Clear();
    EXPECT_EQ(pool.Load2Data<std::string>("exceldb", "a"), first);
    EXPECT_NE(pool.Load2Data<std::string>("exceldb", "b"), second);
    EXPECT_EQ(pool.Load2Data<SoundClip>("exceldb", "a"), nullptr) << "of another type";
}

TEST_F(ResourcesTest, TwoSlowLoadsOfOneAssetReadItOnce) {
    const auto one = packages.StartRoutine(pool.LoadAsync("exceldb", "a"));
    const auto two = packages.StartRoutine(pool.LoadAsync("exceldb", "a", true));
    Frames(2);
    const auto read = pool.Load2Data<std::string>("exceldb", "a");
    Frames(4);
    EXPECT_FALSE(one.IsRunning() || two.IsRunning());
    EXPECT_EQ(pool.Load2Data<std::string>("exceldb", "a"), read);
    pool.Clear("exceldb");
    EXPECT_NE(pool.Load2Data<std::string>("exceldb", "a"), read) << "the first load's wish counts";
}

TEST_F(ResourcesTest, CopiesKeepTheirPlaceInTheParentOrInTheWorld) {
    Object& parent = world.Create("Parent");
    parent.place.position = {100, 0, 0};
    EXPECT_EQ(pool.Load2Create("exceldb", "Mark", &parent)->WorldPosition(), glm::vec3(110, 20, 0));
    EXPECT_EQ(pool.Load2Create("exceldb", "Mark", &parent, true)->WorldPosition(), glm::vec3(10, 20, 0));
    EXPECT_EQ(parent.Children().size(), 2u);
}

TEST_F(ResourcesTest, WhatIsMissingIsTold) {
    ExpectError("AssetBundle is null sound");
    ExpectError("LoadFile is null c");
    EXPECT_EQ(pool.Load2Data<std::string>("sound", "a"), nullptr);
    EXPECT_EQ(pool.Load2Create("exceldb", "c"), nullptr);
    ExpectError("ファイルパスが空ですよ ");
    pool.Load("exceldb", "");
    ExpectError("LoadFile is null 2 c");
    packages.StartRoutine(pool.LoadAsync("exceldb", "c"));
}

}  // namespace
