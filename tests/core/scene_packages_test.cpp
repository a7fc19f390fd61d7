#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/crc_helper.h"
#include "core/packages/download_texts.h"
#include "core/packages/package_places.h"
#include "core/platform/app_folders.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/json.h"
#include "ports/ui.h"
#include "rig/frame_test.h"
#include "rig/make_package.h"
#include "tables/SceneFile.h"

namespace {

// Scenes that come from packages of their own, as they do for players.
class ScenePackagesTest : public FrameTest {
protected:
    ScenePackagesTest() {
        std::filesystem::remove_all(folder);
        AppFolders::I().shipped = folder;
        SetFlag("ASSET_BUNDLE_DISABLE", false);
        SetFlag("ASSET_BUNDLE_STMODE", true);
        for (const char* scene : {"Cave_1", "Cave_2", "Hill", "Title"}) {
            std::string package(scene);
            package[0] = static_cast<char>(std::tolower(package[0]));
            Ship(package, {{"scene.xml", "<scene name='" + std::string(scene) + "'/>"}});
        }
        Ship("caves", {{"rocks", ""}});
        AssetBundleInfo index = shipped;
        index.version = BuildParam::ASSET_BUNDLE_VERSION;
        WriteFile(PackagePlaces::Shipped() / "AssetBundleInfo.json", "\xEF\xBB\xBF" + Json::Write(index));

        auto& rows = tables.SceneFileDataObject.ListArray;
        rows.resize(4);
        rows[1].SceneName = "Cave_1";
        rows[2].SceneName = "Cave_2";
        rows[1].SceneSetName = rows[2].SceneSetName = "Caves";
        rows[3].SceneName = "Hill";
        packages.downloadStartWait = false;
        FramesUntil([&] { return !packages.IsLoading(); });
    }
    ~ScenePackagesTest() override {
        std::filesystem::remove_all(folder);
        AppFolders::I() = {};
    }

    void Ship(const std::string& name, const std::map<std::string, std::string>& assets) {
        const std::string bytes = MakePackage(name, assets);
        WriteFile(PackagePlaces::Shipped() / name, bytes);
        const std::uint32_t checksum = CRCHelper::Compute(bytes);
        shipped.AddRecord(name, checksum, checksum, std::ssize(bytes));
    }

    // Which packages are open once the scene is there.
    std::string GoTo(std::string_view scene) {
        EXPECT_TRUE(Changer().SceneChange(scene, true));
        FramesUntil([&] { return Changer().isIdle(); });
        EXPECT_TRUE(world.IsSceneLoaded(scene));
        std::string open;
        for (const AssetBundleRecord& record : shipped.records)
            if (packages.GetAssetBundle(record.s1)) open += record.s1 + " ";
        return open;
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "scene-packages-test";
    AssetBundleInfo shipped;
    AssetBundleSystemManager& packages = world.Create("packages").AddComponent<AssetBundleSystemManager>();
};

TEST_F(ScenePackagesTest, MapsShareASetUntilAnotherOneIsNeeded) {
    EXPECT_EQ(GoTo("Cave_1"), "cave_1 title caves ");
    EXPECT_EQ(GoTo("Cave_2"), "cave_2 title caves ");
    EXPECT_EQ(GoTo("Hill"), "hill title caves ") << "without a set of its own the last one stays open";
    EXPECT_EQ(GoTo("Title"), "title caves ") << "a scene without a row comes from the package of its name";
    SetFlag("ASSET_BUNDLE_DISABLE", true);
    AddScene("Test");
    EXPECT_EQ(GoTo("Test"), "") << "a scene outside the packages closes both";
}

TEST_F(ScenePackagesTest, DamageIsToldOnceTheSceneIsBright) {
    std::string told;
    Ports::Dialog::Tell = [&](std::string_view, std::string_view en, Callback<> tapped) {
        told += en;
        tapped();
    };
    packages.notice = &DownloadTexts::damaged;
    GoTo("Hill");
    EXPECT_EQ(told, "");
    Changer().StartFadeIn();
    FramesUntil([&] { return Changer().isIdle(); });
    Frames(3);
    EXPECT_EQ(told, DownloadTexts::damaged[1]);
}

}  // namespace
