#pragma once

#include <cmath>

#include "rules/numbers.h"
#include "state/constants.h"

// How characters grow with their level.
namespace Rules {

inline constexpr int LevelMax = 99;

// From `init` at level 1 to `limit` at level 99, bent by `type` (1: a straight line).
struct Growth {
    int init = 0, limit = 0;
    float type = 0;
};

// `factor`: what the sub job makes of the main job's curve. Single precision, each operation rounded by itself.
inline int GrowthAt(const Growth& growth, float factor, int level) {
    const float first = factor * static_cast<float>(growth.init);
    const float last = factor * static_cast<float>(growth.limit);
    const float way = std::pow(static_cast<float>(level - 1) / 98.0f, growth.type);
    return ToInt(first + (last - first) * way);
}

struct Progress {
    int level = 1, exp = 0;
};

// Adds experience and raises the level as often as it suffices. `nextPoint(level)`: the experience needed to reach that
// level from the one before.
template <class NextPoint>
constexpr Progress GainExp(Progress progress, int gain, NextPoint nextPoint) {
    progress.exp =
        static_cast<int>(std::clamp<long long>(static_cast<long long>(progress.exp) + gain, 0, GlobalDefine::EXP_MAX));
    while (progress.level < LevelMax && progress.exp >= nextPoint(progress.level + 1)) {
        progress.exp -= nextPoint(progress.level + 1);
        ++progress.level;
    }
    if (progress.level >= LevelMax) progress.exp = 0;
    return progress;
}

}  // namespace Rules
