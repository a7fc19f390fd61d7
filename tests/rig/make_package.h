#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <unistd.h>
#include <zip.h>

#include "engine/base/storage/whole_file.h"

// The bytes of a package with these assets.
inline std::string MakePackage(const std::string& name, const std::map<std::string, std::string>& assets) {
    const auto file = std::filesystem::temp_directory_path() / ("package-test-" + std::to_string(getpid()) + name);
    zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    zip_set_archive_comment(archive, name.data(), static_cast<zip_uint16_t>(name.size()));
    for (const auto& [asset, bytes] : assets)
        zip_file_add(archive, asset.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), 0);
    zip_close(archive);
    const std::string bytes = *FileExistsRead(file);
    std::filesystem::remove(file);
    return bytes;
}
