// bench_newcomer: how new players fare in the first chapter who fight only what is in their way and forge little. Each
// figure is the average of many parties, which fight by themselves. It uses the current tables.

#include <algorithm>
#include <fmt/core.h>
#include <numeric>

#include "field/player/field_recovery.h"
#include "rig/auto_battle.h"
#include "rig/game_tables.h"
#include "rules/m_chara_param.h"
#include "tables/all_rows.h"
#include "town/temple/temple_rules.h"

using namespace Rules;

namespace {

constexpr int parties = 100;

// One trip into a dungeon, rested, with so many fights on each map that the player enters.
struct Day {
    const char* name;
    EnemyEncountLabel encounter;  // the dungeon's first
    int maps, fightsEach;
    int grade;  // of gear and skills, 0 at the start
    EnemyUnitLabel boss = EnemyUnitLabel::NONE;
    AutoBattle::Party tactics = AutoBattle::Party::UsesSkills;
};

using enum EnemyEncountLabel;
constexpr Day days[] = {
    {"the first trip", ENCOUNT_001, 2, 2, 0, EnemyUnitLabel::NONE, AutoBattle::Party::AttacksOnly},
    {"straight to the Black Wolf", ENCOUNT_001, 4, 2, 0, EnemyUnitLabel::ENEMY_UNIT_BOSS_01},
    {"to the Black Wolf", ENCOUNT_001, 4, 1, 0, EnemyUnitLabel::ENEMY_UNIT_BOSS_01},
    {"the first Far Meadows", ENCOUNT_004, 3, 2, 1},
    {"through the Far Meadows", ENCOUNT_004, 4, 2, 1},
    {"to the Queen Bee", ENCOUNT_004, 4, 1, 2, EnemyUnitLabel::ENEMY_UNIT_BOSS_03},
};

struct Average {
    double sum = 0;
    int count = 0;

    void Add(double value) { sum += value, ++count; }
    double Get() const { return count ? sum / count : 0; }
};

struct Record {
    Average level, defeats, health, temple, bossWins, bossLow;
};

std::span<CharacterInfo> Party() { return Game().playerInfo; }

double Mean(auto value) {
    double sum = 0;
    for (const CharacterInfo& member : Party()) sum += value(member);
    return sum / static_cast<double>(Party().size());
}

double Health() {
    return Mean([](const CharacterInfo& member) {
        return 1.0 * member.saveParam.hpNow / MCharaParam::GetParam(member, CharaParamType::HpMax);
    });
}

void StartGame() {
    MCharaParam::InitPlayerList(false);
    for (int no = 0; CharacterInfo & member : Party()) {
        MCharaParam::CharaCreate(member, "Kai", no % 2, no, GodLabel::GOD_01_SUN, 1);
        MCharaParam::SetInitEquip(member);
        ++no;
    }
}

void Wear(int grade) {
    for (CharacterInfo& member : Party()) {
        member.saveParam.equip = CharacterSaveParam().equip;
        MCharaParam::SetInitEquip(member);
        for (EquipInfo& piece : member.saveParam.equip)
            if (piece.label > EquipLabel::EQUIP_NOWEAPON) piece.label = static_cast<EquipLabel>(piece.label + grade);
    }
}

void Train(int grade) {
    for (CharacterInfo& member : Party())
        for (int place = 0; place < 1 + grade; ++place)
            MCharaParam::AddSkill(member, Row(member.saveParam.mainJob).Skill[place], grade);
}

EnemyUnitLabel Draw(EnemyEncountLabel encounter) {
    const db::EnemyEncount& row = Row(encounter);
    int roll = Game().random.GetRange(0, std::accumulate(row.Par.begin(), row.Par.end(), 0));
    for (std::size_t i = 0;; ++i)
        if ((roll -= row.Par[i]) < 0) return row.Unit[i];
}

bool Fight(EnemyUnitLabel unit, AutoBattle::Party party, double* lowPoint = nullptr) {
    AutoBattle battle(unit);
    if (battle.Fight(party) == 0) return false;
    if (lowPoint) *lowPoint = battle.LowPoint();
    const auto standing = std::ranges::count_if(Party(), [](const auto& member) { return member.saveParam.hpNow > 0; });
    for (CharacterInfo& member : Party())
        if (member.saveParam.hpNow > 0)
            MCharaParam::AddExp(member, BattleField::I()->dropExp / static_cast<int>(standing));
    return true;
}

// Returns false if the party has lost a fight.
bool Walk(const Day& day) {
    Game().battleAiType = eAIType::Normal;
    for (int fight = 0; fight < day.maps * day.fightsEach; ++fight) {
        const int encounter = day.encounter + fight / day.fightsEach * 3 / 4;  // three on a dungeon's four maps
        if (!Fight(Draw(static_cast<EnemyEncountLabel>(encounter)), day.tactics)) return false;
        if (Health() < 0.7) FieldRecovery(Party(), 80).CarryOut();
    }
    return true;
}

void Spend(const Day& day, Record& record) {
    Wear(day.grade);
    if (day.grade > 0) Train(day.grade);
    for (CharacterInfo& member : Party()) MCharaParam::FillPoints(member);
    const bool gotThrough = Walk(day);
    record.defeats.Add(!gotThrough);
    record.health.Add(Health());
    record.level.Add(Mean([](const CharacterInfo& member) { return member.saveParam.lv; }));
    if (day.boss) {
        FieldRecovery(Party(), 90).CarryOut();
        Game().battleAiType = eAIType::Heal;
        double low = 0;
        const bool won = gotThrough && Fight(day.boss, AutoBattle::Party::UsesSkills, &low);
        record.bossWins.Add(won);
        if (won) record.bossLow.Add(low);
    }
    for (CharacterInfo& member : Party()) member.saveParam.hpNow = std::max(member.saveParam.hpNow, 1);
    record.temple.Add(Temple::PartyHealPrice());
}

}  // namespace

int main() {
    GameTables();
    World world;
    GameState game;
    StartGame();
    game.random.Initialize(7);
    std::array<Record, std::size(days)> records;
    for (int party = 0; party < parties; ++party) {
        StartGame();
        Fight(EnemyUnitLabel::ENEMY_UNIT_R1_00, AutoBattle::Party::AttacksOnly);
        for (std::size_t i = 0; i < records.size(); ++i) Spend(days[i], records[i]);
    }
    fmt::print("{:28}  level  defeats %  health %  temple  boss beaten %  lowest HP %\n", "");
    for (std::size_t i = 0; i < records.size(); ++i) {
        const Record& record = records[i];
        fmt::print("{:28} {:6.1f} {:10.0f} {:9.0f} {:7.0f}", days[i].name, record.level.Get(),
                   100 * record.defeats.Get(), 100 * record.health.Get(), record.temple.Get());
        if (days[i].boss) fmt::print(" {:14.0f} {:12.0f}", 100 * record.bossWins.Get(), 100 * record.bossLow.Get());
        fmt::print("\n");
    }
}
