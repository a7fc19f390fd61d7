#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Pack;

// Where recipes find their pictures and sounds: content/ itself first, then the installed art sets that
// content/library.txt lists, one folder a line. Files are named by their path below such a folder. A line "a = b" says
// that newer versions of a set call "b..." what recipes call "a...".
class Library {
public:
    explicit Library(const std::filesystem::path& content);

    std::optional<std::filesystem::path> Find(std::string_view name) const;
    // All files "stem*.png" by their path below the folder, in order.
    std::vector<std::string> Series(std::string_view stem) const;
    std::string Nearest(std::string_view missing) const;  // the present name that looks most like it

private:
    void AddFolder(const std::filesystem::path& folder);
    void AddFormerName(const std::string& former, const std::string& stem);

    std::map<std::string, std::filesystem::path, std::less<>> m_Files;
};

// Reports an error and returns false when an art set is not installed.
bool IsLibraryInstalled(Pack& pack);
