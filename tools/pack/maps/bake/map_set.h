#pragma once

#include <array>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/base/text/fields.h"
#include "engine/stage/render/color.h"
#include "media/range.h"

// The look that the maps of a dungeon share. content/maps/README.md explains each option.

inline glm::vec3 Rgb(const Color& color) { return {color.r, color.g, color.b}; }

struct Material {
    std::string tiles;  // the stem of numbered terrain pictures, or "boulders"; empty: the set does without it
    Color color;        // its mean
    float contrast = 1;

    void Fields(auto& f) {
        f("color", color);
        f("contrast", contrast, Range{0, 10});
    }
};

enum class WallStyle { cliff, masonry, timber };
ENUM_NAMES(WallStyle, "cliff", "masonry", "timber")

struct Walls {
    WallStyle style = WallStyle::cliff;
    float height = 2.4f;
    bool uneven = false;       // masonry: some cells have crumbled
    bool underground = false;  // their tops fade into the dark
    bool straightPaths = false;

    bool IsBuilt() const { return style != WallStyle::cliff; }
    void Fields(auto& f) {
        f("style", style);
        f("height", height, Range{0, 20});
        f("uneven", uneven);
        f("underground", underground);
        f("straightPaths", straightPaths);
    }
};

struct Depths {
    Color shallow, deep;  // water
    bool glows = false;   // lava
    Color dark;           // what chasms and underground rock fade to

    void Fields(auto& f) {
        f("shallow", shallow);
        f("deep", deep);
        f("glows", glows);
        f("dark", dark);
    }
};

struct Daylight {
    Color sky, sun;
    float skyPower = 0.6f, sunPower = 0.7f;
    float clouds = 0.3f;  // the share of the sun that they take
    Color fog{0, 0, 0, 0};

    void Fields(auto& f) {
        f("sky", sky);
        f("sun", sun);
        f("skyPower", skyPower, Range{0, 10});
        f("sunPower", sunPower, Range{0, 10});
        f("clouds", clouds, Range{0, 1});
        f("fog", fog);
    }
};

enum class Zone { wood, top, ledge, foot, rim, verge, shore, open, meadow, water, chasm };
ENUM_NAMES(Zone, "wood", "top", "ledge", "foot", "rim", "verge", "shore", "open", "meadow", "water", "chasm")

// Decoration of one kind, placed on the markers of a zone.
struct Scatter {
    std::vector<std::string> props;
    Zone zone = Zone::rim;
    float every = 1;  // units between markers
    float apart = 0;  // the least distance between two of them
    glm::vec2 size{1};
    Color tint;
    std::string rule, select;

    void Fields(auto& f) {
        f("zone", zone);
        f("every", every);
        f("apart", apart, Range{0, 100});
        f("size", size, Range{0.01f, 20});
        f("tint", tint);
        f("rule", rule);
        f("select", select);
    }
};

struct MapSet {
    Material floor, patches, verge, path, shore, rock, moss, plaster;
    Walls walls;
    Depths depths;
    std::array<Daylight, 2> light;  // normal, hard
    std::vector<Scatter> scatters;
};
