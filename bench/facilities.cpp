// The facilities' lists in a late game with a full bag. Each should open in under 5 ms.

#include <benchmark/benchmark.h>
#include <chrono>
#include <fmt/format.h>

#include "engine/stage/canvas/button.h"
#include "pilot/pilot.h"

namespace {

struct Visitor : Pilot {
    explicit Visitor(std::string_view scene) {
        Begin(PreparedGame::LateGame);
        Open(scene);
    }

    // The seconds that the button's handler takes, and the slowest of the frames that follow it.
    double Click(std::string_view path) {
        Button* button = Find(path)->GetComponentInChildren<Button>();
        const double handler = Time([&] { button->Click(); });
        double frame = 0;
        for (int i = 0; i < 5; ++i) frame = std::max(frame, Time([&] { Frames(1); }));
        Settle();
        return handler + frame;
    }

    static double Time(const auto& work) {
        const auto start = std::chrono::steady_clock::now();
        work();
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    }
};

// From the top screen, in one tap or two: `inner` opens the list where the screen does not begin with it.
void OpenList(benchmark::State& state, const char* scene, int button, std::string_view inner) {
    Visitor visitor(scene);
    for (auto _ : state) {
        const double screen = visitor.Click(fmt::format("Service{}", button));
        state.SetIterationTime(screen + (inner.empty() ? 0 : visitor.Click(inner)));
        visitor.Open("Town_00");
        visitor.Open(scene);
    }
}

void Options(benchmark::internal::Benchmark* run) {
    run->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);
}

BENCHMARK_CAPTURE(OpenList, quests, "Town_01", 0, "")->Apply(Options);
BENCHMARK_CAPTURE(OpenList, skills, "Town_01", 1, "Skill/Card0")->Apply(Options);
BENCHMARK_CAPTURE(OpenList, jobs, "Town_01", 2, "Job/Card0")->Apply(Options);
BENCHMARK_CAPTURE(OpenList, dishes, "Town_03", 0, "Card1")->Apply(Options);
BENCHMARK_CAPTURE(OpenList, items_to_buy, "Town_04", 0, "")->Apply(Options);
BENCHMARK_CAPTURE(OpenList, parts_to_sell, "Town_04", 1, "Goods/Tab1")->Apply(Options);
BENCHMARK_CAPTURE(OpenList, weapons_to_sell, "Town_04", 1, "Goods/Tab2")->Apply(Options);
BENCHMARK_CAPTURE(OpenList, gods, "Town_05", 1, "Faith/Card0")->Apply(Options);
BENCHMARK_CAPTURE(OpenList, leagues, "Town_06", 0, "Arena0")->Apply(Options);
BENCHMARK_CAPTURE(OpenList, prizes, "Town_06", 1, "")->Apply(Options);

}  // namespace
