#include "tables/world.h"

#include <algorithm>

#include "engine/base/text_values.h"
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

void PlaceMonsters(Tables& tables) {
    ForEachPoint(tables.EnemyPoint, 1, [&](db::EnemyPoint& row, const Point& point) {
        const int encounter = point.place.dungeon * 3 + std::min(2, point.place.room * 3 / point.place.rooms);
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

void PlaceTreasures(Tables& tables) {
    constexpr ItemLabel goods[] = {
        ItemLabel::ITEM_HEAL_BOTTLE_M, ItemLabel::ITEM_COIN_SILVER, ItemLabel::ITEM_REVIVAL_POTION,
        ItemLabel::ITEM_MANA_BOTTLE_S, ItemLabel::ITEM_SKIP_CARD,   ItemLabel::ITEM_TOME_HP,
        ItemLabel::ITEM_COIN_GOLD,     ItemLabel::ITEM_TOME_ATK,    ItemLabel::ITEM_CUREALL};
    ForEachPoint(tables.Treasure, 1, [&](db::Treasure& row, const Point& point) {
        const int ingot = PartsLabel::PARTS_002 + 2 * std::min(19, point.place.dungeon * 2 + point.number);
        if (point.number == 1)
            row.TreasureItem = goods[static_cast<std::size_t>(row.TreasureLabel) % std::size(goods)];
        else
            row.TreasureParts = static_cast<PartsLabel>(ingot);
        row.TreasurNum = point.number == 1 ? 1 : 3;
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

void FillWorld(Tables& tables) {
    LinkMaps(tables);
    PlaceMonsters(tables);
    PlaceParts(tables);
    PlaceTreasures(tables);
}
