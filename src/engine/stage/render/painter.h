#pragma once

#include <array>
#include <cstdint>
#include <glm/vec2.hpp>
#include <span>
#include <vector>

#include "engine/base/objects/place.h"
#include "engine/stage/canvas/rect.h"
#include "engine/stage/render/color.h"
#include "engine/stage/render/sprite.h"

// How a shape is coloured.
struct Paint {
    Color color;              // multiplied with the picture
    Color cover{1, 1, 1, 0};  // laid over it within its outline; the alpha is the colour factor, 0 for none
    bool adds = false;        // light: added to what is behind
};

// Collects what a frame shows, back to front, as few large batches for the renderer. It needs no window: tests read
// what would be drawn.
class Painter {
public:
    void Begin(glm::ivec2 pixels, int bar = 0);  // a new frame of that size, with bars so high above and below it

    void Fill(const Rect& area, const Paint& paint);
    void FillGradient(const Rect& area, const Gradient& colors);
    // The whole picture in the area; one with borders keeps them at their own size.
    void Picture(const Sprite& sprite, const Rect& area, const Paint& paint);
    // A region of a texture: uvMin is its top left corner, 0 to 1.
    void Quad(Texture* page, const Rect& area, glm::vec2 uvMin, glm::vec2 uvMax, const Paint& paint);

    struct Glyph {
        Rect area;
        glm::vec2 uvMin, uvMax;
        Color top, bottom;
    };
    void Glyphs(Texture* page, std::span<const Glyph> glyphs);

    // The transformation from the current object's space to the canvas. Each object starts with its own and may change
    // it, as particles do.
    const Transform& Space() const { return m_Space; }
    void SetSpace(const Transform& space) { m_Space = space; }
    float PixelsPerUnit() const { return static_cast<float>(m_Pixels.y) / 720; }
    glm::vec2 ToPixel(glm::vec2 canvasPoint) const;  // the nearest point between four pixels

    // Set by the canvas for each object: what the masks above leave visible, and the alpha of the groups above.
    struct Opening {
        Rect area{glm::vec2(-1e9f), glm::vec2(1e9f)};  // of the canvas
        const Sprite* outline = nullptr;               // shows through where it is opaque
        Transform toOutline;  // from the canvas; its lower left corner is 0,0, its upper right one 1,1
    };
    void SetOpening(const Opening& opening) { m_Opening = opening; }
    void SetAlpha(float alpha) { m_Alpha = alpha; }
    void SetTint(const Color& tint) { m_Tint = tint; }  // multiplied with pictures and fills: the light on a map

    struct Vertex {
        glm::vec2 position, uv, outline;
        std::array<std::uint8_t, 4> color;  // premultiplied
        std::array<std::uint8_t, 4> cover;  // added where the picture is opaque
    };
    // Triangles whose vertices are placed and coloured by the caller; space, opening, alpha and tint do not apply.
    // Opaque ones are drawn without blending.
    std::uint32_t AddVertex(const Vertex& vertex) {
        m_Vertices.push_back(vertex);
        return static_cast<std::uint32_t>(m_Vertices.size() - 1);
    }
    void Triangles(Texture* page, std::span<const std::uint32_t> indices, bool isOpaque);

    struct Batch {
        Texture* page = nullptr;  // none: plain colour
        Texture* outline = nullptr;
        bool isCovered = false;  // some of its pictures have a cover
        bool isOpaque = false;
        std::vector<std::uint32_t> indices;
        std::vector<Rect> shapes;  // what it covers so far
    };
    std::span<const Vertex> Vertices() const { return m_Vertices; }
    std::span<const Batch> Batches() const { return {m_Batches.data(), m_BatchCount}; }
    // This many indices at the beginning of the first batch cover the whole screen opaquely, so they need no blending.
    std::size_t BackgroundIndices() const { return m_BackgroundIndices; }

private:
    using QuadVertices = std::array<Vertex, 4>;  // lower left, lower right, upper right, upper left

    bool HidesAll(const Texture* page, const Rect& area, const Paint& paint) const;
    QuadVertices Place(const Rect& area, glm::vec2 uvMin, glm::vec2 uvMax) const;
    void Clear();
    void Add(Texture* page, QuadVertices& corners);
    void Side(Texture* page, const Rect& area, const Rect& uv, int axis, float length, const Paint& paint);
    void AddCut(Batch& batch, const QuadVertices& corners);
    Batch& FindBatch(Texture* page, const Rect& shape);

    glm::ivec2 m_Pixels{1280, 720};
    int m_Bar = 0;
    Transform m_Space;
    float m_Alpha = 1;
    Color m_Tint;
    Opening m_Opening;

    std::vector<Vertex> m_Vertices;
    std::vector<Batch> m_Batches;  // those beyond the count wait for the next frame
    std::size_t m_BatchCount = 0, m_BackgroundIndices = 0;
};
