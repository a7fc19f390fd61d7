#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

class Painter;

// Hands what a painter has collected to the graphics driver. It needs an open window.
class Renderer {
public:
    Renderer();
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    // Into the current target, a window or a picture, which is black all around. The corner is the lower left one, in
    // pixels.
    void Draw(const Painter& painter, glm::ivec2 corner, glm::ivec2 size);

private:
    struct Program {
        unsigned handle = 0;
        int toClip = -1;
    };
    static Program Build(bool hasPicture, bool hasOutline);

    Program m_Programs[2][2];  // without and with a picture, without and with an outline: software drivers gain much
    unsigned m_Layout = 0, m_Vertices = 0, m_Indices = 0;
    std::vector<std::uint32_t> m_AllIndices;
};
