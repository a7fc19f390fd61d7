// What opening the town map costs in a late game. Its frame should stay below 10 ms.

#include <benchmark/benchmark.h>
#include <chrono>

#include "core/game/global_param.h"
#include "pilot/pilot.h"
#include "town/hub/town_00_controller.h"
#include "town/hub/town_badges.h"

namespace {

// The slowest case: nothing in the shop is new, so every row is read.
void Badges(benchmark::State& state) {
    Pilot pilot;
    pilot.Begin(PreparedGame::LateGame);
    GlobalParam& game = *GlobalParam::I();
    game.wikiItemList.fill(2);
    game.wikiPartsList.fill(2);
    game.wikiBookList.fill(2);
    game.wikiRuneList.fill(2);
    for (auto _ : state)
        for (int point = 0; point < static_cast<int>(eTownPoint::MAX); ++point)
            benchmark::DoNotOptimize(HasTownBadge(static_cast<eTownPoint>(point)));
}
BENCHMARK(Badges)->Unit(benchmark::kMillisecond);

// The whole opening frame, with the save to a store in memory; bench/saving measures the disk.
void OpeningFrame(benchmark::State& state) {
    Pilot pilot;
    pilot.Begin(PreparedGame::LateGame);
    pilot.Open("Town_00");
    for (auto _ : state) {
        Town_00_Controller::I()->ReStartState();
        bool& saved = GlobalParam::I()->saveSlotHeader.header[GlobalDefine::SAVE_AUTO_SLOT].enabled = false;
        std::chrono::duration<double> frame{};
        while (!saved) {
            const auto start = std::chrono::steady_clock::now();
            pilot.Frames(1);
            frame = std::chrono::steady_clock::now() - start;
        }
        state.SetIterationTime(frame.count());
        pilot.Settle();
    }
}
BENCHMARK(OpeningFrame)->UseManualTime()->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace
