#include "engine/base/package.h"

#include <mutex>
#include <zip.h>
#include <zlib.h>

#include "engine/base/log.h"

namespace {

// No asset of the game comes near it; a crafted archive could claim any size.
constexpr std::uint64_t largestAsset = 256u << 20;

}  // namespace

std::unique_ptr<Package> Package::Open(const std::filesystem::path& file, std::optional<std::uint32_t> checksum) {
    int code = 0;
    zip* archive = zip_open(file.c_str(), ZIP_RDONLY, &code);
    if (!archive) {
        zip_error_t error;
        zip_error_init_with_code(&error, code);
        Log::Error("Package {} cannot be opened: {}", file.string(), zip_error_strerror(&error));
        zip_error_fini(&error);
        return nullptr;
    }
    std::unique_ptr<Package> package(new Package(archive));
    int length = 0;
    const char* comment = zip_get_archive_comment(archive, &length, 0);
    package->m_Name =
        comment && length > 0 ? std::string(comment, static_cast<std::size_t>(length)) : file.stem().string();
    if (!checksum || package->Checksum() == *checksum) return package;
    Log::Error("Package {} has other content than its checksum says", file.string());
    return nullptr;
}

Package::Package(zip* archive) : m_Archive(archive, zip_discard) {}

std::uint32_t Package::Checksum() const {
    std::string content;
    const auto count = static_cast<zip_uint64_t>(zip_get_num_entries(m_Archive.get(), 0));
    for (zip_uint64_t i = 0; i < count; ++i) {
        zip_stat_t about;
        if (zip_stat_index(m_Archive.get(), i, 0, &about) == 0)
            content += fmt::format("{}\n{} {}\n", about.name, about.size, about.crc);
    }
    return static_cast<std::uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(content.data()), content.size()));
}

std::vector<std::string> Package::Assets() const {
    std::vector<std::string> names;
    const auto count = zip_get_num_entries(m_Archive.get(), 0);
    for (zip_int64_t i = 0; i < count; ++i)
        if (const char* name = zip_get_name(m_Archive.get(), static_cast<zip_uint64_t>(i), 0)) names.emplace_back(name);
    return names;
}

bool Package::Has(std::string_view asset) const {
    return zip_name_locate(m_Archive.get(), std::string(asset).c_str(), 0) >= 0;
}

std::optional<std::string> Package::Read(std::string_view asset) const {
    static std::mutex reading;  // an archive has one file position
    const std::scoped_lock lock(reading);
    const std::string name(asset);
    zip_stat_t about;
    if (zip_stat(m_Archive.get(), name.c_str(), 0, &about) != 0 || !(about.valid & ZIP_STAT_SIZE)) return std::nullopt;
    if (about.size > largestAsset) return std::nullopt;
    zip_file_t* file = zip_fopen(m_Archive.get(), name.c_str(), 0);
    if (!file) return std::nullopt;
    std::string bytes(about.size, '\0');
    char beyond;  // the library tests the checksum only when it is asked for more than there is
    const bool isWhole = zip_fread(file, bytes.data(), bytes.size()) == static_cast<zip_int64_t>(bytes.size()) &&
                         zip_fread(file, &beyond, 1) == 0;
    const bool intact = zip_fclose(file) == 0 && isWhole;
    if (intact) return bytes;
    Log::Error("{} in package {} is damaged", name, m_Name);
    return std::nullopt;
}

std::function<std::string()> Package::ReadLater(std::string_view asset) const {
    return [package = *this, name = std::string(asset)] { return package.Read(name).value_or(""); };
}
