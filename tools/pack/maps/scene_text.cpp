#include "maps/scene_text.h"

#include <fmt/core.h>
#include <pugixml.hpp>
#include <sstream>

#include "maps/bake/minimaps.h"

namespace {

constexpr int terrainId = 1;
// The full-screen minimap shows 90 map units, and the whole chart, in a window of 688 canvas units.
constexpr float chartPixelsPerUnit = DungeonChart::size / 90.0f, windowPerChartPixel = 688.0f / DungeonChart::size;

using Attributes = std::initializer_list<std::pair<const char*, std::string>>;

pugi::xml_node Add(pugi::xml_node parent, const char* element, Attributes attributes = {}) {
    pugi::xml_node node = parent.append_child(element);
    for (const auto& [name, value] : attributes) node.append_attribute(name) = value.c_str();
    return node;
}

pugi::xml_node At(pugi::xml_node use, const char* path) { return Add(use, "at", {{"path", path}}); }

std::string Text(glm::vec2 value) { return fmt::format("{:g},{:g}", value.x, value.y); }
std::string Text(glm::vec2 point, float height) { return fmt::format("{:g},{:g},{:g}", point.x, height, point.y); }
std::string Text(const Color& color) {
    const glm::ivec4 bytes = glm::vec4(color.r, color.g, color.b, color.a) * 255.0f + 0.5f;
    return fmt::format("#{:02x}{:02x}{:02x}{:02x}", bytes.r, bytes.g, bytes.b, bytes.a);
}

void AddTerrain(pugi::xml_node scene, const Blueprint& blueprint, const MapNames& names) {
    const auto object = Add(scene, "object", {{"name", "Terrain"}});
    const auto terrain = Add(object, "Terrain",
                             {{"data", names.package + "/" + names.terrain}, {"objectID", std::to_string(terrainId)}});
    for (const int mode : {0, 1})
        Add(terrain, "fogs", {{"lightmap", names.GroundLight(mode)}, {"color", Text(blueprint.set.light[mode].fog)}});
    Add(object, "UVScroll", {{"speed", blueprint.set.depths.glows ? "0.5,-0.3" : "2.5,-1"}});
    Add(Add(scene, "object", {{"name", "FirstCell"}, {"pos", Text(blueprint.PositionOf({0, 0}), blueprint.level)}}),
        "ViewPosition");
}

void AddRoot(pugi::xml_node scene, const MapSource& map, const MapNames& names, const ChartPlace& place) {
    const auto root = At(Add(scene, "use", {{"template", "MapRoot"}, {"name", "Map"}}), ".");
    Add(root, "WalkSpace", {{"mesh", names.package + "/" + names.walkMesh}});
    const auto controller = Add(root, "MapController",
                                {{"initJumpPoint", "/" + std::ranges::find_if(map.things, &MapThing::start)->name},
                                 {"minimapScale", Text(glm::vec2(place.pixelsPerUnit / chartPixelsPerUnit))},
                                 {"minimapPos", Text(place.centre * windowPerChartPixel)}});
    for (const int mode : {0, 1}) {
        const auto light =
            Add(controller, mode ? "lightmapLoadData_H" : "lightmapLoadData_N",
                {{"farLightmaps", names.GroundLight(mode)}, {"nearLightmaps", names.UprightLight(mode)}});
        Add(light, "lightmapIndices", {{"objectName", "Terrain"}, {"objectID", std::to_string(terrainId)}});
    }
    Add(root, "qLib_MiniMapScreenShot",
        {{"ScreenShopTexture1", names.ScenicMinimap()},
         {"ScreenShopTexture2", names.FlatMinimap()},
         {"FullScreenTexture", names.chart},
         {"size", Text(MinimapSize(map.blueprint))}});
}

void AddThing(pugi::xml_node scene, const MapThing& thing, const Blueprint& blueprint) {
    constexpr std::array templates{"MapJump",  "MapEnemy", "MapGather", "MapChest",
                                   "MapEvent", "MapNpc",   "MapObject", "MapEffect"};
    constexpr std::array directions{"Down", "Up", "Right", "Down", "Left"};  // by Compass
    const std::string position = Text(thing.at, blueprint.level);
    if (thing.kind == ThingKind::mark) {
        Add(Add(scene, "object", {{"name", thing.name}, {"pos", position}}), "ViewPosition");
        return;
    }
    const auto use = Add(
        scene, "use", {{"template", templates[static_cast<int>(thing.kind)]}, {"name", thing.name}, {"pos", position}});
    if (thing.kind == ThingKind::jump)
        Add(use, "at", {{"path", "Arrival"}, {"pos", Text(thing.Arrival() - thing.at, 0)}});
    if (thing.kind == ThingKind::npc)
        Add(At(use, "."), "MapNpcPoint",
            {{"initDirect", directions[static_cast<int>(thing.facing)]},
             {"figureScale", fmt::format("{:g}", thing.size)}});
    if (thing.kind == ThingKind::object) Add(use, "at", {{"path", "View/Body"}, {"sprite", thing.sprite}});
    if (thing.area != glm::vec2(0)) Add(At(use, "Area"), "ContactArea", {{"size", Text(thing.area * blueprint.cell)}});
}

}  // namespace

std::string SceneText(const MapSource& map, const MapNames& names, const ChartPlace& place) {
    pugi::xml_document document;
    const auto scene = Add(document, "scene", {{"name", names.scene}});
    AddTerrain(scene, map.blueprint, names);
    AddRoot(scene, map, names, place);
    for (const MapThing& thing : map.things) AddThing(scene, thing, map.blueprint);
    std::ostringstream text;
    document.save(text, "    ");
    return std::move(text).str();
}
