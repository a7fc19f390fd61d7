#include "core/packages/asset_bundle_system_manager.h"

#include <algorithm>
#include <array>

#include "core/common/system_define.h"
#include "core/packages/download_texts.h"
#include "core/packages/package_download.h"
#include "core/packages/package_places.h"
#include "core/packages/pool_resources.h"
#include "engine/base/objects/world.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/log.h"

namespace {

constexpr auto initLoadAssetBundle = std::to_array<std::string_view>(
    {"shader",    "atlas_image",  "exceldb",      "battle_bg",   "scp",         "sound",     "town_bg",      "effect",
     "map_chara", "battle_image", "chara_bustup", "map_objects", "ui_template", "map_event", "commonsystem", "title",
     "menu",      "battle",       "characreate",  "ending",      "town_00",     "town_01",   "town_02",      "town_03",
     "town_04",   "town_05",      "town_06",      "town_07",     "debug"});
constexpr int startCount = static_cast<int>(initLoadAssetBundle.size());

// Without these there is no game. They are small and checked at each start: with a damaged layout in them the start
// would never end, no map would open, or a battle that cannot begin would count as won.
constexpr auto essential = std::to_array<std::string_view>(
    {"commonsystem", "exceldb", "title", "ui_template", "scp", "menu", "battle", "map_event", "map_chara"});

// Used by scripts and the manual; not counted as part of the start.
constexpr auto openedSilently = std::to_array<std::string_view>({"event_image", "manual_image"});

bool IsOpenedAtStart(std::string_view package) {
    return std::ranges::count(initLoadAssetBundle, package) + std::ranges::count(openedSilently, package) > 0;
}

bool IsPictureOrSound(std::string_view asset) {
    constexpr auto endings = std::to_array<std::string_view>({".webp", ".sheet", ".ogg", ".wav"});
    return std::ranges::any_of(endings, [&](std::string_view ending) { return asset.ends_with(ending); });
}

}  // namespace

Routine AssetBundleSystemManager::StartWork() {
    if (SystemDefine::I().GetSystemDefineData("ASSET_BUNDLE_DISABLE")) {
        downloadInited = true;
    } else {
        const auto index =
            FileExistsRead(PackagePlaces::IsShipped() ? PackagePlaces::Shipped() / PackagePlaces::AssetInfoName
                                                      : PackagePlaces::Cache() / PackagePlaces::IndexName());
        if (!index || !AssetBundleInfo::Accept(*index, m_AssetBundleInfo))
            co_await FetchIndex();
        else
            co_await RenewIndex();
        if (!m_AssetBundleInfo.records.empty()) CompareWithCache();  // without a list it would clear the cache
        downloadInited = true;
        co_await WaitUntil{[this] { return !downloadStartWait; }};
        CheckEssentials();
        co_await FetchChanged();
        if (GetDownLoadSize() == 0) co_await OpenStartPackages();  // else this machine cannot download
        // The files are as listed, so only another list can help.
        if (!IsComplete() && !PackagePlaces::IsShipped()) WriteFile(PackagePlaces::RenewalMark(), "");
    }
    m_LoadingCallback(startCount, startCount, "GameSystem Load");
    m_Loading = false;
}

// A damaged one counts as missing. Its file stays until the new one is whole.
void AssetBundleSystemManager::CheckEssentials() {
    for (const auto name : essential) {
        const RecordRef record = m_AssetBundleInfo.GetRecord(name);
        if (record && IsCached(record) && !IsUsable(*record))
            (PackagePlaces::IsShipped() ? m_AssetBundleInfo : m_OldAssetBundleTable).RemoveRecord(name);
    }
}

// The game can do without a picture or a sound, but not without a layout, a table or a script.
bool AssetBundleSystemManager::IsUsable(const AssetBundleRecord& record) const {
    if (!IsCached(&record)) return false;
    if (PackagePlaces::IsIntact(record)) return true;
    const auto package = Package::Open(PackagePlaces::FileOf(record), record.u1);
    return package && package->Name() == record.s1 &&
           std::ranges::all_of(package->Assets(), [&](const std::string& asset) {
               return IsPictureOrSound(asset) || package->Read(asset);
           });
}

std::unique_ptr<Package> AssetBundleSystemManager::Load_CacheToAssetBundle(const AssetBundleRecord& record) {
    if (!IsCached(&record)) {
        Log::Error("AssetBundleCache is not {}", record.s1);
        return nullptr;
    }
    auto package = Package::Open(PackagePlaces::FileOf(record),
                                 PackagePlaces::IsShipped() ? std::nullopt : std::optional(record.u1));
    if (!package || package->Name() != record.s1) m_Damaged.push_back(record);
    return package;
}

// Templates and scenes of an opened package can be used at once, with their pictures. Figures are many: their sheets
// come when one is made.
void AssetBundleSystemManager::Register(std::unique_ptr<Package> package, bool isUnload) {
    if (package && !LoadTemplates(*package)) package.reset();
    if (package) Pool_Resources::I().Take(*package);
    std::string name = package ? package->Name() : std::string();
    m_LoadedAssetBundleList.push_back({isUnload, std::move(name), std::move(package)});
}

// A place can do without a picture, but not without its layout: then its package counts as not open.
bool AssetBundleSystemManager::LoadTemplates(const Package& package) {
    for (const auto& asset : package.Assets())
        if (asset.ends_with(".xml"))
            if (const auto text = package.Read(asset))
                World::Current().templates.LoadText(*text, package.Name() + "/" + asset);
    if (!package.IsDamaged()) return true;
    World::Current().templates.Forget(package.Name() + "/");
    if (const RecordRef record = m_AssetBundleInfo.GetRecord(package.Name())) m_Damaged.push_back(*record);
    return false;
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

void AssetBundleSystemManager::Update() {
    if (m_Loading) return;
    NoteDamage();
    if (!m_Damaged.empty() && !m_Fetch.IsRunning()) m_Fetch = StartRoutine(FetchDamaged());
}

bool AssetBundleSystemManager::IsComplete() const {
    return std::ranges::all_of(essential, [this](std::string_view name) { return GetAssetBundle(name) != nullptr; });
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

std::unique_ptr<Package> AssetBundleSystemManager::OpenAhead(std::string_view name) {
    const RecordRef record = m_AssetBundleInfo.GetRecord(name);
    return record && IsUsable(*record) ? Load_CacheToAssetBundle(*record) : nullptr;
}

Routine AssetBundleSystemManager::ILoadAssetBundle(std::string name, bool isUnload) {
    if (GetAssetBundle(name)) co_return;
    const RecordRef record = m_AssetBundleInfo.GetRecord(name);
    if (record)
        co_await FetchAndOpen(*record, isUnload);
    else if (!PackagePlaces::IsShipped())
        Log::Error("存在しないアセットバンドルリクエストです");
    if (!GetAssetBundle(name)) Log::Error("[AssetBundleSystemManager] LoadAssetBundle Error!!! {}", name);
}

Routine AssetBundleSystemManager::FetchAndOpen(AssetBundleRecord record, bool isUnload) {
    if (!PackagePlaces::IsShipped() && !IsUsable(record)) {
        m_Fetch.Stop();  // the player waits for this one
        m_Fetch = StartRoutine(Load_ResToCache(record, 0, static_cast<int>(record.l1)));
        co_await m_Fetch;
        if (LeaveToNextStart(std::exchange(m_ServedIndex, {}))) co_return;
    }
    Register(Load_CacheToAssetBundle(record), isUnload);
    co_await NextFrame();
}

// A picture or a sound proves damaged when it is read, which may be long after the start.
void AssetBundleSystemManager::NoteDamage() {
    for (AssetBundleData& loaded : m_LoadedAssetBundleList) {
        if (loaded.isKnownDamaged || !loaded.assetBundle || !loaded.assetBundle->IsDamaged()) continue;
        loaded.isKnownDamaged = true;
        if (const RecordRef record = m_AssetBundleInfo.GetRecord(loaded.filePath)) m_Damaged.push_back(*record);
    }
}

// Fetches a damaged package again while the game goes on. Its file stays until the new one is whole: without it, the
// next start would have to wait for the server. A shipped one cannot be fetched.
Routine AssetBundleSystemManager::FetchDamaged() {
    const AssetBundleRecord record = m_Damaged.front();
    if (PackagePlaces::IsShipped()) {
        notice = &DownloadTexts::damaged;
    } else if (!PackagePlaces::IsIntact(record)) {
        PackageDownload download(record);
        co_await download.Run();
        // A map may have been left meanwhile.
        if (!LeaveToNextStart(download.newIndex) && IsOpenedAtStart(record.s1) && !GetAssetBundle(record.s1))
            Register(Load_CacheToAssetBundle(record), true);
    }
    m_Damaged.pop_front();
}

// The packages of a new list would not fit the others of this run, and the next start may have no server to fetch them
// from. So it is only noted that there is one.
bool AssetBundleSystemManager::LeaveToNextStart(const std::string& index) {
    if (!HttpRequest::IsPossible()) {
        notice = &DownloadTexts::cannotDownload;
        return true;
    }
    if (index.empty()) return false;
    WriteFile(PackagePlaces::RenewalMark(), "");
    notice = &DownloadTexts::renewed;
    return true;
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
