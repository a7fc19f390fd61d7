#include "core/scenes/lightmap_settings_save_data.h"

#include <algorithm>

#include "engine/base/objects/object.h"
#include "engine/base/text/log.h"

void LightmapSettingsSaveData::Load() const {
    SceneLighting::Current() = {{}, lightmapsMode};
    Append();
}

void LightmapSettingsSaveData::Append() const {
    auto& maps = SceneLighting::Current().maps;
    for (std::size_t i = 0; i < farLightmaps.size(); ++i)
        maps.push_back({farLightmaps[i], i < nearLightmaps.size() ? nearLightmaps[i] : nullptr});
    Update();
}

// By picture, not by number: after Append the stored slots have moved. Of several with one picture the last one counts.
void LightmapSettingsSaveData::Update() const {
    const auto& maps = SceneLighting::Current().maps;
    for (LitSurface* surface : LitSurface::Running())
        for (const auto& entry : lightmapIndices) {
            if (entry.objectID != surface->objectID) continue;
            if (entry.lightmapIndex < 0 || entry.lightmapIndex >= static_cast<int>(farLightmaps.size())) {
                surface->lightmapIndex = -1;
                continue;
            }
            const auto& picture = farLightmaps[static_cast<std::size_t>(entry.lightmapIndex)];
            const auto last =
                std::find_if(maps.rbegin(), maps.rend(), [&](const Lightmap& map) { return map.color == picture; });
            if (last == maps.rend()) continue;
            surface->lightmapIndex = static_cast<int>(maps.rend() - last) - 1;
            surface->lightmapTilingOffset = entry.lightmapTilingOffset;
        }
}

void LightmapSettingsSaveData::Save() {
    const SceneLighting& light = SceneLighting::Current();
    *this = {};
    lightmapsMode = light.mode;
    for (const Lightmap& map : light.maps) {
        farLightmaps.push_back(map.color);
        nearLightmaps.push_back(map.direction);
    }
    for (const LitSurface* surface : LitSurface::Running()) {
        if (surface->lightmapIndex < 0) continue;
        const std::string& name = surface->GetObject().Name();
        const auto known = std::ranges::find(lightmapIndices, surface->objectID, &LightmapIndexSaveData::objectID);
        if (known == lightmapIndices.end())
            lightmapIndices.push_back({name, surface->objectID, surface->lightmapIndex, surface->lightmapTilingOffset});
        else if (known->lightmapIndex != surface->lightmapIndex ||
                 known->lightmapTilingOffset != surface->lightmapTilingOffset)
            Log::Error("{} already exists.", name);
    }
}
