#include <csignal>
#include <fstream>
#include <random>
#include <set>
#include <sys/wait.h>

#include "core/common/system_define.h"
#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/download_texts.h"
#include "core/packages/http_request.h"
#include "core/packages/package_places.h"
#include "core/platform/app_folders.h"
#include "engine/base/storage/preferences.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/json.h"
#include "rig/full_disk.h"
#include "rig/make_package.h"
#include "rig/package_server.h"
#include "rig/world_test.h"

namespace fs = std::filesystem;

namespace {

// A player's machine with a server that can fail on purpose.
class DownloadTest : public WorldTest {
protected:
    AssetBundleSystemManager& StartGame() {
        world.Destroy(Find("packages"));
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

    // The cache holds the server's packages and index and nothing else, and the stored table says so.
    void ExpectCacheOfIndex() const {
        std::set<std::string> wanted{PackagePlaces::IndexName()}, there;
        for (const auto& record : index.records) {
            wanted.insert(record.FileName());
            EXPECT_EQ(PackagePlaces::ChecksumOf(PackagePlaces::Cache() / record.FileName()), record.u2) << record.s1;
        }
        for (const auto& file : fs::directory_iterator(PackagePlaces::Cache())) there.insert(file.path().filename());
        EXPECT_EQ(there, wanted);
        EXPECT_EQ(Preferences::Current().Get("OldAssetBundleInfo"), Json::Write(index));
    }

    // The player has all packages; then "ui_template" changes. Returns the file that it had.
    fs::path ChangeLastPackage(const std::string& text) {
        EXPECT_TRUE(Download(StartGame()));
        const fs::path old = CacheFile("ui_template");
        server.Offer("ui_template", {{"text", text}});
        fs::remove(PackagePlaces::Cache() / PackagePlaces::IndexName());
        return old;
    }
    fs::path CacheFile(const char* package) const {
        return PackagePlaces::Cache() / index.GetRecord(package)->FileName();
    }
    void Damage(const std::string& package, const std::string& asset) const {
        const fs::path file = PackagePlaces::FileOf(*index.GetRecord(package));
        std::string bytes = *FileExistsRead(file);
        bytes[bytes.find(asset) + asset.size() + 1] ^= 1;
        WriteFile(file, bytes);
    }

    // Starts the game without the server and enters the place of that package. Returns what the player meets.
    std::string Visit(const std::string& package) {
        auto& manager = StartGame();
        isWaiting = false;
        manager.m_DownloadCallback = {&manager, [this](int, int, const std::string&) { isWaiting = true; }};
        EXPECT_TRUE(Until([&] { return manager.downloadInited; }));
        EXPECT_EQ(manager.GetDownLoadSize(), 0) << "no question";
        manager.downloadStartWait = false;
        EXPECT_TRUE(Until([&] { return isWaiting || !manager.IsLoading(); }));
        if (!manager.IsLoading()) {
            if (!manager.IsComplete()) return "stops";
            const auto entry = manager.StartRoutine(manager.ILoadAssetBundle(package, true));
            EXPECT_TRUE(Until([&] { return isWaiting || !entry.IsRunning(); }));
        }
        if (!isWaiting) return manager.GetAssetBundle(package) ? "opens" : "stays shut";
        server.SetReachable(true);
        EXPECT_TRUE(Until([&] { return manager.GetAssetBundle(package) != nullptr; }));
        server.SetReachable(false);
        return "waits";
    }
    fs::path PartFile(const char* package) const { return CacheFile(package).string() + ".part"; }

    bool isWaiting = false;  // for a download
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
    EXPECT_TRUE(first.IsComplete());
    EXPECT_EQ(server.Connections(), 1) << "for the list and all packages";

    auto& unchanged = StartGame();
    ASSERT_TRUE(Until([&] { return unchanged.downloadInited; }));
    EXPECT_EQ(unchanged.GetDownLoadSize(), 0) << "no dialog";
    ASSERT_TRUE(Download(unchanged));

    ChangeLastPackage("second");
    auto& changed = StartGame();
    int firstReport = -1;
    changed.m_DownloadCallback = {&changed, [&](int done, int, const std::string&) {
                                      if (firstReport < 0) firstReport = done;
                                  }};
    ASSERT_TRUE(Until([&] { return changed.downloadInited; }));
    EXPECT_EQ(changed.GetDownLoadSize(), index.GetRecord("ui_template")->l1);
    ASSERT_TRUE(Download(changed));
    EXPECT_GE(firstReport, index.GetAllRecordSize() - index.GetRecord("ui_template")->l1) << "the others count as done";
    EXPECT_EQ(TextIn(changed, "ui_template"), "second");
    ExpectCacheOfIndex();
}

TEST_F(DownloadTest, GoesOnTryingWhateverTheServerDoes) {
    using Fault = FileServer::Fault;
    for (const Fault fault : {Fault::Status500, Fault::CutShort, Fault::WrongByte, Fault::TooLong}) {
        fs::remove_all(server.folder / "player");
        preferences.Remove("OldAssetBundleInfo");
        auto& manager = StartGame();
        ASSERT_TRUE(Until([&] { return manager.downloadInited; }));
        const int before = server.Connections();
        server.FailNext(2, fault);
        ASSERT_TRUE(Download(manager)) << static_cast<int>(fault);
        EXPECT_GE(server.Connections(), before + 2) << "another server of that name may be in order";
        EXPECT_EQ(TextIn(manager, "commonsystem"), "first") << static_cast<int>(fault);
        ExpectCacheOfIndex();
    }
}

TEST_F(DownloadTest, GoesOnFromTheNewListWhenThePublisherPublishesAnew) {
    auto& interrupted = StartGame();
    ASSERT_TRUE(Until([&] { return interrupted.downloadInited; }));
    server.Offer("title", {{"text", "second"}});
    auto& manager = StartGame();
    ASSERT_TRUE(Until([&] { return manager.downloadInited; }));
    int total = 0;
    manager.m_DownloadCallback = {&manager, [&](int, int bytes, const std::string&) { total = bytes; }};
    manager.downloadStartWait = false;
    ASSERT_TRUE(Until([&] { return manager.downloadStartWait; })) << "more than the player has agreed to";
    ASSERT_TRUE(Download(manager));
    EXPECT_EQ(TextIn(manager, "title"), "second");
    EXPECT_EQ(total, index.GetAllRecordSize());
    ExpectCacheOfIndex();
}

TEST_F(DownloadTest, ANewListDuringPlayWaitsForAStartThatCanTakeIt) {
    server.Offer("forest_a01", {{"text", "map"}});
    auto& manager = StartGame();
    ASSERT_TRUE(Download(manager));
    Damage("forest_a01", "text");
    server.Offer("forest_a01", {{"text", "another map"}});
    server.Offer("title", {{"text", "second"}});
    const int before = server.Requests();
    AllowErrors("text in package forest_a01 is damaged");
    AllowErrors("LoadAssetBundle Error");
    manager.StartRoutine(manager.ILoadAssetBundle("forest_a01", true));
    ASSERT_TRUE(Until([&] { return WasLogged("LoadAssetBundle Error"); }));
    EXPECT_EQ(server.Requests(), before + 2) << "the old package and the list";
    EXPECT_EQ(TextIn(manager, "title"), "first") << "the packages of one run fit together";

    const auto expectOldGame = [this](const char* why) {
        auto& old = StartGame();
        ASSERT_TRUE(Until([&] { return old.downloadInited; })) << why;
        EXPECT_EQ(old.GetDownLoadSize(), 0) << why;
        ASSERT_TRUE(Download(old)) << why;
        EXPECT_EQ(TextIn(old, "title"), "first") << why;
    };
    server.SetReachable(false);
    expectOldGame("without the server");
    server.SetReachable(true);
    {
        const FullDisk full;
        expectOldGame("without space for the list");
    }
    auto& next = StartGame();
    ASSERT_TRUE(Until([&] { return next.downloadInited; }));
    EXPECT_EQ(next.GetDownLoadSize(), index.GetRecord("forest_a01")->l1 + index.GetRecord("title")->l1);
    ASSERT_TRUE(Download(next));
    ExpectCacheOfIndex();
    const int served = server.Requests();
    ASSERT_TRUE(Download(StartGame()));
    EXPECT_EQ(server.Requests(), served) << "nothing newer is known";

    server.Offer("title", {{"text", "third"}});
    Preferences::Current().Remove("AssetBundleProgram");  // as another version of the program leaves it
    ASSERT_TRUE(Download(StartGame()));
    ExpectCacheOfIndex();
}

TEST_F(DownloadTest, AListWithoutAnEssentialPackageIsReplacedAtTheNextStart) {
    server.index.RemoveRecord("map_event");
    server.Offer("title", {{"text", "first"}});
    auto& manager = StartGame();
    ASSERT_TRUE(Download(manager));
    EXPECT_FALSE(manager.IsComplete());
    server.Offer("map_event", {{"text", "first"}});
    auto& next = StartGame();
    ASSERT_TRUE(Download(next));
    EXPECT_TRUE(next.IsComplete());
    ExpectCacheOfIndex();
}

TEST_F(DownloadTest, GoesOnTryingWhileNobodyAnswers) {
    server.SetReachable(false);
    auto& manager = StartGame();
    ASSERT_TRUE(Until([&] { return WasLogged("The list of packages cannot be fetched"); }));
    EXPECT_FALSE(manager.downloadInited);
    server.SetReachable(true);
    ASSERT_TRUE(Until([&] { return manager.downloadInited; }));

    server.SetReachable(false);
    manager.downloadStartWait = false;
    ASSERT_TRUE(Until([&] { return WasLogged("Package battle cannot be fetched"); }));
    server.SetReachable(true);
    ASSERT_TRUE(Download(manager));
    ExpectCacheOfIndex();
}

TEST_F(DownloadTest, AFullDiskKeepsTheOldPackage) {
    const fs::path old = ChangeLastPackage("second");
    fs::create_symlink("/dev/full", PartFile("ui_template"));  // until the game has cleared the failed try away
    auto& manager = StartGame();
    std::int64_t needed = 0;
    manager.m_StorageCallback = {&manager, [&](std::int64_t bytes) { needed = bytes; }};
    manager.downloadStartWait = false;
    ASSERT_TRUE(Until([&] { return WasLogged("cannot be written"); }));
    EXPECT_GT(needed, manager.GetDownLoadSize()) << "the player is told";
    EXPECT_TRUE(fs::exists(old));
    EXPECT_FALSE(fs::exists(CacheFile("ui_template")));
    ASSERT_TRUE(Download(manager));
    ExpectCacheOfIndex();
}

TEST_F(DownloadTest, AFolderThatCannotBeWrittenIsTold) {
    auto& manager = StartGame();
    ASSERT_TRUE(Until([&] { return manager.downloadInited; }));
    fs::remove_all(PackagePlaces::Cache());
    std::ofstream(PackagePlaces::Cache()) << "a file in its place";
    std::int64_t needed = -1;
    manager.m_StorageCallback = {&manager, [&](std::int64_t bytes) { needed = bytes; }};
    manager.downloadStartWait = false;
    ASSERT_TRUE(Until([&] { return needed >= 0; }));
    EXPECT_EQ(needed, 0) << "more space would not help";
    fs::remove(PackagePlaces::Cache());
    EXPECT_TRUE(Download(manager));
}

TEST_F(DownloadTest, AKillDuringAWriteLeavesNoHalfPackage) {
    std::string noise(200'000, '\0');  // more than a file keeps back
    std::ranges::generate(noise, [dice = std::minstd_rand()]() mutable { return static_cast<char>(dice()); });
    const fs::path old = ChangeLastPackage(noise);
    auto& killed = StartGame();
    ASSERT_TRUE(Until([&] { return killed.downloadInited; }));
    server.FailNext(1, FileServer::Fault::Stall);
    const pid_t writer = fork();
    if (writer == 0) {
        killed.downloadStartWait = false;
        std::error_code error;
        Until([&] { return fs::file_size(PartFile("ui_template"), error) > 0 && !error; }, 0);
        raise(SIGKILL);
    }
    waitpid(writer, nullptr, 0);
    ASSERT_GT(fs::file_size(PartFile("ui_template")), 0u);
    EXPECT_TRUE(fs::exists(old));
    EXPECT_FALSE(fs::exists(CacheFile("ui_template")));

    auto& next = StartGame();
    ASSERT_TRUE(Until([&] { return next.downloadInited; }));
    EXPECT_EQ(next.GetDownLoadSize(), index.GetRecord("ui_template")->l1) << "a claim without its file does not count";
    ASSERT_TRUE(Download(next));
    EXPECT_EQ(TextIn(next, "ui_template"), noise);
    ExpectCacheOfIndex();
}

TEST_F(DownloadTest, WithoutLibcurlNobodyWaitsAndNothingIsLost) {
    const auto play = [this] {
        server.Offer("town_00", {{"town.xml", "<templates/>"}});
        for (const auto& record : index.records)
            WriteFile(PackagePlaces::Cache() / record.FileName(),
                      *FileExistsRead(PackagePlaces::Shipped() / record.s1));
        const fs::path list = PackagePlaces::Cache() / PackagePlaces::IndexName();
        WriteFile(list, *FileExistsRead(PackagePlaces::Shipped() / PackagePlaces::AssetInfoName));
        preferences.Set("OldAssetBundleInfo", Json::Write(index));
        PackageServer::HideLibcurl();
        AllowErrors("");
        EXPECT_EQ(Visit("town_00"), "opens");
        Damage("town_00", "town.xml");
        EXPECT_EQ(Visit("town_00"), "stays shut");
        EXPECT_EQ(AssetBundleSystemManager::I()->notice, &DownloadTexts::cannotDownload);
        Damage("title", "text");
        EXPECT_EQ(Visit("town_00"), "stops");
        WriteFile(list, "damaged");
        EXPECT_EQ(Visit("town_00"), "stops");
        EXPECT_TRUE(fs::exists(CacheFile("menu"))) << "for a start with libcurl";
        std::quick_exit(HasFailure());
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // a process of its own, since libcurl is looked for once
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

TEST_F(DownloadTest, TellsWhyARequestFailed) {
    struct Case {
        const char* why;
        std::string url;
        fs::path saveTo;
    };
    const std::string index = PackagePlaces::ServerAddress(PackagePlaces::IndexName());
    for (const Case& c :
         {Case{"nobody answers", "http://127.0.0.1:1/x", {}}, Case{"not encrypted", "http://example.com/x", {}},
          Case{"only looks like this machine", "http://localhost:1@" + index.substr(7), {}},
          Case{"a full disk", index, "/dev/full"}, Case{"no such folder", index, "/nowhere/file"}}) {
        HttpRequest request(c.url, {.saveTo = c.saveTo});
        EXPECT_TRUE(Until([&] { return request.IsDone(); })) << c.why;
        EXPECT_TRUE(request.Failed()) << c.why;
    }
}

TEST_F(DownloadTest, RequestsShareTheirConnectionsButNotTheirResults) {
    const std::string there = PackagePlaces::ServerAddress(PackagePlaces::IndexName());
    HttpRequest first(there, {}), missing(there + "x", {});
    auto aborted = std::make_unique<HttpRequest>(there, HttpRequest::Options{});
    ASSERT_TRUE(Until([&] { return first.IsDone(); }));
    aborted.reset();
    ASSERT_TRUE(Until([&] { return missing.IsDone(); }));
    EXPECT_EQ(first.Body(), "\xEF\xBB\xBF" + Json::Write(index));
    EXPECT_EQ(missing.FailureCause(), HttpRequest::Cause::NotThere);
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
    ExpectCacheOfIndex();
}

TEST_F(DownloadTest, OnlyDamageThatTheGameCannotDoWithoutHoldsItUp) {
    struct Case {
        std::string package, asset;
        const char *cached, *shipped;
    };
    const std::vector<Case> cases{
        {"title", "title.xml", "waits", "stops"},       {"title", "painting.webp", "opens", "opens"},
        {"map_event", "map.xml", "waits", "stops"},     {"map_chara", "hero_figure.sheet", "opens", "opens"},
        {"exceldb", "Item_DB", "waits", "stops"},       {"scp", "MainEvent_001.json", "waits", "stops"},
        {"town_00", "town.xml", "waits", "stays shut"}, {"town_00", "roofs.webp", "opens", "opens"},
        {"sound", "BGM_TOWN.ogg", "opens", "opens"},    {"sound", "SE_001.wav", "opens", "opens"},
        {"grassland", "terrain", "waits", "opens"},     {"grassland", "trees.webp", "opens", "opens"},
    };
    std::map<std::string, std::map<std::string, std::string>> packages;
    for (const Case& c : cases) packages[c.package][c.asset] = c.asset.ends_with(".xml") ? "<templates/>" : "bytes";
    for (const auto& [name, assets] : packages) server.Offer(name, assets);
    ASSERT_TRUE(Download(StartGame()));
    server.SetReachable(false);
    AllowErrors(" is damaged");
    AllowErrors("LoadAssetBundle Error");
    for (const bool isShipped : {false, true}) {
        server.SetShipped(isShipped);
        for (const Case& c : cases) {
            const fs::path file = PackagePlaces::FileOf(*index.GetRecord(c.package));
            const std::string whole = *FileExistsRead(file);
            Damage(c.package, c.asset);
            EXPECT_EQ(Visit(c.package), isShipped ? c.shipped : c.cached) << c.asset << " in " << c.package;
            WriteFile(file, whole);
        }
    }
}

TEST_F(DownloadTest, DamageThatShowsDuringPlayIsMendedMeanwhile) {
    server.Offer("effect", {{"fire.data", "flames"}});
    ASSERT_TRUE(Download(StartGame()));
    Damage("effect", "fire.data");
    server.SetReachable(false);
    AllowErrors("fire.data in package effect is damaged");
    for (const char* start : {"first", "second"}) {
        auto& manager = StartGame();
        ASSERT_TRUE(Until([&] { return manager.downloadInited; }));
        EXPECT_EQ(manager.GetDownLoadSize(), 0) << start;
        ASSERT_TRUE(Download(manager)) << start << " start without the server";
        EXPECT_FALSE(manager.GetAssetBundle("effect")->Read("fire.data"));
        ASSERT_TRUE(Until([&] { return WasLogged("Package effect cannot be fetched"); }));
    }
    server.SetReachable(true);
    const AssetBundleRecord& record = *index.GetRecord("effect");
    ASSERT_TRUE(Until([&] { return PackagePlaces::ChecksumOf(CacheFile("effect")) == record.u2; }));
    auto& next = StartGame();
    ASSERT_TRUE(Download(next));
    EXPECT_EQ(next.GetAssetBundle("effect")->Read("fire.data"), "flames");
}

TEST_F(DownloadTest, APackageThatCannotBeOpenedIsFetchedAgain) {
    server.Offer("battle_image", {{"text", "figures"}});
    server.Offer("forest_a01", {{"text", "map"}});
    server.Offer("town_03", {{"scene.xml", "<scene name='Town_03'/>"}});
    ASSERT_TRUE(Download(StartGame()));
    for (const char* package : {"battle_image", "forest_a01"}) WriteFile(CacheFile(package), "no package");
    Damage("town_03", "scene.xml");
    AllowErrors("cannot be opened");
    AllowErrors("scene.xml in package town_03 is damaged");
    auto& manager = StartGame();
    ASSERT_TRUE(Download(manager));
    EXPECT_EQ(TextIn(manager, "battle_image"), "not open") << "nobody waits for it";
    manager.StartRoutine(manager.ILoadAssetBundle("forest_a01", true));
    EXPECT_TRUE(Until([&] { return TextIn(manager, "forest_a01") == "map"; })) << "a scene waits for its package";
    manager.StartRoutine(manager.ILoadAssetBundle("town_03", true));
    EXPECT_TRUE(Until([&] { return world.templates.Find("Town_03") != nullptr; }));
    EXPECT_TRUE(Until([&] { return TextIn(manager, "battle_image") == "figures"; }));
    ExpectCacheOfIndex();
}

TEST_F(DownloadTest, AMapWithADamagedPictureStaysOpenAndIsMendedMeanwhile) {
    server.Offer("forest_a01", {{"trees.webp", "trees"}});
    auto& manager = StartGame();
    ASSERT_TRUE(Download(manager));
    Damage("forest_a01", "trees.webp");
    server.SetReachable(false);
    AllowErrors("trees.webp in package forest_a01 is damaged");
    for (const char* visit : {"first", "second"}) {
        const auto entry = manager.StartRoutine(manager.ILoadAssetBundle("forest_a01", true));
        ASSERT_TRUE(Until([&] { return !entry.IsRunning(); })) << visit << " visit: nobody waits for a picture";
        EXPECT_FALSE(manager.GetAssetBundle("forest_a01")->Read("trees.webp"));
        Frames(1);
        manager.UnloadAssetBundle("forest_a01");
    }
    server.SetReachable(true);
    EXPECT_TRUE(Until([&] { return PackagePlaces::IsIntact(*index.GetRecord("forest_a01")); }));
    Frames(5);
    EXPECT_FALSE(manager.GetAssetBundle("forest_a01")) << "the player has left it";
}

TEST_F(DownloadTest, ADamagedMapStaysInTheCacheWhileTheServerIsAway) {
    server.Offer("forest_a01", {{"text", "map"}});
    auto& manager = StartGame();
    ASSERT_TRUE(Download(manager));
    Damage("forest_a01", "text");
    AllowErrors("text in package forest_a01 is damaged");
    server.SetReachable(false);
    manager.StartRoutine(manager.ILoadAssetBundle("forest_a01", true));
    ASSERT_TRUE(Until([&] { return WasLogged("Package forest_a01 cannot be fetched"); }));
    EXPECT_EQ(manager.GetDownLoadSize(), 0) << "the game can still be started";
    server.SetReachable(true);
    EXPECT_TRUE(Until([&] { return TextIn(manager, "forest_a01") == "map"; }));
    ExpectCacheOfIndex();
}

TEST_F(DownloadTest, AWrongByteInAnAssetIsNoticedWhenItIsRead) {
    std::string bytes = MakePackage("sound", {{"beep", "abc"}});
    bytes[bytes.find("abc")] = 'x';
    WriteFile(server.folder / "sound", bytes);
    ExpectError("beep in package sound is damaged");
    EXPECT_EQ(Package::Open(server.folder / "sound")->Read("beep"), std::nullopt);
}

TEST_F(DownloadTest, OpensAndClosesPackagesOnRequest) {
    server.Offer("forest_a01", {{"text", "map"}});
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
    auto& manager = StartGame();
    Frames(1);
    EXPECT_TRUE(manager.downloadInited);
    EXPECT_EQ(manager.GetDownLoadSize(), 0);
    ASSERT_TRUE(Download(manager));
    EXPECT_EQ(TextIn(manager, "exceldb"), "first");
    EXPECT_TRUE(manager.IsComplete());
    EXPECT_EQ(server.Requests(), 0);
}

}  // namespace
