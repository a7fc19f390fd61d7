#include "media/library.h"

#include <glob.h>
#include <ranges>
#include <sstream>

#include "engine/base/text/text_values.h"
#include "nearest.h"
#include "pack.h"

namespace fs = std::filesystem;

namespace {

constexpr std::string_view isNow = " = ";

// Calls use(line, number) for each line of content/library.txt that is no comment.
void ForEachLine(const fs::path& content, auto use) {
    std::istringstream list(ReadWhole(content / "library.txt"));
    int number = 0;
    for (std::string text; std::getline(list, text);)
        if (const std::string line(Trim(text)); ++number, !line.empty() && line.front() != '#') use(line, number);
}

// The folder of the installed version, or the line itself if there is none.
fs::path Installed(const std::string& line) {
    glob_t found{};
    fs::path folder = glob(line.c_str(), 0, nullptr, &found) == 0 ? found.gl_pathv[0] : line;
    globfree(&found);
    return folder;
}

}  // namespace

Library::Library(const fs::path& content) {
    for (const char* folder : {"art", "sound"}) AddFolder(content / folder);
    ForEachLine(content, [this](const std::string& line, int) {
        if (const auto at = line.find(isNow); at != line.npos)
            AddFormerName(line.substr(0, at), line.substr(at + isNow.size()));
        else
            AddFolder(Installed(line));
    });
}

void Library::AddFolder(const fs::path& folder) {
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(folder, error)) {
        if (!entry.is_regular_file()) continue;
        const fs::path name = entry.path().lexically_relative(folder);
        m_Files.emplace(name, entry.path());
        if (name.extension() != ".webp") continue;
        for (const char* former : {".png", ".jpg"})  // in earlier versions of the set
            m_Files.emplace(fs::path(name).replace_extension(former), entry.path());
    }
}

void Library::AddFormerName(const std::string& former, const std::string& stem) {
    std::map<std::string, fs::path> renamed;
    for (auto file = m_Files.lower_bound(stem); file != m_Files.end() && file->first.starts_with(stem); ++file)
        renamed.emplace(former + file->first.substr(stem.size()), file->second);
    m_Files.merge(renamed);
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
    const int errors = pack.Errors();
    ForEachLine(pack.content, [&pack](const std::string& line, int number) {
        if (line.find(isNow) == line.npos && !fs::is_directory(Installed(line)))
            pack.Error("content/library.txt", number, line + " is missing; tools/packages.txt names what to install");
    });
    return pack.Errors() == errors;
}
