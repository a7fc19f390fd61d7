#include "engine/stage/render/color.h"

#include <charconv>
#include <utility>

Color Mix(const Color& from, const Color& to, float share) {
    const auto mix = [share](float a, float b) { return a + (b - a) * share; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

bool FromText(std::string_view text, Color& color) {
    static constexpr std::pair<std::string_view, Color> names[] = {
        {"white", {1, 1, 1, 1}}, {"black", {0, 0, 0, 1}}, {"red", {1, 0, 0, 1}},
        {"green", {0, 1, 0, 1}}, {"blue", {0, 0, 1, 1}},  {"clear", {0, 0, 0, 0}},
    };
    for (const auto& [name, value] : names)
        if (text == name) {
            color = value;
            return true;
        }

    unsigned value = 0;
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    if (text.size() == 7) value = value << 8 | 0xff;
    const auto channel = [value](int shift) { return static_cast<float>(value >> shift & 0xff) / 255; };
    color = {channel(24), channel(16), channel(8), channel(0)};
    return true;
}

bool FromText(std::string_view text, Gradient& gradient) {
    const auto slash = text.find('/');
    Gradient read;
    if (slash == text.npos || !FromText(text.substr(0, slash), read.top) ||
        !FromText(text.substr(slash + 1), read.bottom))
        return false;
    gradient = read;
    return true;
}
