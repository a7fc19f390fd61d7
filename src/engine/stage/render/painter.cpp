#include "engine/stage/render/painter.h"

#include <algorithm>
#include <cmath>

#include "engine/stage/render/texture.h"

namespace {

using Bytes = std::array<std::uint8_t, 4>;

// NOLINTNEXTLINE(bugprone-incorrect-roundings): never negative, and lround would be a library call for every vertex
std::uint8_t Byte(float value) { return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); }

Bytes Premultiplied(const Color& color, float alpha) {
    const float a = std::clamp(color.a, 0.0f, 1.0f) * alpha;
    const auto channel = [a](float value) { return Byte(std::clamp(value, 0.0f, 1.0f) * a); };
    return {channel(color.r), channel(color.g), channel(color.b), Byte(a)};
}

Painter::Vertex Between(const Painter::Vertex& a, const Painter::Vertex& b, float share) {
    const auto mix = [share](const Bytes& from, const Bytes& to) {
        Bytes result;
        for (int i = 0; i < 4; ++i)
            result[i] = static_cast<std::uint8_t>(std::lround(from[i] + static_cast<float>(to[i] - from[i]) * share));
        return result;
    };
    return {glm::mix(a.position, b.position, share), glm::mix(a.uv, b.uv, share), glm::mix(a.outline, b.outline, share),
            mix(a.color, b.color), mix(a.cover, b.cover)};
}

Rect BoundsOf(const std::array<Painter::Vertex, 4>& corners) {
    Rect bounds{corners[0].position, corners[0].position};
    for (const auto& corner : corners) {
        bounds.min = glm::min(bounds.min, corner.position);
        bounds.max = glm::max(bounds.max, corner.position);
    }
    return bounds;
}

// So many batches are looked through for one that a shape can join.
constexpr std::size_t reach = 8;

}  // namespace

void Painter::Begin(glm::ivec2 pixels, int bar) {
    m_Pixels = pixels;
    m_Bar = bar;
    Clear();
}

void Painter::Clear() {
    m_Vertices.clear();
    m_BatchCount = m_BackgroundIndices = 0;
}

glm::vec2 Painter::ToPixel(glm::vec2 canvasPoint) const {
    const glm::vec2 half = glm::vec2(m_Pixels) * 0.5f;
    return (glm::round(canvasPoint * PixelsPerUnit() + half) - half) / PixelsPerUnit();
}

Painter::QuadVertices Painter::Place(const Rect& area, glm::vec2 uvMin, glm::vec2 uvMax) const {
    QuadVertices corners;
    corners[0] = {m_Space(area.min), {uvMin.x, uvMax.y}};
    corners[1] = {m_Space(glm::vec2(area.max.x, area.min.y)), uvMax};
    corners[2] = {m_Space(area.max), {uvMax.x, uvMin.y}};
    corners[3] = {m_Space(glm::vec2(area.min.x, area.max.y)), uvMin};
    return corners;
}

// A dark screen, an opaque background: what was drawn so far need not be drawn at all.
bool Painter::HidesAll(const Texture* page, const Rect& area, const Paint& paint) const {
    if (paint.adds || paint.color.a * m_Alpha < 1 || (page && !page->IsOpaque())) return false;
    if (m_Opening.outline || m_Space.x.y != 0 || m_Space.y.x != 0) return false;
    const glm::vec2 a = m_Space(area.min), b = m_Space(area.max);
    const glm::vec2 half = glm::vec2(m_Pixels + glm::ivec2(0, 2 * m_Bar)) / PixelsPerUnit() * 0.5f;
    const Rect screen{-half, half};
    return Rect{glm::min(a, b), glm::max(a, b)}.Common(m_Opening.area).Common(screen) == screen;
}

void Painter::Fill(const Rect& area, const Paint& paint) {
    Paint plain = paint;
    plain.color = Mix(paint.color, paint.cover, paint.cover.a).WithAlpha(paint.color.a);
    plain.cover.a = 0;
    Quad(nullptr, area, {0, 0}, {0, 0}, plain);
}

void Painter::FillGradient(const Rect& area, const Gradient& colors) {
    const Glyph whole{area, {0, 0}, {0, 0}, colors.top, colors.bottom};
    Glyphs(nullptr, {&whole, 1});
}

void Painter::Quad(Texture* page, const Rect& area, glm::vec2 uvMin, glm::vec2 uvMax, const Paint& paint) {
    const float factor = std::clamp(paint.cover.a, 0.0f, 1.0f);
    const float alpha = std::clamp(paint.color.a, 0.0f, 1.0f) * m_Alpha;
    if (alpha <= 0) return;
    const bool isBackground = HidesAll(page, area, paint);
    if (isBackground) Clear();
    Bytes color = Premultiplied(paint.color * m_Tint, m_Alpha);
    for (int i = 0; i < 3; ++i) color[i] = Byte(static_cast<float>(color[i]) / 255 * (1 - factor));
    if (paint.adds) color[3] = 0;
    const Bytes cover = Premultiplied(paint.cover, alpha);
    QuadVertices corners = Place(area, uvMin, uvMax);
    for (auto& corner : corners) corner.color = color, corner.cover = cover;
    Add(page, corners);
    if (isBackground) m_BackgroundIndices = m_Batches.front().indices.size();
}

void Painter::Glyphs(Texture* page, std::span<const Glyph> glyphs) {
    if (m_Alpha <= 0) return;
    for (const Glyph& letter : glyphs) {
        QuadVertices corners = Place(letter.area, letter.uvMin, letter.uvMax);
        corners[0].color = corners[1].color = Premultiplied(letter.bottom, m_Alpha);
        corners[2].color = corners[3].color = Premultiplied(letter.top, m_Alpha);
        Add(page, corners);
    }
}

// A side of a frame that runs along an axis. `length` is its length at full scale, in texture coordinates. A side that
// is shorter than its picture shows unscaled strips of it: shrinking the picture would select a smaller mipmap, which
// blurs the frame's edge.
void Painter::Side(Texture* page, const Rect& area, const Rect& uv, int axis, float length, const Paint& paint) {
    const float excess = uv.Size()[axis] / length;
    const int count = std::clamp(static_cast<int>(std::ceil(excess - 0.01f)), 1, 8);
    for (int i = 0; i < count; ++i) {
        const auto share = [&](float place) { return (static_cast<float>(i) + place) / static_cast<float>(count); };
        glm::vec2 low(0), high(1), uvLow(0), uvHigh(1);
        low[axis] = share(0), high[axis] = share(1);
        const float skipped = excess > 1 ? (1 - 1 / excess) / 2 : 0;
        uvLow[axis] = share(skipped), uvHigh[axis] = share(1 - skipped);
        if (axis == 1) low.y = 1 - share(1), high.y = 1 - share(0);  // pictures begin at their top
        Quad(page, {area.At(low), area.At(high)}, uv.At(uvLow), uv.At(uvHigh), paint);
    }
}

void Painter::Picture(const Sprite& sprite, const Rect& area, const Paint& paint) {
    Texture* page = sprite.page.get();
    if (!page || sprite.size.x <= 0 || sprite.size.y <= 0) return;
    const glm::vec4& b = sprite.border;
    if (b == glm::vec4(0)) {
        const glm::vec2 scale = area.Size() / sprite.size;
        const Rect drawn{area.min + glm::vec2(sprite.trim.x, sprite.trim.y) * scale,
                         area.max - glm::vec2(sprite.trim.z, sprite.trim.w) * scale};
        return Quad(page, drawn, sprite.uvMin, sprite.uvMax, paint);
    }
    // Borders shrink together where the area is too small for them.
    const float room =
        std::min({1.0f, area.Size().x / std::max(b.x + b.z, 1.0f), area.Size().y / std::max(b.y + b.w, 1.0f)});
    const std::array<float, 4> x{area.min.x, area.min.x + b.x * room, area.max.x - b.z * room, area.max.x};
    const std::array<float, 4> y{area.min.y, area.min.y + b.y * room, area.max.y - b.w * room, area.max.y};
    const glm::vec2 uv = (sprite.uvMax - sprite.uvMin) / sprite.size;
    const std::array<float, 4> u{sprite.uvMin.x, sprite.uvMin.x + b.x * uv.x, sprite.uvMax.x - b.z * uv.x,
                                 sprite.uvMax.x};
    const std::array<float, 4> v{sprite.uvMax.y, sprite.uvMax.y - b.y * uv.y, sprite.uvMin.y + b.w * uv.y,
                                 sprite.uvMin.y};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect part{{x[column], y[row]}, {x[column + 1], y[row + 1]}};
            if (part.IsEmpty()) continue;
            const Rect shown{{u[column], v[row + 1]}, {u[column + 1], v[row]}};
            const int axis = row == 1 ? 1 : 0;
            if ((row == 1) == (column == 1))
                Quad(page, part, shown.min, shown.max, paint);
            else
                Side(page, part, shown, axis, part.Size()[axis] * uv[axis] / room, paint);
        }
}

void Painter::Triangles(Texture* page, std::span<const std::uint32_t> indices, bool isOpaque) {
    if (indices.empty()) return;
    m_Opening = {};
    Batch& batch = FindBatch(page, m_Opening.area);
    batch.isOpaque = isOpaque && (batch.isOpaque || batch.indices.empty());
    batch.isCovered = page != nullptr;
    batch.indices.insert(batch.indices.end(), indices.begin(), indices.end());
}

void Painter::Add(Texture* page, QuadVertices& corners) {
    const Rect bounds = BoundsOf(corners), visible = bounds.Common(m_Opening.area);
    if (visible.IsEmpty()) return;
    if (const Sprite* outline = m_Opening.outline)
        for (auto& corner : corners) {
            const glm::vec2 share = m_Opening.toOutline(corner.position);
            corner.outline = glm::mix(outline->uvMin, outline->uvMax, glm::vec2(share.x, 1 - share.y));
        }

    Batch& batch = FindBatch(page, visible);
    if (corners[0].cover != Bytes{}) batch.isCovered = true;
    if (visible != bounds) return AddCut(batch, corners);
    const auto first = static_cast<std::uint32_t>(m_Vertices.size());
    m_Vertices.insert(m_Vertices.end(), corners.begin(), corners.end());
    batch.indices.insert(batch.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

// Cuts off what is outside the opening, one of its four sides after the other.
void Painter::AddCut(Batch& batch, const QuadVertices& corners) {
    std::array<Vertex, 8> shape, cut;
    int count = 4;
    std::copy(corners.begin(), corners.end(), shape.begin());
    const Rect& area = m_Opening.area;
    const auto inside = [&area](const Vertex& vertex, int side) {  // how far, in units
        const glm::vec2 p = vertex.position;
        return side == 0   ? p.x - area.min.x
               : side == 1 ? area.max.x - p.x
               : side == 2 ? p.y - area.min.y
                           : area.max.y - p.y;
    };
    for (int side = 0; side < 4; ++side) {
        int kept = 0;
        for (int i = 0; i < count; ++i) {
            const Vertex &from = shape[i], &to = shape[(i + 1) % count];
            const float a = inside(from, side), b = inside(to, side);
            if (a >= 0) cut[kept++] = from;
            if ((a < 0) != (b < 0)) cut[kept++] = Between(from, to, a / (a - b));
        }
        shape = cut;
        count = kept;
    }
    const auto first = static_cast<std::uint32_t>(m_Vertices.size());
    m_Vertices.insert(m_Vertices.end(), shape.begin(), shape.begin() + count);
    for (std::uint32_t i = 2; i < static_cast<std::uint32_t>(count); ++i)
        batch.indices.insert(batch.indices.end(), {first, first + i - 1, first + i});
}

// The last batch of that page, as long as nothing drawn since is below the shape: a list of rows with pictures and
// texts becomes two batches instead of two for each row.
Painter::Batch& Painter::FindBatch(Texture* page, const Rect& shape) {
    Texture* outline = m_Opening.outline ? m_Opening.outline->page.get() : nullptr;
    const auto covers = [&shape](const Rect& other) { return !other.Common(shape).IsEmpty(); };
    Batch* found = nullptr;
    for (std::size_t i = m_BatchCount; i > 0 && m_BatchCount - i < reach; --i) {
        Batch& batch = m_Batches[i - 1];
        if (batch.outline == outline && batch.page == page) {
            found = &batch;
            break;
        }
        if (std::any_of(batch.shapes.rbegin(), batch.shapes.rend(), covers)) break;
    }
    if (!found) {
        if (m_BatchCount == m_Batches.size()) m_Batches.emplace_back();
        found = &m_Batches[m_BatchCount++];
        found->page = page;
        found->outline = outline;
        found->isCovered = found->isOpaque = false;
        found->indices.clear();
        found->shapes.clear();
    }
    // Neighbours, such as the glyphs of a line, count as one shape.
    if (!found->shapes.empty()) {
        Rect& last = found->shapes.back();
        const Rect joined{glm::min(last.min, shape.min), glm::max(last.max, shape.max)};
        const auto room = [](const Rect& r) { return r.Size().x * r.Size().y; };
        if (room(joined) <= (room(last) + room(shape)) * 1.5f) {
            last = joined;
            return *found;
        }
    }
    found->shapes.push_back(shape);
    return *found;
}
