#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/stage/view/lighting.h"

// Which part of which lightmap an object samples.
struct LightmapIndexSaveData {
    std::string objectName;  // for those who read the data
    int objectID = 0;
    int lightmapIndex = 0;
    glm::vec4 lightmapTilingOffset{1, 1, 0, 0};

    void Fields(auto& f) {
        f("objectName", objectName);
        f("objectID", objectID);
        f("lightmapIndex", lightmapIndex);
        f("lightmapTilingOffset", lightmapTilingOffset);
    }
};

// One lighting set of a map; a map has one for each mode.
struct LightmapSettingsSaveData {
    std::vector<SpritePtr> farLightmaps;   // colours
    std::vector<SpritePtr> nearLightmaps;  // directions, in the same order
    LightmapsMode lightmapsMode = LightmapsMode::NonDirectional;
    std::vector<LightmapIndexSaveData> lightmapIndices;

    void Load() const;    // in place of the scene's light
    void Append() const;  // behind it
    void Update() const;  // gives each lit object of the loaded scenes its part
    void Save();          // takes the scene's light as it is

    void Fields(auto& f) {
        f("farLightmaps", farLightmaps);
        f("nearLightmaps", nearLightmaps);
        f("lightmapsMode", lightmapsMode);
        f("lightmapIndices", lightmapIndices, Optional);
    }
};
