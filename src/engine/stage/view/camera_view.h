#pragma once

#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

// Whatever shows a world on a part of the screen.
class CameraView {
public:
    virtual ~CameraView() = default;
    virtual glm::vec3 ScreenToWorld(glm::vec3 point) const = 0;  // from canvas units; z is the distance from the camera

    glm::vec4 viewport{0, 0, 1, 1};  // x, y, width, height as shares of the screen, from its lower left corner
};
