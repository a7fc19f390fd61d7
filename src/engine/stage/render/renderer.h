#pragma once

#include <array>
#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/stage/render/painter.h"

// Submits what a painter has collected to the graphics driver. It needs an open window.
class Renderer {
public:
    Renderer();
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    // Fills the current target, a window or a texture of that size. With areas, in canvas units, only those are drawn
    // and the rest of the target stays as it is.
    void Draw(const Painter& painter, glm::ivec2 size, std::span<const Rect> areas = {});

private:
    struct Program {
        unsigned handle = 0;
        int toClip = -1;
    };
    // Each shader does only what its batch needs, which matters for software drivers.
    enum Feature : unsigned { Picture = 1, Covered = 2, Outlined = 4 };
    static Program Build(unsigned features);
    const Program& ProgramFor(const Painter::Batch& batch);
    void Upload(const Painter& painter);  // its textures, vertices and indices
    void DrawBatches(const Painter& painter, glm::vec2 toClip, const Rect& area);

    std::array<Program, 8> m_Programs;  // by their features, built when first needed
    unsigned m_Layout = 0, m_Vertices = 0, m_Indices = 0;
    std::vector<std::uint32_t> m_AllIndices;
    std::vector<Texture*> m_AllTextures;
};
