#include "engine/base/storage/whole_file.h"

#include <algorithm>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace {

template <class Iterator>
std::vector<fs::path> VisibleFiles(const fs::path& folder, std::string_view ending) {
    std::vector<fs::path> files;
    std::error_code error;  // a folder that is missing has no files
    for (const auto& entry : Iterator(folder, error)) {
        // Seen from the folder, which may itself be in a hidden one.
        const std::string name = "/" + entry.path().lexically_relative(folder).string();
        if (name.find("/.") == name.npos && name.ends_with(ending) && !entry.is_directory()) files.push_back(entry);
    }
    std::ranges::sort(files);
    return files;
}

}  // namespace

std::optional<std::string> FileExistsRead(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    std::stringstream bytes;
    if (file.peek() != std::ifstream::traits_type::eof()) bytes << file.rdbuf();  // copying nothing would be a failure
    if (file.fail() || !bytes) return std::nullopt;
    return std::move(bytes).str();
}

bool WriteFile(const fs::path& path, std::string_view bytes) {
    const fs::path part = path.string() + ".part";
    std::error_code error;
    fs::create_directories(path.parent_path(), error);
    std::ofstream file(part, std::ios::binary | std::ios::trunc);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    file.close();
    if (file) fs::rename(part, path, error);
    if (file && !error) return true;
    fs::remove(part, error);  // a full disk needs the space
    return false;
}

std::vector<fs::path> FilesIn(const fs::path& folder, std::string_view ending) {
    return VisibleFiles<fs::directory_iterator>(folder, ending);
}

std::vector<fs::path> FilesBelow(const fs::path& folder, std::string_view ending) {
    return VisibleFiles<fs::recursive_directory_iterator>(folder, ending);
}
