#pragma once

#include <filesystem>
#include <span>

#include "core/common/singleton_component.h"
#include "core/packages/asset_bundle_info.h"
#include "engine/base/callback.h"
#include "engine/base/package.h"

// Brings the local packages up to date with the server's index, opens those that the start needs and hands out opened
// ones. A download is verified under a temporary name and only then renamed, so a kill at any moment leaves the old or
// the new package, never half of one.
class AssetBundleSystemManager final : public SingletonComponent<AssetBundleSystemManager> {
public:
    using LoadingCallback = Callback<int, int, std::string>;  // done, total, the package's name

    struct AssetBundleData {
        bool isUnload = false;  // UnloadAssetBundleAll leaves it open
        std::string filePath;   // the name that the package itself reports; empty when it didn't open
        std::unique_ptr<Package> assetBundle;
    };

    // The start-up waits for the first, asks the player, clears the second and waits for the third.
    bool downloadInited = false;
    bool downloadStartWait = true;
    bool m_Loading = true;
    LoadingCallback m_DownloadCallback;  // in bytes
    LoadingCallback m_LoadingCallback;   // in packages

    bool IsLoading() const { return m_Loading; }
    int GetDownLoadSize() const;  // bytes to fetch

    // After loading: the essential packages that did not open, and a second attempt to get them.
    std::vector<std::string> MissingPackages() const;
    void LoadAgain();

    Package* GetAssetBundle(std::string_view name) const;  // null unless it is open
    std::vector<const Package*> OpenPackages() const;      // valid until one is closed
    Routine ILoadAssetBundle(std::string name, bool isUnload);
    void UnloadAssetBundle(std::string_view name);  // what was read from it stays usable
    void UnloadAssetBundleAll();

    void Start() override { StartRoutine(StartWork()); }

private:
    using RecordRef = const AssetBundleRecord*;

    Routine StartWork();
    Routine LoadPackages();
    Routine FetchIndex();
    Routine FetchChanged();
    Routine OpenStartPackages();
    Routine Load_ResToCache(AssetBundleRecord record, int done, int total);

    bool IsCached(RecordRef record) const;
    void ClearCache(const AssetBundleRecord& record) const;
    bool CheckLoad_ResToCache(RecordRef record, RecordRef previous) const;
    bool TakeDownloaded(const AssetBundleRecord& record, const std::filesystem::path& part);
    void DownLoadSccessed(const AssetBundleRecord& record);
    void RetireStalePackages();
    void RemoveLeftovers() const;
    void StoreTable(const AssetBundleInfo& table) const;

    std::unique_ptr<Package> Load_CacheToAssetBundle(const AssetBundleRecord& record) const;
    void Register(std::unique_ptr<Package> package, bool isUnload);

    AssetBundleInfo m_AssetBundleInfo;      // the current index
    AssetBundleInfo m_OldAssetBundleTable;  // what the cache held before
    std::vector<AssetBundleData> m_LoadedAssetBundleList;
    int m_LoadedNum = 0;
};

// The two scenes that are never unloaded.
namespace AssetBundleSystemAutoLoader {

inline constexpr std::string_view AssetBundleSystemSceneName = "AssetBundleSystem";
inline constexpr std::string_view CommonSystemSceneName = "CommonSystem";

}  // namespace AssetBundleSystemAutoLoader
