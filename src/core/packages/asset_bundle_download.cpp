// The server's side of the package manager: its list of packages, and the packages themselves.

#include <algorithm>

#include "core/packages/asset_bundle_system_manager.h"
#include "core/packages/http_request.h"
#include "core/packages/package_places.h"
#include "engine/base/text/log.h"

namespace fs = std::filesystem;

namespace {

constexpr double retryAfter = 0.5, retryAfterDiskError = 5, indexTimeout = 60, longestStall = 30;  // seconds
constexpr std::int64_t largestIndex = 4 << 20;
constexpr std::int64_t keptFree = 16 << 20;  // bytes, for saved games

}  // namespace

struct AssetBundleSystemManager::Attempt {
    std::string problem;  // empty: it succeeded
    HttpRequest::Cause cause = HttpRequest::Cause::Connection;
};

Routine AssetBundleSystemManager::FetchIndex() {
    if (PackagePlaces::IsShipped()) {
        Log::Error("{} is missing or of another version",
                   (PackagePlaces::Shipped() / PackagePlaces::AssetInfoName).string());
        co_return;  // no packages: the first scene shows a message
    }
    for (bool told = false;; co_await WaitSeconds{retryAfter}) {
        co_await RequestIndex();
        if (TakeServedIndex()) co_return;
        if (!std::exchange(told, true)) Log::Warning("The list of packages cannot be fetched, trying on");
    }
}

Routine AssetBundleSystemManager::RequestIndex() {
    m_ServedIndex.clear();
    HttpRequest request(PackagePlaces::ServerAddress(PackagePlaces::IndexName()),
                        {.largest = largestIndex, .timeout = indexTimeout});
    co_await WaitUntil{[&request] { return request.IsDone(); }};
    co_await NextFrame();
    if (!request.Failed()) m_ServedIndex = request.Body();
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
    for (const char* ending : {".asset", ".part"}) RemoveLeftovers(ending);
    const int total = m_AssetBundleInfo.GetAllRecordSize();
    m_DownloadCallback(total, total, "");
}

// Fetches one package; the progress counts from `done` to `total`. Goes on until it has succeeded, or until the server
// has a list with another package of that name: m_ServedIndex.
Routine AssetBundleSystemManager::Load_ResToCache(AssetBundleRecord record, int done, int total) {
    for (bool told = false;;) {
        co_await WaitForRoom(record.l1);
        Attempt attempt;
        co_await RequestPackage(record, done, total, &attempt);
        if (attempt.problem.empty()) break;
        if (!std::exchange(told, true))
            Log::Warning("Package {} cannot be fetched, trying on: {}", record.s1, attempt.problem);
        if (attempt.cause == HttpRequest::Cause::NotThere) {
            co_await RequestIndex();
            AssetBundleInfo served;
            if (AssetBundleInfo::Accept(m_ServedIndex, served) && !served.Lists(record)) co_return;
            m_ServedIndex.clear();
        }
        co_await WaitSeconds{attempt.cause == HttpRequest::Cause::Disk ? retryAfterDiskError : retryAfter};
    }
    DownLoadSccessed(record);
    m_DownloadCallback(done + static_cast<int>(record.l1), total, record.s1);
}

Routine AssetBundleSystemManager::WaitForRoom(std::int64_t bytes) {
    std::error_code error;
    fs::create_directories(PackagePlaces::Cache(), error);
    const auto fits = [bytes] {
        std::error_code unknown;  // then the size reads as the largest one
        return fs::space(PackagePlaces::Cache(), unknown).available >= static_cast<std::uintmax_t>(bytes + keptFree);
    };
    if (!fits()) RemoveLeftovers(".part");  // of a download that was killed
    while (!fits()) {
        m_StorageCallback(GetDownLoadSize() + keptFree);
        co_await WaitSeconds{retryAfter};
    }
}

Routine AssetBundleSystemManager::RequestPackage(AssetBundleRecord record, int done, int total, Attempt* attempt) {
    const fs::path part = PackagePlaces::Cache() / (record.FileName() + ".part");
    attempt->problem = "it stalled";
    {
        HttpRequest request(PackagePlaces::ServerAddress(record.FileName()), {.largest = record.l1, .saveTo = part});
        std::int64_t seen = 0;
        double stalled = 0;
        while (!request.IsDone() && stalled <= longestStall) {
            stalled = request.Received() == seen ? stalled + World::Current().clock.UnscaledDelta() : 0;
            seen = request.Received();
            m_DownloadCallback(done + static_cast<int>(seen), total, record.s1);
            co_await NextFrame();
        }
        co_await NextFrame();
        if (request.IsDone()) attempt->problem = request.Error();
        attempt->cause = request.FailureCause();
        if (attempt->cause == HttpRequest::Cause::Disk)
            m_StorageCallback(request.IsDiskFull() ? GetDownLoadSize() + keptFree : 0);
    }
    if (attempt->problem.empty() && !TakeDownloaded(record, part))
        *attempt = {"its checksum is wrong", HttpRequest::Cause::NotThere};
    std::error_code error;
    if (!attempt->problem.empty()) fs::remove(part, error);
}
