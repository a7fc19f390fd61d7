#include "maps/bake/image.h"

#include "media/picture.h"

FloatImage ToImage(const Picture& picture) {
    FloatImage image(picture.Size());
    for (int y = 0; y < picture.Size().y; ++y)
        std::ranges::transform(picture.Row(y), &image[{0, y}], [](std::uint32_t pixel) {
            return glm::vec4(pixel >> 16 & 255, pixel >> 8 & 255, pixel & 255, pixel >> 24) / 255.0f;
        });
    return image;
}

Picture ToPicture(const FloatImage& image) {
    Picture picture(image.Size());
    for (int y = 0; y < image.Size().y; ++y)
        std::transform(&image[{0, y}], &image[{0, y}] + image.Size().x, picture.Row(y).begin(), [](glm::vec4 color) {
            const glm::uvec4 bytes =
                glm::ivec4(glm::clamp(color, 0.0f, std::clamp(color.a, 0.0f, 1.0f)) * 255.0f + 0.5f);
            return bytes.a << 24 | bytes.r << 16 | bytes.g << 8 | bytes.b;
        });
    return picture;
}

void Stamp(FloatImage& target, const FloatImage& source, glm::vec2 min, glm::vec2 max, glm::vec3 tint, bool wraps) {
    const glm::vec2 scale = glm::vec2(source.Size()) / (max - min);
    const int reach = wraps ? 1 : 0;
    for (int y = -reach; y <= reach; ++y)
        for (int x = -reach; x <= reach; ++x) {
            const glm::vec2 shift = glm::ivec2(x, y) * target.Size();
            target.ForEachIn(glm::round(glm::min(min, max)) + shift, glm::round(glm::max(min, max)) + shift,
                             [&](glm::ivec2 at, glm::vec4& pixel) {
                                 const glm::vec4 color = source.Sample((CentreOf(at) - shift - min) * scale);
                                 pixel = color * glm::vec4(tint, 1) + pixel * (1 - color.a);
                             });
        }
}

FloatImage Shrunk(const FloatImage& image, int factor) {
    return FloatImage::Of(glm::max(image.Size() / factor, 1), [&](glm::ivec2 at) {
        glm::vec4 sum(0);
        for (int y = 0; y < factor; ++y)
            for (int x = 0; x < factor; ++x) sum += image.Clamped(at * factor + glm::ivec2(x, y));
        return sum / static_cast<float>(factor * factor);
    });
}
