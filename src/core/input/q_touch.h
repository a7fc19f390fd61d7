#pragma once

#include <glm/vec3.hpp>

class CameraView;

enum class eTouchInfo { Began, Moved, Stationary, Ended, Canceled, None = 99 };

// The first finger, or the left mouse button, whatever the input gate says.
namespace qTouch {

eTouchInfo GetTouch();
glm::vec3 GetTouchPosition();  // in canvas units from the centre; zero without a touch
glm::vec3 GetTouchWorldPosition(const CameraView& camera);

}  // namespace qTouch
