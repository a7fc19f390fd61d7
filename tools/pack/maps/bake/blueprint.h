#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "maps/bake/grid.h"
#include "maps/bake/map_set.h"

// The symbols of a ground plan.
namespace symbol {
inline constexpr char ground = '.', patch = ',', path = '=', bridgeEast = '-', bridgeNorth = '|';
inline constexpr char wall = '#', wood = 'T', water = '~', chasm = '_';
inline constexpr std::string_view open = ".,=-|", all = ".,=-|#T~_";
}  // namespace symbol

inline bool IsOpen(char cell) { return symbol::open.find(cell) != std::string_view::npos; }

inline constexpr const char* bridgePost = "bridge_post";  // the prop along every bridge

// A pool of light. It has none while its radius is 0.
struct Lamp {
    Color color{1, 0.63f, 0.25f};
    float radius = 0, power = 1;

    void Fields(auto& f) {
        f("glow", color);
        f("radius", radius, Range{0, 100});
        f("power", power, Range{0, 100});
    }
};

// A prop or a lamp that the author has placed.
struct Landmark {
    std::string prop;  // empty for a lamp alone
    glm::vec2 at{0};   // (x, z)
    float size = 1, up = 0;
    bool flip = false;
    Color tint;
    Lamp lamp;  // in place of the prop's own
};

// All that the baker needs to know of a map or a stage. Its plan is centred on the origin, with north (+z) at the top.
struct Blueprint {
    MapSet set;
    Grid<char> plan;
    float cell = 2;      // units
    float level = 0.5f;  // the height of walkable ground
    std::uint32_t seed = 1;
    std::vector<Landmark> landmarks;
    std::vector<glm::vec2> clearings;  // (x, z) of the places where something stands or arrives: they stay free

    glm::vec2 Size() const { return glm::vec2(plan.Size()) * cell; }
    // (x, z) of a point in columns and rows, counted so that whole numbers are the centres of cells.
    glm::vec2 PositionOf(glm::vec2 place) const { return ((place + 0.5f) * cell - Size() / 2.0f) * glm::vec2(1, -1); }
};
