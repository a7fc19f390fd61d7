#include "rig/package_server.h"

#include <fstream>
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

#include "core/common/system_define.h"
#include "core/packages/crc_helper.h"
#include "core/packages/http_request.h"
#include "core/packages/package_places.h"
#include "core/platform/app_folders.h"
#include "engine/base/storage/package.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/json.h"
#include "rig/make_package.h"

namespace fs = std::filesystem;

static const std::string versionFolder = "/" + PackagePlaces::VersionName + "/";

PackageServer::PackageServer() : folder(fs::temp_directory_path() / ("packages-" + std::to_string(getpid()))) {
    fs::remove_all(folder);
    fs::create_directories(folder / "builtin");
    AppFolders::I() = {folder / "builtin", folder / "shipped", folder / "player"};
    SetShipped(false);
    SetReachable(true);
    index.version = BuildParam::ASSET_BUNDLE_VERSION;
    for (const char* name :
         {"battle", "commonsystem", "exceldb", "map_chara", "map_event", "menu", "scp", "title", "ui_template"})
        Offer(name, {{"text", "first"}});
}

PackageServer::~PackageServer() { fs::remove_all(folder); }

void PackageServer::SetShipped(bool shipped) {
    SystemDefineList flags;
    for (const char* name : {"ASSET_BUNDLE_DISABLE", "ASSET_BUNDLE_URL", "DEBUG_MODE", "ASSET_BUNDLE_STMODE",
                             "SAVE_DATA_CRIPT", "VORNA_LIB_DISABLE", "AUTO_SAVE_MINI", "VORNA_VERSION"})
        flags.m_List.push_back({name, shipped && std::string_view(name) == "ASSET_BUNDLE_STMODE", "", "", ""});
    std::ofstream(folder / "builtin/SystemDefine.json") << Json::Write(flags);
    SystemDefine::Reload();
}

void PackageServer::SetReachable(bool reachable) {
    const std::string address = reachable ? Address() : "http://127.0.0.1:1";
    std::ofstream(folder / "builtin/settings.json")
        << Json::Write(BuildSettings{.serverDebug = address, .serverRelease = address});
    SystemDefine::Reload();
}

// A process that may open no more files finds no library.
void PackageServer::HideLibcurl() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    const rlimit none{0, files.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    EXPECT_FALSE(HttpRequest::IsPossible());
    setrlimit(RLIMIT_NOFILE, &files);
}

void PackageServer::Offer(const std::string& name, std::map<std::string, std::string> assets) {
    assets[name];
    const std::string bytes = MakePackage(name, assets);
    const fs::path file = PackagePlaces::Shipped() / name;
    WriteFile(file, bytes);
    const AssetBundleRecord record{name, Package::Open(file)->Checksum(), CRCHelper::Compute(bytes),
                                   static_cast<std::int64_t>(bytes.size())};
    if (const auto* last = index.GetRecord(name)) Withdraw(versionFolder + last->FileName());
    index.UpdateRecord(record);
    Serve(versionFolder + record.FileName(), bytes);
    const std::string indexFile = "\xEF\xBB\xBF" + Json::Write(index);
    Serve(versionFolder + PackagePlaces::IndexName(), indexFile);
    WriteFile(PackagePlaces::Shipped() / PackagePlaces::AssetInfoName, indexFile);
}
