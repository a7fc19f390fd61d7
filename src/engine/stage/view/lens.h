#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

struct Ray {
    glm::vec3 origin{0}, direction{0, 0, 1};  // the direction has length 1

    glm::vec3 At(float distance) const { return origin + direction * distance; }
};

// The perspective of a camera that looks along +z and is tilted down. The world is left-handed: x right, y up, z into
// the map. Screen points are canvas units from the centre of the screen.
class Lens {
public:
    // Angles are in degrees; the field of view is the vertical one.
    Lens(glm::vec3 eye, float pitch, float fieldOfView, glm::vec2 screen);
    void Widen(glm::vec2 screen) { m_Screen = screen; }  // shows more at the same scale
    static Lens LookingAt(glm::vec3 focus, float distance, float pitch, float fieldOfView, glm::vec2 screen);

    struct Projected {
        glm::vec2 point;
        float scale;  // canvas units per map unit at that depth; 0 for a point behind the camera
    };
    Projected Project(glm::vec3 world) const {
        const glm::vec3 offset = world - m_Eye;
        const float depth = offset.z * m_Cos - offset.y * m_Sin;
        const float scale = depth > nearest ? m_FocalLength / depth : 0;
        return {glm::vec2(offset.x, offset.y * m_Cos + offset.z * m_Sin) * scale, scale};
    }

    Ray RayThrough(glm::vec2 point) const;
    bool Sees(glm::vec3 centre, float radius) const;  // whether any part of that sphere is on the screen

    glm::vec3 Eye() const { return m_Eye; }
    glm::vec2 Screen() const { return m_Screen; }

private:
    static constexpr float nearest = 0.5f;

    glm::vec3 m_Eye;
    glm::vec2 m_Screen;
    float m_Sin, m_Cos, m_FocalLength;
};
