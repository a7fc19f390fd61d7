#pragma once

#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "maps/bake/blueprint.h"
#include "maps/bake/image.h"
#include "media/illustrator.h"

// Pixels of the art sets per map unit.
inline constexpr float artPixelsPerUnit = 40;

enum class PropLook {
    upright,  // a sprite
    shining,  // a sprite that the map's light leaves as it is
    painted,  // painted into the ground as if it stood there: small plants
    flat      // painted into the ground as it lies there
};
ENUM_NAMES(PropLook, "upright", "shining", "painted", "flat")

// The options of a line of the prop catalogue.
struct PropOptions {
    PropLook look = PropLook::upright;
    float size = 1;
    float blocks = 0;       // the radius that nobody can walk into, at size 1
    bool animated = false;  // its numbered pictures are frames, not variants
    float light = 1, gamma = 1;
    Color tint{0.5f, 0.5f, 0.5f};  // counts double
    glm::vec2 canvas{0};           // of one that is put together from its sources, in pixels of the art sets
    Lamp lamp;

    bool IsSprite() const { return look == PropLook::upright || look == PropLook::shining; }
    void Fields(auto& f) {
        f("look", look);
        f("size", size, Range{0.01f, 20});
        f("blocks", blocks, Range{0, 20});
        f("animated", animated);
        f("light", light, Range{0, 10});
        f("gamma", gamma, Range{0.1f, 10});
        f("tint", tint);
        f("canvas", canvas, Range{1, 1500});
        lamp.Fields(f);
    }
};

struct PropKind {
    PropOptions options;
    std::vector<Recipe> pictures;  // "oak_1", "oak_2" ... of the prop "oak"
};

struct PropPicture {
    std::string name;
    FloatImage image;
    float density;  // its pixels per pixel of the art sets

    glm::vec2 Units() const { return glm::vec2(image.Size()) / density / artPixelsPerUnit; }
};

// The pictures that maps are made of: props and ground materials. Each is prepared when it is first needed, by any
// thread, and stays valid as long as this object.
class MapArt {
public:
    // Reads the catalogue content/maps/*.txt and reports its mistakes.
    explicit MapArt(Pack& pack);

    const PropKind* FindProp(std::string_view name) const;  // null for an unknown one
    std::string NearestProp(std::string_view name) const;
    bool HasTiles(const std::string& tiles) const;
    std::string StampOfProp(std::string_view name) const;  // all that its pictures depend on

    const std::vector<PropPicture>& PicturesOf(const std::string& prop) const;
    // A repeating texture with a mean of 1 in each channel.
    const Grid<glm::vec3>& TextureOf(const std::string& tiles) const;

private:
    std::string Fault(const Recipe& recipe, const PropOptions& options) const;
    Picture Load(const std::string& source) const;
    Picture Prepare(const Recipe& recipe, const PropOptions& options) const;
    std::vector<std::string> FilesOf(const std::string& tiles) const;

    Library m_Library;
    Illustrator m_Illustrator;
    std::map<std::string, PropKind, std::less<>> m_Props;

    mutable std::mutex m_Lock;
    mutable std::map<std::string, Picture> m_TileSets;
    mutable std::map<std::string, std::vector<PropPicture>> m_Pictures;
    mutable std::map<std::string, Grid<glm::vec3>> m_Textures;
};
