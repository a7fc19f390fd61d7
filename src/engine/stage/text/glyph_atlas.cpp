#include "engine/stage/text/glyph_atlas.h"

#include <algorithm>
#include <cmath>

#include "engine/stage/render/texture.h"
#include "engine/stage/text/font.h"

GlyphAtlas& GlyphAtlas::Current() {
    static GlyphAtlas page;
    return page;
}

void GlyphAtlas::Begin(int side) {
    m_Side = side;
    m_Glyphs.clear();
    m_Shelves.clear();
    m_Bytes = std::make_shared<std::vector<std::uint8_t>>();
    m_Texture = std::make_shared<Texture>(glm::ivec2(side), Texture::Kind::Coverage, [side, used = m_Bytes] {
        std::vector<std::uint8_t> page(static_cast<std::size_t>(side) * side);
        std::ranges::copy(*used, page.begin());
        return page;
    });
}

bool GlyphAtlas::Reserve(glm::ivec2 size, glm::ivec2& corner) {
    const int height = (size.y + 3) / 4 * 4;
    auto shelf = std::find_if(m_Shelves.begin(), m_Shelves.end(),
                              [&](const Shelf& s) { return s.height == height && s.used + size.x <= m_Side; });
    if (shelf == m_Shelves.end()) {
        const int top = m_Shelves.empty() ? 0 : m_Shelves.back().top + m_Shelves.back().height;
        if (top + height > m_Side || size.x > m_Side) return false;
        shelf = m_Shelves.insert(m_Shelves.end(), {top, height, 0});
        m_Bytes->resize(static_cast<std::size_t>(top + height) * m_Side);
    }
    corner = {shelf->used, shelf->top};
    shelf->used += size.x;
    return true;
}

GlyphAtlas::Glyph GlyphAtlas::Find(char32_t code, float pixels, int quarter, float outline) {
    const auto inQuarters = [](float value) { return static_cast<std::uint64_t>(std::lround(value * 4)); };
    const std::uint64_t key =
        code | static_cast<std::uint64_t>(quarter) << 21 | inQuarters(outline) << 24 | inQuarters(pixels) << 40;
    if (const auto known = m_Glyphs.find(key); known != m_Glyphs.end()) return known->second;

    const auto picture = Font::Draw(code, pixels, static_cast<float>(quarter) / 4, outline);
    Glyph letter;
    if (picture.alpha.empty()) return m_Glyphs[key] = letter;
    const glm::ivec2 edge(1);  // stays empty, so that neighbours do not shine through at other scales
    glm::ivec2 corner;
    if (!Reserve(picture.size + 2 * edge, corner)) {
        Begin(laterSide);
        if (!Reserve(picture.size + 2 * edge, corner)) return letter;
    }
    corner += edge;
    for (int row = 0; row < picture.size.y; ++row)
        std::copy_n(&picture.alpha[row * picture.size.x], picture.size.x,
                    &(*m_Bytes)[(corner.y + row) * m_Side + corner.x]);
    m_Texture->Update(corner, picture.size, picture.alpha.data());

    letter.area = {glm::vec2(picture.corner), glm::vec2(picture.corner + picture.size)};
    letter.uvMin = glm::vec2(corner) / static_cast<float>(m_Side);
    letter.uvMax = glm::vec2(corner + picture.size) / static_cast<float>(m_Side);
    return m_Glyphs[key] = letter;
}
