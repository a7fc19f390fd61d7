#include "media/pulls.h"

#include <array>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vec4.hpp>
#include <sstream>
#include <vector>

namespace {

struct Pull {
    glm::vec2 at, by;
    float radius;

    glm::vec2 Shift(glm::vec2 point) const {
        const float share = glm::distance(point, at + by) / radius;
        if (share >= 1) return glm::vec2(0);
        const float rest = 1 - share * share;
        return by * rest * rest;
    }
};

std::vector<Pull> Read(std::string_view text) {
    std::istringstream in{std::string(text)};
    std::vector<Pull> pulls;
    do {
        std::array<float, 5> n{};
        for (std::size_t i = 0; i < n.size(); ++i)
            if (!(in >> n[i]) || (i + 1 < n.size() && in.get() != '/')) return {};
        pulls.push_back({{n[0], n[1]}, {n[2], n[3]}, n[4]});
        if (n[4] <= 0) return {};
    } while (in.get() == '+');
    return pulls;
}

// All four channels; the pixels are premultiplied, so they can be mixed as they are.
glm::vec4 Pixel(const Picture& picture, glm::ivec2 at) {
    at = glm::clamp(at, glm::ivec2(0), picture.Size() - 1);
    const std::uint32_t value = picture.Row(at.y)[static_cast<std::size_t>(at.x)];
    return glm::vec4(value >> 24, value >> 16 & 255, value >> 8 & 255, value & 255);
}

std::uint32_t Sample(const Picture& picture, glm::vec2 point) {
    const glm::ivec2 corner(glm::floor(point));
    const glm::vec2 part = point - glm::vec2(corner);
    const auto row = [&](int y) {
        return glm::mix(Pixel(picture, corner + glm::ivec2(0, y)), Pixel(picture, corner + glm::ivec2(1, y)), part.x);
    };
    const glm::uvec4 mixed(glm::mix(row(0), row(1), part.y) + 0.5f);
    return mixed.x << 24 | mixed.y << 16 | mixed.z << 8 | mixed.w;
}

}  // namespace

Picture Pulled(const Picture& picture, std::string_view text) {
    const std::vector<Pull> pulls = Read(text);
    if (pulls.empty()) return {};
    Picture result(picture.Size());
    for (int y = 0; y < result.Size().y; ++y)
        for (int x = 0; auto& pixel : result.Row(y)) {
            glm::vec2 point(x++, y);
            for (const Pull& pull : pulls) point -= pull.Shift({x - 1, y});
            pixel = Sample(picture, point);
        }
    return result;
}
