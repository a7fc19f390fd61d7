#pragma once

#include <string>

#include "core/packages/asset_bundle_info.h"
#include "core/packages/http_request.h"
#include "engine/base/objects/callback.h"
#include "engine/base/objects/routine.h"

// Requests the server's list of packages once. The file stays empty if that fails or takes longer.
Routine RequestIndex(std::string* file, double seconds = 60, std::string* problem = nullptr);

// Fetches one package into the cache, in as many attempts as it takes. The download is verified under a temporary name
// and only then renamed, so a kill at any moment leaves the old or the new package, never half of one.
class PackageDownload final : public Living {
public:
    static constexpr std::int64_t keptFree = 16 << 20;  // bytes, for saved games

    explicit PackageDownload(AssetBundleRecord record) : m_Record(std::move(record)) {}

    // Ends when the package is in the cache, when the server has a list with another package of that name, or when no
    // request is possible.
    Routine Run();
    std::string newIndex;  // that list's file

    Callback<std::int64_t> onProgress;  // bytes received
    // It waits for free space, or with false for the permission to write. It goes on by itself.
    Callback<bool> onDiskProblem;

private:
    Routine WaitForRoom();
    Routine Request();
    bool Take(const std::filesystem::path& part) const;

    AssetBundleRecord m_Record;
    std::string m_Problem;  // of the last attempt; empty: it succeeded
    HttpRequest::Cause m_Cause = HttpRequest::Cause::Connection;
};
