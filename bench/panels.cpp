// What filling a panel costs, once for each selection. Aims: below 0.3 ms for any panel, a preview of both value
// panels included, and below 3 ms for the monster panel with its figure.

#include <benchmark/benchmark.h>

#include "core/game/global_param.h"
#include "panels/details/ui_info_enemy.h"
#include "panels/details/ui_info_equip.h"
#include "panels/details/ui_info_skill.h"
#include "panels/members/ui_chara_card.h"
#include "panels/members/ui_info_status_window.h"
#include "panels/members/ui_status_window.h"
#include "pilot/pilot.h"

namespace {

struct LateGame : Pilot {
    LateGame() { Begin(PreparedGame::LateGame); }

    template <class T>
    T& Make() {
        return *world.Instantiate(TypeName<T>())->template GetComponent<T>();
    }
    CharacterInfo& Hero() { return GlobalParam::I()->playerInfo[0]; }
};

// Another row at each call, as a player who runs down a list.
template <class RowLabel>
RowLabel Next(int& count) {
    return static_cast<RowLabel>(1 + count++ % (RowLabel::Num - 1));
}

void EquipmentPage(benchmark::State& state) {
    LateGame game;
    auto& info = game.Make<UIInfoEquip>();
    int count = 0;
    for (auto _ : state) info.Initialize(Next<EquipLabel>(count), false, static_cast<int>(state.range()), {});
}
BENCHMARK(EquipmentPage)->Arg(0)->Arg(1)->Iterations(2000)->Unit(benchmark::kMillisecond);

void SkillTraining(benchmark::State& state) {
    LateGame game;
    auto& info = game.Make<UIInfoSkill>();
    int count = 0;
    for (auto _ : state) info.Initialize(Next<SkillLabel>(count), game.Hero(), 0, 2, {});
}
BENCHMARK(SkillTraining)->Iterations(2000)->Unit(benchmark::kMillisecond);

void EquipmentPreview(benchmark::State& state) {
    LateGame game;
    auto& statistics = game.Make<UIInfoStatusWindow>();
    auto& resistances = game.Make<UIInfoResistWindow>();
    int count = 0;
    for (auto _ : state) {
        const EquipInfo piece{Next<EquipLabel>(count)};
        statistics.InitializeEquipChange(game.Hero(), 0, piece);
        resistances.InitializeEquipChange(game.Hero(), 0, piece);
    }
}
BENCHMARK(EquipmentPreview)->Iterations(2000)->Unit(benchmark::kMillisecond);

void CardAndStatusWindow(benchmark::State& state) {
    LateGame game;
    auto& card = game.Make<UICharaCaed_vertical>();
    auto& window = game.Make<UIStatusWindow>();
    for (auto _ : state) {
        card.SetParamMenuTop(game.Hero(), {}, 0);
        window.SetChara(&game.Hero());
    }
}
BENCHMARK(CardAndStatusWindow)->Iterations(2000)->Unit(benchmark::kMillisecond);

// Each monster once, so that every figure is read from its package.
void MonsterWithFigure(benchmark::State& state) {
    LateGame game;
    auto& info = game.Make<UIInfoEnemy>();
    int count = 0;
    for (auto _ : state) info.Initialize(Next<EnemyLabel>(count), true, "UI", true, false);
}
BENCHMARK(MonsterWithFigure)->Iterations(EnemyLabel::Num - 1)->Unit(benchmark::kMillisecond);

}  // namespace
