/*
 * Samples a lightmap smoothly between its texels and multiplies it into pictures. Texel turns
 * bytes into light, At mixes the four texels around one place, and Illuminate gets the same result
 * for a whole row with less work: it mixes the two lightmap rows once and then only goes along
 * them. Without pixels the size stays 1 by 1 and the light is 1.
 */
#include "engine/stage/view/light_picture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/common.hpp>

namespace {

// The two texels around a coordinate from 0 to 1, and the share of the second.
struct Neighbours {
    int first, second;
    float share;

    Neighbours(float coordinate, int count) {
        // Texel centres lie at halves: of 4 texels, coordinate 0.5 gives 1.5, an equal mix of
        // texels 1 and 2. Beyond the outer centres the edge texel is used alone, so coordinate 1
        // gives texel 3 twice.
        const float texel = coordinate * static_cast<float>(count) - 0.5f;
        const float inside = texel > 0 ? std::min(texel, static_cast<float>(count - 1)) : 0;
        first = static_cast<int>(inside);
        second = std::min(first + 1, count - 1);
        share = inside - static_cast<float>(first);
    }
};

const auto& HighlightCurve() {
    static const auto curve = [] {
        constexpr float knee = 0.8f * 255, rest = 255 - knee;
        std::array<std::uint8_t, static_cast<int>(LightPicture::brightest) * 256> values;
        for (std::size_t i = 0; i < values.size(); ++i) {
            const auto value = static_cast<float>(i);
            // Values below 204 stay as they are and those above approach 255: 255 becomes 242, and
            // 1020 becomes 255.
            values[i] =
                static_cast<std::uint8_t>(value < knee ? value : knee + rest * std::tanh((value - knee) / rest));
        }
        return values;
    }();
    return curve;
}

}  // namespace

LightPicture::LightPicture(Pixels pixels) : m_Rgba(std::move(pixels.rgba)) {
    if (!m_Rgba.empty()) m_Size = pixels.size;
}

glm::vec3 LightPicture::Texel(int x, int y) const {
    if (m_Rgba.empty()) return glm::vec3(1);
    const std::uint8_t* pixel = &m_Rgba[(static_cast<std::size_t>(y) * m_Size.x + x) * 4];
    // Squaring undoes the stored root: byte 255 gives light 4, and byte 128 about 1.
    const glm::vec3 root = glm::vec3(pixel[0], pixel[1], pixel[2]) / 255.0f;
    return root * root * brightest;
}

glm::vec3 LightPicture::At(glm::vec2 uv) const {
    const Neighbours x(uv.x, m_Size.x), y(uv.y, m_Size.y);
    const auto along = [&](int row) { return glm::mix(Texel(x.first, row), Texel(x.second, row), x.share); };
    return glm::mix(along(y.first), along(y.second), y.share);
}

void LightPicture::Illuminate(std::span<std::uint8_t> row, float v) const {
    const Neighbours y(v, m_Size.y);
    std::vector<glm::vec3> lights(m_Size.x);
    for (int x = 0; x < m_Size.x; ++x) lights[x] = glm::mix(Texel(x, y.first), Texel(x, y.second), y.share);

    const auto& curve = HighlightCurve();
    const int width = static_cast<int>(row.size() / 4);
    const float step = 1 / static_cast<float>(width);
    std::uint8_t* pixel = row.data();
    for (int i = 0; i < width; ++i, pixel += 4) {
        const Neighbours x((static_cast<float>(i) + 0.5f) * step, m_Size.x);
        const glm::vec3 lit =
            glm::mix(lights[x.first], lights[x.second], x.share) * glm::vec3(pixel[0], pixel[1], pixel[2]) + 0.5f;
        // The brightest light on a full channel gives 4 * 255 + 0.5, so index 1020, within the
        // curve's 1024 entries. Alpha is left alone.
        pixel[0] = curve[static_cast<int>(lit.r)];
        pixel[1] = curve[static_cast<int>(lit.g)];
        pixel[2] = curve[static_cast<int>(lit.b)];
    }
}
