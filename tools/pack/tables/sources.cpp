#include <algorithm>
#include <map>

#include "tables/rules.h"

// Where things come from, as the encyclopedia lists it.
namespace {

// A dungeon's hard way is the row after its normal one.
DungeonLabel WayOf(const auto& point) { return static_cast<DungeonLabel>(point.SetMap + (point.HardFlag ? 1 : 0)); }

// Works through the points from the first dungeon to the last, the hard ways at the end.
template <class Point, class Work>
void ForEachWay(const Sheet<Point>& points, Work work) {
    for (const bool isHard : {false, true})
        points.ForEachUsed([&](const Point& point, int) {
            if (point.HardFlag == isHard) work(point, WayOf(point));
        });
}

// A monster's page names the way where most groups have it, not the one where it is only a guest.
void FindHabitats(Tables& tables) {
    std::map<EnemyLabel, std::map<DungeonLabel, int>> groups;
    ForEachWay(tables.EnemyPoint, [&](const db::EnemyPoint& point, DungeonLabel way) {
        for (const EnemyUnitLabel group : tables.EnemyEncount[point.Encount].Unit)
            for (const EnemyLabel monster : tables.EnemyUnit[group].Enemy)
                if (monster) ++groups[monster][way];
    });
    for (const auto& [monster, ways] : groups)
        if (auto& row = tables.Enemy.Edit(monster); row.EncountMap == 0)
            row.EncountMap = std::ranges::max_element(ways, {}, [](const auto& way) { return way.second; })->first;
}

void FindMaterials(Tables& tables) {
    ForEachWay(tables.PartsPoint, [&](const db::PartsPoint& point, DungeonLabel way) {
        for (std::size_t i = 0; i < point.Parts.size(); ++i)
            if (auto& row = tables.Parts.Edit(point.Parts[i]); point.Par[i] > 0 && row.GetMap == 0) row.GetMap = way;
    });
    constexpr std::size_t places = 3;  // on a material's page, the dungeon included
    tables.Enemy.ForEachUsed([&](const db::Enemy& monster, int) {
        for (const PartsLabel part : {monster.DropParts[0], monster.DropParts[1], monster.DropParts[2]}) {
            auto& row = tables.Parts.Edit(part);
            const std::size_t used = row.GetEnemy.size() + (row.GetMap != 0);
            if (part && used < places && !std::ranges::count(row.GetEnemy, monster.EnemyLabel))
                row.GetEnemy.push_back(monster.EnemyLabel);
        }
    });
}

}  // namespace

void FindSources(Tables& tables) {
    FindHabitats(tables);
    FindMaterials(tables);
}
