#include "archive.h"

#include <charconv>
#include <fmt/core.h>
#include <openssl/evp.h>
#include <zip.h>

std::string Digest(std::string_view bytes) {
    unsigned char hash[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(bytes.data(), bytes.size(), hash, &size, EVP_sha256(), nullptr);
    std::string text;
    for (unsigned i = 0; i < 16; ++i) text += fmt::format("{:02x}", hash[i]);
    return text;
}

std::string Bundle(const std::map<std::string, std::string>& assets) {
    std::string bundle;
    for (const auto& [name, bytes] : assets) bundle += fmt::format("{} {}\n", name, bytes.size()) + bytes;
    return bundle;
}

std::map<std::string, std::string> Unbundle(std::string_view bundle) {
    std::map<std::string, std::string> assets;
    while (!bundle.empty()) {
        const auto end = bundle.find('\n'), space = bundle.rfind(' ', end);
        std::size_t size = 0;
        std::from_chars(bundle.data() + space + 1, bundle.data() + end, size);
        assets[std::string(bundle.substr(0, space))] = bundle.substr(end + 1, size);
        bundle.remove_prefix(end + 1 + size);
    }
    return assets;
}

bool WriteZip(const std::filesystem::path& file, const std::string& name,
              const std::map<std::string, std::string>& assets) {
    int code = 0;
    zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code);
    if (!archive) return false;
    bool added = zip_set_archive_comment(archive, name.data(), static_cast<zip_uint16_t>(name.size())) == 0;
    for (const auto& [asset, bytes] : assets) {
        zip_source_t* source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
        const auto index = zip_file_add(archive, asset.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (index < 0) {
            zip_source_free(source);
            added = false;
            break;
        }
        const auto entry = static_cast<zip_uint64_t>(index);
        const bool isSmall = asset.ends_with(".webp") || asset.ends_with(".ogg") || asset.ends_with(".wav");
        zip_set_file_compression(archive, entry, isSmall ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 0);
        zip_file_set_dostime(archive, entry, 0, 0x21, 0);  // 1 January 1980
    }
    if (added && zip_close(archive) == 0) return true;
    zip_discard(archive);
    return false;
}
