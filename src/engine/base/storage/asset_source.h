#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

// Returns the bytes of "package/asset", for components whose template names a file of data. Returns nothing if the
// package is not open, or the asset is missing or damaged.
std::optional<std::string> ReadAsset(std::string_view path);

// Set by the service that opens packages.
using AssetSource = std::function<std::optional<std::string>(std::string_view package, std::string_view asset)>;
void SetAssetSource(AssetSource source);
