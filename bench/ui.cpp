// What lists cost. Aims: scrolling 566 rows below 0.4 ms a frame, drawing calls included; opening them below 5 ms, the
// first time too; binding all pooled rows again, as every selection does, below 0.3 ms.

#include <benchmark/benchmark.h>

#include "core/game/global_param.h"
#include "core/install.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/input/controls.h"
#include "engine/stage/install.h"
#include "engine/stage/render/painter.h"
#include "engine/stage/text/font.h"
#include "rig/neutral_tables.h"
#include "rig/ui_content.h"
#include "tables/Equip.h"
#include "tables/SystemStringLabel.h"
#include "ui/lists/ui_scroll_list.h"
#include "ui/lists/ui_scroll_list_child_base.h"

namespace {

// A base class and not a member of Screen, because bases are constructed before members: the
// components are installed and the font is open before World, Controls and UiContent come into
// being.
struct Components {
    Components() {
        InstallStage();
        Font::Open(GAME_FONT);
        InstallCore();
    }
};

class Screen : Components {
public:
    Screen() {
        // Every piece gets the same long name and price, so the cost of a row does not depend on
        // which pieces are in view.
        for (auto& piece : NeutralTables().EquipDataObject.ListArray) {
            piece.EquipName = {"黒鋼の大きな短剣", "Large Blacksteel Knife"};
            piece.IconName = "icon";
            piece.Price = {12345, 12345};
        }
        // Drawing is part of the frame, so each timed world.Frame includes it. The handler keeps
        // this, so a Screen must stay where it was built.
        world.OnPhase(Phase::Draw, [this] {
            painter.Begin(CurrentScreen().pixels);
            DrawCanvases(painter);
        });
        canvas.AddComponent<Canvas>();
        world.Create("Game").AddComponent<GlobalParam>();
    }

    // Each call adds another window below the canvas. The world owns it, and the caller has to
    // destroy it there if windows must not pile up.
    UIScrollList& Open() {
        auto& list = *world.Instantiate("ListWindow", &canvas)->GetComponent<UIScrollList>();
        const UIScrollParam param{&list, "ListRow"};
        list.Initialize(EquipLabel::Num, 1, param, SystemStringLabel::LABEL_LIST_WEAPON,
                        {&list, [](int number, Object& row) {
                             // The list's number serves directly as the label: row 7 shows the
                             // piece whose EquipLabel is 7.
                             row.GetComponent<UIScrollListChild_Base>()->UpdateParamItem(
                                 EquipInfo{static_cast<EquipLabel>(number)}, number, 3, true, {});
                         }});
        list.StartAnimation(0);
        return list;
    }

    // The order counts: the members below are built from world, and as the first member it is
    // destroyed last.
    World world;
    Controls controls{world};
    UiContent content{world, NeutralTables()};
    Painter painter;
    Object& canvas = world.Create("Canvas");
};

// A new screen for each pass, built and torn down while the timer is paused, so that nothing is
// left in it from an earlier opening. Timed are the opening and the first frame.
void OpenForTheFirstTime(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        auto screen = std::make_unique<Screen>();
        state.ResumeTiming();
        screen->Open();
        screen->world.Frame(1.0 / 30);
        state.PauseTiming();
        screen.reset();
        state.ResumeTiming();
    }
}
// The number of passes is fixed because the library would otherwise choose it from the timed part
// alone, and the untimed building of screens would multiply.
BENCHMARK(OpenForTheFirstTime)->Unit(benchmark::kMillisecond)->Iterations(10);

void Open(benchmark::State& state) {
    Screen screen;
    for (auto _ : state) {
        UIScrollList& list = screen.Open();
        screen.world.Frame(1.0 / 30);
        state.PauseTiming();
        // The window goes and one more frame runs while the timer is paused, so the next opening
        // does not pay for the removal.
        screen.world.Destroy(&list.GetObject());
        screen.world.Frame(1.0 / 30);
        state.ResumeTiming();
    }
}
BENCHMARK(Open)->Unit(benchmark::kMillisecond);

void Scroll(benchmark::State& state) {
    Screen screen;
    UIScrollList& list = screen.Open();
    // The benchmark moves the scrolled object itself instead of simulating a finger, so no input
    // handling is measured.
    Object& content = list.GetObject().GetComponentInChildren<InfiniteScroll>()->GetObject();
    for (int i = 0; i < 20; ++i) screen.world.Frame(1.0 / 30);
    state.counters["corners drawn"] = static_cast<double>(screen.painter.Vertices().size());
    for (auto _ : state) {
        // From 0 the position climbs by 40 a frame up to 30040, as 30000 itself is not above the
        // limit, and then returns to 0: 752 frames a round.
        content.place.position.y =
            content.place.position.y > 30000 ? 0 : content.place.position.y + 40;  // a fast flick
        screen.world.Frame(1.0 / 30);
    }
}
BENCHMARK(Scroll)->Unit(benchmark::kMicrosecond);

// No frame runs between the calls, so this is the binding alone, without drawing.
void BindAllRows(benchmark::State& state) {
    Screen screen;
    UIScrollList& list = screen.Open();
    for (auto _ : state) list.UpdateCall();
}
BENCHMARK(BindAllRows)->Unit(benchmark::kMicrosecond);

}  // namespace
