#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

// One run of the content compiler: sources in content/ become packages, one ZIP file each. Equal sources give equal bytes.
class Pack {
public:
    Pack(std::filesystem::path content, std::filesystem::path out) : content(std::move(content)), out(std::move(out)) {}

    // Wrong content is told with its place; nothing is written once there was an error.
    void Error(std::string_view file, int line, std::string_view text);
    void Warning(std::string_view file, int line, std::string_view text);
    int Errors() const { return m_Errors; }

    void Add(std::string_view package, std::string_view asset, std::string bytes);
    bool Write() const;

    const std::filesystem::path content, out;

private:
    std::map<std::string, std::map<std::string, std::string>, std::less<>> m_Packages;  // package, asset, bytes
    int m_Errors = 0;
};
