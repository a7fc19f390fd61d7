#include "core/packages/package_places.h"

#include <fmt/core.h>
#include <fstream>

#include "core/common/sbt.h"
#include "core/packages/asset_bundle_info.h"
#include "core/packages/crc_helper.h"
#include "core/platform/app_folders.h"
#include "engine/base/text/log.h"

namespace fs = std::filesystem;

std::string PackagePlaces::PackageOfScene(std::string_view name) { return (Sbt::i() + name).ToLower(); }

bool PackagePlaces::IsShipped() { return SystemDefine::I().GetSystemDefineData("ASSET_BUNDLE_STMODE"); }
fs::path PackagePlaces::Shipped() { return AppFolders::I().shipped / VersionName; }
fs::path PackagePlaces::Cache() { return AppFolders::I().persistent / "data"; }

fs::path PackagePlaces::FileOf(const AssetBundleRecord& record) {
    return IsShipped() ? Shipped() / record.s1 : Cache() / record.FileName();
}

std::string PackagePlaces::IndexName() {
    return fmt::format("{:x}.asset", CRCHelper::Compute(VersionName + std::string(AssetInfoName)));
}

fs::path PackagePlaces::RenewalMark() { return Cache() / "renew"; }

std::string PackagePlaces::ServerAddress(std::string_view fileName) {
    const BuildSettings& settings = BuildSettings::I();
    std::string_view base = SystemDefine::I().GetSystemDefineData("ASSET_BUNDLE_URL") ? settings.serverDeveloper
                            : SystemDefine::I().GetSystemDefineData("DEBUG_MODE")     ? settings.serverDebug
                                                                                      : settings.serverRelease;
    while (base.ends_with('/')) base.remove_suffix(1);
    return base.empty() ? std::string() : fmt::format("{}/{}/{}", base, VersionName, fileName);
}

std::optional<std::uint32_t> PackagePlaces::ChecksumOf(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::string piece(1 << 16, '\0');
    std::uint32_t checksum = 0;
    while (file.read(piece.data(), std::ssize(piece)).gcount() > 0)
        checksum = CRCHelper::Compute({piece.data(), static_cast<std::size_t>(file.gcount())}, checksum);
    return file.eof() && !file.bad() ? std::optional(checksum) : std::nullopt;
}

bool PackagePlaces::IsIntact(const AssetBundleRecord& record) {
    if (ChecksumOf(FileOf(record)) == record.u2) return true;
    Log::Warning("Package {} is missing or damaged", record.s1);
    return false;
}

void PackagePlaces::RemoveCached(std::string_view ending, const std::set<std::string>& kept) {
    std::error_code error, ignored;
    for (fs::directory_iterator file(Cache(), error), end; file != end; file.increment(error)) {
        const std::string name = file->path().filename();
        if (name.ends_with(ending) && !kept.contains(name)) fs::remove(file->path(), ignored);
    }
}
