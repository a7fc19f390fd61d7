#include "maps/maps.h"

#include <algorithm>
#include <map>
#include <memory>

#include "baked_by.h"
#include "core/packages/package_places.h"
#include "engine/base/storage/whole_file.h"
#include "engine/base/text/text_values.h"
#include "maps/bake/map_assets.h"
#include "maps/bake/minimaps.h"
#include "maps/map_checks.h"
#include "tables/sheet.h"
#include "tables/world.h"
#include "viewed_by.h"

namespace fs = std::filesystem;

namespace {

struct NamedMap {
    MapSource source;
    MapNames names;
};
using MapPtr = std::shared_ptr<const NamedMap>;  // jobs outlive the compiler

// What a dungeon's chart depends on: less than its maps do.
std::string OutlineRecipe(const Blueprint& map) {
    const MapSet& set = map.set;
    std::string recipe = fmt::format("{} {} {} ", map.seed, map.plan.Size().x, set.walls.IsBuilt());
    for (const Color& color : {set.floor.color, set.path.color, set.depths.shallow})
        recipe += fmt::format("{} {} {} ", color.r, color.g, color.b);
    for (const glm::vec2 clearing : map.clearings) recipe += fmt::format("{} {} ", clearing.x, clearing.y);
    return recipe.append(map.plan.Values().begin(), map.plan.Values().end());
}

class MapCompiler {
public:
    MapCompiler(Pack& pack, const Tables& tables)
        : m_Pack(pack), m_Tables(tables), m_Art(std::make_shared<const MapArt>(pack)) {}

    CompiledMaps Compile() {
        const auto files = FilesIn(m_Pack.content / "maps", ".map");
        const int errors = m_Pack.Errors();
        std::vector<std::string> names;
        for (const fs::path& file : files) names.push_back(file.stem());
        std::map<int, std::vector<MapPtr>> dungeons;
        std::map<std::string, std::vector<MapPtr>> regions;
        for (const fs::path& file : files)
            if (const MapPtr map = Read(file, names)) {
                dungeons[PlaceOf(map->source.name).dungeon].push_back(map);
                regions[map->names.setPackage].push_back(map);
            }
        if (m_Pack.Errors() == errors) CheckPlaces(dungeons);
        for (const auto& [number, maps] : dungeons) AddDungeon(maps);
        for (const auto& [package, maps] : regions) AddProps(maps);
        for (const fs::path& file : FilesIn(m_Pack.content / "maps/stages", ".stage")) AddStage(file);
        return std::move(m_Compiled);
    }

private:
    MapPtr Read(const fs::path& file, std::span<const std::string> allMaps) {
        const int errors = m_Pack.Errors();
        const auto label = EnumFromName<SceneFileLabel>(file.stem().string());
        if (!label || PlaceOf(NameOf(*label)).scene != *label) {
            m_Pack.Error(
                m_Pack.Place(file), 1,
                "schema/SceneFile.txt has no map of that name, and the set of maps is fixed: redraw one of them");
            return nullptr;
        }
        auto source = ReadMapSource(m_Pack, *m_Art, file);
        if (source) CheckRows(m_Pack, m_Tables, *source, allMaps);
        if (m_Pack.Errors() != errors) return nullptr;

        const db::SceneFile& row = m_Tables.SceneFile[*label];
        MapNames names{row.SceneName, PackagePlaces::PackageOfScene(row.SceneName),
                       PackagePlaces::PackageOfScene(row.SceneSetName)};
        if (names.setPackage.empty()) names.setPackage = names.package;
        names.chart = fmt::format("dungeon_chart_{}", PlaceOf(source->name).dungeon + 1);
        return std::make_shared<const NamedMap>(NamedMap{std::move(*source), std::move(names)});
    }

    // What a condition shows must be on one map, or the event that waits there never comes.
    void CheckPlaces(const std::map<int, std::vector<MapPtr>>& dungeons) const {
        std::map<std::string, int> places;
        for (const auto& [number, maps] : dungeons)
            for (const MapPtr& map : maps)
                for (const MapThing& thing : map->source.things) ++places[thing.name];
        const auto check = [&](const auto& sheet) {
            sheet.ForEachUsed([&](const auto& row, int label) {
                if (const int count = places[std::string(row.LabelName())]; row.Operation && count != 1)
                    sheet.Fail(m_Pack, label, fmt::format("it is on {} maps instead of one", count));
            });
        };
        check(m_Tables.EventPoint);
        check(m_Tables.EventObject);
        check(m_Tables.Npc);
    }

    void Make(const std::string& package, const std::string& recipe, const MapSource& source,
              std::function<Pack::Assets()> make) {
        m_Pack.MakeWith(bakedBy, package, package + " " + recipe, source.file, source.planLine, std::move(make));
    }

    void AddMap(const MapPtr& map, const ChartPlace& place) {
        const auto& [source, names] = *map;
        Make(names.package, names.setPackage + source.recipe, source,
             [map, art = m_Art] { return BakeMap(map->source, map->names, *art); });
        for (const std::string& picture : {names.GroundLight(0), names.GroundLight(1), names.UprightLight(0),
                                           names.UprightLight(1), names.ScenicMinimap(), names.FlatMinimap()})
            m_Pack.Provide(names.package + "/" + picture);
        AddPictures(source);
        m_Compiled.scenes.push_back({names.package, source.file + " (as a scene)", SceneText(source, names, place)});
        for (const MapThing& thing : source.things)
            if (thing.kind == ThingKind::mark)
                m_Compiled.marks[source.name + "." + thing.name] = {thing.at.x, source.blueprint.level, thing.at.y};
    }

    void AddDungeon(const std::vector<MapPtr>& maps) {
        std::vector<const Blueprint*> blueprints;
        for (const MapPtr& map : maps) blueprints.push_back(&map->source.blueprint);
        DungeonChart chart(blueprints);
        const MapNames& names = maps[0]->names;
        std::string recipe = names.chart + ConnectMaps(maps, chart);
        for (std::size_t i = 0; i < maps.size(); ++i) {
            AddMap(maps[i], {chart.PixelsPerUnit(), chart.CentreOf(i)});
            recipe += OutlineRecipe(*blueprints[i]);
        }
        m_Pack.Provide(names.setPackage + "/" + names.chart);
        Make(names.setPackage, recipe, maps[0]->source, [chart, maps] {
            return Pack::Assets{{maps[0]->names.chart + ".webp", ToPicture(chart.Paint()).ToWebp(80)}};
        });
    }

    // Returns the names of the links that it has drawn.
    std::string ConnectMaps(const std::vector<MapPtr>& maps, DungeonChart& chart) const {
        std::map<std::string_view, std::pair<std::size_t, glm::vec2>> earlier;
        std::string drawn;
        for (std::size_t i = 0; i < maps.size(); ++i)
            for (const MapThing& thing : maps[i]->source.things) {
                if (thing.kind != ThingKind::jump) continue;
                const auto& link = m_Tables.MapPointLink[*EnumFromName<MapPointLinkLabel>(thing.name)];
                if (const auto target = earlier.find(NameOf(link.ToMapPointLinkLabel)); target != earlier.end()) {
                    chart.Connect(target->second.first, target->second.second, i, thing.at);
                    drawn += thing.name + std::string(target->first);
                }
                earlier[thing.name] = {i, thing.at};
            }
        return drawn;
    }

    void AddProps(const std::vector<MapPtr>& maps) {
        std::set<std::string> props;
        for (const MapPtr& map : maps) props.insert(map->source.props.begin(), map->source.props.end());
        std::string recipe = "props ";
        for (const std::string& prop : props) recipe += m_Art->StampOfProp(prop);
        Make(maps[0]->names.setPackage, recipe, maps[0]->source,
             [props, prefix = maps[0]->names.SpritePrefix(), art = m_Art] {
                 return MakePropSheet(props, prefix, *art);
             });
    }

    void AddStage(const fs::path& file) {
        const auto stage = ReadMapSource(m_Pack, *m_Art, file);
        if (!stage) return;
        if (stage->shots.empty()) m_Pack.Error(stage->file, 1, "a stage needs a picture line");
        AddPictures(*stage);
    }

    void AddPictures(const MapSource& source) {
        for (const StageShot& shot : source.shots) {
            m_Pack.Provide(shot.package + "/" + shot.name);
            Make(shot.package, viewedBy + shot.name + source.recipe, source,
                 [source, shot, art = m_Art] { return PhotographStage(source, shot, *art); });
        }
    }

    Pack& m_Pack;
    const Tables& m_Tables;
    std::shared_ptr<const MapArt> m_Art;
    CompiledMaps m_Compiled;
};

}  // namespace

CompiledMaps CompileMaps(Pack& pack, const Tables& tables) { return MapCompiler(pack, tables).Compile(); }
