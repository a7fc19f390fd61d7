#pragma once

#include "maps/bake/baked_map.h"

// The area around the origin that a map's two minimap pictures cover, in map units. North is up.
glm::vec2 MinimapSize(const Blueprint& blueprint);

FloatImage PaintScenicMinimap(const BakedMap& map);
FloatImage PaintFlatMinimap(const Blueprint& blueprint, const Relief& relief);  // greys, to be tinted

// The picture of a whole dungeon: its maps side by side in the order of the way, and lines where they connect.
class DungeonChart {
public:
    static constexpr int size = 900;  // pixels

    explicit DungeonChart(std::vector<const Blueprint*> maps);

    float PixelsPerUnit() const { return m_PixelsPerUnit; }
    glm::vec2 CentreOf(std::size_t map) const;  // in pixels from the picture's centre, y up

    // Points are (x, z) on their maps.
    void Connect(std::size_t fromMap, glm::vec2 from, std::size_t toMap, glm::vec2 to);
    FloatImage Paint() const;

private:
    glm::vec2 PixelOf(std::size_t map, glm::vec2 point) const;

    std::vector<const Blueprint*> m_Maps;
    glm::ivec2 m_Slots;
    glm::vec2 m_SlotSize;
    float m_PixelsPerUnit;
    std::vector<std::pair<glm::vec2, glm::vec2>> m_Lines;
};
