#include "engine/base/storage/asset_source.h"

namespace {

AssetSource g_Source;

}  // namespace

std::optional<std::string> ReadAsset(std::string_view path) {
    const auto slash = path.find('/');
    if (!g_Source || slash == path.npos) return std::nullopt;
    return g_Source(path.substr(0, slash), path.substr(slash + 1));
}

void SetAssetSource(AssetSource source) { g_Source = std::move(source); }
