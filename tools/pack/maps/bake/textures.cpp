/*
 * Builds textures by stamping small images onto a canvas at computed places. Hexagons go either on
 * their exact grid or, as faded discs in a shuffled order, over such a grid; boulders are strewn
 * directly over the crack colour, and ripples are drawn from a computed glint. Each painter starts
 * its random numbers from a fixed seed, so a change in the number or order of draws changes the
 * whole picture.
 */
#include "maps/bake/textures.h"

#include "maps/bake/random.h"

namespace {

// The size holds 10 columns and 8 rows of hexagons. The number of columns must be even, because
// every second one is shifted and column 10 has to match column 0.
constexpr glm::ivec2 textureSize{540, 576}, hexagonPitch{54, 72};
constexpr glm::vec4 cracks{0.16f, 0.13f, 0.125f, 1};  // what shows between the stamps

void StampAround(FloatImage& texture, const FloatImage& source, glm::vec2 centre, float scale = 1) {
    // Rounding the corner keeps stamps of scale 1 on whole pixels.
    const glm::vec2 size = glm::vec2(source.Size()) * scale, corner = glm::round(centre - size / 2.0f);
    Stamp(texture, source, corner, corner + size, glm::vec3(1), true);
}

// The points of a grid over the texture, each moved a little, in random order.
std::vector<glm::vec2> Strewn(Random& random, glm::ivec2 pitch, glm::vec2 jitter) {
    std::vector<glm::vec2> points;
    for (int y = 0; y < textureSize.y; y += pitch.y)
        for (int x = 0; x < textureSize.x; x += pitch.x) {
            points.push_back(glm::vec2(x, y) + (random.InSquare() * 2.0f - 1.0f) * jitter);
            // Swapping each new point with a random one so far, possibly itself, shuffles while
            // filling. Without it, later rows would regularly overlap earlier ones.
            std::swap(points.back(),
                      points[static_cast<std::size_t>(random.Unit() * static_cast<float>(points.size()))]);
        }
    return points;
}

}  // namespace

FloatImage LayHexagons(std::span<const FloatImage> variants) {
    Random random(1);
    FloatImage texture(textureSize, cracks);
    for (int x = 0; x < textureSize.x; x += hexagonPitch.x)
        for (int y = x / hexagonPitch.x % 2 * hexagonPitch.y / 2; y < textureSize.y; y += hexagonPitch.y)
            StampAround(texture, random.OneOf(variants), {x, y});
    return texture;
}

FloatImage BlendHexagons(std::span<const FloatImage> variants) {
    std::vector<FloatImage> discs(variants.begin(), variants.end());
    for (FloatImage& disc : discs)
        disc.ForEach([&](glm::ivec2 at, glm::vec4& pixel) {
            // Alpha is scaled along with the colour.
            pixel *= Ramp(31, 22, glm::distance(CentreOf(at), glm::vec2(disc.Size()) / 2.0f));
        });
    Random random(2);
    FloatImage texture = LayHexagons(variants);
    for (const glm::vec2 point : Strewn(random, {30, 32}, {8, 8})) StampAround(texture, random.OneOf(discs), point);
    return texture;
}

FloatImage HeapBoulders(std::span<const FloatImage> variants) {
    Random random(3);
    FloatImage texture(textureSize, cracks);
    for (const glm::vec2 point : Strewn(random, {27, 22}, {12, 7})) {
        const FloatImage& boulder = random.OneOf(variants);
        StampAround(texture, boulder, point, random.Between(1.1f, 1.8f));
    }
    return texture;
}

Grid<glm::vec3> RelativeToMean(const FloatImage& texture) {
    glm::dvec3 sum(0);
    // Summed in double, as a float total over some 311,000 pixels would lose precision.
    for (const glm::vec4& pixel : texture.Values()) sum += glm::dvec3(pixel);
    const glm::vec3 mean = sum / static_cast<double>(texture.Values().size());
    return Grid<glm::vec3>::Of(texture.Size(), [&](glm::ivec2 at) {
        const glm::vec3 relative = glm::vec3(texture[at]) / mean;
        // For a relative colour of (1.2, 1, 0.8) this gives (1.1, 1, 0.9): the mean of the
        // channels stays 1.
        return relative / 2.0f + (relative.r + relative.g + relative.b) / 6;
    });
}

FloatImage PaintRipples() {
    constexpr int size = 256, glints = 70;
    const auto glint = FloatImage::Of({32, 8}, [](glm::ivec2 at) {
        const glm::vec2 point = CentreOf(at) / glm::vec2(16, 4) - 1.0f;
        // Zero along a parabola, from 0.25 in the middle to -0.25 at both ends.
        const float arched = point.y + 0.5f * point.x * point.x - 0.25f;
        return glm::vec4(Ramp(1, 0.1f, std::abs(point.x)) * Ramp(0.6f, 0, std::abs(arched)));
    });
    Random random(4);
    FloatImage ripples(glm::ivec2(size), {0, 0, 0, 1});
    for (int i = 0; i < glints; ++i) {
        const glm::vec2 corner = random.InSquare() * static_cast<float>(size);
        const float width = random.Between(18, 56), strength = random.Between(0.04f, 0.24f);
        Stamp(ripples, glint, corner, corner + glm::vec2(width, 5 + width / 10), glm::vec3(strength), true);
    }
    return ripples;
}
