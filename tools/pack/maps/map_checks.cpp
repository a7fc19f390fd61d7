/*
 * Checks a map that has been read, in two independent steps. One compares its things with the
 * table rows and reports each mismatch to the pack, so that a single run shows them all. The other
 * asks the walk mesh whether things stand on ground that is connected to the start; it gathers its
 * problems and throws them together. That second step looks up the start without testing that
 * there is one, so it needs a map with a start.
 */
#include "maps/map_checks.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/base/text/text_values.h"
#include "engine/walk/walk_mesh.h"
#include "pack.h"
#include "tables/FlagLabel.h"
#include "tables/MapPointLinkLabel.h"
#include "tables/sheet.h"

namespace {

class RowChecker {
public:
    RowChecker(Pack& pack, const Tables& tables, const MapSource& map) : m_Pack(pack), m_Tables(tables), m_Map(map) {}

    // The first four kinds carry the map's name in their labels, so their rows are also checked
    // for being placed. The other three can only be checked from thing to row, as their labels do
    // not tell the map.
    void Check(std::span<const std::string> maps) const {
        CheckTable<MapPointLinkLabel>(ThingKind::jump, "POINT_");
        CheckTable<EnemyPointLabel>(ThingKind::enemy, "ENEMY_");
        CheckTable<PartsPointLabel>(ThingKind::parts, "PARTS_");
        CheckTable<TreasureLabel>(ThingKind::chest, "TREASURE_");
        CheckTable<EventPointLabel>(ThingKind::event);
        CheckTable<NpcLabel>(ThingKind::npc);
        CheckTable<EventObjectLabel>(ThingKind::object);
        std::set<std::string_view> names;
        for (const MapThing& thing : m_Map.things) {
            if (!names.insert(thing.name).second) Fail(thing.line, thing.name + " is placed twice");
            if (thing.kind == ThingKind::event) CheckContact(thing);
            if (thing.kind == ThingKind::jump) CheckTarget(thing, maps);
        }
        // A start mark on another kind of thing does not count.
        const auto isStart = [](const MapThing& thing) { return thing.start && thing.kind == ThingKind::jump; };
        if (std::ranges::count_if(m_Map.things, isStart) != 1)
            Fail(m_Map.planLine, "exactly one jump must be the start");
    }

private:
    void Fail(int line, const std::string& problem) const { m_Pack.Error(m_Map.file, line, problem); }

    // Rows whose label begins with the prefix and the map's name belong to this map.
    template <class Label>
    void CheckTable(ThingKind kind, const std::string& prefix = "") const {
        for (const MapThing& thing : m_Map.things)
            if (thing.kind == kind && !EnumFromName<Label>(thing.name))
                Fail(thing.line, "there is no row " + thing.name);
        if (prefix.empty()) return;
        // The closing underscore keeps a map named A from claiming POINT_AB_X.
        const std::string own = prefix + m_Map.name + "_";
        for (const std::string_view label : EnumNames(Label{}))
            if (label.starts_with(own) && std::ranges::find(m_Map.things, label, &MapThing::name) == m_Map.things.end())
                Fail(m_Map.planLine, fmt::format("{} is not placed", label));
    }

    void CheckContact(const MapThing& thing) const {
        const auto label = EnumFromName<EventPointLabel>(thing.name);
        // A missing row has already been reported by CheckTable.
        if (!label) return;
        const db::EventPoint& row = m_Tables.EventPoint[*label];
        if (!row.PopIconFlag && row.FlagLabel == FlagLabel::NONE)
            Fail(thing.line, thing.name + " starts on contact but has no flag condition, so it would start for ever");
    }

    void CheckTarget(const MapThing& thing, std::span<const std::string> maps) const {
        const auto label = EnumFromName<MapPointLinkLabel>(thing.name);
        if (!label) return;
        // NONE and TOWN_TOP need no map. Any other target must belong to a scene among `maps` and
        // bear its name: POINT_CAVE_EXIT passes if its scene is CAVE and CAVE has a file. Whether
        // that link is really placed shows when CheckTable runs for its own map.
        const MapPointLinkLabel target = m_Tables.MapPointLink[*label].ToMapPointLinkLabel;
        if (target == MapPointLinkLabel::NONE || target == MapPointLinkLabel::TOWN_TOP) return;
        // A map that has a file places all links that are named after it.
        const std::string scene(NameOf(m_Tables.MapPointLink[target].SceneFileLabel));
        if (std::ranges::find(maps, scene) == maps.end() || !NameOf(target).starts_with("POINT_" + scene + "_"))
            Fail(thing.line, fmt::format("{} leads to {}, which is on no map", thing.name, NameOf(target)));
    }

    Pack& m_Pack;
    const Tables& m_Tables;
    const MapSource& m_Map;
};

}  // namespace

void CheckRows(Pack& pack, const Tables& tables, const MapSource& map, std::span<const std::string> maps) {
    RowChecker(pack, tables, map).Check(maps);
}

void CheckWalking(const MapSource& map, const WalkMesh* mesh) {
    if (!mesh) throw ContentError{{{map.planLine, "no ground is wide enough to walk on"}}};
    // Map points have y to the north, which is z in the world; the height is the map's level.
    const auto inWorld = [&](glm::vec2 point) { return glm::vec3(point.x, map.blueprint.level, point.y); };
    ContentError error;
    constexpr float nearZero = 0.1f;
    // Only ground at nearly the height 0 matters here, so a level well away from 0 avoids the
    // problem.
    if (const auto origin = mesh->Nearest(glm::vec3(0), nearZero); origin && std::abs(origin->y) < nearZero)
        error.problems.push_back(
            {map.levelLine, "the point (0, 0, 0) is walkable, but the game takes it for no point"});

    const glm::vec3 start = inWorld(std::ranges::find_if(map.things, &MapThing::start)->Arrival());
    const auto check = [&](const MapThing& thing, const std::string& what, glm::vec2 point) {
        // If the start itself is off the mesh, the second test is skipped. Otherwise every thing
        // would be reported as unreachable, hiding the one real cause.
        if (!mesh->Contains(inWorld(point)))
            error.problems.push_back({thing.line, what + " is not on walkable ground"});
        else if (mesh->Contains(start) && !mesh->Connected(start, inWorld(point)))
            error.problems.push_back({thing.line, what + " cannot be reached from the start"});
    };
    for (const MapThing& thing : map.things) {
        // Effects and things marked `anywhere` may stand off the ground, but the arrival of a jump
        // is tested in any case.
        if (thing.kind != ThingKind::effect && !thing.anywhere) check(thing, thing.name, thing.at);
        if (thing.kind == ThingKind::jump) check(thing, "the arrival at " + thing.name, thing.Arrival());
    }
    if (!error.problems.empty()) throw error;
}
