#include "maps/bake/decoration.h"

#include "maps/bake/decoration_rules.h"

namespace {

constexpr std::uint32_t globalSeed = 1;  // the same for every map, so that packages repeat
constexpr float farthestSeen = 22;       // from walkable ground
constexpr float heightOfGridStep = 0.5f;

bool IsInZone(Zone zone, const Site& site, float clumps) {
    const auto within = [](float value, float from, float to) { return value > from && value < to; };
    const bool isDry = site.water < -0.4f && site.chasm < -0.1f;
    const bool isLawn = site.blocked < -0.6f && site.path < -0.4f;
    if (site.bridge > -0.6f || (site.slope > 1 && zone != Zone::foot)) return false;
    switch (zone) {
        case Zone::wood:
            return site.wood > 0.5f && site.wall < -0.3f && isDry;
        case Zone::top:
            return site.wall > 1.7f;
        case Zone::ledge:
            return within(site.wall, 0.8f, 2.2f);
        case Zone::foot:
            // In clumps: evenly strewn, they would stand along a straight edge like teeth.
            return within(site.wall, -0.45f, 0.05f) && site.path < 0 && isDry && clumps > -0.1f;
        case Zone::rim:
            return within(site.blocked, -0.55f, 0.5f) && site.path < -0.2f && site.wall < 0.05f && isDry;
        case Zone::verge:
            return within(site.blocked, -0.6f, -0.3f) && std::max(site.wall, site.wood) > -0.7f && site.path < -0.3f;
        case Zone::shore:
            return within(site.water, -0.5f, 0.2f) && site.unevenness > 0;
        case Zone::open:
            return isLawn && site.unevenness > 0.25f;
        case Zone::meadow:
            return isLawn && site.water < -0.9f && (clumps > 0.15f || site.patch > 0);
        case Zone::water:
            return within(site.water, 0.9f, 1.6f) && clumps > -0.1f;
        case Zone::chasm:
            return site.chasm > 2;
    }
    return false;
}

class Decorator {
public:
    Decorator(const Blueprint& blueprint, const Relief& relief, const MapArt& art)
        : m_Blueprint(blueprint), m_Relief(relief), m_Art(art), m_Seeded(blueprint.seed + 2) {}

    std::vector<Decoration> Decorate() {
        for (const glm::vec2 clearing : m_Blueprint.clearings) m_Taken.push_back({m_Relief.FromWorld(clearing), 1.2f});
        for (const Landmark& landmark : m_Blueprint.landmarks) Place(landmark);
        PlaceBridgePosts();
        for (const Scatter& scatter : m_Blueprint.set.scatters) Strew(scatter);
        std::ranges::stable_sort(m_Placed, {}, [](const Decoration& each) { return each.point.y; });
        return std::move(m_Placed);
    }

private:
    struct Circle {
        glm::vec2 centre;
        float radius;
    };

    static bool IsInAny(std::span<const Circle> circles, glm::vec2 point, float margin = 0) {
        return std::ranges::any_of(
            circles, [&](const Circle& each) { return glm::distance(each.centre, point) < each.radius + margin; });
    }

    Decoration Make(const std::string& prop, glm::vec2 point) {
        Decoration decoration{point, m_Relief.HeightAt(point)};
        if (prop.empty()) return decoration;
        const PropOptions& options = m_Art.FindProp(prop)->options;
        const auto& pictures = m_Art.PicturesOf(prop);
        decoration.pictures = options.animated ? std::span(pictures) : std::span(&m_Seeded.OneOf(pictures), 1);
        decoration.look = options.look;
        decoration.scale = glm::vec2(options.size);
        decoration.lamp = options.lamp;
        if (decoration.IsSprite()) decoration.baseDepth = 0.8f * options.blocks;
        return decoration;
    }

    void Place(const Landmark& landmark) {
        Decoration decoration = Make(landmark.prop, m_Relief.FromWorld(landmark.at));
        decoration.height += landmark.up;
        decoration.castsShadow = landmark.up == 0;
        decoration.scale *= glm::vec2(landmark.flip ? -1 : 1, 1) * landmark.size;
        decoration.baseDepth *= landmark.size;
        if (landmark.up == 0) decoration.point.y += decoration.baseDepth;
        decoration.tint = Rgb(landmark.tint);
        if (landmark.lamp.radius > 0) decoration.lamp = landmark.lamp;
        if (decoration.IsSprite()) m_Taken.push_back({decoration.point, std::abs(decoration.Size().x) / 2 + 0.3f});
        if (decoration.lamp.radius > 0) m_Lamps.push_back(decoration.point);
        m_Placed.push_back(decoration);
    }

    // Along both sides of each bridge, from one end to the other.
    void PlaceBridgePosts() {
        const Grid<char>& plan = m_Blueprint.plan;
        for (int y = 0; y < plan.Size().y; ++y)
            for (int x = 0; x < plan.Size().x; ++x) {
                const char bridge = plan[{x, y}];
                if (bridge != symbol::bridgeEast && bridge != symbol::bridgeNorth) continue;
                const glm::ivec2 along = bridge == symbol::bridgeEast ? glm::ivec2(1, 0) : glm::ivec2(0, 1);
                if (plan.Clamped(glm::ivec2(x, y) - along) != bridge)
                    FlankBridge(m_Relief.FromWorld(m_Blueprint.PositionOf({x, y})), glm::vec2(along));
            }
    }

    void FlankBridge(glm::vec2 middle, glm::vec2 along) {
        constexpr float inset = 0.12f, usualPitch = 2;
        const auto end = [&](float way) {
            glm::vec2 point = middle;
            while (m_Relief.At(point + along * way).bridge > 2 * inset) point += along * way;
            return point;
        };
        const glm::vec2 first = end(-0.125f), last = end(0.125f);
        const glm::vec2 side = (glm::vec2(1) - along) * (m_Blueprint.cell / 2 - inset);
        const int spans = std::max(1, static_cast<int>(std::lround(glm::distance(first, last) / usualPitch)));
        for (int i = 0; i <= spans; ++i)
            for (const float way : {-1.0f, 1.0f})
                m_Placed.push_back(Make(
                    bridgePost, glm::mix(first, last, static_cast<float>(i) / static_cast<float>(spans)) + side * way));
    }

    // Markers form a staggered grid, each moved at random within its cell.
    void Strew(const Scatter& scatter) {
        const Noise clumps(m_Seeded, 3);
        const SelectionRule select = FindSelectionRule(scatter.select);
        const TransformRule rule = FindTransformRule(scatter.rule);
        const glm::vec2 pitch = glm::vec2(1, 0.87f) * scatter.every;
        std::vector<Circle> neighbours;
        if (m_Art.FindProp(scatter.props[0])->options.lamp.radius > 0)
            for (const glm::vec2 lamp : m_Lamps) neighbours.push_back({lamp, scatter.apart});

        const glm::ivec2 count = m_Relief.Size() / pitch + 1.0f;
        for (int z = 0; z < count.y; ++z)
            for (int x = 0; x < count.x; ++x) {
                glm::vec2 point = (glm::vec2(x, z) + m_Seeded.InSquare() * 0.75f) * pitch;
                const Marker marker{{x, std::lround(m_Relief.HeightAt(point) / heightOfGridStep), z}};
                if (select && !select(marker)) continue;
                const auto transform = rule ? rule(marker, {m_Seeded, m_Global}) : DecorationTransform();
                point += glm::vec2(transform.offset.x, -transform.offset.z);
                const Site site = m_Relief.At(point);
                if (site.away > farthestSeen || !IsInZone(scatter.zone, site, clumps(point))) continue;
                if (IsInAny(neighbours, point) || !Add(scatter, point, transform)) continue;
                if (scatter.apart == 0) continue;
                neighbours.push_back({point, scatter.apart});
                m_Taken.push_back({point, 1});  // what is rare must not vanish behind what is common
            }
    }

    bool Add(const Scatter& scatter, glm::vec2 point, const DecorationTransform& transform) {
        Decoration decoration = Make(m_Seeded.OneOf(scatter.props), point);
        const float halfWidth = scatter.apart > 0 ? std::abs(decoration.Size().x) / 2 : 0;
        if (decoration.IsSprite() && IsInAny(m_Taken, point, halfWidth)) return false;
        decoration.height += transform.offset.y;
        decoration.castsShadow = scatter.zone != Zone::chasm;
        decoration.scale *= glm::vec2(transform.scale) * m_Seeded.Between(scatter.size.x, scatter.size.y);
        // A sprite has two sides to show: turned away, it is mirrored.
        if (std::cos(glm::radians(transform.rotation.y)) < 0) decoration.scale.x *= -1;
        decoration.tilt = glm::radians(transform.rotation.z);
        decoration.tint = Rgb(scatter.tint);
        if (decoration.look != PropLook::shining) {
            const glm::vec2 hue = m_Seeded.InSquare();
            decoration.tint *= glm::vec3(0.92f + 0.2f * hue.x, 1, 0.88f + 0.16f * hue.y) * m_Seeded.Between(0.82f, 1);
        }
        const bool isTall = decoration.IsSprite() && (scatter.zone == Zone::wood || scatter.zone == Zone::top);
        if (isTall && !ShrinkToKeepViewFree(decoration)) return false;
        m_Placed.push_back(decoration);
        return true;
    }

    // A tree may hide at most half a unit of the open ground north of it. Returns false if too little of it is left.
    bool ShrinkToKeepViewFree(Decoration& tree) const {
        constexpr float foreshortening = 0.75f, smallest = 0.4f;
        const float hidden = tree.Size().y / foreshortening;
        for (float north = 0.5f; north + 0.5f < hidden; north += 0.25f) {
            const auto isOpen = [&](float east) {
                return m_Relief.At(tree.point + glm::vec2(east, -north - tree.height)).blocked < -0.3f;
            };
            if (!isOpen(-0.6f) && !isOpen(0) && !isOpen(0.6f)) continue;
            tree.scale *= (north + 0.5f) / hidden;
            break;
        }
        return tree.scale.y >= smallest;
    }

    const Blueprint& m_Blueprint;
    const Relief& m_Relief;
    const MapArt& m_Art;
    Random m_Seeded, m_Global{globalSeed};
    std::vector<Circle> m_Taken;  // where no sprite is scattered
    std::vector<glm::vec2> m_Lamps;
    std::vector<Decoration> m_Placed;
};

}  // namespace

std::vector<Decoration> Decorate(const Blueprint& blueprint, const Relief& relief, const MapArt& art) {
    return Decorator(blueprint, relief, art).Decorate();
}
