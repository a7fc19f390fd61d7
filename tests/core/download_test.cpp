#include <fstream>

#include "core/app_folders.h"
#include "core/asset_bundle_system_manager.h"
#include "core/crc_helper.h"
#include "core/http_request.h"
#include "core/package_places.h"
#include "core/system_define.h"
#include "engine/base/json.h"
#include "engine/base/preferences.h"
#include "rig/make_package.h"
#include "rig/package_server.h"
#include "rig/world_test.h"

namespace fs = std::filesystem;

namespace {

// A player's machine with a server that can fail on purpose.
class DownloadTest : public WorldTest {
protected:
    AssetBundleSystemManager& StartGame() {
        world.Destroy(world.FindObject("packages"));
        Frames(1);
        return world.Create("packages").AddComponent<AssetBundleSystemManager>();
    }

    // Steps until the condition holds; the server answers from a thread of its own.
    template <class Condition>
    bool Until(Condition condition, double frameSeconds = frame) {
        for (int i = 0; i < 3000 && !condition(); ++i) {
            Frames(1, frameSeconds);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    }

    bool Download(AssetBundleSystemManager& manager) {
        manager.downloadStartWait = false;
        return Until([&] { return !manager.IsLoading(); });
    }

    static std::string TextIn(const AssetBundleSystemManager& manager, const char* package) {
        const Package* opened = manager.GetAssetBundle(package);
        return opened ? opened->Read("text").value_or("") : "not open";
    }

    Preferences preferences;
    PackageServer server;
    const AssetBundleInfo& index = server.index;
};

TEST_F(DownloadTest, FetchesWhatChangedAndNothingElse) {
    auto& first = StartGame();
    ASSERT_TRUE(Until([&] { return first.downloadInited; }));
    EXPECT_EQ(first.GetDownLoadSize(), index.GetAllRecordSize());
    ASSERT_TRUE(Download(first));
    EXPECT_EQ(TextIn(first, "exceldb"), "first");
    EXPECT_TRUE(first.MissingPackages().empty());

    auto& unchanged = StartGame();
    ASSERT_TRUE(Until([&] { return unchanged.downloadInited; }));
    EXPECT_EQ(unchanged.GetDownLoadSize(), 0) << "no dialog";
    ASSERT_TRUE(Download(unchanged));

    const std::string oldFile = index.GetRecord("ui_template")->FileName();
    server.Offer("ui_template", "second");
    fs::remove(PackagePlaces::Cache() / PackagePlaces::IndexName());
    auto& changed = StartGame();
    int firstReport = -1;
    changed.m_DownloadCallback = {&changed, [&](int done, int, const std::string&) {
                                      if (firstReport < 0) firstReport = done;
                                  }};
    ASSERT_TRUE(Until([&] { return changed.downloadInited; }));
    EXPECT_EQ(changed.GetDownLoadSize(), index.GetRecord("ui_template")->l1);
    ASSERT_TRUE(Download(changed));
    EXPECT_EQ(firstReport, index.GetAllRecordSize() - index.GetRecord("ui_template")->l1) << "the others count as done";
    EXPECT_EQ(TextIn(changed, "ui_template"), "second");
    EXPECT_FALSE(fs::exists(PackagePlaces::Cache() / oldFile));
}

TEST_F(DownloadTest, GoesOnTryingWhateverTheServerDoes) {
    using Fault = FileServer::Fault;
    for (const Fault fault : {Fault::Status500, Fault::CutShort, Fault::WrongByte, Fault::TooLong}) {
        fs::remove_all(server.folder / "player");
        preferences.Remove("OldAssetBundleInfo");
        auto& manager = StartGame();
        ASSERT_TRUE(Until([&] { return manager.downloadInited; }));
        server.FailNext(2, fault);
        ASSERT_TRUE(Download(manager)) << static_cast<int>(fault);
        EXPECT_EQ(TextIn(manager, "commonsystem"), "first") << static_cast<int>(fault);
        for (const auto& file : fs::directory_iterator(PackagePlaces::Cache()))
            EXPECT_EQ(file.path().extension(), ".asset") << "no half package stays";
    }
}

TEST_F(DownloadTest, TellsWhyARequestFailed) {
    struct Case {
        const char* why;
        std::string url;
        fs::path saveTo;
    };
    const std::string index = server.Address() + "/112/" + PackagePlaces::IndexName();
    for (const Case& c :
         {Case{"nobody answers", "http://127.0.0.1:1/x", {}}, Case{"not encrypted", "http://example.com/x", {}},
          Case{"a full disk", index, "/dev/full"}, Case{"no such folder", index, "/nowhere/file"}}) {
        HttpRequest request(c.url, {.saveTo = c.saveTo});
        EXPECT_TRUE(Until([&] { return request.IsDone(); })) << c.why;
        EXPECT_TRUE(request.Failed()) << c.why;
    }
}

TEST_F(DownloadTest, AStallOfThirtySecondsStartsAnew) {
    auto& manager = StartGame();
    ASSERT_TRUE(Until([&] { return manager.downloadInited; }));
    server.FailNext(1, FileServer::Fault::Stall);
    manager.downloadStartWait = false;
    ASSERT_TRUE(Until([&] { return server.Requests() == 2; })) << "the index and the stalled package";
    Frames(80, 1.0 / 3);
    EXPECT_EQ(server.Requests(), 2) << "less than 30 s without a byte";
    EXPECT_TRUE(Until([&] { return !manager.IsLoading(); }, 1.0 / 3));
    EXPECT_EQ(TextIn(manager, "exceldb"), "first");
}

TEST_F(DownloadTest, ADamagedEssentialPackageIsFetchedAgainOnRequest) {
    auto& first = StartGame();
    ASSERT_TRUE(Download(first));
    std::ofstream(PackagePlaces::Cache() / index.GetRecord("exceldb")->FileName()) << "not a package";
    AllowErrors("cannot be opened");
    auto& manager = StartGame();
    ASSERT_TRUE(Download(manager));
    EXPECT_EQ(manager.MissingPackages(), std::vector<std::string>{"exceldb"});
    manager.LoadAgain();
    ASSERT_TRUE(Until([&] { return !manager.IsLoading(); }));
    EXPECT_TRUE(manager.MissingPackages().empty());
}

TEST_F(DownloadTest, OpensAndClosesPackagesOnRequest) {
    server.Offer("forest_a01", "map");
    auto& manager = StartGame();
    ASSERT_TRUE(Download(manager));
    EXPECT_EQ(TextIn(manager, "forest_a01"), "not open");
    manager.StartRoutine(manager.ILoadAssetBundle("forest_a01", false));
    EXPECT_EQ(TextIn(manager, "forest_a01"), "map");
    manager.UnloadAssetBundle("forest_a01");
    EXPECT_EQ(TextIn(manager, "forest_a01"), "not open");
    ExpectError("存在しないアセットバンドルリクエストです");
    ExpectError("[AssetBundleSystemManager] LoadAssetBundle Error!!! nowhere");
    manager.StartRoutine(manager.ILoadAssetBundle("nowhere", false));
}

TEST_F(DownloadTest, ShippedPackagesNeedNoServer) {
    server.SetShipped(true);
    for (const auto& record : index.records)
        PackagePlaces::WriteFile(PackagePlaces::Shipped() / record.s1, MakePackage(record.s1, {{"text", "shipped"}}));
    PackagePlaces::WriteFile(PackagePlaces::Shipped() / "AssetBundleInfo.json", "\xEF\xBB\xBF" + Json::Write(index));
    auto& manager = StartGame();
    Frames(1);
    EXPECT_TRUE(manager.downloadInited);
    EXPECT_EQ(manager.GetDownLoadSize(), 0);
    ASSERT_TRUE(Download(manager));
    EXPECT_EQ(TextIn(manager, "exceldb"), "shipped");
    EXPECT_EQ(server.Requests(), 0);
}

}  // namespace
