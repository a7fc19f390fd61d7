#pragma once

#include "engine/base/place.h"
#include "engine/stage/color.h"
#include "engine/stage/rect.h"
#include "engine/stage/sprite.h"

#include <array>
#include <cstdint>
#include <span>
#include <vector>

// How a shape is coloured.
struct Paint {
    Color color;              // multiplied with the picture
    Color cover{1, 1, 1, 0};  // laid over it within its outline; the alpha is the colour factor, 0 for none
    bool adds = false;        // light: added to what lies behind
};

// Collects what a frame shows, back to front, as few large batches for the renderer. It needs no window: tests read
// what would be drawn.
class Painter {
public:
    explicit Painter(float pixelsPerUnit = 1) : m_PixelsPerUnit(pixelsPerUnit) {}

    void Fill(const Rect& area, const Paint& paint);
    // The whole picture in the area; one with borders keeps them at their own size.
    void Picture(const Sprite& sprite, const Rect& area, const Paint& paint);
    // Part of a page, in corners of its own: uvMin lies at the top left.
    void Quad(Texture* page, const Rect& area, glm::vec2 uvMin, glm::vec2 uvMax, const Paint& paint);

    // Where shapes are drawn: from the space of the one who draws to the canvas. Each object starts with its own; it
    // may move on from there, as particles do.
    const Transform& Space() const { return m_Space; }
    void SetSpace(const Transform& space) { m_Space = space; }
    float PixelsPerUnit() const { return m_PixelsPerUnit; }

    // Set by the canvas for each object.
    struct Stencil {
        const Sprite* sprite = nullptr;
        Transform toArea;  // from the canvas to the picture: 0,0 is its lower left corner, 1,1 its upper right one
    };
    void SetAlpha(float alpha) { m_Alpha = alpha; }  // of all that follows
    void SetMask(const Rect& area, const Stencil& stencil);

    struct Vertex {
        glm::vec2 position, uv, stencil;
        std::uint32_t color, cover;  // premultiplied, one byte each: red first
    };
    struct Batch {
        Texture* page;  // none: plain colour
        Texture* stencil;
        std::uint32_t end;  // one past its last index
    };
    void Clear();
    std::span<const Vertex> Vertices() const { return m_Vertices; }
    std::span<const std::uint32_t> Indices() const { return m_Indices; }
    std::span<const Batch> Batches() const { return m_Batches; }

private:
    using Corners = std::array<Vertex, 4>;  // lower left, lower right, upper right, upper left
    void Add(Texture* page, const Corners& corners);
    void AddClipped(const Corners& corners);
    void UseBatch(Texture* page);

    float m_PixelsPerUnit;
    Transform m_Space;
    float m_Alpha = 1;
    Rect m_Clip;
    bool m_HasClip = false;
    Stencil m_Stencil;

    std::vector<Vertex> m_Vertices;
    std::vector<std::uint32_t> m_Indices;
    std::vector<Batch> m_Batches;
};
