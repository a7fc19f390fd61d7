// bench_start GAME BARE_WINDOW TIMES: what the way to the title costs, all threads and the graphics driver included.
// The game and a bare window start in turn, so that their ratio holds on a machine whose speed drifts. Each start is a
// new player's; the first one also finds the driver's store of shaders empty, and is told by itself.

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fmt/core.h>
#include <fstream>
#include <string>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

namespace fs = std::filesystem;

namespace {

constexpr double cpuAim = 0.4, peakAim = 150;

struct Cost {
    double cpu, wall;  // seconds
    double peak;       // MB
};

double CpuOf(pid_t process) {
    clockid_t clock;
    timespec used{};
    if (clock_getcpuclockid(process, &clock) == 0) clock_gettime(clock, &used);
    return static_cast<double>(used.tv_sec) + static_cast<double>(used.tv_nsec) / 1e9;
}

double PeakOf(pid_t process) {
    std::ifstream status(fmt::format("/proc/{}/status", process));
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmHWM:")) return std::stod(line.substr(6)) / 1024;
    return 0;
}

bool ReadUntil(FILE* log, std::string_view wanted) {
    for (char line[1000]; std::fgets(line, sizeof line, log);)
        if (std::string_view(line).starts_with(wanted)) return true;
    return false;
}

// Runs a program until it logs that line.
Cost Measure(const char* program, std::string_view line) {
    const auto began = std::chrono::steady_clock::now();
    int ends[2];
    const pid_t process = pipe(ends) == 0 ? fork() : -1;
    if (process < 0) throw std::runtime_error("no process can be started");
    if (process == 0) {
        dup2(ends[1], STDERR_FILENO);
        alarm(60);
        execl(program, program, nullptr);
        _exit(1);
    }
    close(ends[1]);
    FILE* log = fdopen(ends[0], "r");
    const bool came = ReadUntil(log, line);
    const Cost cost{CpuOf(process), std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count(),
                    PeakOf(process)};
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
    std::fclose(log);
    if (!came) throw std::runtime_error(fmt::format("{} never said \"{}\"", program, line));
    return cost;
}

void Tell(std::string_view what, std::vector<double> values) {
    std::ranges::sort(values);
    fmt::print("{:<34}{:8.3f}{:9.3f}{:9.3f}\n", what, values.front(), values[values.size() / 2], values.back());
}

void Compare(const char* game, const char* bareWindow, int times, const fs::path& home) {
    const auto startGame = [&] {
        fs::remove_all(home / "data");
        return Measure(game, "The title is ready");
    };
    const Cost first = startGame();
    std::vector<double> cpu, wall, peak, bareCpu, barePeak, ratio;
    for (int i = 0; i < times; ++i) {
        const Cost bare = Measure(bareWindow, "The window stands"), title = startGame();
        cpu.push_back(title.cpu), wall.push_back(title.wall), peak.push_back(title.peak);
        bareCpu.push_back(bare.cpu), barePeak.push_back(bare.peak), ratio.push_back(title.cpu / bare.cpu);
    }
    fmt::print("{:<34}{:>8}{:>9}{:>9}\n", "", "least", "median", "most");
    Tell(fmt::format("title, s of CPU (aim {})", cpuAim), cpu);
    Tell(fmt::format("title, MB at the peak (aim {})", peakAim), peak);
    Tell("title, s by the clock", wall);
    Tell("bare window, s of CPU", bareCpu);
    Tell("bare window, MB at the peak", barePeak);
    Tell("CPU, title to bare window", ratio);
    fmt::print("first start on a machine: {:.3f} s of CPU, {:.0f} MB\n", first.cpu, first.peak);
}

}  // namespace

int main(int count, char** arguments) {
    std::string home = fs::temp_directory_path() / "start-XXXXXX";
    if (count != 4 || std::atoi(arguments[3]) < 1 || !mkdtemp(home.data())) return 2;
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("XDG_DATA_HOME", (home + "/data").c_str(), 1);
    setenv("XDG_CACHE_HOME", (home + "/cache").c_str(), 1);
    int result = 0;
    try {
        Compare(arguments[1], arguments[2], std::atoi(arguments[3]), home);
    } catch (const std::exception& failure) {
        fmt::print(stderr, "{}\n", failure.what());
        result = 1;
    }
    fs::remove_all(home);
    return result;
}
