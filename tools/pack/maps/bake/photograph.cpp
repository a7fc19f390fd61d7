#include "maps/bake/photograph.h"

#include <cmath>

#include "engine/stage/render/painter.h"
#include "engine/stage/render/texture.h"
#include "engine/stage/view/landscape.h"
#include "engine/stage/view/view_painter.h"

namespace {

Pixels ToPixels(const FloatImage& image) {
    Pixels pixels{image.Size(), {}};
    for (const glm::vec4& color : image.Values())
        for (int i = 0; i < 4; ++i)
            pixels.rgba.push_back(static_cast<std::uint8_t>(std::lround(std::clamp(color[i], 0.0f, 1.0f) * 255)));
    return pixels;
}

glm::vec4 ToColor(const std::uint8_t* bytes) { return glm::vec4(bytes[0], bytes[1], bytes[2], bytes[3]) / 255.0f; }

FloatImage ToImage(const Texture& texture) {
    const auto bytes = texture.ReadBytes();
    return FloatImage::Of(texture.Size(),
                          [&](glm::ivec2 at) { return ToColor(&bytes[(at.y * texture.Size().x + at.x) * 4]); });
}

SpritePtr ToSprite(const PropPicture& picture) {
    Sprite sprite;
    sprite.size = picture.Units() * artPixelsPerUnit;
    sprite.page = std::make_shared<Texture>(picture.image.Size(), Texture::Kind::Color,
                                            [&] { return ToPixels(picture.image).rgba; });
    return std::make_shared<const Sprite>(std::move(sprite));
}

float Cross(glm::dvec2 a, glm::dvec2 b) { return static_cast<float>(a.x * b.y - a.y * b.x); }

// Does what the renderer's shader does.
void DrawTriangle(FloatImage& target, const std::array<Painter::Vertex, 3>& corners, const FloatImage* page,
                  bool repeats) {
    // The odd shift keeps pixel centres off shared edges, where both triangles would be drawn.
    const glm::vec2 centre = glm::vec2(target.Size()) / 2.0f + glm::vec2(0.0137f, 0.0291f);
    const auto pixelOf = [&](int i) { return centre + corners[i].position * glm::vec2(1, -1); };
    const glm::vec2 a = pixelOf(0), b = pixelOf(1), c = pixelOf(2);
    const float area = Cross(b - a, c - a);
    if (area == 0) return;
    target.ForEachIn(glm::min(a, glm::min(b, c)), glm::max(a, glm::max(b, c)), [&](glm::ivec2 at, glm::vec4& pixel) {
        const glm::dvec2 p = CentreOf(at), pa = glm::dvec2(a) - p, pb = glm::dvec2(b) - p, pc = glm::dvec2(c) - p;
        const glm::vec3 weights = glm::vec3(Cross(pb, pc), Cross(pc, pa), Cross(pa, pb)) / area;
        if (weights.x < 0 || weights.y < 0 || weights.z < 0) return;
        glm::vec2 uv(0);
        glm::vec4 color(0), cover(0);
        for (int i = 0; i < 3; ++i) {
            uv += corners[i].uv * weights[i];
            color += ToColor(corners[i].color.data()) * weights[i];
            cover += ToColor(corners[i].cover.data()) * weights[i];
        }
        if (page) {
            const glm::vec4 texel = page->Sample((repeats ? glm::fract(uv) : uv) * glm::vec2(page->Size()));
            color = color * texel + glm::vec4(glm::vec3(cover) * texel.a, 0);
        }
        pixel = color + pixel * (1 - color.a);
    });
}

FloatImage Rasterize(const Painter& painter, glm::ivec2 size) {
    FloatImage picture(size, {0, 0, 0, 1});
    std::map<const Texture*, FloatImage> pages;
    const auto vertices = painter.Vertices();
    for (const Painter::Batch& batch : painter.Batches()) {
        if (batch.page && !pages.contains(batch.page)) pages[batch.page] = ToImage(*batch.page);
        const auto& indices = batch.indices;
        for (std::size_t i = 0; i < indices.size(); i += 3)
            DrawTriangle(picture, {vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]},
                         batch.page ? &pages[batch.page] : nullptr, batch.page && batch.page->repeats);
    }
    return picture;
}

}  // namespace

FloatImage Photograph(const BakedMap& map, const Daylight& daylight, const Lens& lens) {
    // Textures count their changes in a global, which the game's one thread needs no lock for.
    static std::mutex oneAtATime;
    const std::scoped_lock lock(oneAtATime);
    std::vector<SpritePtr> sprites;
    for (const PropPicture* picture : map.sprites) sprites.push_back(ToSprite(*picture));
    Landscape landscape(map.terrain, std::move(sprites));
    landscape.SetLight(LightPicture(ToPixels(map.light.OnGround(daylight))),
                       LightPicture(ToPixels(map.light.OnUpright(daylight))), daylight.fog);
    Painter painter;
    painter.Begin(lens.Screen());
    PaintView(painter, lens, &landscape, {}, 0);
    return Rasterize(painter, lens.Screen());
}
