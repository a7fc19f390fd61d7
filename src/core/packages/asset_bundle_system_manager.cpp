#include "core/packages/asset_bundle_system_manager.h"

#include <algorithm>
#include <array>

#include "core/common/system_define.h"
#include "core/packages/http_request.h"
#include "core/packages/package_places.h"
#include "core/packages/pool_resources.h"
#include "engine/base/json.h"
#include "engine/base/preferences.h"

namespace {

constexpr double retryAfter = 0.5, indexTimeout = 60, longestStall = 30;  // seconds
constexpr std::int64_t largestIndex = 4 << 20;

constexpr auto initLoadAssetBundle = std::to_array<std::string_view>(
    {"shader",    "atlas_image",  "exceldb",      "battle_bg",   "scp",         "sound",     "town_bg",      "effect",
     "map_chara", "battle_image", "chara_bustup", "map_objects", "ui_template", "map_event", "commonsystem", "title",
     "menu",      "battle",       "characreate",  "ending",      "town_00",     "town_01",   "town_02",      "town_03",
     "town_04",   "town_05",      "town_06",      "town_07",     "debug"});
constexpr int startCount = static_cast<int>(initLoadAssetBundle.size());

// Used by scripts and the manual; not counted as part of the start.
constexpr auto openedSilently = std::to_array<std::string_view>({"event_image", "manual_image"});

constexpr auto essential = std::to_array<std::string_view>({"commonsystem", "exceldb", "title", "ui_template"});

}  // namespace

Routine AssetBundleSystemManager::StartWork() {
    if (SystemDefine::I().GetSystemDefineData("ASSET_BUNDLE_DISABLE")) {
        downloadInited = true;
    } else {
        const auto index = PackagePlaces::FileExistsRead(PackagePlaces::IsShipped()
                                                             ? PackagePlaces::Shipped() / PackagePlaces::AssetInfoName
                                                             : PackagePlaces::Cache() / PackagePlaces::IndexName());
        if (!index || !AssetBundleInfo::Accept(*index, m_AssetBundleInfo)) co_await FetchIndex();

        const std::string table = Preferences::Current().Get("OldAssetBundleInfo");
        if (table.empty() || !Json::Read(table, m_OldAssetBundleTable).empty())
            m_OldAssetBundleTable = {BuildParam::ASSET_BUNDLE_VERSION, {}};
        RetireStalePackages();
        if (!PackagePlaces::IsShipped()) StoreTable(m_AssetBundleInfo);
        downloadInited = true;
        co_await WaitUntil{[this] { return !downloadStartWait; }};
        co_await LoadPackages();
    }
    m_LoadingCallback(startCount, startCount, "GameSystem Load");
    m_Loading = false;
}

Routine AssetBundleSystemManager::LoadPackages() {
    co_await FetchChanged();
    co_await OpenStartPackages();
}

Routine AssetBundleSystemManager::FetchIndex() {
    if (PackagePlaces::IsShipped()) {
        Log::Error("{} is missing or of another version",
                   (PackagePlaces::Shipped() / PackagePlaces::AssetInfoName).string());
        co_return;  // no packages: the start-up tells the player
    }
    for (bool told = false;; co_await WaitSeconds{retryAfter}) {
        HttpRequest request(PackagePlaces::ServerAddress(PackagePlaces::IndexName()),
                            {.largest = largestIndex, .timeout = indexTimeout});
        co_await WaitUntil{[&request] { return request.IsDone(); }};
        co_await NextFrame();
        if (!request.Failed() && AssetBundleInfo::Accept(request.Body(), m_AssetBundleInfo)) {
            PackagePlaces::WriteFile(PackagePlaces::Cache() / PackagePlaces::IndexName(), request.Body());
            co_return;
        }
        if (!std::exchange(told, true))
            Log::Warning("The list of packages cannot be fetched, trying on: {}",
                         request.Failed() ? request.Error() : "not a list of this version");
    }
}

Routine AssetBundleSystemManager::FetchChanged() {
    const int total = m_AssetBundleInfo.GetAllRecordSize();
    int done = 0;
    bool fetched = false;
    const auto records = m_AssetBundleInfo.records;
    for (const auto& record : records) {
        if (CheckLoad_ResToCache(&record, m_OldAssetBundleTable.GetRecord(record.s1))) {
            co_await Load_ResToCache(record, done, total);
            fetched = true;
        }
        done += static_cast<int>(record.l1);
    }
    if (!fetched) co_return;
    RemoveLeftovers();
    m_DownloadCallback(total, total, "");
}

// Fetches one package; the progress counts from `done` to `total`. Goes on until it has succeeded.
Routine AssetBundleSystemManager::Load_ResToCache(AssetBundleRecord record, int done, int total) {
    const auto part = PackagePlaces::Cache() / (record.FileName() + ".part");
    for (bool told = false;; co_await WaitSeconds{retryAfter}) {
        std::error_code error;
        std::filesystem::create_directories(PackagePlaces::Cache(), error);
        std::string problem = "it stalled";
        {
            HttpRequest request(PackagePlaces::ServerAddress(record.FileName()),
                                {.largest = record.l1, .saveTo = part});
            std::int64_t seen = 0;
            double stalled = 0;
            while (!request.IsDone() && stalled <= longestStall) {
                stalled = request.Received() == seen ? stalled + World::Current().clock.UnscaledDelta() : 0;
                seen = request.Received();
                m_DownloadCallback(done + static_cast<int>(seen), total, record.s1);
                co_await NextFrame();
            }
            co_await NextFrame();
            if (request.IsDone()) problem = request.Failed() ? request.Error() : "";
        }
        if (problem.empty() && TakeDownloaded(record, part)) break;
        std::filesystem::remove(part, error);
        if (!std::exchange(told, true))
            Log::Warning("Package {} cannot be fetched, trying on: {}", record.s1,
                         problem.empty() ? "its checksum is wrong" : problem);
    }
    DownLoadSccessed(record);
    m_DownloadCallback(done + static_cast<int>(record.l1), total, record.s1);
}

std::unique_ptr<Package> AssetBundleSystemManager::Load_CacheToAssetBundle(const AssetBundleRecord& record) const {
    if (!IsCached(&record)) {
        Log::Error("AssetBundleCache is not {}", record.s1);
        return nullptr;
    }
    const bool isShipped = PackagePlaces::IsShipped();
    const auto file = isShipped ? PackagePlaces::Shipped() / record.s1 : PackagePlaces::Cache() / record.FileName();
    // These are small, and with one wrong byte in them the start would never end.
    const bool isChecked = std::ranges::count(essential, record.s1) > 0;
    if (isChecked && PackagePlaces::ChecksumOf(file) != record.u2)
        Log::Error("Package {} cannot be opened: it is missing or damaged", file.string());
    else if (auto package = Package::Open(file, isShipped ? std::nullopt : std::optional(record.u1)))
        return package;
    ClearCache(record);  // the next attempt fetches it again
    return nullptr;
}

// Templates and scenes of an opened package can be used at once, with their pictures. Figures are many: their sheets
// come when one is made.
void AssetBundleSystemManager::Register(std::unique_ptr<Package> package, bool isUnload) {
    if (package) {
        for (const auto& asset : package->Assets())
            if (asset.ends_with(".xml"))
                if (const auto text = package->Read(asset))
                    World::Current().templates.LoadText(*text, package->Name() + "/" + asset);
        Pool_Resources::I().Take(*package);
    }
    std::string name = package ? package->Name() : std::string();
    m_LoadedAssetBundleList.push_back({isUnload, std::move(name), std::move(package)});
}

Routine AssetBundleSystemManager::OpenStartPackages() {
    m_LoadedNum = 0;
    for (const auto name : initLoadAssetBundle) {
        const RecordRef record = m_AssetBundleInfo.GetRecord(name);
        if (!record) continue;
        m_LoadingCallback(m_LoadedNum, startCount, std::string(name));
        Register(Load_CacheToAssetBundle(*record), true);
        ++m_LoadedNum;
    }
    for (const auto name : openedSilently)
        if (const RecordRef record = m_AssetBundleInfo.GetRecord(name))
            Register(Load_CacheToAssetBundle(*record), true);

    // The renderer builds its few shaders when it needs them; the two steps keep their place in the progress.
    co_await NextFrame();
    m_LoadingCallback(startCount, startCount, "CustomShaderVariantCollection WarmUp");
    co_await NextFrame();
    m_LoadingCallback(startCount, startCount, "ShaderVariants_ProjectSetting WarmUp");
    co_await NextFrame();
}

std::vector<std::string> AssetBundleSystemManager::MissingPackages() const {
    std::vector<std::string> missing;
    for (const auto name : essential)
        if (!GetAssetBundle(name)) missing.emplace_back(name);
    return missing;
}

void AssetBundleSystemManager::LoadAgain() {
    while (!m_LoadedAssetBundleList.empty()) {
        const std::string name = m_LoadedAssetBundleList.back().filePath;
        name.empty() ? m_LoadedAssetBundleList.pop_back() : UnloadAssetBundle(name);
    }
    m_AssetBundleInfo = {};
    downloadInited = false;
    m_Loading = true;
    std::error_code error;  // the index too: it may name packages that the server no longer has
    std::filesystem::remove(PackagePlaces::Cache() / PackagePlaces::IndexName(), error);
    StartRoutine(StartWork());
}

std::vector<const Package*> AssetBundleSystemManager::OpenPackages() const {
    std::vector<const Package*> packages;
    for (const auto& entry : m_LoadedAssetBundleList)
        if (entry.assetBundle) packages.push_back(entry.assetBundle.get());
    return packages;
}

Package* AssetBundleSystemManager::GetAssetBundle(std::string_view name) const {
    for (const auto& loaded : m_LoadedAssetBundleList)
        if (loaded.filePath == name && loaded.assetBundle) return loaded.assetBundle.get();
    return nullptr;
}

Routine AssetBundleSystemManager::ILoadAssetBundle(std::string name, bool isUnload) {
    if (GetAssetBundle(name)) co_return;
    const RecordRef record = m_AssetBundleInfo.GetRecord(name);
    const bool mustFetch = CheckLoad_ResToCache(record, record);
    if (record) {
        const AssetBundleRecord wanted = *record;
        if (mustFetch) co_await Load_ResToCache(wanted, 0, static_cast<int>(wanted.l1));
        if (auto package = Load_CacheToAssetBundle(wanted)) {
            Register(std::move(package), isUnload);
            co_await NextFrame();
        }
    }
    if (!GetAssetBundle(name)) Log::Error("[AssetBundleSystemManager] LoadAssetBundle Error!!! {}", name);
}

void AssetBundleSystemManager::UnloadAssetBundle(std::string_view name) {
    const auto found = std::ranges::find(m_LoadedAssetBundleList, name, &AssetBundleData::filePath);
    if (found == m_LoadedAssetBundleList.end()) return;
    World::Current().templates.Forget(found->filePath + "/");
    Pool_Resources::I().Forget(found->filePath);
    m_LoadedAssetBundleList.erase(found);
}

void AssetBundleSystemManager::UnloadAssetBundleAll() {
    std::vector<std::string> closing;
    for (const auto& loaded : m_LoadedAssetBundleList)
        if (!loaded.isUnload) closing.push_back(loaded.filePath);
    for (const auto& name : closing) UnloadAssetBundle(name);
}
