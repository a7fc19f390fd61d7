#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

// The transformation from an object's own space to another one: rotation, scale and translation.
struct Transform {
    glm::vec2 x{1, 0}, y{0, 1};  // where the axes point
    glm::vec3 origin{0};
    float depthScale = 1;

    glm::vec3 operator()(glm::vec3 point) const {
        const glm::vec2 flat = x * point.x + y * point.y;
        return {origin.x + flat.x, origin.y + flat.y, origin.z + point.z * depthScale};
    }
    glm::vec2 operator()(glm::vec2 point) const { return glm::vec2(origin) + x * point.x + y * point.y; }

    Transform operator*(const Transform& inner) const {
        return {x * inner.x.x + y * inner.x.y, x * inner.y.x + y * inner.y.y, (*this)(inner.origin),
                depthScale * inner.depthScale};
    }

    // The inverse; returns the origin for a space with zero scale.
    Transform Inverse() const;
};

// The placement of an object in its parent: a rectangle on the canvas (units, y up), or a point on a map, which is a
// rectangle without size. Sizes and positions are computed on demand, so they are correct immediately after a change.
struct Place {
    glm::vec2 anchorMin{0.5f}, anchorMax{0.5f};  // corners in the parent's rectangle, 0 to 1
    glm::vec2 pivot{0.5f};                       // the object's own origin in its rectangle, 0 to 1
    glm::vec3 position{0};                       // of the pivot, from the anchors' point
    glm::vec2 size{0};                           // added to what the anchors span
    glm::vec3 scale{1};                          // negative x mirrors
    float rotation = 0;                          // degrees, counter-clockwise

    glm::vec2 SizeIn(glm::vec2 parentSize) const { return parentSize * (anchorMax - anchorMin) + size; }
    glm::vec2 Anchor() const { return anchorMin + (anchorMax - anchorMin) * pivot; }  // where the position counts from
    Transform ToParent(glm::vec2 anchorPoint) const;  // from its own space, whose origin is the pivot

    // Fills the parent's rectangle, leaving the margin free on each side.
    static Place Fill(float margin = 0) {
        Place place;
        place.anchorMin = {0, 0};
        place.anchorMax = {1, 1};
        place.size = glm::vec2(-2 * margin);
        return place;
    }
};
