#pragma once

#include <filesystem>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "maps/bake/blueprint.h"

class MapArt;
class Pack;

enum class ThingKind { jump, enemy, parts, chest, event, npc, object, effect, mark };
ENUM_NAMES(ThingKind, "jump", "enemy", "parts", "chest", "event", "npc", "object", "effect", "mark")

enum class Compass { none, north, east, south, west };
ENUM_NAMES(Compass, "none", "north", "east", "south", "west")

// Something on a map that the game or a script knows by name.
struct MapThing {
    ThingKind kind = ThingKind::mark;
    std::string name;  // the label of its row, or the author's own name
    glm::vec2 at{0};   // (x, z)
    int line = 0;

    bool start = false;              // a jump where the player arrives if no link says where
    Compass facing = Compass::none;  // of a person; of a jump, the side on which players arrive
    float size = 1;                  // of a person
    glm::vec2 area{0};               // of an event or object, in cells; 0 for the usual circle
    std::string sprite;              // of an object
    bool anywhere = false;           // a mark that need not be on walkable ground

    glm::vec2 Arrival() const;  // of a jump
    void Fields(auto& f) {
        f("facing", facing);
        f("size", size);
        f("area", area);
        f("sprite", sprite);
        f("anywhere", anywhere);
    }
};

// A picture that is taken of a stage or a map.
struct StageShot {
    std::string package, name;
    bool hard = false;
    glm::vec2 at{0};  // the column and row that the camera looks at
    float height = 1.1f, distance = 16, pitch = 28;
    float brightness = 1;
    glm::vec2 pixels{1560, 720};
    std::string without;  // a prop that is left out

    void Fields(auto& f) {
        f("hard", hard);
        f("at", at);
        f("height", height);
        f("distance", distance);
        f("pitch", pitch);
        f("brightness", brightness);
        f("pixels", pixels);
        f("without", without);
    }
};

// A file of content/maps, whose README explains the format.
struct MapSource {
    std::string name, file;
    int planLine = 1, levelLine = 1;
    Blueprint blueprint;
    std::vector<MapThing> things;
    std::vector<StageShot> shots;
    std::set<std::string> props;  // all that it and its set name
    std::string recipe;           // all that its baked form depends on, apart from the baker's code
};

// Returns nothing if the file has mistakes, which have been reported.
std::optional<MapSource> ReadMapSource(Pack& pack, const MapArt& art, const std::filesystem::path& file);
