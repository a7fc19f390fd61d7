#include "maps/bake/minimaps.h"

#include "engine/stage/view/light_picture.h"

namespace {

constexpr float pixelsPerUnit = 8;
constexpr float largestMinimap = 90;  // what the full-screen minimap shows at once
constexpr Framing chartFraming{glm::vec4(4), 0, 1};

// Colours of a schematic map.
struct Inks {
    glm::vec3 ground, path, water, outline;
};

// The relief's point under a pixel of a picture that is centred on the origin.
glm::vec2 PointUnder(const Relief& relief, glm::ivec2 pixel, glm::ivec2 pixels, float scale) {
    return relief.FromWorld((CentreOf(pixel) - glm::vec2(pixels) / 2.0f) / scale * glm::vec2(1, -1));
}

FloatImage PaintSchematic(const Blueprint& blueprint, const Relief& relief, float scale, const Inks& inks) {
    const glm::ivec2 pixels = MinimapSize(blueprint) * scale;
    return FloatImage::Of(pixels, [&](glm::ivec2 at) {
        const Site site = relief.At(PointUnder(relief, at, pixels, scale));
        const float outside = site.away * scale;  // pixels
        glm::vec3 color = glm::mix(inks.ground, inks.path, Ramp(-0.2f, 0.2f, std::max(site.path, site.bridge)));
        color = glm::mix(color, inks.outline, Ramp(-1.2f, 0, outside));
        const glm::vec4 water = glm::vec4(inks.water, 1) * 0.6f * Ramp(0, 0.3f, site.water) * Ramp(8, 5, site.away);
        return glm::mix(glm::vec4(color, 1), water, Ramp(1, 2.2f, outside));
    });
}

void PaintDottedLine(FloatImage& picture, glm::vec2 from, glm::vec2 to) {
    constexpr float pitch = 9, radius = 2.4f;
    const int dots = std::max(1, static_cast<int>(glm::distance(from, to) / pitch));
    for (int i = 0; i <= dots; ++i) {
        const glm::vec2 centre = glm::mix(from, to, static_cast<float>(i) / static_cast<float>(dots));
        picture.ForEachIn(centre - radius - 1.0f, centre + radius + 1.0f, [&](glm::ivec2 at, glm::vec4& pixel) {
            pixel = glm::mix(pixel, {1, 0.85f, 0.5f, 1},
                             Ramp(radius + 0.5f, radius - 0.5f, glm::distance(CentreOf(at), centre)));
        });
    }
}

}  // namespace

glm::vec2 MinimapSize(const Blueprint& blueprint) { return glm::min(blueprint.Size() + 8.0f, largestMinimap); }

FloatImage PaintScenicMinimap(const BakedMap& map) {
    const Relief& relief = map.relief;
    const glm::ivec2 pixels = MinimapSize(map.blueprint) * pixelsPerUnit;
    const FloatImage light = map.light.OnGround(map.blueprint.set.light[0]);
    auto picture = FloatImage::Of(pixels, [&](glm::ivec2 at) {
        const glm::vec2 share = PointUnder(relief, at, pixels, pixelsPerUnit) / relief.Size();
        const glm::vec3 root = light.Sample(share * glm::vec2(light.Size()));
        // Half of the light is even, so that caves can be read too.
        const glm::vec3 lit = 0.6f + 0.5f * root * root * LightPicture::brightest;
        return map.preview.Sample(share * glm::vec2(map.preview.Size())) * glm::vec4(lit, 1);
    });

    const glm::vec2 corner = PointUnder(relief, {0, 0}, pixels, pixelsPerUnit);
    std::map<const PropPicture*, FloatImage> small;
    for (const PropPicture* sprite : map.sprites) small[sprite] = Shrunk(sprite->image, 6);
    for (const Decoration& each : map.decorations) {
        if (!each.IsSprite() || !each.castsShadow) continue;
        const glm::vec2 size = each.Size() * 0.85f,
                        min = relief.PlaceOf(each.point) - corner - size * glm::vec2(0.5f, 0.8f);
        Stamp(picture, small[&each.pictures[0]], min * pixelsPerUnit, (min + size) * pixelsPerUnit, each.tint * 0.85f);
    }

    picture.ForEach([&](glm::ivec2 at, glm::vec4& pixel) {
        const glm::ivec2 toEdge = glm::min(at, pixels - 1 - at);
        pixel *= Ramp(7, 3.5f, relief.At(PointUnder(relief, at, pixels, pixelsPerUnit)).away) *
                 Ramp(0, 2 * pixelsPerUnit, static_cast<float>(std::min(toEdge.x, toEdge.y)));
    });
    return picture;
}

FloatImage PaintFlatMinimap(const Blueprint& blueprint, const Relief& relief) {
    return PaintSchematic(blueprint, relief, pixelsPerUnit,
                          {glm::vec3(0.68f), glm::vec3(0.85f), glm::vec3(0.35f), glm::vec3(1)});
}

DungeonChart::DungeonChart(std::vector<const Blueprint*> maps) : m_Maps(std::move(maps)) {
    constexpr glm::vec2 room{820, 730};  // the rest of the picture may be off the screen
    const int count = static_cast<int>(m_Maps.size());
    m_Slots.x = static_cast<int>(std::ceil(std::sqrt(count)));
    m_Slots.y = (count + m_Slots.x - 1) / m_Slots.x;
    m_SlotSize = glm::vec2(0);
    for (const Blueprint* map : m_Maps) m_SlotSize = glm::max(m_SlotSize, map->Size() + 8.0f);
    const glm::vec2 fit = room / (m_SlotSize * glm::vec2(m_Slots));
    m_PixelsPerUnit = std::min(fit.x, fit.y);
}

// Maps are left to the north, so the way leads up one column and goes on at the foot of the next.
glm::vec2 DungeonChart::CentreOf(std::size_t map) const {
    const glm::vec2 slot(static_cast<int>(map) / m_Slots.y, static_cast<int>(map) % m_Slots.y);
    return glm::round((slot - glm::vec2(m_Slots - 1) / 2.0f) * m_SlotSize * m_PixelsPerUnit);
}

glm::vec2 DungeonChart::PixelOf(std::size_t map, glm::vec2 point) const {
    return (CentreOf(map) + point * m_PixelsPerUnit) * glm::vec2(1, -1) + size / 2.0f;
}

void DungeonChart::Connect(std::size_t fromMap, glm::vec2 from, std::size_t toMap, glm::vec2 to) {
    // The line runs through the gaps between the maps.
    const glm::vec2 half = m_SlotSize / 2.0f;
    std::vector<glm::vec2> corners{PixelOf(fromMap, from), PixelOf(fromMap, {from.x, half.y})};
    if (CentreOf(fromMap).x != CentreOf(toMap).x)
        corners.insert(corners.end(), {PixelOf(fromMap, half), PixelOf(toMap, -half)});
    corners.insert(corners.end(), {PixelOf(toMap, {to.x, -half.y}), PixelOf(toMap, to)});
    for (std::size_t i = 1; i < corners.size(); ++i) m_Lines.emplace_back(corners[i - 1], corners[i]);
}

FloatImage DungeonChart::Paint() const {
    FloatImage picture(glm::ivec2(size), glm::vec4(0));
    for (const auto& [from, to] : m_Lines) PaintDottedLine(picture, from, to);
    for (std::size_t i = 0; i < m_Maps.size(); ++i) {
        const Blueprint& map = *m_Maps[i];
        const Inks inks{
            Rgb(map.set.floor.color), Rgb(map.set.path.color) * 1.15f, Rgb(map.set.depths.shallow), {1, 0.96f, 0.85f}};
        const FloatImage schematic = PaintSchematic(map, Relief(map, chartFraming), m_PixelsPerUnit, inks);
        const glm::vec2 corner = PixelOf(i, {0, 0}) - glm::vec2(schematic.Size()) / 2.0f;
        Stamp(picture, schematic, corner, corner + glm::vec2(schematic.Size()));
    }
    return picture;
}
