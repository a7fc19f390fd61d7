#pragma once

#include <array>
#include <atomic>

// Shared by the supervisor and the runs that it forks, so that it outlives each kill.
struct Logbook {
    struct Counts {
        int taps = 0, drags = 0, backs = 0, kills = 0;
    };
    static constexpr int noScreen = 63;

    std::array<Counts, noScreen + 1> screens{};  // in the order of AllScreens
    std::atomic<int> screen = noScreen;          // the one that the current run is on
    std::atomic<long> frames = 0;
    std::atomic<bool> isLate = false;      // the run has had half of its time
    std::atomic<bool> mayBeStuck = false;  // a kill now could hide a screen that never takes input again
};
