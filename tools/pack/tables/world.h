#pragma once

#include <string_view>

#include "tables/DungeonLabel.h"

// Where a map is: the tenth map scene may be the second room of the second dungeon.
struct MapPlace {
    int scene = 0;    // SceneFileLabel
    int dungeon = 0;  // 0 to 9
    int room = 0, rooms = 0;
};

MapPlace PlaceOf(std::string_view scene);
DungeonLabel DungeonOf(const MapPlace& place);  // the normal one
