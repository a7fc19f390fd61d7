#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/stage/render/color.h"
#include "engine/stage/view/lighting.h"
#include "engine/stage/view/scrolling_texture.h"

class Landscape;

// The ground and the props of a map scene. It is placed in world space, wherever its object is. The lightmap in its
// slot lights it: the colour picture the ground, the direction picture everything upright. The texture offset moves
// the ripples on its water.
//
//     <Terrain data="meadow/terrain" objectID="1"><fogs lightmap="meadow_day" color="#d8ecd029"/></Terrain>
class Terrain final : public LitSurface, public ScrollingTexture {
public:
    Terrain();
    ~Terrain() override;

    // Null if the data is missing or damaged, which has been logged.
    Landscape* LitLandscape();

    void OnAwake() override;

    void Fields(auto& f) {
        f("data", m_DataPath);
        f("objectID", objectID);
        f("fogs", m_Fogs, Optional);
    }

private:
    struct Fog {
        std::string lightmap;  // the name of the colour picture that it comes with
        Color color;

        void Fields(auto& f) {
            f("lightmap", lightmap);
            f("color", color);
        }
    };

    void Relight(const Lightmap& lightmap);

    std::string m_DataPath;
    std::vector<Fog> m_Fogs;
    std::unique_ptr<Landscape> m_Landscape;
    SpritePtr m_LitBy;
};
