#pragma once

#include <vector>

#include "scripts/marks.h"
#include "templates/templates.h"

class Pack;
struct Tables;

// What the other compilers need of the maps.
struct CompiledMaps {
    std::vector<GeneratedScene> scenes;
    MapMarks marks;
};

// Makes a scene package of each content/maps/*.map, and the pictures of content/maps/stages/*.stage.
CompiledMaps CompileMaps(Pack& pack, const Tables& tables);
