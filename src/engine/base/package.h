#pragma once

#include <cstddef>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct zip;

// An opened package of content: an ordinary ZIP file. Assets that were read stay usable after it is closed.
class Package {
public:
    // Null, with the reason logged, for a file that is missing or no package.
    static std::unique_ptr<Package> Open(const std::filesystem::path& file);
    ~Package();

    const std::string& Name() const { return m_Name; }  // the file's name without its extension
    std::vector<std::string> Assets() const;
    bool Has(std::string_view asset) const;
    std::optional<std::string> Read(std::string_view asset) const;  // its bytes; nothing for a missing or damaged one

private:
    Package(std::string name, zip* archive) : m_Name(std::move(name)), m_Archive(archive) {}

    std::string m_Name;
    zip* m_Archive;
};
