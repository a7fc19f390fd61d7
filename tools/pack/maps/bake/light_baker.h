#pragma once

#include "maps/bake/decoration.h"

// Works out shadows and lamps once, and from them the lightmaps of any daylight.
class LightBaker {
public:
    LightBaker(const Blueprint& blueprint, const Relief& relief, std::span<const Decoration> decorations);

    // Both are encoded as LightPicture reads them.
    FloatImage OnGround(const Daylight& daylight) const;   // laid out like the ground's picture
    FloatImage OnUpright(const Daylight& daylight) const;  // from above, coarse

private:
    void CastShadows(std::span<const Decoration> decorations, const Grid<float>& heights);
    void AddLamp(const Decoration& decoration, const Grid<float>& heights);
    void AddLava();
    void SoftenLamps();
    float CloudyShare(const Daylight& daylight, glm::vec2 sample) const;

    const Blueprint& m_Blueprint;
    const Relief& m_Relief;
    // On the grid of the relief's sites.
    Grid<float> m_Sun, m_SoftSun, m_Clouds;
    Grid<float> m_Openness;  // less than 1 in corners and under props
    Grid<glm::vec3> m_Lamps;
};
