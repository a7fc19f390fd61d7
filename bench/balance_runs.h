#pragma once

#include <algorithm>
#include <filesystem>
#include <fmt/core.h>
#include <string>
#include <vector>

#include "state/save_slot.h"
#include "tables/EnemyUnitLabel.h"

// The parties that tests/playthrough left behind.

struct Meeting {
    EnemyUnitLabel boss;
    SaveSlotData game;

    int Level() const { return game.playerSaveParam[0].lv; }
    int Chapter() const { return (game.dungeonLabel - 1) / 4 + 1; }
};

using Run = std::vector<Meeting>;  // one play-through, in order

Run ReadMeetings(const std::filesystem::path& folder);

void Restore(const SaveSlotData& saved);
void Rest();
void WearStartingGear();

// A rested party of that level, with the gear and skills that it had when it last met a boss at no higher a level. That
// errs on the weak side, most of all beyond the story's end.
void RestoreAtLevel(const Run& run, int level);

// One figure over all runs.
struct Span {
    double least = 1e9, most = 0, sum = 0;
    int count = 0;

    void Add(double value) { *this = {std::min(least, value), std::max(most, value), sum + value, count + 1}; }
    double Average() const { return sum / count; }
    std::string Text(int decimals = 0) const {
        const auto low = fmt::format("{:.{}f}", least, decimals), high = fmt::format("{:.{}f}", most, decimals);
        return low == high ? low : low + "-" + high;
    }
};
