// The server's side of the package manager: its list of packages, and the packages themselves.

#include <algorithm>

#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/package_download.h"
#include "core/packages/package_places.h"
#include "engine/base/text/log.h"

Routine AssetBundleSystemManager::FetchIndex() {
    if (PackagePlaces::IsShipped()) {
        Log::Error("{} is missing or of another version",
                   (PackagePlaces::Shipped() / PackagePlaces::AssetInfoName).string());
        co_return;  // no packages: the first scene shows a message
    }
    for (bool told = false;; co_await WaitSeconds{0.5}) {
        co_await RequestIndex(&m_ServedIndex);
        if (TakeServedIndex()) co_return;
        if (!std::exchange(told, true)) Log::Warning("The list of packages cannot be fetched, trying on");
    }
}

bool AssetBundleSystemManager::TakeServedIndex() {
    const std::string file = std::exchange(m_ServedIndex, {});
    if (!AssetBundleInfo::Accept(file, m_AssetBundleInfo)) return false;
    PackagePlaces::WriteFile(PackagePlaces::Cache() / PackagePlaces::IndexName(), file);
    return true;
}

Routine AssetBundleSystemManager::FetchChanged() {
    bool fetched = false;
    for (;; fetched = true) {
        int done = 0;  // bytes of the packages before the next one that must be fetched
        const auto& records = m_AssetBundleInfo.records;
        const auto next = std::ranges::find_if(records, [&](const AssetBundleRecord& record) {
            if (CheckLoad_ResToCache(&record, m_OldAssetBundleTable.GetRecord(record.s1))) return true;
            done += static_cast<int>(record.l1);
            return false;
        });
        if (next == records.end()) break;
        co_await Load_ResToCache(*next, done, m_AssetBundleInfo.GetAllRecordSize());
        const int agreed = GetDownLoadSize();
        if (!TakeServedIndex()) continue;
        RetireStalePackages();
        downloadStartWait = GetDownLoadSize() > agreed;
        co_await WaitUntil{[this] { return !downloadStartWait; }};
    }
    if (!fetched) co_return;
    RemoveLeftovers();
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
    if (m_ServedIndex.empty()) DownLoadSccessed(record);
}
