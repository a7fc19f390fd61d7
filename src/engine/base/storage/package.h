#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <streambuf>
#include <string>
#include <string_view>
#include <vector>

struct zip;

// An opened package of content: an ordinary ZIP file whose comment is the package's name. Assets that were read stay
// usable after it is closed.
class Package {
public:
    // Null, with the reason logged, for a file that is missing or no package, or whose content has another checksum.
    static std::unique_ptr<Package> Open(const std::filesystem::path& file, std::optional<std::uint32_t> checksum = {});

    const std::string& Name() const { return m_Name; }
    // Whether a read has met an asset that is not as it was packed.
    bool IsDamaged() const { return *m_IsDamaged; }
    // Over the names, sizes and checksums of all assets; each asset's own is tested when it is read.
    std::uint32_t Checksum() const;

    std::vector<std::string> Assets() const;
    bool Has(std::string_view asset) const;
    std::optional<std::string> Read(std::string_view asset) const;  // its bytes; nothing for a missing or damaged one
    // Returns a function that reads the asset later, even after the package is closed; it gives nothing for a damaged
    // asset. Several threads may call such functions at once.
    std::function<std::string()> ReadLater(std::string_view asset) const;
    // Likewise for an asset that is read in pieces. Only what is stored uncompressed can be, and no checksum is tested.
    // The function returns null for anything else.
    std::function<std::unique_ptr<std::streambuf>()> StreamLater(std::string_view asset) const;

private:
    explicit Package(zip* archive);

    std::string m_Name;
    std::shared_ptr<zip> m_Archive;  // stays open for those who read later
    std::shared_ptr<std::atomic<bool>> m_IsDamaged = std::make_shared<std::atomic<bool>>(false);
};
