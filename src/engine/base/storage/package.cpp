#include "engine/base/storage/package.h"

#include <array>
#include <mutex>
#include <zip.h>
#include <zlib.h>

#include "engine/base/text/log.h"

namespace {

// No asset of the game comes near it; a crafted archive could claim any size.
constexpr std::uint64_t largestAsset = 256u << 20;

std::mutex g_Reading;  // an archive has one file position

// An asset that is stored uncompressed.
class AssetStream final : public std::streambuf {
public:
    AssetStream(std::shared_ptr<zip> archive, zip_file_t* file, off_type size)
        : m_Archive(std::move(archive)), m_File(file), m_Size(size) {}
    AssetStream(const AssetStream&) = delete;
    AssetStream& operator=(const AssetStream&) = delete;
    ~AssetStream() override {
        const std::scoped_lock lock(g_Reading);
        zip_fclose(m_File);
    }

protected:
    int_type underflow() override {
        const std::scoped_lock lock(g_Reading);
        const auto count = zip_fread(m_File, m_Bytes.data(), m_Bytes.size());
        if (count <= 0) return traits_type::eof();
        m_End += count;
        setg(m_Bytes.data(), m_Bytes.data(), m_Bytes.data() + count);
        return traits_type::to_int_type(*gptr());
    }

    pos_type seekoff(off_type offset, std::ios::seekdir from, std::ios::openmode) override {
        const off_type now = m_End - (egptr() - gptr());
        const off_type to = offset + (from == std::ios::beg ? 0 : from == std::ios::cur ? now : m_Size);
        if (to == now) return now;
        const std::scoped_lock lock(g_Reading);
        if (to < 0 || to > m_Size || zip_fseek(m_File, to, SEEK_SET) != 0) return pos_type(off_type(-1));
        setg(nullptr, nullptr, nullptr);
        return m_End = to;
    }
    pos_type seekpos(pos_type to, std::ios::openmode mode) override { return seekoff(to, std::ios::beg, mode); }

private:
    std::shared_ptr<zip> m_Archive;
    zip_file_t* m_File;
    off_type m_Size, m_End = 0;  // where the bytes that were read last end
    std::array<char, 16 << 10> m_Bytes{};
};

bool ReadWhole(zip* archive, const std::string& name, std::size_t size, std::string& bytes) {
    zip_file_t* file = zip_fopen(archive, name.c_str(), 0);
    if (!file) return false;
    bytes.resize(size);
    char beyond;  // the library tests the checksum only when it is asked for more than there is
    const bool isWhole =
        zip_fread(file, bytes.data(), size) == static_cast<zip_int64_t>(size) && zip_fread(file, &beyond, 1) == 0;
    return zip_fclose(file) == 0 && isWhole;
}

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
    const std::scoped_lock lock(g_Reading);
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
    const std::scoped_lock lock(g_Reading);
    std::vector<std::string> names;
    const auto count = zip_get_num_entries(m_Archive.get(), 0);
    for (zip_int64_t i = 0; i < count; ++i)
        if (const char* name = zip_get_name(m_Archive.get(), static_cast<zip_uint64_t>(i), 0)) names.emplace_back(name);
    return names;
}

bool Package::Has(std::string_view asset) const {
    const std::scoped_lock lock(g_Reading);
    return zip_name_locate(m_Archive.get(), std::string(asset).c_str(), 0) >= 0;
}

std::optional<std::string> Package::Read(std::string_view asset) const {
    const std::scoped_lock lock(g_Reading);
    const std::string name(asset);
    zip_stat_t about;
    if (zip_stat(m_Archive.get(), name.c_str(), 0, &about) != 0 || !(about.valid & ZIP_STAT_SIZE)) return std::nullopt;
    std::string bytes;
    if (about.size <= largestAsset && ReadWhole(m_Archive.get(), name, about.size, bytes)) return bytes;
    *m_IsDamaged = true;
    Log::Error("{} in package {} is damaged", name, m_Name);
    return std::nullopt;
}

std::function<std::string()> Package::ReadLater(std::string_view asset) const {
    return [package = *this, name = std::string(asset)] { return package.Read(name).value_or(""); };
}

std::function<std::unique_ptr<std::streambuf>()> Package::StreamLater(std::string_view asset) const {
    return [archive = m_Archive, name = std::string(asset)]() -> std::unique_ptr<std::streambuf> {
        const std::scoped_lock lock(g_Reading);
        zip_stat_t about;
        if (zip_stat(archive.get(), name.c_str(), 0, &about) != 0 || about.comp_method != ZIP_CM_STORE) return nullptr;
        zip_file_t* file = zip_fopen(archive.get(), name.c_str(), 0);
        return file ? std::make_unique<AssetStream>(archive, file, about.size) : nullptr;
    };
}
