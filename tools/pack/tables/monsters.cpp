#include <algorithm>
#include <cmath>
#include <span>
#include <utility>

#include "engine/base/text/text_values.h"
#include "tables/ArenaLabel.h"
#include "tables/ArenaLeagueLabel.h"
#include "tables/BGMLabel.h"
#include "tables/EnemyEncountLabel.h"
#include "tables/EnemyLabel.h"
#include "tables/EnemyUnitLabel.h"
#include "tables/rules.h"
#include "tables/world.h"

// Groups, encounters and arena matches from the order of the monsters: they are in the table from the first dungeon
// to the last, then stronger kin, then the bosses.
namespace {

constexpr int firstBoss = EnemyLabel::ENEMY_120, bosses = 13, ordinary = 119;

struct Dungeon {
    int level;
    std::string_view background;
};
constexpr Dungeon dungeons[] = {{1, "bg_grassland_a"}, {6, "bg_grassland_b"}, {13, "bg_mine_a"},   {18, "bg_mine_b"},
                                {24, "bg_forest_a"},   {31, "bg_forest_b"},   {39, "bg_valley_a"}, {47, "bg_valley_b"},
                                {55, "bg_ruins_a"},    {64, "bg_ruins_b"}};
constexpr int encountersEach = 3;

// The hard ways open after the credits, so they climb from the story's last level to the highest.
int HardLevel(int level) { return std::min(99, 66 + level / 2); }

struct GroupCell {
    EnemyLabel monster{};
    bool mayStayAway = false;
};

void Group(db::EnemyUnit& unit, std::span<const GroupCell> cells, int level, BGMLabel music) {
    unit.BGM = music;
    for (const auto [monster, mayStayAway] : cells) {
        unit.Enemy.push_back(monster);
        unit.NormalLv.push_back(level);
        unit.HardLv.push_back(HardLevel(level));
        unit.SetPar.push_back(!monster ? 0 : mayStayAway ? 60 : 100);
    }
}

// "ENEMY_001 . ENEMY_002?": an empty cell between two monsters, of which the second may stay away.
std::optional<std::vector<GroupCell>> ReadCells(std::string_view words) {
    std::vector<GroupCell> cells;
    for (std::string_view word : SplitWords(words)) {
        GroupCell& cell = cells.emplace_back();
        cell.mayStayAway = word.ends_with('?');
        if (cell.mayStayAway) word.remove_suffix(1);
        if (word != noEntry && !FromText(word, cell.monster)) return std::nullopt;
    }
    return cells;
}

// Ordinary monsters fill the front row first. A boss is drawn larger than its cell, so its neighbours keep away.
std::span<const int> CellsFor(std::span<const int> monsters) {
    static constexpr int ordinaryCells[]{0, 1, 2, 3, 4, 5, 6, 7, 8}, aroundBoss[]{4, 0, 2, 8, 6}, twoBosses[]{3, 2};
    if (monsters.front() < firstBoss) return ordinaryCells;
    if (monsters.size() == 2 && monsters.back() >= firstBoss) return twoBosses;
    return aroundBoss;
}

// All but the first three monsters may stay away.
void Group(db::EnemyUnit& unit, std::span<const int> monsters, int level, BGMLabel music) {
    const std::span<const int> places = CellsFor(monsters);
    std::vector<GroupCell> cells;
    for (std::size_t i = 0; i < monsters.size(); ++i) {
        const auto place = static_cast<std::size_t>(places[i]);
        cells.resize(std::max(cells.size(), place + 1));
        cells[place] = {static_cast<EnemyLabel>(monsters[i]), i >= 3};
    }
    Group(unit, cells, level, music);
}

void FillBossGroups(Tables& tables) {
    constexpr int levels[bosses] = {7, 19, 12, 24, 30, 37, 45, 62, 53, 57, 66, 88, 71};
    for (int i = 0; i < bosses; ++i) {
        const int boss[] = {firstBoss + i};
        Group(tables.EnemyUnit.Use(EnemyUnitLabel::ENEMY_UNIT_BOSS_01 + i), boss, levels[i], BGMLabel::BGM_BATTLE_BOSS);
    }
    const int wolf[] = {EnemyLabel::ENEMY_006};
    Group(tables.EnemyUnit.Use(EnemyUnitLabel::ENEMY_UNIT_R1_00), wolf, 2, BGMLabel::BGM_BATTLE_01);
}

db::EnemyEncount& Encounter(Tables& tables, int label, const Dungeon& dungeon) {
    auto& row = tables.EnemyEncount.Use(label);
    row.BattleBGName = {std::string(dungeon.background), std::string(dungeon.background) + "_hard"};
    return row;
}

void AddGroup(db::EnemyEncount& encounter, int unit) {
    constexpr int weight = 100;  // the same for all
    encounter.Unit.push_back(static_cast<EnemyUnitLabel>(unit));
    encounter.Par.push_back(weight);
}

// Each dungeon has three encounters, one for each third of its maps, and the first seven have one for the points that
// only their hard ways have.
void FillEncounters(Pack& pack, Tables& tables) {
    for (int i = 0; i < static_cast<int>(std::size(dungeons)) * encountersEach; ++i)
        Encounter(tables, EnemyEncountLabel::ENCOUNT_001 + i, dungeons[i / encountersEach]);
    for (int i = EnemyEncountLabel::ENCOUNT_CHAIN_WOLFQUEEN; i <= EnemyEncountLabel::ENCOUNT_CHAIN_RAKEROBO; ++i)
        Encounter(tables, i, dungeons[i - EnemyEncountLabel::ENCOUNT_CHAIN_WOLFQUEEN]);

    const Csv groups = RuleList(pack, "EnemyGroup", "EnemyUnitLabel");
    for (const auto& line : groups.rows) {
        const auto group = RowIn<EnemyUnitLabel>(groups, line, "EnemyUnitLabel");
        const auto cells = ReadCells(Cell(groups, line, "Enemy"));
        const auto encounters = Labels<EnemyEncountLabel>(Cell(groups, line, "Encounters"));
        if (!cells || !encounters)
            return pack.Error("tables/rules/EnemyGroup.csv", line.line,
                              "it names something that does not exist (an empty cell is \".\")");
        Group(tables.EnemyUnit.Use(group, groups, line), *cells, Numbers(groups, line, "Level", 1)[0],
              group % 2 ? BGMLabel::BGM_BATTLE_01 : BGMLabel::BGM_BATTLE_02);
        for (const EnemyEncountLabel encounter : *encounters)
            if (tables.EnemyEncount.IsUsed(encounter))
                AddGroup(tables.EnemyEncount.Edit(encounter), group);
            else
                throw RuleProblem{groups.file, line.line,
                                  fmt::format("{} is no encounter of a dungeon", NameOf(encounter))};
    }
}

void FillBossEncounters(Tables& tables) {
    constexpr int homes[bosses] = {0, 2, 1, 3, 4, 5, 6, 8, 7, 6, 8, 9, 9};  // the dungeons where the story puts them
    for (int i = 0; i < bosses; ++i) {
        AddGroup(Encounter(tables, EnemyEncountLabel::ENCOUNT_BOSS_BLACKWOLF + i, dungeons[homes[i]]),
                 EnemyUnitLabel::ENEMY_UNIT_BOSS_01 + i);
        tables.Enemy.Edit(firstBoss + i).EncountMap = DungeonOf({0, homes[i]});
    }
    AddGroup(Encounter(tables, EnemyEncountLabel::ENCOUNT_001_WOLF, dungeons[0]), EnemyUnitLabel::ENEMY_UNIT_R1_00);
    // One sees more than the dungeon's usual background where these fights begin.
    constexpr std::pair<int, std::string_view> places[] = {
        {EnemyEncountLabel::ENCOUNT_002, "bg_grassland_gorge"},
        {EnemyEncountLabel::ENCOUNT_003, "bg_grassland_ring"},
        {EnemyEncountLabel::ENCOUNT_BOSS_BLACKWOLF, "bg_grassland_ring"},
        {EnemyEncountLabel::ENCOUNT_BOSS_ROCKMIMIC, "bg_mine_hoard"},
        {EnemyEncountLabel::ENCOUNT_BOSS_AURA1, "bg_ruins_throne"},
        {EnemyEncountLabel::ENCOUNT_BOSS_AURA2, "bg_ruins_archive"},
        {EnemyEncountLabel::ENCOUNT_BOSS_ROBOSUTEP, "bg_ruins_foundry"}};
    for (const auto& [encounter, place] : places)
        tables.EnemyEncount.Use(encounter).BattleBGName = {std::string(place), std::string(place) + "_hard"};
}

// The last match of each arena brings back bosses that the story has passed by its level: one with an ordinary
// monster at first, later two together.
std::vector<int> Finalists(int arena, std::span<const int> ordinaryOnes) {
    constexpr int alone[] = {0, 2, 1}, pairs[][2] = {{0, 2}, {1, 1}, {3, 4}, {5, 6}, {10, 8}, {9, 7}, {11, 12}};
    if (arena < std::ssize(alone)) return {firstBoss + alone[arena], ordinaryOnes[1]};
    const auto& pair = pairs[arena - std::ssize(alone)];
    return {firstBoss + pair[0], firstBoss + pair[1]};
}

// Ten arenas with ten matches each, in the order of difficulty.
void FillArena(Tables& tables) {
    constexpr int matches = 100, each = 10;
    constexpr int firstLevel = 14, firstMonster = 20;  // the party is at about level 18 when the first arena opens
    for (int i = 0; i < matches; ++i) {
        const double way = i / (matches - 1.0);
        auto& match = tables.ArenaLeague.Use(ArenaLeagueLabel::ARENALEAGUE_R1_01 + i);
        match.ArenaLabel = static_cast<ArenaLabel>(ArenaLabel::ARENA_01 + i / each);
        match.ListNameText = {fmt::format("第{}試合", i % each + 1), fmt::format("Match {}", i % each + 1)};
        match.ArenaPoint = 5 + i;
        match.EnemyLv = Between(firstLevel, 95, way);
        match.Unit = static_cast<EnemyUnitLabel>(EnemyUnitLabel::ENEMY_UNIT_R1_01 + i);
        std::vector<int> monsters;
        const int count = 2 + i % each / 3;
        for (int place = 0; place < count; ++place)
            monsters.push_back(std::clamp(Between(firstMonster, ordinary, way) + place % 3 * 2 - 2, 1, ordinary));
        const bool isFinal = i % each == each - 1;
        if (isFinal) monsters = Finalists(i / each, monsters);
        auto& unit = tables.EnemyUnit.Use(match.Unit);
        // In the story a boss fights alone, so here it is weaker.
        Group(unit, monsters, isFinal ? match.EnemyLv * 2 / 3 : match.EnemyLv, BGMLabel::BGM_BATTLE_02);
        unit.HardLv = unit.NormalLv;  // matches are fought in hard mode
    }
}

// Experience depends on a monster's kind, not on its level, so the early dungeons' own monsters are worth little on the
// hard ways. The points that only those ways have send stronger ones.
void FillHardPoints(Tables& tables) {
    constexpr int first = EnemyEncountLabel::ENCOUNT_CHAIN_WOLFQUEEN, last = EnemyEncountLabel::ENCOUNT_CHAIN_RAKEROBO;
    for (auto& point : tables.EnemyPoint.rows)
        for (int i = first; i <= last; ++i)
            if (point.HardFlag && point.SetMap == DungeonOf({0, i - first}))
                point.Encount = static_cast<EnemyEncountLabel>(i);
}

}  // namespace

void FillMonsters(Pack& pack, Tables& tables) {
    for (int i = 1; i < EnemyLabel::Num; ++i) {
        auto& row = tables.Enemy.Edit(i);
        row.TemplatePath = fmt::format("BattleImage/Enemy/enemy_{:03}", i);
        row.BattleIconName = fmt::format("Enemy_icon_{:04}", i);
    }
    FillEncounters(pack, tables);
    FillBossGroups(tables);
    FillBossEncounters(tables);
    FillArena(tables);
    FillHardPoints(tables);
}
