#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

class Library;

// What a figure can do in pictures: a sequence of that name on its sheet.
struct Motion {
    std::string_view name;
    float rate;  // pictures a second
    bool loops = false;
};
inline constexpr std::array motions{Motion{"wait", 5, true}, Motion{"walk", 8, true}, Motion{"melee", 10},
                                    Motion{"ranged", 10},    Motion{"hurt", 5},       Motion{"fall", 8}};

// All pictures of all figures have this size. The feet are 40 below its middle.
inline constexpr int figureCanvas = 400;

// The resting picture of a figure of the art set: its stem's own, or the first of a series.
std::string FigureAtRest(const Library& library, const std::string& stem);
// The files that show a motion, chosen by their names. A figure without waiting pictures uses its resting one; other
// motions may be missing.
std::vector<std::string> FigureFrames(const Library& library, const std::string& stem, const Motion& motion);
