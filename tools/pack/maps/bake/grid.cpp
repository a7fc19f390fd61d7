#include "maps/bake/grid.h"

namespace {

constexpr float faraway = 2000;

// Averages along the rows and swaps the axes, so that a second call does the columns.
Grid<float> BoxBlurredAndTransposed(const Grid<float>& grid, int radius) {
    const glm::ivec2 size = grid.Size();
    Grid<float> blurred({size.y, size.x});
    for (int y = 0; y < size.y; ++y) {
        const float* row = &grid[{0, y}];
        double sum = 0;
        for (int x = -radius; x <= radius; ++x) sum += row[std::clamp(x, 0, size.x - 1)];
        for (int x = 0; x < size.x; ++x) {
            blurred[{y, x}] = static_cast<float>(sum) / static_cast<float>(2 * radius + 1);
            sum += row[std::min(x + radius + 1, size.x - 1)] - row[std::max(x - radius, 0)];
        }
    }
    return blurred;
}

// One pass of a chamfer distance transform: from the top left for `way` 1, from the bottom right for -1. With the
// knight's moves it is within 3% of the true distance.
void Propagate(Grid<float>& distance, int way) {
    struct Step {
        int x, y;
        float length;
    };
    constexpr Step steps[] = {{0, 1, 1},       {1, 1, 1.414f}, {-1, 1, 1.414f}, {2, 1, 2.236f},
                              {-2, 1, 2.236f}, {1, 2, 2.236f}, {-1, 2, 2.236f}};
    const glm::ivec2 size = distance.Size();
    for (int i = 0; i < size.y; ++i) {
        const int y = way > 0 ? i : size.y - 1 - i;
        float* row = &distance[{0, y}];
        for (const Step& step : steps) {
            if (step.y > i) continue;
            const float* earlier = &distance[{0, y - step.y * way}];
            for (int x = std::max(0, step.x); x < std::min(size.x, size.x + step.x); ++x)
                row[x] = std::min(row[x], earlier[x - step.x] + step.length);
        }
        for (int j = 1; j < size.x; ++j) {
            const int x = way > 0 ? j : size.x - 1 - j;
            row[x] = std::min(row[x], row[x - way] + 1);
        }
    }
}

Grid<float> DistanceTo(const Grid<float>& mask, float threshold, bool inside) {
    auto distance =
        Grid<float>::Of(mask.Size(), [&](glm::ivec2 at) { return (mask[at] > threshold) == inside ? 0 : faraway; });
    Propagate(distance, 1);
    Propagate(distance, -1);
    return distance;
}

}  // namespace

Grid<float> Blurred(Grid<float> grid, float deviation) {
    // Two box blurs of radius r have the variance 2r(r + 1) / 3.
    const int radius =
        std::max(1, static_cast<int>(std::lround(std::sqrt(1.5f * deviation * deviation + 0.25f) - 0.5f)));
    for (int pass = 0; pass < 4; ++pass) grid = BoxBlurredAndTransposed(grid, radius);
    return grid;
}

Grid<float> SignedDistance(const Grid<float>& mask, float threshold) {
    Grid<float> distance = DistanceTo(mask, threshold, false);
    const Grid<float> outside = DistanceTo(mask, threshold, true);
    // The outline runs half way between two samples.
    distance.ForEach([&](glm::ivec2 at, float& value) { value = value > 0 ? value - 0.5f : 0.5f - outside[at]; });
    return distance;
}
