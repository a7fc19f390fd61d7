#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <memory>
#include <vector>

#include "engine/stage/render/sprite.h"

// A texture that is drawn into: a smaller picture for slow devices, or a screenshot. It needs an open window.
class Target {
public:
    Target(glm::ivec2 size, bool hasDepth);
    ~Target();
    Target(const Target&) = delete;
    Target& operator=(const Target&) = delete;

    glm::ivec2 Size() const { return m_Size; }
    SpritePtr Picture() const;  // as large as it has pixels

    void Use() const;  // what follows is drawn into it, until another one is used
    static void UseWindow();
    void CopyToWindow(glm::ivec2 size) const;  // stretched to the whole window, which has that size
    std::vector<std::uint8_t> Read() const;    // RGBA, the top row first

private:
    glm::ivec2 m_Size;
    std::shared_ptr<Texture> m_Page;
    unsigned m_Frame = 0, m_Depth = 0;
};
