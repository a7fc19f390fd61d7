#include "core/packages/package_download.h"

#include "core/packages/package_places.h"
#include "engine/base/objects/world.h"
#include "engine/base/text/log.h"

namespace fs = std::filesystem;

namespace {

constexpr double retryAfter = 0.5, retryAfterDiskError = 5, longestStall = 30;  // seconds
constexpr std::int64_t largestIndex = 4 << 20;

}  // namespace

Routine RequestIndex(std::string* file, double seconds, std::string* problem) {
    file->clear();
    HttpRequest request(PackagePlaces::ServerAddress(PackagePlaces::IndexName()),
                        {.largest = largestIndex, .timeout = seconds, .newConnection = true});
    co_await WaitUntil{[&request] { return request.IsDone(); }};
    co_await NextFrame();
    if (!request.Failed()) *file = request.Body();
    if (problem) *problem = request.Error();
}

Routine PackageDownload::Run() {
    for (bool told = false;;) {
        co_await WaitForRoom();
        co_await Request();
        if (m_Problem.empty()) break;
        if (!std::exchange(told, true)) Log::Warning("Package {} cannot be fetched yet: {}", m_Record.s1, m_Problem);
        if (!HttpRequest::IsPossible()) co_return;
        if (m_Cause == HttpRequest::Cause::NotThere) {
            co_await RequestIndex(&newIndex);
            AssetBundleInfo served;
            if (AssetBundleInfo::Accept(newIndex, served) && !served.Lists(m_Record)) co_return;
            newIndex.clear();
        }
        co_await WaitSeconds{m_Cause == HttpRequest::Cause::Disk ? retryAfterDiskError : retryAfter};
    }
    onProgress(m_Record.l1);
}

Routine PackageDownload::WaitForRoom() {
    std::error_code error;
    fs::create_directories(PackagePlaces::Cache(), error);
    const auto fits = [this] {
        std::error_code unknown;  // then the size reads as the largest one
        return fs::space(PackagePlaces::Cache(), unknown).available >=
               static_cast<std::uintmax_t>(m_Record.l1 + keptFree);
    };
    if (!fits()) PackagePlaces::RemoveCached(".part");  // of a download that was killed
    while (!fits()) {
        onDiskProblem(true);
        co_await WaitSeconds{retryAfter};
    }
}

Routine PackageDownload::Request() {
    const fs::path part = PackagePlaces::Cache() / (m_Record.FileName() + ".part");
    const bool isRetry = !m_Problem.empty();
    m_Problem = "it stalled";
    {
        HttpRequest request(PackagePlaces::ServerAddress(m_Record.FileName()),
                            {.largest = m_Record.l1, .saveTo = part, .newConnection = isRetry});
        std::int64_t seen = 0;
        double stalled = 0;
        while (!request.IsDone() && stalled <= longestStall) {
            stalled = request.Received() == seen ? stalled + World::Current().clock.UnscaledDelta() : 0;
            seen = request.Received();
            onProgress(seen);
            co_await NextFrame();
        }
        co_await NextFrame();
        if (request.IsDone()) m_Problem = request.Error();
        m_Cause = request.FailureCause();
        if (m_Cause == HttpRequest::Cause::Disk) onDiskProblem(request.IsDiskFull());
    }
    if (m_Problem.empty() && !Take(part)) {
        m_Problem = "its checksum is wrong";
        m_Cause = HttpRequest::Cause::NotThere;
    }
    std::error_code error;
    if (!m_Problem.empty()) fs::remove(part, error);
}

bool PackageDownload::Take(const fs::path& part) const {
    if (PackagePlaces::ChecksumOf(part) != m_Record.u2) return false;
    std::error_code error;
    fs::rename(part, PackagePlaces::Cache() / m_Record.FileName(), error);
    return !error;
}
