#include "pack.h"

#include <fmt/core.h>
#include <zip.h>

namespace {

bool WriteZip(const std::filesystem::path& file, const std::map<std::string, std::string>& assets) {
    int code = 0;
    zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code);
    if (!archive) return false;
    for (const auto& [name, bytes] : assets) {
        zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
        const auto index = zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (index < 0) return false;
        zip_file_set_dostime(archive, static_cast<zip_uint64_t>(index), 0, 0x21, 0);  // 1 January 1980: equal bytes
    }
    return zip_close(archive) == 0;
}

}  // namespace

void Pack::Error(std::string_view file, int line, std::string_view text) {
    fmt::print(stderr, "{}:{}: error: {}\n", file, line, text);
    ++m_Errors;
}

void Pack::Warning(std::string_view file, int line, std::string_view text) {
    fmt::print(stderr, "{}:{}: warning: {}\n", file, line, text);
}

void Pack::Add(std::string_view package, std::string_view asset, std::string bytes) {
    m_Packages[std::string(package)][std::string(asset)] = std::move(bytes);
}

bool Pack::Write() const {
    std::filesystem::create_directories(out);
    for (const auto& [name, assets] : m_Packages)
        if (!WriteZip(out / (name + ".zip"), assets)) return false;
    return true;
}
