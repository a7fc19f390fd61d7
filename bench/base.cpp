// The cost of a frame in which nothing happens. Aim: below 1 ms with 10,000 waiting routines and 10,000 idle objects.

#include <benchmark/benchmark.h>

#include "engine/base/objects/world.h"

namespace {

struct Idle : Component {};

struct Stepped : Component {
    int count = 0;
    void Update() override { ++count; }
};

Routine WaitForever() {
    for (;;) co_await NextFrame();
}

Routine WaitLong() { co_await WaitSeconds{1e9}; }

void Fill(World& world, int count, bool withRoutines) {
    auto& host = world.Create("host").AddComponent<Idle>();
    for (int i = 0; i < count; ++i) {
        world.Create("idle").AddComponent<Idle>();
        if (withRoutines) host.StartRoutine(i % 2 ? WaitForever() : WaitLong());
    }
}

void IdleObjects(benchmark::State& state) {
    World world;
    Fill(world, 10000, false);
    for (auto _ : state) world.Frame(1.0 / 30);
}
BENCHMARK(IdleObjects)->Unit(benchmark::kMicrosecond);

void WaitingRoutinesAndIdleObjects(benchmark::State& state) {
    World world;
    Fill(world, 10000, true);
    for (auto _ : state) world.Frame(1.0 / 30);
}
BENCHMARK(WaitingRoutinesAndIdleObjects)->Unit(benchmark::kMicrosecond);

void HiddenUpdates(benchmark::State& state) {
    World world;
    Object& hidden = world.Create("hidden");
    for (int i = 0; i < 10000; ++i) world.Create("x", &hidden).AddComponent<Stepped>();
    hidden.SetActive(false);
    for (auto _ : state) world.Frame(1.0 / 30);
}
BENCHMARK(HiddenUpdates)->Unit(benchmark::kMicrosecond);

void MakeAndDestroyObjects(benchmark::State& state) {
    World world;
    for (auto _ : state) {
        Object& parent = world.Create("page");
        for (int i = 0; i < 300; ++i) world.Create("node", &parent).AddComponent<Stepped>();
        world.Destroy(&parent);
        world.Frame(1.0 / 30);
    }
}
BENCHMARK(MakeAndDestroyObjects)->Unit(benchmark::kMicrosecond);

}  // namespace
