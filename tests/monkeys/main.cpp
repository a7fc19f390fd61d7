// monkey SEED SECONDS [DATA_FOLDER]: see tests/monkey.

#include <chrono>
#include <csignal>
#include <fmt/core.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/seeds.h"
#include "monkey.h"

namespace fs = std::filesystem;

namespace {

// Plays in a process of its own, which kills itself after so many seconds. Returns whether all went well.
bool PlayUntilKilled(unsigned seed, unsigned seconds, const fs::path& folder) {
    const pid_t player = fork();
    if (player == 0) {
        std::signal(SIGALRM, [](int) { raise(SIGKILL); });
        alarm(seconds);
        RepeatSeeds(seed);
        Monkey(seed, folder).Play();
        std::_Exit(0);
    }
    int status = 0;
    waitpid(player, &status, 0);
    if (status == 0 || (WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)) return true;
    fmt::print(stderr, "Run {} failed.\n", seed);
    return false;
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) return fmt::print(stderr, "usage: monkey SEED SECONDS [DATA_FOLDER]\n"), 2;
    std::mt19937 random(std::stoul(arguments[1]));
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(std::stoi(arguments[2]));
    const fs::path scratch = fs::temp_directory_path() / fmt::format("monkey-{}", getpid()),
                   folder = scratch / "player";
    fs::create_directories(scratch);
    setenv("TMPDIR", scratch.c_str(), 1);  // a killed run cannot remove its own files

    int runs = 0, failures = 0;
    for (; std::chrono::steady_clock::now() < end; ++runs) {
        // Random play soon overwrites the slots that it started from.
        if (runs % 4 == 0) fs::remove_all(folder);
        if (runs % 4 == 0 && count > 3) fs::copy(arguments[3], folder, fs::copy_options::recursive);
        const unsigned seed = random();
        failures += !PlayUntilKilled(seed, 3 + random() % 15, folder);
    }
    fs::remove_all(scratch);
    fmt::print("monkey: {} passed, {} failed\n", runs - failures, failures);
    return failures > 0;
}
