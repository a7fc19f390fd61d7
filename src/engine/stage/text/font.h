#pragma once

#include <cstdint>
#include <filesystem>
#include <glm/vec2.hpp>
#include <vector>

// The game's font, Japanese and Latin. Sizes are in ems: 1 is the height of a Japanese glyph's box.
namespace Font {

constexpr float lineHeight = 1.25f;
constexpr float ascent = 0.995f;  // from a line's top to the baseline; centres both scripts in the line

bool Open(const std::filesystem::path& file);  // once, before any text is laid out
float Advance(char32_t letter);
bool HasGlyph(char32_t letter);

struct Picture {
    glm::ivec2 size{0};
    glm::ivec2 corner{0};             // its lower left one, in pixels from the pen on the baseline
    std::vector<std::uint8_t> alpha;  // one byte a pixel, the top row first
};
// `shift` moves the glyph right by a fraction of a pixel. `outline` is the width of its edge in pixels; above 0 the
// edge is drawn with the glyph's inside filled.
Picture Draw(char32_t letter, float pixels, float shift, float outline);

}  // namespace Font
