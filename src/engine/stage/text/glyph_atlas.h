#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/stage/canvas/rect.h"

class Texture;

// Caches glyphs, rasterised once for each size, in one texture. When it is full a new texture begins; labels that use
// the old one keep it alive.
class GlyphAtlas {
public:
    static GlyphAtlas& Current();
    const std::shared_ptr<Texture>& Page() const { return m_Texture; }

    struct Glyph {
        Rect area;  // in pixels from the pen on the baseline
        glm::vec2 uvMin{0}, uvMax{0};
    };
    // The pen may be between two pixels, in quarters. May begin a new texture.
    Glyph Find(char32_t letter, float pixels, int quarter, float outline);

private:
    static constexpr int firstSide = 1024, laterSide = 2048;  // a small window seldom fills even the first
    struct Shelf {
        int top, height, used;
    };

    GlyphAtlas() { Begin(firstSide); }
    void Begin(int side);
    bool Reserve(glm::ivec2 size, glm::ivec2& corner);

    int m_Side = 0;
    std::shared_ptr<std::vector<std::uint8_t>> m_Bytes;  // the rows down to the last shelf
    std::shared_ptr<Texture> m_Texture;
    std::unordered_map<std::uint64_t, Glyph> m_Glyphs;
    std::vector<Shelf> m_Shelves;
};
