// What a map costs without drawing. A frame should stay below 0.5 ms, and neither the save before a battle nor the
// reading of the options after it should take a whole frame.

#include <benchmark/benchmark.h>

#include "core/game/global_param.h"
#include "field/game_access.h"
#include "pilot/maps.h"
#include "saving/m_save_load.h"

namespace {

// A hard map has all its monsters and gathering points.
void EnterFullMap(Pilot& pilot) {
    pilot.Begin(PreparedGame::LateGame);
    SetOutFor(pilot, DungeonLabel::DUNGEON_01_GRASSLAND_A_H);
    AwaitControl(pilot);
}

void FrameOfFullMap(benchmark::State& state) {
    Pilot pilot;
    EnterFullMap(pilot);
    for (int frame = 0; auto _ : state) pilot.HoldStick({++frame % 20 < 10 ? 1 : -1, 0}, 1);
    state.counters["monsters"] = static_cast<double>(GlobalParam::I()->mapEnemyList.size());
    if (GlobalParam::I()->battleEnable) state.SkipWithError("a monster has caught the player");
}
BENCHMARK(FrameOfFullMap)->Unit(benchmark::kMillisecond);

// To a store in memory; bench/saving measures the disk.
void SaveBeforeBattle(benchmark::State& state) {
    Pilot pilot;
    EnterFullMap(pilot);
    for (auto _ : state) Field::AutoSave();
}
BENCHMARK(SaveBeforeBattle)->Unit(benchmark::kMillisecond);

void OptionsAfterBattle(benchmark::State& state) {
    Pilot pilot;
    EnterFullMap(pilot);
    MSaveLoad::SystemSave();
    for (auto _ : state) MSaveLoad::SystemLoad();
}
BENCHMARK(OptionsAfterBattle)->Unit(benchmark::kMillisecond);

}  // namespace
