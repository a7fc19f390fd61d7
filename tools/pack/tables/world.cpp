#include "tables/world.h"

#include <algorithm>

#include "engine/base/text/text_values.h"
#include "tables/all_labels.h"
#include "tables/rules.h"

namespace {

constexpr int firstMap = SceneFileLabel::GRASSLAND_A01;
constexpr int dungeons = 10;

// "ENEMY_GRASSLAND_A01_05H": its scene, its number there, whether it is for the hard ways only.
struct Point {
    MapPlace place;
    int number = 0;
    bool isHard = false;

    explicit Point(std::string_view name) {
        isHard = name.ends_with('H');
        if (isHard) name.remove_suffix(1);
        FromText(name.substr(name.size() - 2), number);
        name.remove_suffix(3);
        place = PlaceOf(name.substr(name.find('_') + 1));
    }
};

template <class Table, class Work>
void ForEachPoint(Sheet<Table>& sheet, int first, Work work) {
    for (int i = first; i < Table::Label::Num; ++i) {
        auto& row = sheet.Use(i);
        work(row, Point(row.LabelName()));
    }
}

// Maps of a dungeon are in a row: the first point of each leads back, the second on.
void LinkMaps(Tables& tables) {
    auto& links = tables.MapPointLink;
    links.Use(MapPointLinkLabel::TOWN_TOP).SceneFileLabel = SceneFileLabel::TOWN_TOP;
    const auto open = [](db::MapPointLink& link, int to, int facing) {
        link.ToMapPointLinkLabel = static_cast<MapPointLinkLabel>(to);
        link.Operation = ComparisonOperationLabel::COMPL_01;
        link.Direct = facing;
    };
    int onward = 0;  // the point that leads to the map at hand
    ForEachPoint(links, MapPointLinkLabel::TOWN_TOP + 1, [&](db::MapPointLink& link, const Point& point) {
        constexpr int up = 1, down = 3;
        link.SceneFileLabel = static_cast<SceneFileLabel>(point.place.scene);
        if (point.number == 1 && point.place.room == 0) {
            open(link, MapPointLinkLabel::TOWN_TOP, up);
        } else if (point.number == 1) {
            open(link, onward, up);
            open(links.Use(onward), link.MapPointLinkLabel, down);
        } else if (point.number == 2) {
            onward = link.MapPointLinkLabel;
        }
    });
}

// Each dungeon has an encounter for each third of its maps. On every map one monster comes from the third before and
// one from the third behind.
void PlaceMonsters(Tables& tables) {
    ForEachPoint(tables.EnemyPoint, 1, [&](db::EnemyPoint& row, const Point& point) {
        const int stray = point.number == 2 ? -1 : point.number == 4 ? 1 : 0;
        const int third = std::clamp(point.place.room * 3 / point.place.rooms + stray, 0, 2);
        const int encounter = point.place.dungeon * 3 + third;
        row.SetMap = DungeonOf(point.place);
        row.Encount = static_cast<EnemyEncountLabel>(EnemyEncountLabel::ENCOUNT_001 + encounter);
        row.HardFlag = point.isHard;
        row.MoveSpeed = {1.6f, 3.2f};
        row.StopTime = 2;
        row.MoveArea = 4;
        row.HomingStart = 5;
        row.HomingMax = 10;
        row.RepopTime = 60;
    });
}

// Each dungeon gives the next grades of ore, logs, fibres and what monsters leave lying about. The points that only
// the hard ways have give those of the last two dungeons.
void PlaceParts(Tables& tables) {
    struct Find {
        std::string_view look;
        int first, step, count;
    };
    constexpr Find finds[] = {{"point_metal", PartsLabel::PARTS_001, 2, 20},
                              {"point_wood", PartsLabel::PARTS_041, 2, 15},
                              {"point_cloth", PartsLabel::PARTS_071, 2, 15},
                              {"point_monster", PartsLabel::PARTS_101, 1, 100}};
    constexpr std::array weights{38, 26, 16, 10, 7, 3};
    ForEachPoint(tables.PartsPoint, 1, [&](db::PartsPoint& row, const Point& point) {
        const int kind = point.number == 7 ? point.place.room % 3 : point.number - 1;
        const auto& find = finds[static_cast<std::size_t>(kind) % std::size(finds)];
        const int best = point.isHard ? dungeons - 2 + point.place.dungeon * 2 / dungeons : point.place.dungeon;
        row.SetMap = DungeonOf(point.place);
        row.PartsTemplatePath = find.look;
        row.HardFlag = point.isHard;
        row.Par = weights;
        for (std::size_t i = 0; i < row.Parts.size(); ++i) {
            // A dungeon has more monster parts than a point has finds, so each map begins with another one.
            const int each = find.count / dungeons, slot = static_cast<int>(i);
            const int step = each > std::ssize(weights) ? (point.place.room * 3 + slot) % each : slot / 2;
            const int grade = std::min(find.count - 1, best * find.count / dungeons + step);
            row.Parts[i] = static_cast<PartsLabel>(find.first + grade * find.step);
        }
    });
}

// Ingots, planks and cloth in turn, better on the later maps. They are worked from what the dungeon rarely gives.
PartsLabel WorkedPartsAt(const MapPlace& place) {
    struct Kind {
        int first, grades;
    };
    constexpr Kind kinds[] = {{PartsLabel::PARTS_002, 20}, {PartsLabel::PARTS_042, 15}, {PartsLabel::PARTS_072, 15}};
    const auto& [first, grades] = kinds[static_cast<std::size_t>(place.room) % std::size(kinds)];
    const int grade = place.dungeon * grades / dungeons + 2 + place.room / 3;
    return static_cast<PartsLabel>(first + 2 * std::min(grade, grades - 1));
}

// The first chest of each map holds what Chest.csv lists for its dungeon, the second worked materials.
void PlaceTreasures(Pack& pack, Tables& tables) {
    const Csv goods = RuleList(pack, "Chest", "DungeonLabel");
    ForEachPoint(tables.Treasure, 1, [&](db::Treasure& row, const Point& point) {
        row.TreasurNum = point.number == 1 ? 1 : 3;
        if (point.number != 1) return void(row.TreasureParts = WorkedPartsAt(point.place));
        const auto& line = RowOf(goods, NameOf(DungeonOf(point.place)));
        const std::string list = Cell(goods, line, "Goods");
        const auto words = SplitWords(list);
        const auto word = words[static_cast<std::size_t>(point.place.room) % words.size()];
        if (!FromText(word, row.TreasureItem) && !FromText(word, row.TreasureRune))
            pack.Error("tables/rules/Chest.csv", line.line, fmt::format("there is no \"{}\"", word));
    });
}

}  // namespace

MapPlace PlaceOf(std::string_view scene) {
    const auto dungeonName = [](std::string_view name) { return name.substr(0, name.size() - 2); };
    MapPlace place;
    std::string_view current;
    for (int i = firstMap, dungeon = -1; i < SceneFileLabel::Num; ++i) {
        const auto name = NameOf(static_cast<SceneFileLabel>(i));
        if (dungeonName(name) != current) ++dungeon;
        current = dungeonName(name);
        if (current != dungeonName(scene)) continue;
        if (name == scene) place = {i, dungeon, place.rooms, place.rooms};
        ++place.rooms;
    }
    return place;
}

DungeonLabel DungeonOf(const MapPlace& place) { return static_cast<DungeonLabel>(1 + 2 * place.dungeon); }

void FillWorld(Pack& pack, Tables& tables) {
    // Saved games, the gate and the rules below know ten dungeons by the order of their maps.
    const auto last = NameOf(static_cast<SceneFileLabel>(SceneFileLabel::Num - 1));
    if (PlaceOf(last).dungeon != dungeons - 1)
        throw RuleProblem{"schema/SceneFile.txt", 0,
                          fmt::format("the set of maps is fixed: remove {}, and redraw another map instead", last)};
    LinkMaps(tables);
    PlaceMonsters(tables);
    PlaceParts(tables);
    PlaceTreasures(pack, tables);
}
