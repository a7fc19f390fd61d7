#pragma once

#include <string>

#include "maps/map_source.h"

// The names of a map's packages and of what is in them. Pictures are found by name alone, so theirs are unique.
struct MapNames {
    std::string scene, package;
    std::string setPackage;  // shared by the maps of a region: props and dungeon charts
    std::string chart;

    static constexpr auto terrain = "terrain", walkMesh = "walk";
    std::string GroundLight(int mode) const { return package + (mode ? "_hard_light" : "_light"); }
    std::string UprightLight(int mode) const { return GroundLight(mode) + "_upright"; }
    std::string ScenicMinimap() const { return package + "_minimap"; }
    std::string FlatMinimap() const { return package + "_minimap_flat"; }
    std::string SpritePrefix() const { return setPackage + "_"; }
};

// Where a map is on its dungeon's chart.
struct ChartPlace {
    float pixelsPerUnit;
    glm::vec2 centre;
};

// The scene of a map: its terrain, and a copy of one of the field's templates for each thing.
std::string SceneText(const MapSource& map, const MapNames& names, const ChartPlace& place);
