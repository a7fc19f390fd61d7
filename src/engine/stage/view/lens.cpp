/*
 * Converts between places in the world and points on the screen, with a focal length in canvas
 * units that ties the two together.
 */
#include "engine/stage/view/lens.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

// The focal length is the depth at which the screen's height just fills the field of view: a
// height of 1080 and 30 degrees give about 2015.
Lens::Lens(glm::vec3 eye, float pitch, float fieldOfView, glm::vec2 screen)
    : m_Eye(eye),
      m_Screen(screen),
      m_Sin(std::sin(glm::radians(pitch))),
      m_Cos(std::cos(glm::radians(pitch))),
      m_FocalLength(screen.y / 2 / std::tan(glm::radians(fieldOfView) / 2)) {}

Lens Lens::LookingAt(glm::vec3 focus, float distance, float pitch, float fieldOfView, glm::vec2 screen) {
    const glm::vec3 forward(0, -std::sin(glm::radians(pitch)), std::cos(glm::radians(pitch)));
    return {focus - forward * distance, pitch, fieldOfView, screen};
}

Ray Lens::RayThrough(glm::vec2 point) const {
    // The reverse of Project: the point and the focal length, turned back by the pitch into world
    // axes.
    const glm::vec3 direction(point.x, point.y * m_Cos - m_FocalLength * m_Sin,
                              point.y * m_Sin + m_FocalLength * m_Cos);
    return {m_Eye, glm::normalize(direction)};
}

bool Lens::Sees(glm::vec3 centre, float radius) const {
    const auto [point, scale] = Project(centre);
    // The screen grows by the sphere's radius in canvas units, so testing its centre is enough.
    const glm::vec2 reach = m_Screen * 0.5f + radius * scale;
    return scale > 0 && std::abs(point.x) < reach.x && std::abs(point.y) < reach.y;
}
