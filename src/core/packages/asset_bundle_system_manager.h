#pragma once

#include <array>
#include <deque>

#include "core/common/singleton_component.h"
#include "core/packages/asset_bundle_info.h"
#include "engine/base/objects/callback.h"
#include "engine/base/storage/package.h"

// Brings the local packages up to date with the server's index, opens those that the start needs and hands out opened
// ones.
class AssetBundleSystemManager final : public SingletonComponent<AssetBundleSystemManager> {
public:
    using LoadingCallback = Callback<int, int, std::string>;  // done, total, the package's name

    struct AssetBundleData {
        bool isUnload = false;  // UnloadAssetBundleAll leaves it open
        std::string filePath;   // the name that the package itself reports; empty when it didn't open
        std::unique_ptr<Package> assetBundle;
        bool isKnownDamaged = false;
    };

    // The start-up waits for the first, asks the player, clears the second and waits for the third.
    bool downloadInited = false;
    bool downloadStartWait = true;
    bool m_Loading = true;
    LoadingCallback m_DownloadCallback;  // in bytes
    LoadingCallback m_LoadingCallback;   // in packages
    // The download waits for so many free bytes, or with 0 for the permission to write. It goes on by itself.
    Callback<std::int64_t> m_StorageCallback;
    // What the player is to be told during play, in both languages. GameSystem shows it and sets it back to null.
    const std::array<const char*, 2>* notice = nullptr;

    bool IsLoading() const { return m_Loading; }
    int GetDownLoadSize() const;  // bytes to fetch
    bool IsComplete() const;      // after loading: whether the game can begin

    Package* GetAssetBundle(std::string_view name) const;  // null unless it is open
    std::vector<const Package*> OpenPackages() const;      // valid until one is closed
    // To read from it before its scene is loaded; null while it has to be downloaded first.
    std::unique_ptr<Package> OpenAhead(std::string_view name);
    Routine ILoadAssetBundle(std::string name, bool isUnload);
    void UnloadAssetBundle(std::string_view name);  // what was read from it stays usable
    void UnloadAssetBundleAll();

    void Start() override { StartRoutine(StartWork()); }
    void Update() override;

private:
    using RecordRef = const AssetBundleRecord*;

    Routine StartWork();
    Routine FetchIndex();
    Routine RenewIndex();
    bool TakeServedIndex();
    Routine FetchChanged();
    Routine OpenStartPackages();
    Routine Load_ResToCache(AssetBundleRecord record, int done, int total);
    Routine FetchAndOpen(AssetBundleRecord record, bool isUnload);
    Routine FetchDamaged();
    bool LeaveToNextStart(const std::string& index);

    bool IsCached(RecordRef record) const;
    bool IsUsable(const AssetBundleRecord& record) const;
    void ClearCache(const AssetBundleRecord& record) const;
    void CheckEssentials();
    void NoteDamage();
    bool CheckLoad_ResToCache(const AssetBundleRecord& record, RecordRef previous) const;
    void DownLoadSccessed(const AssetBundleRecord& record);
    void CompareWithCache();
    void RetireStalePackages();

    std::unique_ptr<Package> Load_CacheToAssetBundle(const AssetBundleRecord& record);
    void Register(std::unique_ptr<Package> package, bool isUnload);
    bool LoadTemplates(const Package& package);

    AssetBundleInfo m_AssetBundleInfo;        // the current index
    AssetBundleInfo m_OldAssetBundleTable;    // what the cache held before
    std::string m_ServedIndex;                // the server's index file, until it is the current one
    std::deque<AssetBundleRecord> m_Damaged;  // to be fetched again
    RoutineHandle m_Fetch;                    // after the start: one package at a time
    std::vector<AssetBundleData> m_LoadedAssetBundleList;
    int m_LoadedNum = 0;
};

// The two scenes that are never unloaded.
namespace AssetBundleSystemAutoLoader {

inline constexpr std::string_view AssetBundleSystemSceneName = "AssetBundleSystem";
inline constexpr std::string_view CommonSystemSceneName = "CommonSystem";

}  // namespace AssetBundleSystemAutoLoader
