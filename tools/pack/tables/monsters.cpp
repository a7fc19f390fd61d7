#include <algorithm>
#include <cmath>
#include <span>

#include "engine/base/text_values.h"
#include "tables/rules.h"
#include "tables/world.h"

// Groups, encounters and arena matches from the order of the monsters: they are in the table from the first dungeon
// to the last, then stronger kin, then the bosses.
namespace {

constexpr int firstBoss = EnemyLabel::ENEMY_120, bosses = 13, ordinary = 119;

struct Habitat {
    int first, last, level;
    std::string_view background;
};
constexpr Habitat habitats[] = {{1, 6, 1, "bg_grassland_a"}, {5, 18, 6, "bg_grassland_b"}, {19, 27, 13, "bg_mine_a"},
                                {25, 36, 18, "bg_mine_b"},   {37, 45, 24, "bg_forest_a"},  {43, 54, 31, "bg_forest_b"},
                                {55, 66, 39, "bg_valley_a"}, {64, 78, 47, "bg_valley_b"},  {79, 90, 55, "bg_ruins_a"},
                                {88, 102, 64, "bg_ruins_b"}};
constexpr int unitsEach = 5, encountersEach = 3;

// The hard ways open after the credits, so they climb from the story's last level to the highest.
int HardLevel(int level) { return std::min(99, 66 + level / 2); }

// Ordinary monsters fill the front row first. A boss is drawn larger than its cell, so its neighbours keep away.
std::span<const int> CellsFor(std::span<const int> monsters) {
    static constexpr int ordinaryCells[]{0, 1, 2, 3, 4, 5, 6, 7, 8}, aroundBoss[]{4, 0, 2, 8, 6}, twoBosses[]{3, 2};
    if (monsters.front() < firstBoss) return ordinaryCells;
    if (monsters.size() == 2 && monsters.back() >= firstBoss) return twoBosses;
    return aroundBoss;
}

// All but the first three monsters may stay away.
void Group(db::EnemyUnit& unit, std::span<const int> monsters, int level, BGMLabel music) {
    unit.BGM = music;
    const std::span<const int> cells = CellsFor(monsters);
    const int lastCell = std::ranges::max(cells.first(monsters.size()));
    for (int cell = 0; cell <= lastCell; ++cell) {
        const auto place = static_cast<std::size_t>(std::ranges::find(cells, cell) - cells.begin());
        const bool isTaken = place < monsters.size();
        unit.Enemy.push_back(isTaken ? static_cast<EnemyLabel>(monsters[place]) : EnemyLabel::NONE);
        unit.NormalLv.push_back(level);
        unit.HardLv.push_back(HardLevel(level));
        unit.SetPar.push_back(!isTaken ? 0 : place < 3 ? 100 : 60);
    }
}

void FillDungeonGroups(Tables& tables) {
    for (int i = 0; i < static_cast<int>(std::size(habitats)) * unitsEach; ++i) {
        const auto& habitat = habitats[i / unitsEach];
        const int step = i % unitsEach, kinds = habitat.last - habitat.first + 1;
        const int first = habitat.first + Between(0, kinds - 3, step / (unitsEach - 1.0));  // so that every kind is met
        std::vector<int> monsters;
        for (int place = 0; place < 3 + step / 2; ++place) monsters.push_back(first + place % 3);
        const auto music = i % 2 ? BGMLabel::BGM_BATTLE_02 : BGMLabel::BGM_BATTLE_01;
        Group(tables.EnemyUnit.Use(EnemyUnitLabel::ENEMY_UNIT_001 + i), monsters, habitat.level + step, music);
    }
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

void FillEncounters(Tables& tables) {
    const auto encounter = [&](int label, const Habitat& habitat) -> db::EnemyEncount& {
        auto& row = tables.EnemyEncount.Use(label);
        row.BattleBGName = {std::string(habitat.background), std::string(habitat.background) + "_hard"};
        return row;
    };
    const auto add = [](db::EnemyEncount& row, int unit, int weight) {
        row.Unit.push_back(static_cast<EnemyUnitLabel>(unit));
        row.Par.push_back(weight);
    };
    for (int i = 0; i < static_cast<int>(std::size(habitats)) * encountersEach; ++i) {
        auto& row = encounter(EnemyEncountLabel::ENCOUNT_001 + i, habitats[i / encountersEach]);
        const int unit = EnemyUnitLabel::ENEMY_UNIT_001 + i / encountersEach * unitsEach + i % encountersEach;
        for (int k = 0; k < 3; ++k) add(row, unit + k, 50 - 15 * k);
    }
    constexpr int homes[bosses] = {0, 2, 1, 3, 4, 5, 6, 8, 7, 6, 8, 9, 9};  // the dungeons where the story puts them
    for (int i = 0; i < bosses; ++i)
        add(encounter(EnemyEncountLabel::ENCOUNT_BOSS_BLACKWOLF + i, habitats[homes[i]]),
            EnemyUnitLabel::ENEMY_UNIT_BOSS_01 + i, 100);
    add(encounter(EnemyEncountLabel::ENCOUNT_001_WOLF, habitats[0]), EnemyUnitLabel::ENEMY_UNIT_R1_00, 100);
    tables.EnemyEncount.Use(EnemyEncountLabel::ENCOUNT_BOSS_BLACKWOLF).BattleBGName = {"bg_grassland_ring",
                                                                                       "bg_grassland_ring_hard"};
}

// The last match of each arena brings back bosses that the story has passed by its level: one with two ordinary
// monsters at first, later two together.
std::vector<int> Finalists(int arena, std::span<const int> ordinaryOnes) {
    constexpr int alone[] = {0, 2, 1}, pairs[][2] = {{0, 2}, {1, 1}, {3, 4}, {5, 6}, {10, 8}, {9, 7}, {11, 12}};
    if (arena < std::ssize(alone)) return {firstBoss + alone[arena], ordinaryOnes[1], ordinaryOnes[2]};
    const auto& pair = pairs[arena - std::ssize(alone)];
    return {firstBoss + pair[0], firstBoss + pair[1]};
}

// Ten arenas with ten matches each, in the order of difficulty.
void FillArena(Tables& tables) {
    constexpr int matches = 100, each = 10;
    for (int i = 0; i < matches; ++i) {
        const double way = i / (matches - 1.0);
        auto& match = tables.ArenaLeague.Use(ArenaLeagueLabel::ARENALEAGUE_R1_01 + i);
        match.ArenaLabel = static_cast<ArenaLabel>(ArenaLabel::ARENA_01 + i / each);
        match.ListNameText = {fmt::format("第{}試合", i % each + 1), fmt::format("Match {}", i % each + 1)};
        match.ArenaPoint = 5 + i;
        match.EnemyLv = Between(2, 95, way);
        match.Unit = static_cast<EnemyUnitLabel>(EnemyUnitLabel::ENEMY_UNIT_R1_01 + i);
        std::vector<int> monsters;
        for (int place = 0; place < 2 + i % each / 3; ++place)
            monsters.push_back(std::clamp(Between(1, ordinary, way) + place % 3 * 2 - 2, 1, ordinary));
        const bool isFinal = i % each == each - 1;
        if (isFinal) monsters = Finalists(i / each, monsters);
        auto& unit = tables.EnemyUnit.Use(match.Unit);
        // In the story a boss fights alone, so here it is weaker.
        Group(unit, monsters, isFinal ? match.EnemyLv * 7 / 10 : match.EnemyLv, BGMLabel::BGM_BATTLE_02);
        unit.HardLv = unit.NormalLv;  // matches are fought in hard mode
    }
}

// Its boss, or else its first monster.
int LeaderOf(const db::EnemyUnit& unit) {
    const auto boss = std::ranges::find_if(unit.Enemy, [](int monster) { return monster >= firstBoss; });
    return boss != unit.Enemy.end() ? *boss : unit.Enemy[0];
}

// Experience depends on a monster's kind, not on its level, so the early dungeons' own monsters are worth little on the
// hard ways. The points that only those ways have send the arena's groups of that level instead, through encounters
// that the story does not use.
void FillNightEncounters(Tables& tables) {
    constexpr int first = EnemyEncountLabel::ENCOUNT_CHAIN_WOLFQUEEN, last = EnemyEncountLabel::ENCOUNT_CHAIN_RAKEROBO;
    for (int dungeon = 0; first + dungeon <= last; ++dungeon) {
        auto& row = tables.EnemyEncount.Use(first + dungeon);
        row.BattleBGName = tables.EnemyEncount[EnemyEncountLabel::ENCOUNT_001 + dungeon * encountersEach].BattleBGName;
        for (const auto& match : tables.ArenaLeague.rows) {
            if (match.EnemyLv < HardLevel(habitats[dungeon].level) || std::ssize(row.Unit) == 3) continue;
            if (LeaderOf(tables.EnemyUnit[match.Unit]) >= firstBoss) continue;
            row.Unit.push_back(match.Unit);
            row.Par.push_back(1);
        }
        for (auto& point : tables.EnemyPoint.rows)
            if (point.HardFlag && point.SetMap == DungeonOf({0, dungeon})) point.Encount = row.EnemyEncountLabel;
    }
}

std::string FigureOf(int monster) { return fmt::format("enemy_{:03}", monster); }

}  // namespace

void FillMonsters(Tables& tables) {
    for (int i = 1; i < EnemyLabel::Num; ++i) {
        auto& row = tables.Enemy.Edit(i);
        row.TemplatePath = "BattleImage/Enemy/" + FigureOf(i);
        row.BattleIconName = fmt::format("Enemy_icon_{:04}", i);
    }
    for (int i = 0; i < static_cast<int>(std::size(habitats)); ++i)
        for (int monster = habitats[i].first; monster <= habitats[i].last; ++monster)
            if (auto& row = tables.Enemy.Edit(monster); row.EncountMap == 0) row.EncountMap = DungeonOf({0, i});
    FillDungeonGroups(tables);
    FillBossGroups(tables);
    FillEncounters(tables);
    FillArena(tables);
    FillNightEncounters(tables);
    for (auto& point : tables.EnemyPoint.rows)
        if (point.Encount != 0)
            point.FieldTemplatePath =
                FigureOf(
                    LeaderOf(tables.EnemyUnit[tables.EnemyEncount[point.Encount].Unit[point.EnemyPointLabel % 3]])) +
                "_figure";
}

// Natural weapons, one a monster: they decide the effect of its plain attack. What a monster resists follows from its
// kinds.
void ArmMonsters(Tables& tables) {
    struct Nature {
        EffectLabel effect;
        std::array<int, 10> resist;  // against 100, in the order of the column
    };
    constexpr Nature natures[] = {
        {EffectLabel::EFFECT_BTTLE_052, {}},
        {EffectLabel::EFFECT_BTTLE_016, {0, -20}},                                     // beasts
        {EffectLabel::EFFECT_BTTLE_015, {0, -40, 0, 0, 0, 0, 30}},                     // insects
        {EffectLabel::EFFECT_BTTLE_016, {10, 20, -40}},                                // reptiles
        {EffectLabel::EFFECT_BTTLE_017, {0, -50, 40, 0, 60}},                          // plants
        {EffectLabel::EFFECT_BTTLE_052, {}},                                           // demihumans
        {EffectLabel::EFFECT_BTTLE_013, {20, 0, 0, -40, 100, 100, 100, 50, 100, 50}},  // magical beings
        {EffectLabel::EFFECT_BTTLE_015, {0, 0, 0, -40}},                               // flyers
        {EffectLabel::EFFECT_BTTLE_015, {0, -40, 0, 0, 50, 0, 100, 0, 100, 30}},       // undead
    };
    for (int i = 1; i < EnemyLabel::Num; ++i) {
        if (!tables.Enemy.IsUsed(i)) continue;
        auto& monster = tables.Enemy.Edit(i);
        auto& weapon = tables.Equip.Use(EquipLabel::EQUIP_MONSTER_001 + i - 1);
        weapon.EquipCategory = EquipCategoryLabel::EQUIP_CATEGORY_MONSTER;
        weapon.ElmentType = ElementTypeLabel::ELEMENT_PHYSICAL;
        weapon.HitEffect = natures[monster.EnemyCategory[0]].effect;
        weapon.HitTiming = 0.35f;
        if (monster.EquipRight == 0) monster.EquipRight = weapon.EquipLabel;
        if (monster.Resist[0] != 0) continue;  // its sheet decides
        for (std::size_t k = 0; k < monster.Resist.size(); ++k)
            monster.Resist[k] = std::clamp(
                100 + natures[monster.EnemyCategory[0]].resist[k] + natures[monster.EnemyCategory[1]].resist[k], 20,
                200);
    }
}
