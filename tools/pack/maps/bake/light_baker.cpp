#include "maps/bake/light_baker.h"

#include "engine/stage/view/light_picture.h"
#include "maps/bake/random.h"

namespace {

constexpr float perUnit = Relief::samplesPerUnit;
constexpr float shadowStrength = 0.85f;  // the share of the sun that a shadow takes

glm::vec4 Encoded(glm::vec3 light) { return {glm::sqrt(glm::min(light / LightPicture::brightest, 1.0f)), 1}; }

// The sun is in the west-north-west, 52 degrees high.
float ShadowOfHeights(const Grid<float>& heights, glm::ivec2 at) {
    constexpr glm::vec2 towardsSun{-0.9f, -0.45f};
    float rise = 0;
    for (float distance = 0.25f; distance < 3; distance += 0.25f) {
        const glm::ivec2 offset = towardsSun * distance * perUnit;
        rise = std::max(rise, heights.Clamped(at + offset) - heights[at] - distance * 1.25f);
    }
    return Ramp(0, 0.25f, rise);
}

glm::vec2 BaseOf(const Decoration& prop) { return (prop.point - glm::vec2(0, prop.baseDepth + 0.1f)) * perUnit; }

// The prop's own outline, sheared to the south-east.
void CastOutline(Grid<float>& shadows, const Decoration& prop) {
    const FloatImage& image = prop.pictures[0].image;
    const glm::vec2 foot = BaseOf(prop), size = prop.Size() * perUnit * glm::vec2(1, 0.55f);
    const float half = std::abs(size.x) / 2;
    shadows.ForEachIn(foot - glm::vec2(half, 0), foot + glm::vec2(half + size.y, size.y),
                      [&](glm::ivec2 at, float& shadow) {
                          const glm::vec2 offset = CentreOf(at) - foot;
                          const glm::vec2 share((offset.x - offset.y) / size.x + 0.5f, 1 - offset.y / size.y);
                          if (share.x > 0 && share.x < 1)
                              shadow = std::max(shadow, image.Sample(share * glm::vec2(image.Size())).a);
                      });
}

void DarkenUnder(Grid<float>& contact, const Decoration& prop) {
    const glm::vec2 foot = BaseOf(prop), radius = glm::vec2(0.48f, 0.3f) * std::abs(prop.Size().x) * perUnit;
    contact.ForEachIn(foot - radius, foot + radius, [&](glm::ivec2 at, float& value) {
        if (glm::length((CentreOf(at) - foot) / radius) < 1) value = 0.8f;
    });
}

}  // namespace

LightBaker::LightBaker(const Blueprint& blueprint, const Relief& relief, std::span<const Decoration> decorations)
    : m_Blueprint(blueprint), m_Relief(relief), m_Lamps(relief.Sites().Size(), glm::vec3(0)) {
    const Grid<float> heights = relief.SampledHeights();
    CastShadows(decorations, heights);
    m_SoftSun = Blurred(m_Sun, 0.5f * perUnit);
    Random random(blueprint.seed + 4);
    const Noise clouds(random, 5);
    m_Clouds = Grid<float>::Of(heights.Size(), [&](glm::ivec2 at) {
        return Ramp(0, 0.5f, clouds(Relief::PointOf(at)) + 0.2f * relief.Sites()[at].unevenness);
    });
    for (const Decoration& decoration : decorations)
        if (decoration.lamp.radius > 0) AddLamp(decoration, heights);
    if (blueprint.set.depths.glows) AddLava();
    SoftenLamps();
}

void LightBaker::CastShadows(std::span<const Decoration> decorations, const Grid<float>& heights) {
    const glm::ivec2 size = heights.Size();
    Grid<float> shadows =
        Blurred(Grid<float>::Of(size, [&](glm::ivec2 at) { return ShadowOfHeights(heights, at); }), 1);
    Grid<float> contact(size);
    for (const Decoration& decoration : decorations) {
        if (!decoration.IsSprite() || !decoration.castsShadow) continue;
        CastOutline(shadows, decoration);
        DarkenUnder(contact, decoration);
    }
    contact = Blurred(std::move(contact), 1);
    const Grid<float> surroundings = Blurred(heights, 0.6f * perUnit);
    const bool isBuilt = m_Blueprint.set.walls.IsBuilt();

    // The mesh is flat where people walk; in the open a gentle swell is only shaded.
    Random random(m_Blueprint.seed + 5);
    const Noise swellX(random, 4), swellY(random, 4);
    m_Sun = m_Openness = Grid<float>(size);
    m_Sun.ForEach([&](glm::ivec2 at, float& sun) {
        const Site& site = m_Relief.Sites()[at];
        const auto rise = [&](glm::ivec2 way) { return heights.Clamped(at + way) - heights.Clamped(at - way); };
        glm::vec2 gradient = glm::vec2(rise({1, 0}), rise({0, 1})) * perUnit / 2.0f;
        if (!isBuilt && site.water < 0)
            gradient += 0.1f * glm::vec2(swellX(Relief::PointOf(at)), swellY(Relief::PointOf(at)));
        const float facing =
            (0.8f + gradient.x * 0.55f - gradient.y * 0.45f) / std::sqrt(1 + glm::dot(gradient, gradient));
        sun = std::clamp(facing / 0.8f, 0.0f, 1.25f) * (1 - shadowStrength * shadows[at]);
        const float corner = Ramp(0, 1, surroundings[at] - heights[at]);
        m_Openness[at] =
            (1 - 0.35f * contact[at]) * (1 - (isBuilt ? 0.35f : 0.5f) * corner) * (1 - 0.4f * Ramp(0, 2.5f, site.wood));
        // The haze in a chasm takes no shadows.
        const float haze = Ramp(-1, -4, heights[at]);
        sun = glm::mix(sun, 0.6f, haze);
        m_Openness[at] = glm::mix(m_Openness[at], 1.0f, haze);
    });
}

void LightBaker::AddLamp(const Decoration& decoration, const Grid<float>& heights) {
    const Lamp& lamp = decoration.lamp;
    const glm::vec2 centre = decoration.point + glm::vec2(0, 0.2f);
    m_Lamps.ForEachIn(
        (centre - lamp.radius) * perUnit, (centre + lamp.radius) * perUnit, [&](glm::ivec2 at, glm::vec3& light) {
            const glm::vec3 offset(Relief::PointOf(at) - centre, 0.6f * (heights[at] - decoration.height));
            const float nearness = std::max(0.0f, 1 - glm::length(offset) / lamp.radius);
            light += Rgb(lamp.color) * lamp.power * nearness * nearness;
        });
}

void LightBaker::AddLava() {
    const glm::vec3 color = Rgb(m_Blueprint.set.depths.shallow);
    m_Lamps.ForEach([&](glm::ivec2 at, glm::vec3& light) {
        const float nearness = Ramp(-4.5f, 0.5f, m_Relief.Sites()[at].water);
        light += color * glm::vec3(1.1f, 0.75f, 0.3f) * nearness * nearness;
    });
}

// Where the pools of several lamps meet, their sum would bleach the ground.
void LightBaker::SoftenLamps() {
    constexpr float knee = 1;
    m_Lamps.ForEach([](glm::ivec2, glm::vec3& light) {
        const float strongest = std::max({light.r, light.g, light.b});
        if (strongest > knee) light *= (knee + 1 - std::exp(knee - strongest)) / strongest;
    });
}

float LightBaker::CloudyShare(const Daylight& daylight, glm::vec2 sample) const {
    return 1 - daylight.clouds * m_Clouds.Sample(sample);
}

FloatImage LightBaker::OnGround(const Daylight& daylight) const {
    const glm::vec3 sky = Rgb(daylight.sky) * daylight.skyPower, sun = Rgb(daylight.sun) * daylight.sunPower;
    return FloatImage::Of(m_Sun.Size(), [&](glm::ivec2 at) {
        const glm::vec2 sample = m_Relief.ShownAt(Relief::PointOf(at)) * perUnit;
        const glm::vec3 light =
            sky + sun * m_Sun.Sample(sample) * CloudyShare(daylight, sample) + m_Lamps.Sample(sample);
        return Encoded(light * m_Openness.Sample(sample));
    });
}

FloatImage LightBaker::OnUpright(const Daylight& daylight) const {
    constexpr int coarseness = 4;
    const glm::vec3 sky = Rgb(daylight.sky) * daylight.skyPower, sun = Rgb(daylight.sun) * daylight.sunPower;
    return FloatImage::Of(m_Sun.Size() / coarseness, [&](glm::ivec2 at) {
        const glm::vec2 sample = CentreOf(at) * static_cast<float>(coarseness);
        const float sunny = 0.5f + 0.5f * m_SoftSun.Sample(sample) * CloudyShare(daylight, sample);
        const float deepInWood = Ramp(1, 4, m_Relief.Sites().Sample(sample).wood);
        return Encoded((sky + sun * sunny + m_Lamps.Sample(sample) * 0.8f) * (1 - 0.3f * deepInWood));
    });
}
