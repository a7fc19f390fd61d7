#pragma once

#include <glm/vec4.hpp>
#include <vector>

#include "engine/base/objects/component.h"
#include "engine/base/text/fields.h"
#include "engine/stage/render/sprite.h"

// The light of a map, computed beforehand and kept in pictures.
struct Lightmap {
    SpritePtr color, direction;
};

enum class LightmapsMode { NonDirectional, CombinedDirectional };
ENUM_NAMES(LightmapsMode, "NonDirectional", "CombinedDirectional")

struct SceneLighting {
    std::vector<Lightmap> maps;
    LightmapsMode mode = LightmapsMode::NonDirectional;

    static SceneLighting& Current();
};

// Whatever such light falls on.
class LitSurface : public Component {
public:
    LitSurface();
    ~LitSurface() override;

    static std::vector<LitSurface*> Running();

    int objectID = 0;                            // the map's own number for its object
    int lightmapIndex = -1;                      // in the scene's list; -1: unlit
    glm::vec4 lightmapTilingOffset{1, 1, 0, 0};  // its area there: scale, then offset
};
