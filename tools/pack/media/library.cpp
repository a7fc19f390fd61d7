#include "media/library.h"

#include <fstream>
#include <ranges>

#include "nearest.h"
#include "pack.h"

namespace fs = std::filesystem;

Library::Library(const fs::path& content) {
    for (const char* folder : {"art", "sound"}) AddFolder(content / folder);
    std::ifstream list(content / "library.txt");
    for (std::string line; std::getline(list, line);)
        if (!line.empty() && line.front() != '#') AddFolder(line);
}

void Library::AddFolder(const fs::path& folder) {
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(folder, error))
        if (entry.is_regular_file())
            m_Files.emplace(entry.path().string().substr(folder.string().size() + 1), entry.path());
}

std::optional<fs::path> Library::Find(std::string_view name) const {
    const auto found = m_Files.find(name);
    if (found == m_Files.end()) return std::nullopt;
    return found->second;
}

std::vector<std::string> Library::Series(std::string_view stem) const {
    std::vector<std::string> names;
    for (auto file = m_Files.lower_bound(stem); file != m_Files.end() && file->first.starts_with(stem); ++file)
        if (file->first.ends_with(".png")) names.push_back(file->first);
    return names;
}

std::string Library::Nearest(std::string_view missing) const {
    return NearestName(missing, m_Files | std::views::keys);
}

bool IsLibraryInstalled(Pack& pack) {
    std::ifstream list(pack.content / "library.txt");
    int line = 0;
    for (std::string folder; std::getline(list, folder);) {
        ++line;
        if (folder.empty() || folder.front() == '#' || fs::is_directory(folder)) continue;
        pack.Error("content/library.txt", line, folder + " is missing; tools/packages.txt names what to install");
        return false;
    }
    return true;
}
