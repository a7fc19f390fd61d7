// The slowest decision of the AI: a level 99 member with every skill of the game, against nine enemies. Aim: under 0.5
// ms, without an allocation.

#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

#include "battle/rules/ai/m_battle_enemy.h"
#include "battle/rules/install.h"
#include "rig/game_tables.h"
#include "rules/action_kinds.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "tables/Skill.h"

namespace {

long allocations = 0;

void CreateParty(GameState& game, BattleField& field) {
    MCharaParam::InitPlayerList(false);
    for (int no = 0; auto& member : game.playerInfo) {
        MCharaParam::CharaCreate(member, "Kai", 0, no++, GodLabel::GOD_01_SUN, 99);
        MCharaParam::SetInitEquip(member);
        field.CreatePlayer(member);
    }
}

void TeachEverything(CharacterInfo& member, SkillLabel last) {
    member.saveParam.skillList = {};
    member.battleActiveSkillList.clear();
    Rules::ForEachLabel<SkillLabel>([&](SkillLabel label) {
        if (label > last) return;
        member.saveParam.skillList.Add(label, Rules::Row(label).SkillLvMax);
        if (!Rules::IsPassive(Rules::Row(label)))
            member.battleActiveSkillList.push_back(member.saveParam.skillList.back());
    });
}

// Every decision starts from a random number with which it scores all attack skills.
void Decision(benchmark::State& state, SkillLabel last) {
    GameTables();
    InstallBattleRules();
    GameState game;
    BattleField field;
    CreateParty(game, field);
    for (int cell = 0; cell < 9; ++cell) field.CreateEnemy(EnemyLabel::ENEMY_100, cell, 99);
    field.activeChara = &game.playerInfo[0];
    TeachEverything(*field.activeChara, last);
    game.random = RandomTableManager({200});
    MBattleEnemy::SetFunc();
    if (field.AIFunc != AI_FUNC::SKL) state.SkipWithError("no skill was chosen");

    long during = 0;
    for (auto _ : state) {
        const long before = allocations;
        MBattleEnemy::SetFunc();
        during += allocations - before;
    }
    state.counters["allocations"] = static_cast<double>(during);
    state.counters["skills"] = static_cast<double>(field.activeChara->battleActiveSkillList.size());
}
BENCHMARK_CAPTURE(Decision, PartySkills, SkillLabel::SKILL_180_EQUIP_COREBREAK)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Decision, MonsterSkillsToo, SkillLabel::SKILL_285_ENEMY_BOSSSUPPORT)->Unit(benchmark::kMicrosecond);

}  // namespace

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    std::abort();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
