#pragma once

#include <glm/common.hpp>
#include <glm/vec2.hpp>

// Corners of an upright rectangle: min is the lower left one.
struct Rect {
    glm::vec2 min{0}, max{0};

    // An object's rectangle in its own space, whose origin is the pivot.
    static Rect Around(glm::vec2 pivot, glm::vec2 size) { return {-pivot * size, (1.0f - pivot) * size}; }

    glm::vec2 Size() const { return max - min; }
    glm::vec2 Center() const { return (min + max) * 0.5f; }
    glm::vec2 At(glm::vec2 share) const { return min + (max - min) * share; }  // 0,0 is min, 1,1 is max
    bool IsEmpty() const { return !(min.x < max.x && min.y < max.y); }
    bool Contains(glm::vec2 p) const { return p.x >= min.x && p.y >= min.y && p.x < max.x && p.y < max.y; }
    Rect Common(const Rect& other) const { return {glm::max(min, other.min), glm::min(max, other.max)}; }
    bool operator==(const Rect&) const = default;
};
