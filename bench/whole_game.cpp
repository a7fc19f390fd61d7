// bench_whole_game drawn: plays the first chapter and draws every frame in software at 1280x720.
//   Aims: 99 of 100 frames within 33 ms, and none over 100 ms while the screen is bright.
// bench_whole_game clipped: the same within minutes, since only one pixel is drawn. It finds frames that are slow for
//   another reason.
// bench_whole_game: plays the whole game and draws every hundredth frame.
//   Aims: under 0.3 ms a frame without drawing, at most 350 MB, and no growth once every screen has been seen.
// Every run plays the same, so a frame that is slow each time has a cause of its own.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <epoxy/gl.h>
#include <fmt/core.h>
#include <fstream>
#include <malloc.h>
#include <sys/resource.h>

#include "core/scenes/scene_change_manager.h"
#include "engine/base/seeds.h"
#include "engine/stage/audio/sound_output.h"
#include "engine/stage/render/heap.h"
#include "engine/stage/render/texture.h"
#include "engine/stage/render/window.h"
#include "player/playthrough.h"
#include "player/session.h"

namespace {

using Milliseconds = std::chrono::duration<double, std::milli>;

double Megabytes(std::string_view field) {
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with(field)) return std::stod(line.substr(field.size() + 1)) / 1024;
    return 0;
}

double Percentile(std::vector<Milliseconds> times, std::size_t percent) {
    std::ranges::sort(times);
    return times.empty() ? 0 : times[(times.size() - 1) * percent / 100].count();
}

// What the program has used so far. On a busy machine the CPU time of a frame is a better measure than the clock.
struct Usage {
    Milliseconds cpu{};
    long pageFaults = 0;

    static Usage Now() {
        rusage used{};
        getrusage(RUSAGE_SELF, &used);
        const auto time = [](const timeval& t) { return Milliseconds(1e3 * t.tv_sec + 1e-3 * t.tv_usec); };
        return {time(used.ru_utime) + time(used.ru_stime), used.ru_minflt};
    }
};

class Meter {
public:
    Meter(Window& window, int drawnEvery) : m_Window(window), m_DrawnEvery(drawnEvery) {}

    void AfterFrame(const Session& session) {
        const Milliseconds update = session.LastFrameTime();
        m_Updates += update;
        if (m_Frames++ % m_DrawnEvery == 0) Draw(session, update);
        if (std::exchange(m_Day, session.journal.day) != session.journal.day) Print();
    }

    // The figures so far.
    void Print() {
        const struct mallinfo2 heap = mallinfo2();  // a software driver keeps its textures there too
        const std::size_t textures = Texture::UploadedBytes(), others = heap.uordblks + heap.hblkhd - textures;
        fmt::print(
            "  day {}: {:.3f} ms a frame without drawing; {:.0f} MB, at most {:.0f}; allocated: textures {}, others "
            "{}\n",
            m_Day, m_Updates.count() / m_Frames, Megabytes("VmRSS"), Megabytes("VmHWM"), textures >> 20, others >> 20);
        if (m_DrawnEvery == 1) PrintFrameTimes();  // otherwise a frame pays for the uploads of those that were skipped
    }

private:
    void PrintFrameTimes() {
        fmt::print("    half within {:.1f} ms, 99 of 100 within {:.1f} ms, the slowest bright one {:.0f} ms\n",
                   Percentile(m_Times, 50), Percentile(m_Times, 99), m_SlowestBright.count());
        fmt::print("    in CPU time of all threads: {:.1f}, {:.1f} and {:.0f} ms\n", Percentile(m_CpuTimes, 50),
                   Percentile(m_CpuTimes, 99), m_MostBrightCpu.count());
        fmt::print("    {} of 100 were at rest and not drawn; of the others, 99 of 100 within {:.1f} ms\n",
                   100 - 100 * m_DrawnTimes.size() / m_Times.size(), Percentile(m_DrawnTimes, 99));
    }

    void Draw(const Session& session, Milliseconds update) {
        const auto start = std::chrono::steady_clock::now();
        const bool wasDrawn = m_Window.Draw();
        m_Window.Present();
        const Milliseconds time = update + (std::chrono::steady_clock::now() - start);
        const Usage before = std::exchange(m_Usage, Usage::Now());
        m_Times.push_back(time);
        if (wasDrawn) m_DrawnTimes.push_back(time);
        const Milliseconds cpu = m_Usage.cpu - before.cpu;
        m_CpuTimes.push_back(cpu);
        const auto* changer = SceneChangeManager::Find();
        if (m_DrawnEvery != 1 || !changer || !changer->isIdle()) return;
        m_SlowestBright = std::max(m_SlowestBright, time);
        m_MostBrightCpu = std::max(m_MostBrightCpu, cpu);
        if (time > Milliseconds(66))  // two frames
            fmt::print("    frame {}: {:.0f} ms in {}, {:.0f} of them before drawing; {:.0f} of CPU, {} page faults\n",
                       m_Frames, time.count(), session.world.IsSceneLoaded("Battle") ? "Battle" : session.Scene(),
                       update.count(), cpu.count(), m_Usage.pageFaults - before.pageFaults);
    }

    Window& m_Window;
    int m_DrawnEvery;
    int m_Frames = 0, m_Day = 0;
    Usage m_Usage;  // when the last frame had been drawn
    Milliseconds m_Updates{}, m_SlowestBright{}, m_MostBrightCpu{};
    std::vector<Milliseconds> m_Times, m_DrawnTimes;  // of all frames, and of those that were not at rest
    std::vector<Milliseconds> m_CpuTimes;
};

}  // namespace

int main(int count, char** words) {
    const std::string_view mode = count > 1 ? words[1] : "";
    const bool drawsAll = mode == "drawn" || mode == "clipped";
    PrepareHeap();
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", 0);  // nobody here reads the event that Ctrl-C would become
    Window window;
    if (const std::string problem = window.Open({.title = "Whole game"}); !problem.empty())
        return fmt::print(stderr, "{}\n", problem), 1;

    if (mode == "clipped") {
        glEnable(GL_SCISSOR_TEST);
        glScissor(0, 0, 1, 1);
    }

    setenv("ALSOFT_DRIVERS", "null", 0);
    const auto sound = SoundOutput::Open();  // for its memory

    RepeatSeeds(1);
    Meter meter(window, drawsAll ? 1 : 100);
    PlayOptions options;
    if (drawsAll) options.lastChapter = 1;
    options.afterFrame = [&](Session& session) { meter.AfterFrame(session); };
    const bool isClean = PlayThrough(options);
    meter.Print();
    return isClean ? 0 : 1;
}
