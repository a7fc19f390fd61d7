// What the menu costs in a late game. Opening a page should take less than 5 ms of work, a frame at rest less than 0.3
// ms.

#include <benchmark/benchmark.h>
#include <chrono>

#include "core/scenes/mmenu.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/render/painter.h"
#include "menu/frame/menu_manager.h"
#include "pilot/pilot.h"

namespace {

// With everything but the driver's work: texts are laid out when they are first painted.
void Frame(Pilot& pilot, Painter& painter) {
    pilot.Frames(1);
    painter.Begin(CurrentScreen().pixels);
    DrawCanvases(painter);
}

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
    Painter painter;
    pilot.Begin(PreparedGame::LateGame);
    for (auto _ : state) {
        OpenMenu(pilot);
        const auto start = std::chrono::steady_clock::now();
        Menu_Manager::I()->ChangeState(page);
        do Frame(pilot, painter);
        while (Menu_Manager::I()->GetBusy());
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        pilot.Settle();
        MMenu::EndMenu();
        pilot.Settle();
    }
}

// From the tap on a command of the records page until its panel accepts input, with every entry known. Together with
// OpenPage/BOOK this should stay under 10 ms.
void OpenRecords(benchmark::State& state, const char* command) {
    Pilot pilot;
    Painter painter;
    pilot.Begin(PreparedGame::LateGame);
    for (const auto all : {eDebugType::BookAll, eDebugType::NoteAll})
        GlobalParam::I()->debugFlag[static_cast<int>(all)] = 1;
    OpenMenu(pilot);
    Menu_Manager::I()->ChangeState(eMenuState::BOOK);
    for (auto _ : state) {
        pilot.Settle();
        auto* button = pilot.Find(command)->GetComponent<Button>();
        const auto start = std::chrono::steady_clock::now();
        button->Click();
        do Frame(pilot, painter);
        while (!pilot.controls.input.IsGateOpen());
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        pilot.PressBack();
    }
}

// All frames from the loaded scene until the top page accepts input, the fade-in included.
void OpenTopPage(benchmark::State& state) {
    Pilot pilot;
    Painter painter;
    pilot.Begin(PreparedGame::LateGame);
    for (auto _ : state) {
        MMenu::StartMenu(eMenuState::TOP, false, nullptr, nullptr, {});
        while (!Menu_Manager::Find()) pilot.Frames(1);
        const auto start = std::chrono::steady_clock::now();
        do Frame(pilot, painter);
        while (Menu_Manager::I()->GetState() != eMenuState::TOP || Menu_Manager::I()->GetBusy());
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        pilot.Settle();
        MMenu::EndMenu();
        pilot.Settle();
    }
}

void FrameAtRest(benchmark::State& state, eMenuState page) {
    Pilot pilot;
    Painter painter;
    pilot.Begin(PreparedGame::LateGame);
    OpenMenu(pilot);
    Menu_Manager::I()->ChangeState(page);
    pilot.Settle();
    for (auto _ : state) Frame(pilot, painter);
}

#define OPEN_PAGE(page) \
    BENCHMARK_CAPTURE(OpenPage, page, eMenuState::page)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond)
BENCHMARK(OpenTopPage)->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);
OPEN_PAGE(FORMATION);
OPEN_PAGE(SYSTEM);
OPEN_PAGE(EQUIP);
OPEN_PAGE(ITEM);
OPEN_PAGE(QUEST);
OPEN_PAGE(SAVE_LOAD);
OPEN_PAGE(STATUS);
OPEN_PAGE(SKILL);
OPEN_PAGE(NAME_ENTRY);
OPEN_PAGE(OPTION);
OPEN_PAGE(BOOK);
OPEN_PAGE(SHOP);
OPEN_PAGE(MANUAL);
BENCHMARK_CAPTURE(OpenRecords, encyclopedia, "Command0/Button")
    ->UseManualTime()
    ->Iterations(20)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenRecords, notes, "Command1/Button")
    ->UseManualTime()
    ->Iterations(20)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenRecords, trophies, "Command2/Button")
    ->UseManualTime()
    ->Iterations(20)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FrameAtRest, TOP, eMenuState::TOP)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(FrameAtRest, ITEM, eMenuState::ITEM)->Unit(benchmark::kMillisecond);

}  // namespace
