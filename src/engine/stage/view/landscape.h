#pragma once

#include <memory>
#include <vector>

#include "engine/stage/render/color.h"
#include "engine/stage/render/sprite.h"
#include "engine/stage/view/light_picture.h"
#include "engine/stage/view/terrain_data.h"

class GroundAhead;

// A terrain that is ready to be drawn: its data, its sprites, and its picture in the current light.
class Landscape {
public:
    // `sprites` are those that the data names; props whose sprite is missing are not drawn.
    Landscape(TerrainData data, std::vector<SpritePtr> sprites);

    // The ground's light is multiplied into its picture once, when that is next drawn, so that a frame needs one
    // texture sample per pixel. `upright` is the light on props and figures, without the shadows that they cast.
    // `ahead` holds the beginning of the same picture in that light, if there is one.
    void SetLight(LightPicture ground, LightPicture upright, Color fog, std::shared_ptr<GroundAhead> ahead = nullptr);

    const TerrainData& Data() const { return *m_Data; }
    const Sprite* SpriteAt(std::size_t index) const { return m_Sprites[index].get(); }
    Texture& Ground() const { return *m_Ground; }
    Texture* Ripples() const { return m_Ripples.get(); }  // null on a map without water
    glm::vec3 LightAt(glm::vec3 foot) const;
    Color Fog() const { return m_Fog; }  // its alpha is its density at the top of the screen

    glm::vec2 rippleOffset{0};

private:
    std::shared_ptr<const TerrainData> m_Data;
    std::vector<SpritePtr> m_Sprites;
    std::shared_ptr<Texture> m_Ground, m_Ripples;
    LightPicture m_Upright;
    Color m_Fog{0, 0, 0, 0};
};
