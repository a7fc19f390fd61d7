// What the menu costs in a late game. Opening a page should take less than 5 ms of work, a frame at rest less than 0.3
// ms.

#include <benchmark/benchmark.h>
#include <chrono>

#include "core/scenes/mmenu.h"
#include "menu/frame/menu_manager.h"
#include "pilot/pilot.h"

namespace {

void OpenMenu(Pilot& pilot) {
    MMenu::StartMenu(eMenuState::TOP, false, nullptr, nullptr, {});
    pilot.WaitFor("Menu_01_Top");
    pilot.Settle();
    Menu_Manager::I()->selectChara = 0;
}

// All frames from the request until the page accepts input, the top page's closing included. Each round is a new visit,
// so the page is made from its template every time.
void OpenPage(benchmark::State& state, eMenuState page) {
    Pilot pilot;
    pilot.Begin(PreparedGame::LateGame);
    for (auto _ : state) {
        OpenMenu(pilot);
        const auto start = std::chrono::steady_clock::now();
        Menu_Manager::I()->ChangeState(page);
        do pilot.Frames(1);
        while (Menu_Manager::I()->GetBusy());
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        pilot.Settle();
        MMenu::EndMenu();
        pilot.Settle();
    }
}

void FrameAtRest(benchmark::State& state, eMenuState page) {
    Pilot pilot;
    pilot.Begin(PreparedGame::LateGame);
    OpenMenu(pilot);
    Menu_Manager::I()->ChangeState(page);
    pilot.Settle();
    for (auto _ : state) pilot.Frames(1);
}

#define OPEN_PAGE(page) \
    BENCHMARK_CAPTURE(OpenPage, page, eMenuState::page)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond)
OPEN_PAGE(FORMATION);
OPEN_PAGE(SYSTEM);
OPEN_PAGE(EQUIP);
OPEN_PAGE(ITEM);
OPEN_PAGE(QUEST);
OPEN_PAGE(SAVE_LOAD);
OPEN_PAGE(STATUS);
OPEN_PAGE(SKILL);
OPEN_PAGE(NAME_ENTRY);
BENCHMARK_CAPTURE(FrameAtRest, TOP, eMenuState::TOP)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FrameAtRest, ITEM, eMenuState::ITEM)->Unit(benchmark::kMillisecond);

}  // namespace
