#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "core/common/system_define.h"

struct AssetBundleRecord;

// The locations of packages and their index: beside the program, in the player's cache, on the server.
namespace PackagePlaces {

inline const std::string VersionName = std::to_string(BuildParam::ASSET_BUNDLE_VERSION);  // the folder of the packages
inline constexpr std::string_view AssetInfoName = "AssetBundleInfo.json";  // the index among shipped packages

// A scene, or a set that several maps share, is in the package of its name in lower case.
std::string PackageOfScene(std::string_view name);

bool IsShipped();  // the packages came with the program; nothing is fetched, cached or deleted

std::filesystem::path Shipped();
std::filesystem::path Cache();
std::filesystem::path FileOf(const AssetBundleRecord& record);  // shipped or cached
std::string IndexName();                                        // on the server and in the cache
std::filesystem::path RenewalMark();                            // exists while a newer index is wanted
std::string ServerAddress(std::string_view fileName);           // empty when no server is set

std::optional<std::uint32_t> ChecksumOf(const std::filesystem::path& path);  // as the index holds it
bool IsIntact(const AssetBundleRecord& record);                              // as the index says; logs it if not
// Removes the cached files whose names end so, but for those to keep.
void RemoveCached(std::string_view ending, const std::set<std::string>& kept = {});

}  // namespace PackagePlaces
