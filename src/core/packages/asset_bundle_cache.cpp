// Brings the cache up to date: which packages are there, which must be fetched, which may go.

#include <algorithm>
#include <fmt/format.h>
#include <set>

#include "core/common/system_define.h"
#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/package_download.h"
#include "core/packages/package_places.h"
#include "engine/base/storage/preferences.h"
#include "engine/base/storage/store_disk.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/json.h"
#include "engine/base/text/log.h"

namespace fs = std::filesystem;

namespace {

void StoreTable(const AssetBundleInfo& table) {
    Preferences& preferences = Preferences::Current();
    preferences.Set("OldAssetBundleInfo", Json::Write(table));
    // Flushed each time: who quits at the title would download everything again.
    if (!preferences.Flush()) Log::Warning("The table of cached packages could not be kept");
}

// Changes with each update of the program, whose packages may have changed with it.
std::string ThisProgram() {
    const FileStamp file("/proc/self/exe");
    return fmt::format("[{},{}]", file.size, file.seconds);
}

// The program that took the cached list of packages.
constexpr std::string_view programKey = "AssetBundleProgram";

// Quitting between a new index and the end of its download loses the table that named the old files.
void RemoveLeftovers(const AssetBundleInfo& index) {
    std::set<std::string> wanted{PackagePlaces::IndexName()};
    for (const auto& record : index.records) wanted.insert(record.FileName());
    PackagePlaces::RemoveCached(".asset", wanted);
    PackagePlaces::RemoveCached(".part");
}

}  // namespace

bool AssetBundleSystemManager::IsCached(RecordRef record) const {
    if (PackagePlaces::IsShipped()) return true;
    std::error_code error;
    return record && fs::is_regular_file(PackagePlaces::Cache() / record->FileName(), error);
}

void AssetBundleSystemManager::ClearCache(const AssetBundleRecord& record) const {
    if (PackagePlaces::IsShipped()) return;
    if (record.s1.empty()) return Log::Warning("[AssetBundleSystemManager] Argument Error");
    std::error_code error;
    fs::remove(PackagePlaces::Cache() / record.FileName(), error);
}

bool AssetBundleSystemManager::CheckLoad_ResToCache(const AssetBundleRecord& record, RecordRef previous) const {
    if (PackagePlaces::IsShipped()) return false;
    static const AssetBundleRecord nothing;
    const AssetBundleRecord& held = IsCached(previous) ? *previous : nothing;
    return held.u1 != record.u1 || held.u2 != record.u2 || held.l1 != record.l1;
}

int AssetBundleSystemManager::GetDownLoadSize() const {
    std::int64_t size = 0;
    for (const auto& record : m_AssetBundleInfo.records)
        if (CheckLoad_ResToCache(record, m_OldAssetBundleTable.GetRecord(record.s1))) size += record.l1;
    return static_cast<int>(std::min<std::int64_t>(size, INT32_MAX));
}

void AssetBundleSystemManager::CompareWithCache() {
    const std::string table = Preferences::Current().Get("OldAssetBundleInfo");
    if (table.empty() || !Json::Read(table, m_OldAssetBundleTable).empty())
        m_OldAssetBundleTable = {BuildParam::ASSET_BUNDLE_VERSION, {}};
    RetireStalePackages();
    if (!PackagePlaces::IsShipped()) StoreTable(m_AssetBundleInfo);
}

void AssetBundleSystemManager::RetireStalePackages() {
    std::vector<AssetBundleRecord> stale;
    for (const auto& record : m_OldAssetBundleTable.records)
        if (!m_AssetBundleInfo.GetRecord(record.s1)) stale.push_back(record);
    for (const auto& record : stale) {
        ClearCache(record);
        m_OldAssetBundleTable.RemoveRecord(record.s1);
    }
}

void AssetBundleSystemManager::DownLoadSccessed(const AssetBundleRecord& record) {
    const RecordRef previous = m_OldAssetBundleTable.GetRecord(record.s1);
    if (previous && previous->u1 != record.u1) ClearCache(*previous);
    m_OldAssetBundleTable.UpdateRecord(record);
    StoreTable(m_OldAssetBundleTable);
}

Routine AssetBundleSystemManager::FetchIndex() {
    if (PackagePlaces::IsShipped()) {
        Log::Error("{} is missing or of another version",
                   (PackagePlaces::Shipped() / PackagePlaces::AssetInfoName).string());
        co_return;  // no packages: the first scene shows a message
    }
    for (bool told = false;; co_await WaitSeconds{0.5}) {
        std::string problem;
        co_await RequestIndex(&m_ServedIndex, 60, &problem);
        if (TakeServedIndex()) co_return;
        if (problem.empty()) problem = "it is damaged, or of another version";
        if (!std::exchange(told, true)) Log::Warning("The list of packages cannot be fetched yet: {}", problem);
        if (!HttpRequest::IsPossible()) co_return;  // the first scene shows a message
    }
}

// Takes the newer list if an earlier run found that the server has one, or if the program was updated since. Without
// the server, or without space to store it, the game goes on with the old list, whose packages are there.
Routine AssetBundleSystemManager::RenewIndex() {
    constexpr double patience = 5;  // seconds; the player sees only the logo meanwhile
    const fs::path mark = PackagePlaces::RenewalMark();
    std::error_code error;
    const bool isWanted = fs::exists(mark, error) || Preferences::Current().Get(programKey) != ThisProgram();
    if (PackagePlaces::IsShipped() || !isWanted) co_return;
    std::string file;
    co_await RequestIndex(&file, patience);
    AssetBundleInfo served;
    if (!AssetBundleInfo::Accept(file, served) || !WriteFile(PackagePlaces::Cache() / PackagePlaces::IndexName(), file))
        co_return;
    m_AssetBundleInfo = std::move(served);
    Preferences::Current().Set(programKey, ThisProgram());
    fs::remove(mark, error);
}

bool AssetBundleSystemManager::TakeServedIndex() {
    const std::string file = std::exchange(m_ServedIndex, {});
    if (!AssetBundleInfo::Accept(file, m_AssetBundleInfo)) return false;
    WriteFile(PackagePlaces::Cache() / PackagePlaces::IndexName(), file);
    Preferences::Current().Set(programKey, ThisProgram());
    return true;
}

Routine AssetBundleSystemManager::FetchChanged() {
    bool fetched = false;
    for (;; fetched = true) {
        int done = 0;  // bytes of the packages before the next one that must be fetched
        const auto& records = m_AssetBundleInfo.records;
        const auto next = std::ranges::find_if(records, [&](const AssetBundleRecord& record) {
            if (CheckLoad_ResToCache(record, m_OldAssetBundleTable.GetRecord(record.s1))) return true;
            done += static_cast<int>(record.l1);
            return false;
        });
        if (next == records.end()) break;
        co_await Load_ResToCache(*next, done, m_AssetBundleInfo.GetAllRecordSize());
        if (!HttpRequest::IsPossible()) co_return;
        const int agreed = GetDownLoadSize();
        if (!TakeServedIndex()) continue;
        RetireStalePackages();
        downloadStartWait = GetDownLoadSize() > agreed;
        co_await WaitUntil{[this] { return !downloadStartWait; }};
    }
    if (!fetched) co_return;
    RemoveLeftovers(m_AssetBundleInfo);
    const int total = m_AssetBundleInfo.GetAllRecordSize();
    m_DownloadCallback(total, total, "");
}

// Fetches one package; the progress counts from `done` to `total`. If the server has a list with another package of
// that name, it is in m_ServedIndex instead.
Routine AssetBundleSystemManager::Load_ResToCache(AssetBundleRecord record, int done, int total) {
    PackageDownload download(record);
    download.onProgress = {
        this, [&](std::int64_t bytes) { m_DownloadCallback(done + static_cast<int>(bytes), total, record.s1); }};
    download.onDiskProblem = {
        this, [this](bool isFull) { m_StorageCallback(isFull ? GetDownLoadSize() + PackageDownload::keptFree : 0); }};
    co_await download.Run();
    m_ServedIndex = std::move(download.newIndex);
    if (m_ServedIndex.empty() && HttpRequest::IsPossible()) DownLoadSccessed(record);
}
