#pragma once

#include "maps/bake/baked_map.h"

// What the game's own view shows of the map through the lens, drawn without a window. A pixel is a canvas unit.
FloatImage Photograph(const BakedMap& map, const Daylight& daylight, const Lens& lens);
