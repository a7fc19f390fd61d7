// bench_waits [TIMES]: how long a player waits for a screen, from the finger's release until it takes the next tap. The
// real program runs at its own pace and draws into a window, which is invisible unless SDL_VIDEODRIVER=x11 is set.
//
// Seconds drift on a busy machine: compare the least of several runs. The counts of frames hardly do. A frame is dark
// while the fade covers everything, fading while it covers a part, and blind while the picture is bright but takes no
// input. Dark frames, and blind ones in which nothing moves, last about a millisecond; the others a thirtieth of a
// second.

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <fmt/core.h>
#include <unistd.h>

#include "core/game/global_define.h"
#include "core/game/global_param.h"
#include "core/scenes/mmenu.h"
#include "core/scenes/scene_change_manager.h"
#include "engine/stage/input/input.h"
#include "engine/stage/render/heap.h"
#include "engine/stage/render/window.h"
#include "pilot/battles.h"
#include "pilot/maps.h"
#include "pilot/pilot.h"
#include "pilot/screens.h"
#include "program/frame_pacer.h"
#include "saving/m_save_load.h"

namespace {

struct Wait {
    double seconds = 0, cpu = 0;  // of all threads
    int dark = 0, fading = 0, blind = 0, drawn = 0;
};

double CpuSeconds() { return static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }

class Visitor final : public Pilot {
public:
    explicit Visitor(Window& window) : m_Window(window) {
        world.clock.SetSource([start = std::chrono::steady_clock::now()] {
            return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        });
        world.OnPhase(Phase::Draw, [this] { m_Wait.drawn += m_Pacer.IsPictureDue() && m_Window.Draw(); });
    }

    Wait During(const std::function<void()>& act) {
        m_Wait = {};
        const double cpu = CpuSeconds();
        act();
        m_Wait.cpu = CpuSeconds() - cpu;
        return m_Wait;
    }

    const Wait& WaitForTitle() const { return m_Title; }

    Wait Measure(std::string_view target, std::string_view screen) {
        const auto canTap = [&] {
            const Object* object = Find(target);
            return object && CanTap(*object);
        };
        WaitUntil(canTap, target, 5);  // buttons ignore the second half of a double tap
        const Object* object = Find(target);
        if (!object) return Fail(fmt::format("There is no {}", target)), Wait{};
        const glm::vec2 point = CenterOf(*object);
        controls.input.Press(0, point);
        Frames(2);
        controls.input.Release(0, point);
        return During([&] {
            Frames(1);  // the tap takes effect
            WaitUntil([&] { return ScreenInFront() == screen && IsFree(); }, screen);
        });
    }

    // What the open screen costs while the player only looks at it.
    void PrintRest(std::string_view screen) {
        constexpr int frames = 90;
        Settle();
        const Wait rest = During([this] { Frames(frames); });
        fmt::print("{:<24}{:6.3f} of a core, {} of {} frames drawn\n", screen, rest.cpu / rest.seconds, rest.drawn,
                   frames);
    }

private:
    static bool IsFree() {
        const auto* changer = SceneChangeManager::Find();
        return changer && changer->isIdle() && Input::Current().IsGateOpen();
    }

    double WaitForFrame(double) override {
        const double passed = m_Pacer.WaitForNext();
        m_Wait.seconds += passed;
        return passed;
    }

    void AfterFrame() override {
        m_Window.Present();
        const auto* changer = SceneChangeManager::Find();
        if (!changer || changer->IsDark())
            ++m_Wait.dark;
        else if (changer->isFade())
            ++m_Wait.fading;
        else if (!IsFree())
            ++m_Wait.blind;
        if (m_Title.seconds == 0 && ScreenInFront() == "Title" && IsFree()) {
            m_Title = m_Wait;
            m_Title.cpu = CpuSeconds();
        }
    }

    Window& m_Window;
    FramePacer m_Pacer;
    Wait m_Wait, m_Title;
};

struct Step {
    const char *what, *target, *screen;  // an empty target is the back key
};

constexpr Step tour[] = {
    {"town to the temple", "Points/TOWN_05", "Temple/Top"},
    {"temple to its healing", "Service0", "Temple/Heal"},
    {"back from the healing", "TopWindowManager/Back", "Temple/Top"},
    {"temple to the town", "TopWindowManager/Back", "Town/Map"},
    {"town to the smithy", "Points/TOWN_02", "Smithy/Top"},
    {"smithy to its recipes", "Service0", "Smithy/Craft"},
    {"back from the recipes", "TopWindowManager/Back", "Smithy/Top"},
    {"smithy to the town", "TopWindowManager/Back", "Town/Map"},
    {"town to the gate", "Points/TOWN_07", "Town/Gate"},
    {"a question at the gate", "DungeonRow#0", "Town/Gate"},
    {"its answer", "Buttons/Set2/Button0", "Town/Gate"},
    {"back from the gate", "TopWindowManager/Back", "Town/Map"},
    {"town to the menu", "Top/Menu", "Menu/Top"},
    {"menu to the items", "Page/Items", "Menu/Items"},
    {"back from the items", "TopWindowManager/Back", "Menu/Top"},
    {"menu to the town", "TopWindowManager/Back", "Town/Map"},
};

void Print(std::string_view what, const Wait& first, const Wait& best) {
    fmt::print("{:<24}{:6.2f}{:8.2f}{:8}{:8}{:7}{:7}{:8.0f}\n", what, first.seconds, best.seconds, best.dark,
               best.fading, best.blind, best.drawn, best.cpu * 1000);
}

void Print(std::string_view what, const Wait& once) { Print(what, once, once); }

// The first battle after the start, then others, until the first round begins.
void Fight(Visitor& visitor) {
    for (const char* which : {"town to a battle", "the same again", "and again"}) {
        Print(which, visitor.During([&] { StartBattle(visitor, EnemyUnitLabel::ENEMY_UNIT_001); }));
        MMenu::EndBattle();
        visitor.WaitUntil([] { return ScreenInFront() == "Town/Map"; }, "the town");
        visitor.Settle();
    }
}

// As a player begins: with the last game.
void Continue(Visitor& visitor) {
    if (!MSaveLoad::Save(GlobalDefine::SAVE_AUTO_SLOT, false, 0)) fmt::print(stderr, "The game cannot be saved\n");
    visitor.Open("Title");
    visitor.TapAt({0, 0});
    visitor.Settle();
    visitor.Frames(30);  // the buttons ignore the second half of a double tap
    Print("Continue to the town", visitor.Measure("Continue", "Town/Map"));
    visitor.Settle();
}

void Run(Visitor& visitor, int times) {
    std::array<std::vector<Wait>, std::size(tour)> waits;
    for (int round = 0; round < times; ++round)
        for (std::size_t i = 0; i < std::size(tour); ++i) {
            visitor.Settle();
            waits[i].push_back(visitor.Measure(tour[i].target, tour[i].screen));
        }
    for (std::size_t i = 0; i < std::size(tour); ++i)
        Print(tour[i].what, waits[i].front(), *std::ranges::min_element(waits[i], {}, &Wait::seconds));
}

// Through the first maps of a dungeon.
void Travel(Visitor& visitor) {
    fmt::print("\nfrom map to map:\n");
    SetOutFor(visitor, DungeonLabel::DUNGEON_01_GRASSLAND_A_N);
    for (const char* exit : {"POINT_GRASSLAND_A01_02", "POINT_GRASSLAND_A02_02", "POINT_GRASSLAND_A03_01"}) {
        AwaitControl(visitor);
        StandBefore(visitor, exit);
        visitor.Settle();
        const Wait wait = visitor.Measure("CommandBar/OK", "Map");
        Print("to " + visitor.Scene(), wait);
    }
}

void Look(Visitor& visitor) {
    fmt::print("\nat rest:\n");
    std::string last;
    for (const Step& step : tour) {
        if (last != "Town/Map" || step.screen != last) visitor.PrintRest(last.empty() ? "Town/Map" : last);
        visitor.Measure(step.target, step.screen);
        last = step.screen;
    }
}

}  // namespace

int main(int count, char** words) {
    PrepareHeap();
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    Window window;
    if (const std::string problem = window.Open({.title = "Waits"}); !problem.empty())
        return fmt::print(stderr, "{}\n", problem), 1;
    const std::filesystem::path saves = std::filesystem::temp_directory_path() / fmt::format("waits-{}", getpid());
    Visitor visitor(window);
    visitor.Start({.playerFolder = saves});
    fmt::print("{:<24}{:>6}{:>8}{:>8}{:>8}{:>7}{:>7}{:>8}\n", "", "first", "least s", "dark", "fading", "blind",
               "drawn", "CPU ms");
    Print("start to the title", visitor.WaitForTitle());
    visitor.Begin(PreparedGame::LateGame);
    Continue(visitor);
    Fight(visitor);
    Run(visitor, count > 1 ? std::max(1, std::atoi(words[1])) : 5);
    Look(visitor);
    Travel(visitor);
    std::filesystem::remove_all(saves);
    return 0;
}
