// The title while nobody touches it. Aim: below 0.5 ms of CPU a frame, without the driver's share of the drawing.

#include <benchmark/benchmark.h>

#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/install.h"
#include "engine/base/storage/preferences.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/input/controls.h"
#include "engine/stage/install.h"
#include "engine/stage/render/painter.h"
#include "engine/stage/text/font.h"
#include "rig/ui_content.h"
#include "title/install.h"

namespace {

// One pass of the loop is one frame of a thirtieth of a second and its conversion into vertices.
// The font, the scenes and the settling frames come before the loop, where the library does not
// yet measure.
void IdleTitle(benchmark::State& state) {
    for (const char* flag : {"ASSET_BUNDLE_DISABLE", "DEBUG_MODE", "VORNA_LIB_DISABLE", "VORNA_VERSION"})
        SystemDefine::I().m_List.push_back({flag, false, "", "", ""});
    InstallStage();
    Font::Open(GAME_FONT);
    InstallCore();
    InstallTitle();
    Preferences preferences;
    World world;
    Controls controls(world);
    // The second callback refers to world, which is declared earlier and therefore outlives the
    // tables.
    ExcelDBController tables([](std::string_view) { return std::nullopt; }, [&] { return world.clock.RealTime(); });
    const UiContent content(world, tables);
    for (const char* scene : {"common_system", "title"})
        world.templates.LoadFile(std::string("content/scenes/") + scene + ".xml");
    world.LoadScene("CommonSystem");
    for (int i = 0; i < 10; ++i) world.Frame(1.0 / 30);
    world.LoadScene("Title");
    // More than three seconds of game time (100 / 30) pass first, so that what the title does on
    // opening stays out of the figure.
    for (int i = 0; i < 100; ++i) world.Frame(1.0 / 30);

    Painter painter;
    for (auto _ : state) {
        world.Frame(1.0 / 30);
        painter.Begin(CurrentScreen().pixels);
        DrawCanvases(painter);
    }
    // Read once after the loop, from what the last frame left in the painter.
    state.counters["corners"] = static_cast<double>(painter.Vertices().size());
}
BENCHMARK(IdleTitle)->Unit(benchmark::kMicrosecond);

}  // namespace
