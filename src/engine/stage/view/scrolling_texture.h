#pragma once

#include <glm/vec2.hpp>

// Whatever shows a texture that can be moved across it: water, clouds, lava.
class ScrollingTexture {
public:
    virtual ~ScrollingTexture() = default;

    glm::vec2 textureOffset{0};  // 1 is the texture's whole width or height
};
