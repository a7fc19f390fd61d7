#pragma once

#include <vector>

#include "engine/stage/render/painter.h"

// Remembers what was drawn last and finds the parts of the next frame that differ from it: a software driver draws one
// pulsing mark far more cheaply than the whole screen.
class ShownPicture {
public:
    // Returns the changed areas of the canvas: none for a screen at rest, the single one `everything` if most of it has
    // changed. The painter's frame is remembered as the one shown.
    std::vector<Rect> TakeChanges(const Painter& painter);
    static constexpr Rect everything{glm::vec2(-1e9f), glm::vec2(1e9f)};

    void WasDrawn();  // call after drawing, which may itself change textures
    void Forget() { m_TextureChanges = -1; }

private:
    struct Batch {
        const Texture *page, *outline;
        bool isOpaque;
        std::size_t indices;
        bool operator==(const Batch&) const = default;
    };

    std::vector<Rect> Compare(const Painter& painter) const;
    void Remember(const Painter& painter);
    bool HasSameShapes(const Painter& painter) const;

    int m_TextureChanges = -1;
    std::size_t m_BackgroundIndices = 0;
    std::vector<Batch> m_Batches;
    std::vector<std::uint32_t> m_Indices;  // of all batches
    std::vector<Painter::Vertex> m_Vertices;
};
