#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <span>
#include <vector>

#include "engine/stage/render/assets.h"

// A lightmap in memory. Its pixels hold the square root of light / `brightest`, which keeps dark caves free of banding.
class LightPicture {
public:
    static constexpr float brightest = 4;

    LightPicture() = default;  // white light everywhere
    explicit LightPicture(Pixels pixels);

    glm::vec3 At(glm::vec2 uv) const;

    // Multiplies one RGBA row of a picture that covers the same area. `v` is the row's place in it, 0 to 1. Highlights
    // are compressed instead of clipped.
    void Illuminate(std::span<std::uint8_t> row, float v) const;

private:
    glm::vec3 Texel(int x, int y) const;

    glm::ivec2 m_Size{1};
    std::vector<std::uint8_t> m_Rgba;  // empty for white
};
