// Event scripts. Aims: a frame of a waiting script below 20 µs, without allocating; starting one below 2 ms.

#include <benchmark/benchmark.h>
#include <cstdlib>
#include <new>

#include "core/install.h"
#include "core/scenes/canvas_controllers.h"
#include "engine/base/storage/preferences.h"
#include "engine/base/text/json.h"
#include "engine/stage/input/controls.h"
#include "engine/stage/install.h"
#include "engine/stage/text/font.h"
#include "rig/neutral_tables.h"
#include "rig/ui_content.h"
#include "script/install.h"
#include "script/scp_controller.h"

namespace {
long g_Allocations = 0;
}

void* operator new(std::size_t size) {
    ++g_Allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

// The interpreter over the title, and a script of 200 lines that begins with three waits side by side.
struct Stage {
    Stage() {
        InstallStage();
        Font::Open(GAME_FONT);
        InstallCore();
        InstallScript();
        FillNeutral(tables);
        world.templates.LoadFile("content/scenes/common_system.xml");
        world.templates.LoadText("<scene name='Title'/>", "title.xml");
        world.LoadScene("CommonSystem");
        world.LoadScene("Title");
        for (int i = 0; i < 10; ++i) world.Frame(1.0 / 30);
        world.Instantiate("MessageWindowManager", &ScpCanvasController::I()->GetObject());
        CreateScriptServices();
        for (int i = 0; i < 200; ++i)
            script.line.push_back(
                {.stackNum = i < 3 ? 3 - i : 1, .list = {"wit", "CHK_TBL_FUNC1", "TIME", "1000000000"}});
    }

    Preferences preferences;
    World world;
    Controls controls{world};
    ExcelDBController tables{[](std::string_view) { return std::nullopt; }, [] { return 0.0; }};
    UiContent content{world, tables};
    ScpData script;
};

void WaitingFrame(benchmark::State& state) {
    Stage stage;
    auto& interpreter = *ScpController::I();
    interpreter.SetData(stage.script, {});
    interpreter.Update();
    if (interpreter.activeData->line[2].state != eScpLineState::check) state.SkipWithError("nothing waits");
    const long before = g_Allocations;
    for (auto _ : state) interpreter.Update();
    state.counters["allocations"] = static_cast<double>(g_Allocations - before);
}
BENCHMARK(WaitingFrame)->Unit(benchmark::kMicrosecond);

void Start(benchmark::State& state) {
    Stage stage;
    const std::string stored = Json::Write(stage.script);
    for (auto _ : state) {
        ScpData script;
        if (!Json::Read(stored, script).empty()) state.SkipWithError("unreadable");
        ScpController::I()->SetData(std::move(script), {});
    }
}
BENCHMARK(Start)->Unit(benchmark::kMicrosecond);

}  // namespace
