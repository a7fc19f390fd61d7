#include "engine/stage/text/label.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/base/objects/object.h"
#include "engine/stage/text/font.h"
#include "engine/stage/text/glyph_atlas.h"

void Label::SetText(std::string text) {
    if (!m_HasPair && m_English.empty() && text == m_Japanese) return;  // a clock writes the same in most frames
    m_Japanese = std::move(text);
    m_English.clear();
    m_Suffix.clear();
    m_HasPair = false;
    m_TextLanguage.reset();
}

void Label::SetTexts(std::string japanese, std::string english, std::string suffix) {
    m_Japanese = std::move(japanese);
    m_English = std::move(english);
    m_Suffix = std::move(suffix);
    m_HasPair = true;
    m_TextLanguage.reset();
}

const std::string& Label::Text() const {
    const Language language = CurrentLanguage();
    if (m_TextLanguage == language) return m_Text;
    m_TextLanguage = language;
    m_Text = language != Language::JP && (m_HasPair || !m_English.empty()) ? m_English : m_Japanese;
    m_Text += m_Suffix;
    m_Layout.lines.clear();
    m_Fit.scale = 0;
    return m_Text;
}

const TextLayout& Label::Layout(float width, float scale) const {
    const std::string& text = Text();
    const TextStyle style{
        textSize, scale, wraps ? width : 0, static_cast<int>(align) % 3 == 1, tags, wraps ? GetObject().Size().y : 0};
    if (!m_Layout.lines.empty() && style == m_Style) return m_Layout;
    m_Style = style;
    m_Layout = LayOut(text, style);
    m_Page.reset();
    return m_Layout;
}

float Label::PreferredWidth() const { return Layout(GetObject().Size().x).widest; }
float Label::PreferredHeight() const { return Layout(GetObject().Size().x).Height(); }

glm::vec2 Label::ShownSize() {
    const TextLayout& layout = FittingLayout(GetObject().Size());
    glm::vec2 size(0, layout.Height());
    for (const auto& line : layout.lines) size.x = std::max(size.x, line.width);
    return size;
}

const TextLayout& Label::FittingLayout(glm::vec2 room) {
    if (!shrinks || room.x <= 0) return Layout(room.x);
    Text();
    const TextStyle style{textSize, 1, room.x, wraps, tags};
    if (m_Fit.scale == 0 || m_Fit.style != style || m_Fit.room != room) {
        constexpr float least = 0.5f;
        const float step = 1 / textSize;  // one unit at a time
        const auto fits = [&](const TextLayout& layout) {
            const bool fitsHeight = layout.lines.size() < 2 || layout.Height() <= room.y;
            return fitsHeight && (wraps ? layout.splitWords == 0 : layout.widest <= room.x);
        };
        m_Fit = {style, room, 1};
        while (m_Fit.scale > least && !fits(Layout(room.x, m_Fit.scale))) m_Fit.scale -= step;
    }
    return Layout(room.x, m_Fit.scale);
}

void Label::Draw(Painter& painter, const Rect& area) {
    const TextLayout& layout = FittingLayout(area.Size());
    if (layout.glyphs.empty()) return;

    // Letters are drawn sharp at the size that they have at rest; a clip that scales them stretches the pictures.
    Transform space = painter.Space();
    const float zoom = glm::length(space.y);
    if (zoom <= 0) return;
    const float step = std::exp2(std::clamp(std::round(std::log2(zoom)), -1.0f, 2.0f));
    const Look look{area,   painter.PixelsPerUnit() * step, m_ShownUnits, align, color * shade, outlineColor, gradient,
                    outline};
    if (!m_Page || look != m_Look) {
        m_Look = look;
        BuildGlyphs(layout);
    }
    if (space.x.y == 0 && space.y.x == 0) space.origin = {painter.ToPixel(space.origin), 0};
    painter.SetSpace(space);
    painter.Glyphs(m_Page.get(), m_Glyphs);
}

void Label::BuildGlyphs(const TextLayout& layout) {
    for (int attempt = 0; attempt < 2; ++attempt) {  // a second one when the page was full
        m_Page = GlyphAtlas::Current().Page();
        m_Glyphs.clear();
        if (outline > 0) AddGlyphs(layout, outline);
        AddGlyphs(layout, 0);
        if (m_Page == GlyphAtlas::Current().Page()) return;
    }
}

void Label::AddGlyphs(const TextLayout& layout, float edge) {
    const float scale = m_Look.scale;
    const Rect& area = m_Look.area;
    const int column = static_cast<int>(align) % 3, row = static_cast<int>(align) / 3;
    const glm::vec2 share = glm::vec2(column, row) / 2.0f;
    const Color outer = m_Look.outlineColor.Faded(m_Look.color.a);
    float top = area.max.y - (area.Size().y - layout.Height()) * share.y;
    std::size_t i = 0;
    for (const auto& line : layout.lines) {
        const float left = std::round((area.min.x + (area.Size().x - line.width) * share.x) * scale);
        const float baseline = std::round((top - line.size * Font::ascent) * scale);
        for (; i < line.end; ++i) {
            const auto& letter = layout.glyphs[i];
            if (m_ShownUnits >= 0 && letter.end > m_ShownUnits) continue;
            const int quarters = static_cast<int>(std::lround((left + letter.x * scale) * 4));
            const auto found = GlyphAtlas::Current().Find(letter.code, letter.size * scale, quarters & 3, edge * scale);
            if (found.area.IsEmpty()) continue;
            const glm::vec2 pen(static_cast<float>(quarters >> 2), baseline);

            Color own = m_Look.color;
            if (letter.color >= 0) own = (layout.colors[letter.color] * shade).Faded(color.a);
            const auto colorAt = [&](float height) {  // above the baseline, in pixels
                const float down = std::clamp(0.9f - height / (letter.size * scale), 0.0f, 1.0f);
                return edge > 0 ? outer : own * Mix(gradient.top, gradient.bottom, down);
            };
            m_Glyphs.push_back({{(pen + found.area.min) / scale, (pen + found.area.max) / scale},
                                found.uvMin,
                                found.uvMax,
                                colorAt(found.area.max.y),
                                colorAt(found.area.min.y)});
        }
        top -= line.size * Font::lineHeight;
    }
}
