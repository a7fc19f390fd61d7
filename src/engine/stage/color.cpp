#include "engine/stage/color.h"

#include <charconv>

bool FromText(std::string_view text, Color& color) {
    unsigned value = 0;
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size()) return false;
    if (text.size() == 7) value = value << 8 | 0xff;
    const auto channel = [value](int shift) { return static_cast<float>(value >> shift & 0xff) / 255; };
    color = {channel(24), channel(16), channel(8), channel(0)};
    return true;
}
