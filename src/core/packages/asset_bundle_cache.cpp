// The local side of the package manager: which files are there, which must come, which may go.

#include <set>

#include "core/common/system_define.h"
#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/package_places.h"
#include "core/platform/app_folders.h"
#include "engine/base/storage/preferences.h"
#include "engine/base/text/json.h"

namespace fs = std::filesystem;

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

// A picture or a sound proves damaged when it is read, which may be long after the start.
void AssetBundleSystemManager::NoteDamage() {
    for (AssetBundleData& loaded : m_LoadedAssetBundleList) {
        if (loaded.isKnownDamaged || !loaded.assetBundle || !loaded.assetBundle->IsDamaged()) continue;
        loaded.isKnownDamaged = true;
        if (const RecordRef record = m_AssetBundleInfo.GetRecord(loaded.filePath)) m_Damaged.push_back(*record);
    }
}

bool AssetBundleSystemManager::CheckLoad_ResToCache(RecordRef record, RecordRef previous) const {
    if (PackagePlaces::IsShipped()) return false;
    if (!record) {
        Log::Error("存在しないアセットバンドルリクエストです");
        return false;
    }
    static const AssetBundleRecord nothing;
    const AssetBundleRecord& held = IsCached(previous) ? *previous : nothing;
    return held.u1 != record->u1 || held.u2 != record->u2 || held.l1 != record->l1;
}

int AssetBundleSystemManager::GetDownLoadSize() const {
    std::int64_t size = 0;
    for (const auto& record : m_AssetBundleInfo.records)
        if (CheckLoad_ResToCache(&record, m_OldAssetBundleTable.GetRecord(record.s1))) size += record.l1;
    return static_cast<int>(std::min<std::int64_t>(size, INT32_MAX));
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

// Quitting between a new index and the end of its download loses the table that named the old files.
void AssetBundleSystemManager::RemoveLeftovers() const {
    std::set<std::string> wanted{PackagePlaces::IndexName()};
    for (const auto& record : m_AssetBundleInfo.records) wanted.insert(record.FileName());
    PackagePlaces::RemoveCached(".asset", wanted);
    PackagePlaces::RemoveCached(".part");
}

void AssetBundleSystemManager::StoreTable(const AssetBundleInfo& table) const {
    Preferences& preferences = Preferences::Current();
    preferences.Set("OldAssetBundleInfo", Json::Write(table));
    // Flushed each time: who quits at the title would download everything again.
    if (!preferences.Flush()) Log::Warning("The table of cached packages could not be kept");
}

void AssetBundleSystemManager::DownLoadSccessed(const AssetBundleRecord& record) {
    const RecordRef previous = m_OldAssetBundleTable.GetRecord(record.s1);
    if (previous && previous->u1 != record.u1) ClearCache(*previous);
    m_OldAssetBundleTable.UpdateRecord(record);
    StoreTable(m_OldAssetBundleTable);
}
