// The battle screen. Aims: without drawing, a fight runs at least 300 times faster than real time; the opening with 14
// figures costs below 50 ms; a frame paints at most 4 full screens.

#include <benchmark/benchmark.h>
#include <chrono>

#include "battle/flow/battle_manager.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/render/painter.h"
#include "pilot/battles.h"
#include "rules/game.h"
#include "tables/EnemyUnit.h"

namespace {

// The late party against nine different monsters.
struct CrowdedFight : Pilot {
    static constexpr EnemyUnitLabel unit = EnemyUnitLabel::ENEMY_UNIT_050;

    CrowdedFight() {
        Begin(PreparedGame::LateGame);
        Rules::Game().random.Initialize(1);
        auto& group = const_cast<db::EnemyUnit&>(Rules::Row(unit));
        group = {};
        for (int cell = 0; cell < 9; ++cell) {
            group.Enemy.push_back(static_cast<EnemyLabel>(EnemyLabel::ENEMY_079 + cell));
            group.NormalLv.push_back(60);
            group.SetPar.push_back(100);
        }
    }
};

double SecondsOf(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// The area of all triangles on the battle's canvases, in full screens.
double CountLayers(Painter& painter) {
    const ScreenSize& screen = CurrentScreen();
    painter.Begin(screen.pixels);
    DrawCanvases(painter);
    double area = 0;
    for (const Painter::Batch& batch : painter.Batches())
        for (std::size_t i = 0; i < batch.indices.size(); i += 3) {
            const auto corner = [&](std::size_t k) { return painter.Vertices()[batch.indices[i + k]].position; };
            const glm::vec2 a = corner(1) - corner(0), b = corner(2) - corner(0);
            area += std::abs(a.x * b.y - a.y * b.x) / 2;
        }
    return area / (screen.Units().x * screen.Units().y);
}

void Opening(benchmark::State& state) {
    for (auto _ : state) {
        CrowdedFight game;
        state.SetIterationTime(SecondsOf([&] { StartBattle(game, game.unit); }));
    }
}
BENCHMARK(Opening)->Iterations(5)->UseManualTime()->Unit(benchmark::kMillisecond);

void AutomaticFight(benchmark::State& state) {
    for (auto _ : state) {
        CrowdedFight game;
        StartBattle(game, game.unit);
        const double start = game.world.clock.UnscaledTime();
        const double seconds = SecondsOf([&] { FightAutomatically(game); });
        state.SetIterationTime(seconds);
        state.counters["times_real_time"] = (game.world.clock.UnscaledTime() - start) / seconds;
    }
}
BENCHMARK(AutomaticFight)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

void PaintedLayers(benchmark::State& state) {
    CrowdedFight game;
    game.world.FindScene(game.Scene())->SetActive(false);  // as the field does with its map
    StartBattle(game, game.unit);
    AwaitCommandInput(game);
    Painter painter;
    state.counters["while_choosing"] = CountLayers(painter);
    Battle().AutoAtk(false);
    double most = 0, sum = 0;
    for (auto _ : state) {
        game.Frames(1);
        const double layers = CountLayers(painter);
        most = std::max(most, layers);
        sum += layers;
    }
    state.counters["most"] = most;
    state.counters["mean"] = sum / static_cast<double>(state.iterations());
}
BENCHMARK(PaintedLayers)->Iterations(900)->Unit(benchmark::kMillisecond);

}  // namespace
