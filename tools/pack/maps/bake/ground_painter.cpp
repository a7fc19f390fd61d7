#include "maps/bake/ground_painter.h"

namespace {

constexpr glm::vec3 beamColor{0.33f, 0.21f, 0.12f}, panelColor{0.48f, 0.33f, 0.2f}, plankColor{0.6f, 0.44f, 0.27f};
constexpr glm::vec2 faceBlock{0.9f, 0.5f};

// The same number from 0 to 1 for all points of one block or plank.
float ShadeOf(glm::ivec2 piece) {
    std::uint32_t hash =
        static_cast<std::uint32_t>(piece.x) * 0x9e3779b1u ^ static_cast<std::uint32_t>(piece.y) * 0x85ebca77u;
    hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
    return static_cast<float>(hash >> 16) / 65536;
}

// The distance to the nearest multiple of the pitch.
float ToJoint(float position, float pitch) { return (0.5f - std::abs(glm::fract(position / pitch) - 0.5f)) * pitch; }

}  // namespace

GroundPainter::GroundPainter(const Blueprint& blueprint, const Relief& relief, const MapArt& art,
                             std::span<const Decoration> decorations)
    : m_Set(blueprint.set),
      m_Relief(relief),
      m_Decorations(decorations),
      m_Cell(blueprint.cell),
      m_TexelsPerUnit(static_cast<float>(relief.Layout().texels.x) / relief.Size().x),
      m_Floor(Prepare(m_Set.floor, art)),
      m_Patches(Prepare(m_Set.patches, art)),
      m_Verge(Prepare(m_Set.verge, art)),
      m_Path(Prepare(m_Set.path, art)),
      m_Shore(Prepare(m_Set.shore, art)),
      m_Rock(Prepare(m_Set.rock, art)),
      m_Moss(Prepare(m_Set.moss, art)),
      m_Plaster(Prepare(m_Set.plaster, art)),
      m_Random(blueprint.seed + 3) {}

GroundPainter::Coat GroundPainter::Prepare(const Material& material, const MapArt& art) {
    return {material.tiles.empty() ? nullptr : &art.TextureOf(material.tiles), Rgb(material.color), material.contrast};
}

glm::vec3 GroundPainter::ColorOf(const Coat& coat, const Texel& texel) {
    if (!coat.texture) return coat.color;
    const glm::vec3 relative = coat.texture->SampleTiled(texel.place * artPixelsPerUnit);
    return coat.color * (1.0f + (relative - 1.0f) * (coat.contrast * texel.detail));
}

void GroundPainter::Cover(glm::vec3& color, const Coat& coat, const Texel& texel, float share) {
    if (share > 0 && coat.texture) color = glm::mix(color, ColorOf(coat, texel), share);
}

FloatImage GroundPainter::PaintRows(int top, int count) const {
    const glm::vec2 corner(0, top);
    auto rows = FloatImage::Of({m_Relief.Layout().texels.x, count}, [&](glm::ivec2 at) {
        return glm::vec4(Paint((CentreOf(at) + corner) / m_TexelsPerUnit), 1);
    });
    for (const PropLook look : {PropLook::flat, PropLook::painted})
        for (const Decoration& each : m_Decorations) {
            if (each.look != look) continue;
            // The camera shortens what lies on the ground, so a plant that seems to stand is painted taller.
            const bool stands = look == PropLook::painted;
            const glm::vec2 size = each.Size() * glm::vec2(1, stands ? 1.35f : 1);
            const glm::vec2 min =
                m_Relief.PlaceOf(each.point) - glm::vec2(size.x / 2, stands ? size.y - 0.2f : size.y / 2);
            Stamp(rows, each.pictures[0].image, min * m_TexelsPerUnit - corner, (min + size) * m_TexelsPerUnit - corner,
                  each.tint);
        }
    return rows;
}

glm::vec3 GroundPainter::Paint(glm::vec2 place) const {
    const glm::vec2 point = m_Relief.ShownAt(place);
    const Site site = m_Relief.At(point);
    const float detail = (1 - 0.8f * Ramp(4, 13, site.away)) * (1 - 0.8f * Ramp(0.8f, 3, site.wood));
    const Texel texel{place, point, (point.y - place.y) / m_Relief.Layout().lean, site, m_Grain(place), detail};

    const float darkness =
        std::max(m_Set.walls.underground ? 0.8f * Ramp(0.7f, 2.8f, site.wall) + 0.2f * Ramp(2.8f, 8, site.wall) : 0,
                 Ramp(-0.6f, -4.6f, texel.height));
    if (darkness == 1) return Rgb(m_Set.depths.dark);
    glm::vec3 color = Soil(texel);
    if (m_Set.walls.IsBuilt())
        AddMasonry(color, texel);
    else
        AddCliff(color, texel);
    AddWater(color, texel);
    AddBridge(color, texel);
    return glm::mix(color, Rgb(m_Set.depths.dark), darkness);
}

glm::vec3 GroundPainter::Soil(const Texel& texel) const {
    const Site& site = texel.site;
    const Walls& walls = m_Set.walls;
    const float fray = 0.3f * site.unevenness + 0.25f * texel.grain;
    glm::vec3 color = ColorOf(m_Floor, texel);
    Cover(color, m_Patches, texel, Ramp(-0.1f, 0.5f, std::max(m_PatchNoise(texel.place), site.patch + 0.3f) + fray));
    const float edge = walls.underground || walls.IsBuilt() ? std::max(site.wood, site.wall) : site.wood;
    Cover(color, m_Verge, texel, Ramp(-1.3f, 0.4f, edge + 1.8f * fray));
    if (!walls.IsBuilt()) Cover(color, m_Shore, texel, Ramp(-0.75f, -0.45f, site.water + 0.25f * texel.grain));

    const float path =
        walls.straightPaths ? site.path : site.path - 0.1f + 0.3f * texel.grain + 0.15f * site.unevenness;
    color *= 1 - 0.18f * Ramp(-0.3f, 0, path);
    Cover(color, m_Path, texel, walls.straightPaths ? Ramp(-0.02f, 0.02f, path) : Ramp(-0.1f, 0.14f, path));
    return color;
}

void GroundPainter::AddCliff(glm::vec3& color, const Texel& texel) const {
    const Site& site = texel.site;
    const float isDry = Ramp(-0.2f, -0.4f, site.water), steep = site.slope + 0.45f * texel.grain;
    color *= 1 - 0.3f * Ramp(0.3f, 0.9f, steep) * Ramp(0.1f, 0.4f, site.slope) * isDry;
    const float rim = m_Set.walls.underground ? 1 : Ramp(1.5f, 1.2f, site.wall + 0.5f * site.unevenness);
    const float bare = Ramp(0, 0.2f, site.wall) * rim;
    const float rock = std::max(bare, Ramp(0.8f, 1.15f, steep) * isDry);
    if (rock > 0 && m_Rock.texture) color = glm::mix(color, RockFace(texel), rock);
}

// A face that looks east or west gets few texels, and perspective widens it on the screen. Its rock is painted that
// much narrower.
glm::vec3 GroundPainter::RockFace(const Texel& texel) const {
    constexpr float widening = 0.45f, extraLean = 0.2f;  // per unit of height
    const glm::vec2 gradient = m_Relief.GradientAt(texel.point, 0.6f);
    const float sideways =
        Ramp(0.62f, 0.72f, std::abs(gradient.x) / (glm::length(gradient) + 0.2f) + 0.1f * texel.grain);
    Texel narrowed = texel;
    narrowed.place += texel.height * glm::vec2(std::copysign(widening, gradient.x), -extraLean);
    return glm::mix(ColorOf(m_Rock, texel), ColorOf(m_Rock, narrowed), sideways);
}

// Courses of stone blocks, each of its own brightness, with dark joints and a light upper edge.
glm::vec3 GroundPainter::Blocks(const Texel& texel, glm::vec2 at, glm::vec2 size, float jointWidth) const {
    const float course = std::floor(at.y / size.y);
    const float along = at.x + (course * 0.5f + 0.26f * ShadeOf({course, 0})) * size.x;
    const float joint = std::min(ToJoint(along, size.x), ToJoint(at.y, size.y)) + 0.022f * texel.grain;
    const float shade = 0.8f + 0.35f * ShadeOf({std::floor(along / size.x), course});
    const float upperEdge = Ramp(size.y - 0.13f, size.y - 0.05f, at.y - course * size.y);
    return ColorOf(m_Rock, texel) * shade * (0.45f + 0.55f * Ramp(0, jointWidth, joint)) * (1 + 0.22f * upperEdge);
}

// On a wall that looks east or west, one texel covers a quarter of a course. Thin joints would break up into dots
// there, so this averages over the texel and paints them wide.
glm::vec3 GroundPainter::SideBlocks(const Texel& texel) const {
    constexpr int samples = 4;
    Texel plain = texel;
    plain.grain = 0;
    plain.detail = 0.3f;
    const float span = std::abs(m_Relief.GradientAt(texel.point, 0.01f).x) / m_TexelsPerUnit;
    glm::vec3 sum(0);
    for (int i = 0; i < samples; ++i) {
        const float up = span * ((static_cast<float>(i) + 0.5f) / samples - 0.5f);
        sum += Blocks(plain, {texel.point.y + up * m_Relief.Layout().lean, texel.height + up}, {1.3f, 0.6f}, 0.1f);
    }
    return sum / static_cast<float>(samples);
}

// Plaster between posts, rails and braces, above a panelled base.
glm::vec3 GroundPainter::Timbering(const Texel& texel) const {
    constexpr float bay = 3, dado = 1.15f, lintel = 3.9f;
    const auto toBeam = [&](float height) {
        const float post = ToJoint(texel.place.x + 1, bay);
        const float brace = height < lintel ? std::abs(post - 0.95f + lintel - height) * 0.7f - 0.08f : 1;
        return std::min({post - 0.16f, std::abs(height - dado) - 0.1f, std::abs(height - lintel) - 0.16f, brace});
    };
    const float grain = 1 + 0.2f * m_WoodGrain(texel.place);
    const glm::vec3 infill = texel.height < dado
                                 ? panelColor * grain * (0.6f + 0.4f * Ramp(0, 0.04f, ToJoint(texel.place.x, 0.4f)))
                                 : ColorOf(m_Plaster, texel) * (1 + 0.08f * m_MossNoise(texel.place));
    const float shadow = 0.55f + 0.45f * Ramp(-0.05f, 0.16f, toBeam(texel.height + 0.06f));
    return glm::mix(beamColor * grain, infill * shadow, Ramp(-0.01f, 0.01f, toBeam(texel.height)));
}

void GroundPainter::AddMasonry(glm::vec3& color, const Texel& texel) const {
    const Site& site = texel.site;
    const float built = Ramp(-0.02f, 0.02f, std::max({site.wall, site.water + 0.3f, site.chasm + 0.3f}));
    if (built > 0 && site.water < 0.25f) {
        const float rise = m_Relief.HeightAt(texel.point - glm::vec2(0, 0.01f)) - m_Relief.HeightAt(texel.point);
        const bool isFace = rise > 0.01f || (rise > -0.01f && std::abs(m_Relief.GradientAt(texel.point, 0.01f).x) > 1);
        const glm::vec3 stone = !isFace ? Blocks(texel, {texel.place.x, -texel.place.y}, {1, 0.66f}) * 1.1f
                                : m_Set.walls.style == WallStyle::timber ? Timbering(texel)
                                : rise > 0.01f ? Blocks(texel, {texel.place.x, texel.height}, faceBlock) * 0.85f
                                               : SideBlocks(texel) * 0.9f;
        color = glm::mix(color, stone, built);
    }
    const float moss = Ramp(0.3f, 0.6f, m_MossNoise(texel.place) + 0.45f * texel.grain) * Ramp(-1.5f, 0, site.wall);
    Cover(color, m_Moss, texel, 0.85f * moss);
}

void GroundPainter::AddWater(glm::vec3& color, const Texel& texel) const {
    const float inside = texel.site.water;
    const bool isBasin = m_Set.walls.IsBuilt();
    const float wet = isBasin ? Ramp(0.2f, 0.25f, inside) : Ramp(0.12f, 0.2f, inside + 0.05f * texel.grain);
    if (wet == 0) return;
    const Depths& depths = m_Set.depths;
    glm::vec3 water =
        glm::mix(Rgb(depths.shallow), Rgb(depths.deep), Ramp(0, 1.8f, inside + 0.4f * texel.site.unevenness));
    water *= 1 + 0.09f * m_Waves(texel.place);
    if (depths.glows) {
        // A dark crust, broken by bright veins.
        const float vein = std::abs(m_MossNoise(texel.place * 1.7f) + 0.2f * texel.grain);
        water = glm::mix(Rgb(depths.shallow), water * (1 - 0.65f * Ramp(0.15f, 0.6f, vein)), Ramp(0, 0.16f, vein));
    } else if (!isBasin) {
        water += 0.28f * Ramp(0.36f, 0.2f, inside + 0.1f * texel.grain);  // foam
    }
    color = glm::mix(color, water, wet * (depths.glows ? 1 : 0.62f + 0.36f * Ramp(0.1f, 0.9f, inside)));
}

void GroundPainter::AddBridge(glm::vec3& color, const Texel& texel) const {
    const float inside = texel.site.bridge;
    if (inside < -0.9f) return;
    constexpr float plankWidth = 0.4f, postPitch = 1, beamWidth = 0.16f;
    const glm::vec2 at = texel.site.bridgeEast > 0 ? texel.point : glm::vec2(texel.point.y, texel.point.x);
    const float grain = 1 + 0.18f * m_WoodGrain(at);
    const float toSide = ToJoint(at.y, m_Cell);
    const bool isBeforeEnd = texel.height > -0.02f && toSide > 0.05f - inside;
    if (inside < 0 && isBeforeEnd) return;
    if (inside < 0) {  // its trestle, and the shade under it
        const bool isTrestle = inside > -0.5f && texel.height < -0.02f && ToJoint(at.x, postPitch) < 0.12f;
        color = isTrestle ? beamColor * grain
                          : color * (1 - 0.6f * Ramp(texel.height < -0.02f ? -0.9f : -0.15f, 0, inside));
        return;
    }
    // Beams hold its sides. At its ends the planks disappear under trodden earth.
    const float bare =
        m_Set.walls.IsBuilt() || toSide < inside + 0.03f ? 1 : Ramp(0.02f, 0.1f, inside - 0.18f + 0.3f * texel.grain);
    const glm::vec3 plank = plankColor * grain * (0.8f + 0.35f * ShadeOf({at.x / plankWidth, 0})) *
                            (0.4f + 0.6f * Ramp(0, 0.05f, ToJoint(at.x, plankWidth)));
    const glm::vec3 wood = toSide < beamWidth ? panelColor * grain * (0.7f + 2.5f * toSide)
                                              : plank * (0.6f + 0.4f * Ramp(beamWidth, 2 * beamWidth, toSide));
    color = glm::mix(color, wood, bare);
}
