#include "engine/stage/render/shown_picture.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstring>

#include "engine/stage/canvas/canvas.h"
#include "engine/stage/render/texture.h"

namespace {

// Each area is drawn by itself. Beyond these limits one drawing of the whole screen is cheaper.
constexpr std::size_t mostAreas = 8;
constexpr float largestShare = 0.4f;  // of the screen

Rect Join(const Rect& a, const Rect& b) { return {glm::min(a.min, b.min), glm::max(a.max, b.max)}; }
float SizeOf(const Rect& area) { return area.Size().x * area.Size().y; }

class Areas {
public:
    void Add(Rect area) {
        // Those that it overlaps become part of it, and may make it overlap others.
        for (auto hit = FindOverlap(area); hit != m_Areas.end(); hit = FindOverlap(area)) {
            area = Join(area, *hit);
            m_Areas.erase(hit);
        }
        m_Areas.push_back(area);
        if (m_Areas.size() > mostAreas) JoinWithNearest();
    }
    float Size() const {
        float size = 0;
        for (const Rect& area : m_Areas) size += SizeOf(area);
        return size;
    }
    std::vector<Rect> Take() { return std::move(m_Areas); }

private:
    std::vector<Rect>::iterator FindOverlap(const Rect& area) {
        return std::ranges::find_if(m_Areas, [&](const Rect& other) { return !other.Common(area).IsEmpty(); });
    }
    void JoinWithNearest() {
        const Rect last = m_Areas.back();
        m_Areas.pop_back();
        Add(Join(last, *std::ranges::min_element(
                           m_Areas, {}, [&](const Rect& other) { return SizeOf(Join(last, other)) - SizeOf(other); })));
    }

    std::vector<Rect> m_Areas;
};

bool AreSame(const Painter::Vertex& a, const Painter::Vertex& b) {
    using Words = std::array<std::uint32_t, sizeof(Painter::Vertex) / sizeof(std::uint32_t)>;
    return std::bit_cast<Words>(a) == std::bit_cast<Words>(b);
}

}  // namespace

std::vector<Rect> ShownPicture::TakeChanges(const Painter& painter) {
    auto changes = Compare(painter);
    if (!changes.empty()) Remember(painter);
    return changes;
}

void ShownPicture::WasDrawn() { m_TextureChanges = Texture::Changes(); }

bool ShownPicture::HasSameShapes(const Painter& painter) const {
    const auto batches = painter.Batches();
    if (m_TextureChanges != Texture::Changes() || painter.Vertices().size() != m_Vertices.size() ||
        painter.BackgroundIndices() != m_BackgroundIndices || batches.size() != m_Batches.size())
        return false;
    auto before = m_Indices.begin();
    for (std::size_t i = 0; i < batches.size(); ++i) {
        const Painter::Batch& batch = batches[i];
        if (m_Batches[i] != Batch{batch.page, batch.outline, batch.isOpaque, batch.indices.size()} ||
            !std::equal(batch.indices.begin(), batch.indices.end(), before))
            return false;
        before += static_cast<std::ptrdiff_t>(batch.indices.size());
    }
    return true;
}

std::vector<Rect> ShownPicture::Compare(const Painter& painter) const {
    if (!HasSameShapes(painter)) return {everything};
    const auto now = painter.Vertices();
    if (now.empty() || !std::memcmp(now.data(), m_Vertices.data(), now.size_bytes())) return {};

    const Rect screen = Rect::Around({0.5f, 0.5f}, CurrentScreen().UnitsWithBars());
    Areas areas;
    for (std::size_t i = 0; i + 2 < m_Indices.size(); i += 3) {
        Rect moved{glm::vec2(1e9f), glm::vec2(-1e9f)};
        bool isChanged = false;
        for (std::size_t corner = i; corner < i + 3; ++corner) {
            const auto &before = m_Vertices[m_Indices[corner]], &after = now[m_Indices[corner]];
            moved = Join(moved, Join({before.position, before.position}, {after.position, after.position}));
            isChanged = isChanged || !AreSame(before, after);
        }
        moved = moved.Common(screen);
        if (!isChanged || moved.IsEmpty()) continue;
        areas.Add(moved);
        if (areas.Size() > SizeOf(screen) * largestShare) return {everything};
    }
    return areas.Take();
}

void ShownPicture::Remember(const Painter& painter) {
    m_Vertices.assign(painter.Vertices().begin(), painter.Vertices().end());
    m_BackgroundIndices = painter.BackgroundIndices();
    m_Batches.clear();
    m_Indices.clear();
    for (const auto& batch : painter.Batches()) {
        m_Batches.push_back({batch.page, batch.outline, batch.isOpaque, batch.indices.size()});
        m_Indices.insert(m_Indices.end(), batch.indices.begin(), batch.indices.end());
    }
}
