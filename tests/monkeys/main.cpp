// monkey SEED SECONDS [DATA_FOLDER]: see tests/monkey.

#include <chrono>
#include <csignal>
#include <fmt/format.h>
#include <optional>
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

#include "engine/base/seeds.h"
#include "monkey.h"
#include "pilot/screens.h"

namespace fs = std::filesystem;
using namespace std::chrono_literals;
using WallClock = std::chrono::steady_clock;

namespace {

constexpr auto longestFrame = 120s;  // the check of the slots counts as one, on a busy machine

// Plays in a process of its own, which is killed after that time. A run that may be stuck is left to prove it. Returns
// whether all went well.
bool PlayUntilKilled(unsigned seed, WallClock::duration time, const fs::path& folder, Logbook& logbook) {
    logbook.screen = Logbook::noScreen;
    logbook.isLate = logbook.mayBeStuck = false;
    const pid_t player = fork();
    if (player == 0) {
        RepeatSeeds(seed);
        Monkey(seed, folder, logbook).Play();
        std::_Exit(0);
    }
    const auto start = WallClock::now();
    auto lastFrame = start;
    int status = 0;
    for (long frames = logbook.frames; waitpid(player, &status, WNOHANG) == 0; std::this_thread::sleep_for(20ms)) {
        const bool isRunning = std::exchange(frames, logbook.frames) != frames;
        if (isRunning) lastFrame = WallClock::now();
        logbook.isLate = WallClock::now() - start > time / 2;
        if (WallClock::now() - start > time && isRunning && !logbook.mayBeStuck) {
            ++logbook.screens.at(logbook.screen).kills;
            kill(player, SIGKILL);
            waitpid(player, &status, 0);
            break;
        }
        if (WallClock::now() - lastFrame > longestFrame) {
            fmt::print(stderr, "Run {} hangs within a frame.\n", seed);
            kill(player, SIGABRT);
            lastFrame = WallClock::now();
        }
    }
    if (status == 0 || (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)) return true;
    fmt::print(stderr, "Run {} failed.\n", seed);
    return false;
}

// The folder with the saves, at any depth: the play-through's output folder will do.
std::optional<fs::path> FindSaves(const fs::path& folder) {
    std::error_code unreadable;
    for (const auto& entry : fs::recursive_directory_iterator(folder, unreadable))
        if (entry.path().filename() == "preferences.db") return entry.path().parent_path();
    return std::nullopt;
}

void PrintScreens(const Logbook& logbook) {
    for (std::size_t i = 0; const std::string& screen : AllScreens()) {
        const auto [taps, drags, backs, kills] = logbook.screens.at(i++);
        fmt::print("screen {} {} {} {} {}\n", screen, taps, drags, backs, kills);
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) return fmt::print(stderr, "usage: monkey SEED SECONDS [DATA_FOLDER]\n"), 2;
    const auto saves = count > 3 ? FindSaves(arguments[3]) : std::nullopt;
    if (count > 3 && !saves) return fmt::print(stderr, "There are no saves in {}.\n", arguments[3]), 2;
    std::mt19937 random(std::stoul(arguments[1]));
    const auto end = WallClock::now() + std::chrono::seconds(std::stoi(arguments[2]));
    const fs::path scratch = fs::temp_directory_path() / fmt::format("monkey-{}", getpid()),
                   folder = scratch / "player";
    fs::create_directories(scratch);
    setenv("TMPDIR", scratch.c_str(), 1);  // a killed run cannot remove its own files
    Logbook& logbook =
        *new (mmap(nullptr, sizeof(Logbook), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Logbook;

    int runs = 0, failures = 0;
    for (; WallClock::now() < end; ++runs) {
        // Random play soon overwrites the slots that it started from.
        if (runs % 4 == 0) fs::remove_all(folder);
        if (runs % 4 == 0 && saves) fs::copy(*saves, folder, fs::copy_options::recursive);
        const unsigned seed = random();
        failures += !PlayUntilKilled(seed, 3s + random() % 27'000 * 1ms, folder, logbook);
    }
    fs::remove_all(scratch);
    PrintScreens(logbook);
    fmt::print("monkey: {} passed, {} failed\n", runs - failures, failures);
    return failures > 0;
}
