#pragma once

#include <string_view>

// Straight alpha, 0 to 1. Stored as written; drawing clamps.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};

bool FromText(std::string_view text, Color& color);  // #rrggbb or #rrggbbaa
