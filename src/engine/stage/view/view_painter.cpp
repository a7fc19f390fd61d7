#include "engine/stage/view/view_painter.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <numbers>

#include "engine/base/objects/object.h"
#include "engine/stage/canvas/canvas_walk.h"
#include "engine/stage/render/painter.h"
#include "engine/stage/view/billboard.h"
#include "engine/stage/view/landscape.h"

namespace {

using Patch = TerrainData::Patch;
using Prop = TerrainData::Prop;

constexpr float depthOfChasms = 2;      // below the walkable level; what is lower is hidden by the ground before it
constexpr float lowestOccluder = 0.3f;  // ground below this height hides nothing that stands on the map
constexpr float footRoom = 0.3f;        // ground that begins this little before a sprite's foot is still behind it
constexpr float framesPerSecond = 10, rippleSize = 6, vignette = 0.3f, ghostAlpha = 0.35f;

// Something that stands on the map: a prop or a billboard.
struct Upright {
    glm::vec3 foot;
    const Prop* prop;
    const Billboard* billboard;
};

// How much of a colour is left at a point of the screen, and what the fog adds there.
struct Atmosphere {
    float kept;
    glm::vec3 added;
};

std::array<std::uint8_t, 4> Bytes(glm::vec3 color, float alpha) {
    const glm::u8vec4 bytes = glm::clamp(glm::vec4(color, alpha), 0.0f, 1.0f) * 255.0f + 0.5f;
    return {bytes.r, bytes.g, bytes.b, bytes.a};
}

// A vertex colour cannot brighten. Light above 1 keeps half of its hue, so that what stands by a fire looks warm.
glm::vec3 Limited(glm::vec3 light) {
    return (glm::min(light, 1.0f) + light / std::max({1.0f, light.r, light.g, light.b})) / 2.0f;
}

class ViewPainter {
public:
    ViewPainter(Painter& painter, const Lens& lens, const Landscape* landscape, double time)
        : m_Painter(painter), m_Lens(lens), m_Landscape(landscape), m_Time(time) {}

    void Paint(std::span<const Billboard* const> billboards) {
        if (m_Landscape) CollectLandscape();
        for (const Billboard* billboard : billboards)
            if (const glm::vec3 foot = billboard->GetObject().WorldPosition(); m_Lens.Sees(foot, billboard->radius))
                m_Uprights.push_back({foot, nullptr, billboard});
        std::ranges::stable_sort(m_Uprights, std::greater(), [](const Upright& each) { return each.foot.z; });

        PaintGround(m_Deep);
        for (const Prop* prop : m_DeepProps) PaintProp(*prop, 0);  // they rise out of the dark
        PaintGround(m_Low);
        PaintRipples();
        for (const Upright& each : m_Uprights)
            if (each.billboard) PaintOnGround(*each.billboard, each.foot);
        PaintUprightsAndCliffs();
        for (const Upright& each : m_Uprights)
            if (each.billboard && each.billboard->showsThrough) PaintBillboard(*each.billboard, each.foot, ghostAlpha);
        m_Painter.SetTint({});
    }

private:
    void CollectLandscape() {
        const TerrainData& data = m_Landscape->Data();
        const float level = data.layout.level;
        m_Projected.assign(data.vertices.size(), notProjected);
        for (const Patch& patch : data.patches) {
            const glm::vec3 half = (patch.max - patch.min) * 0.5f;
            if (!m_Lens.Sees(patch.min + half, half.x + half.y + half.z)) continue;
            const float top = patch.max.y - level;
            (top < -depthOfChasms ? m_Deep : top < lowestOccluder ? m_Low : m_Raised).push_back(&patch);
        }
        for (const Prop& prop : data.props) {
            const Sprite* sprite = prop.kind == Prop::Glow ? nullptr : m_Landscape->SpriteAt(prop.firstSprite);
            const glm::vec2 size = glm::abs(prop.scale) * (sprite ? sprite->size : glm::vec2(1));
            if (!m_Lens.Sees(prop.position, std::max(size.x, size.y))) continue;
            if (prop.position.y < level - depthOfChasms)
                m_DeepProps.push_back(&prop);
            else
                m_Uprights.push_back({prop.position, &prop, nullptr});
        }
    }

    void PaintUprightsAndCliffs() {
        std::span<const Patch* const> waiting = m_Raised;
        for (const Upright& each : m_Uprights) {
            const auto isBehind = [&](const Patch* patch) { return patch->max.z > each.foot.z - footRoom; };
            const auto count = static_cast<std::size_t>(std::ranges::find_if_not(waiting, isBehind) - waiting.begin());
            PaintGround(waiting.first(count));
            waiting = waiting.subspan(count);
            if (each.prop)
                PaintProp(*each.prop, 1);
            else if (!each.billboard->flat)
                PaintBillboard(*each.billboard, each.foot, 1);
        }
        PaintGround(waiting);
    }

    // Fog rises from the middle of the screen to its top, and the corners darken.
    Atmosphere AtmosphereAt(glm::vec2 point) const {
        const Color fog = m_Landscape ? m_Landscape->Fog() : Color{0, 0, 0, 0};
        const glm::vec2 share = point * 2.0f / m_Lens.Screen();
        const float density = fog.a * glm::smoothstep(-0.1f, 1.2f, share.y);
        const float brightness = 1 - vignette * glm::smoothstep(0.45f, 2.0f, glm::dot(share, share));
        return {(1 - density) * brightness, glm::vec3(fog.r, fog.g, fog.b) * density * brightness};
    }

    std::uint32_t AddVertex(glm::vec2 point, glm::vec2 uv, glm::vec3 tint, float alpha = 1) {
        const auto [kept, added] = AtmosphereAt(point);
        return m_Painter.AddVertex(
            {point, uv, {}, Bytes(Limited(tint) * kept * alpha, alpha), Bytes(added * alpha, 0)});
    }

    // Maps are baked for the view that a canvas covers. A squarer window shows a little more, so there their first and
    // last rows reach further.
    glm::vec3 Stretched(glm::vec3 point) const {
        const TerrainData::Layout& layout = m_Landscape->Data().layout;
        const float more = std::max(0.0f, m_Lens.Screen().y / 720 - 1) * 20, edge = 0.01f;
        if (point.z > layout.northWest.y - edge) point.z += more;
        if (point.z < layout.northWest.y - layout.size.y + edge) point.z -= more;
        return point;
    }

    std::uint32_t GroundVertex(std::uint32_t index) {
        if (m_Projected[index] != notProjected) return m_Projected[index];
        const TerrainData& data = m_Landscape->Data();
        const glm::vec3 position = data.vertices[index].position;
        return m_Projected[index] =
                   AddVertex(m_Lens.Project(Stretched(position)).point, data.layout.ToUv(position), glm::vec3(1));
    }

    bool FacesCamera(std::uint32_t a, std::uint32_t b, std::uint32_t c) const {
        const auto vertices = m_Painter.Vertices();
        const glm::vec2 ab = vertices[b].position - vertices[a].position;
        const glm::vec2 ac = vertices[c].position - vertices[a].position;
        return ab.x * ac.y < ab.y * ac.x;
    }

    void PaintGround(std::span<const Patch* const> patches) {
        if (patches.empty()) return;
        m_Indices.clear();
        for (const Patch* patch : patches) {
            const auto corners = m_Landscape->Data().IndicesOf(*patch);
            for (std::size_t i = 0; i < corners.size(); i += 3) {
                const auto a = GroundVertex(corners[i]), b = GroundVertex(corners[i + 1]);
                const auto c = GroundVertex(corners[i + 2]);
                if (FacesCamera(a, b, c)) m_Indices.insert(m_Indices.end(), {a, b, c});
            }
        }
        m_Painter.Triangles(&m_Landscape->Ground(), m_Indices, true);
    }

    // The ripples drift with the offset and sway a little, each place at its own time.
    std::uint32_t RippleVertex(const TerrainData::Vertex& vertex) {
        const glm::vec3 at = vertex.position;
        const auto phase = static_cast<float>(std::fmod(m_Time * 1.3, 2 * std::numbers::pi));
        const glm::vec2 sway(std::sin(phase + at.z * 0.9f), std::cos(phase + at.x * 0.7f));
        const glm::vec2 uv = (glm::vec2(at.x, -at.z) + sway * 0.07f) / rippleSize + m_Landscape->rippleOffset;
        return m_Painter.AddVertex(
            {m_Lens.Project(at).point, uv, {}, Bytes(m_Landscape->LightAt(at) * vertex.water, 0), {}});
    }

    void PaintRipples() {
        if (!m_Landscape || !m_Landscape->Ripples()) return;
        const TerrainData& data = m_Landscape->Data();
        m_Indices.clear();
        for (const Patch* patch : m_Low) {
            const auto corners = data.IndicesOf(*patch);
            if (std::ranges::none_of(corners, [&](std::uint32_t i) { return data.vertices[i].water > 0; })) continue;
            for (const std::uint32_t corner : corners) m_Indices.push_back(RippleVertex(data.vertices[corner]));
        }
        m_Painter.Triangles(m_Landscape->Ripples(), m_Indices, false);
    }

    // A soft ellipse of premultiplied colour. Half way out it has `middle` of its strength.
    void PaintDisc(glm::vec2 centre, glm::vec2 radius, glm::vec3 color, float alpha, float middle) {
        constexpr std::uint32_t segments = 14;
        const std::uint32_t hub = m_Painter.AddVertex({centre, {}, {}, Bytes(color, alpha), {}});
        m_Indices.clear();
        for (std::uint32_t i = 0; i < segments; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / segments;
            const glm::vec2 spoke = glm::vec2(std::cos(angle), std::sin(angle)) * radius;
            m_Painter.AddVertex({centre + spoke * 0.5f, {}, {}, Bytes(color * middle, alpha * middle), {}});
            m_Painter.AddVertex({centre + spoke, {}, {}, {}, {}});
            const std::uint32_t inner = hub + 1 + 2 * i, next = hub + 1 + 2 * ((i + 1) % segments);
            m_Indices.insert(m_Indices.end(), {hub, inner, next, inner, inner + 1, next + 1, inner, next + 1, next});
        }
        m_Painter.Triangles(nullptr, m_Indices, false);
    }

    void PaintProp(const Prop& prop, float alphaAtFoot) {
        const auto [foot, scale] = m_Lens.Project(prop.position);
        // Neighbouring flames do not move in step.
        const double time = m_Time + std::abs(prop.position.x * 0.37f + prop.position.z * 0.61f);
        if (prop.kind == Prop::Glow) {
            const auto flicker = static_cast<float>(1 + 0.05 * std::sin(time * 9) + 0.04 * std::sin(time * 23));
            return PaintDisc(foot, prop.scale * scale * flicker, prop.tint, 0, 0.22f);
        }
        const auto frame = static_cast<std::size_t>(std::fmod(time * framesPerSecond, prop.frameCount));
        const Sprite* sprite =
            m_Landscape->SpriteAt(prop.firstSprite + std::min<std::size_t>(frame, prop.frameCount - 1));
        if (!sprite) return;

        const glm::vec2 right = glm::vec2(std::cos(prop.tilt), std::sin(prop.tilt)) * scale, up(-right.y, right.x);
        const float sunk = std::min(0.18f, sprite->size.x * std::abs(prop.scale.x) * 0.12f);
        const glm::vec3 tint = prop.kind == Prop::Lit ? prop.tint * m_Landscape->LightAt(prop.position) : prop.tint;
        const glm::vec2 min(sprite->trim.x, sprite->trim.y),
            max = sprite->size - glm::vec2(sprite->trim.z, sprite->trim.w);
        const auto corner = [&](bool isRight, bool isTop) {
            const glm::vec2 at =
                glm::vec2((isRight ? max.x : min.x) - sprite->size.x / 2, isTop ? max.y : min.y) * prop.scale;
            const glm::vec2 uv(isRight ? sprite->uvMax.x : sprite->uvMin.x, isTop ? sprite->uvMin.y : sprite->uvMax.y);
            return AddVertex(foot + right * at.x + up * (at.y - sunk), uv, tint * (isTop ? 1.1f : 0.85f),
                             isTop ? 1 : alphaAtFoot);
        };
        const auto a = corner(false, false), b = corner(true, false), c = corner(true, true), d = corner(false, true);
        m_Painter.Triangles(sprite->page.get(), std::array{a, b, c, a, c, d}, false);
    }

    // How much shorter a length along z looks than the same length along x.
    float Foreshortening(glm::vec3 point) const {
        const auto here = m_Lens.Project(point);
        constexpr float step = 0.1f;
        return (m_Lens.Project(point + glm::vec3(0, 0, step)).point.y - here.point.y) / (step * here.scale);
    }

    void PaintOnGround(const Billboard& billboard, glm::vec3 foot) {
        if (billboard.flat) PaintBillboard(billboard, foot, 1);
        if (billboard.shadow <= 0) return;
        if (m_Landscape) foot.y = m_Landscape->Data().layout.level;
        const auto [point, scale] = m_Lens.Project(foot);
        const glm::vec2 radius = glm::vec2(1, 0.7f * Foreshortening(foot)) * billboard.shadow * 0.85f * scale;
        PaintDisc(point, radius, glm::vec3(0), 0.5f * ViewOf(billboard.GetObject()).alpha, 0.85f);
    }

    void PaintBillboard(const Billboard& billboard, glm::vec3 foot, float alpha) {
        const auto [point, scale] = m_Lens.Project(foot);
        Transform toCanvas;
        toCanvas.x *= billboard.unit * scale;
        toCanvas.y *= billboard.unit * scale * (billboard.flat ? Foreshortening(foot) : 1);
        toCanvas.origin = {point, 0};
        // Figures take only a part of the light, so that they stand out in the dark.
        const glm::vec3 light =
            billboard.lit && m_Landscape ? 0.72f + 0.35f * m_Landscape->LightAt(foot) : glm::vec3(1);
        m_Painter.SetTint({light.r, light.g, light.b});
        // Never quite opaque: a painter drops all vertices behind a shape that fills the screen, and we still use them.
        billboard.Draw(m_Painter, toCanvas, std::min(alpha, 0.999f));
    }

    static constexpr std::uint32_t notProjected = ~0u;

    Painter& m_Painter;
    const Lens& m_Lens;
    const Landscape* m_Landscape;
    double m_Time;
    std::vector<const Patch*> m_Deep, m_Low, m_Raised;  // those in view, each from north to south
    std::vector<const Prop*> m_DeepProps;
    std::vector<Upright> m_Uprights;
    std::vector<std::uint32_t> m_Projected;  // the painter's index of each vertex of the mesh
    std::vector<std::uint32_t> m_Indices;
};

}  // namespace

void PaintView(Painter& painter, const Lens& lens, const Landscape* landscape,
               std::span<const Billboard* const> billboards, double time) {
    ViewPainter(painter, lens, landscape, time).Paint(billboards);
}
