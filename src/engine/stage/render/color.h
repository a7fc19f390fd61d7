#pragma once

#include <string_view>

// Straight alpha, 0 to 1. Stored as written; drawing clamps.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
    Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    Color Faded(float alpha) const { return {r, g, b, a * alpha}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
};

Color Mix(const Color& from, const Color& to, float share);

bool FromText(std::string_view text, Color& color);  // #rrggbb, #rrggbbaa, or white, black, red, green, blue, clear

// From top to bottom.
struct Gradient {
    Color top, bottom;
    bool operator==(const Gradient&) const = default;
};
bool FromText(std::string_view text, Gradient& gradient);  // #rrggbb/#rrggbb
