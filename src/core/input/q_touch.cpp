#include "core/input/q_touch.h"

#include <algorithm>

#include "engine/stage/input/input.h"
#include "engine/stage/view/camera_view.h"

namespace {

const Touch* FirstTouch() {
    const auto touches = Input::Current().Touches();
    const auto first = std::find_if(touches.begin(), touches.end(), [](const Touch& touch) { return touch.id >= 0; });
    return first == touches.end() ? nullptr : &*first;
}

}  // namespace

eTouchInfo qTouch::GetTouch() {
    const Touch* touch = FirstTouch();
    return touch ? static_cast<eTouchInfo>(touch->phase) : eTouchInfo::None;
}

glm::vec3 qTouch::GetTouchPosition() {
    const Touch* touch = FirstTouch();
    return touch ? glm::vec3(touch->position, 0) : glm::vec3(0);
}

glm::vec3 qTouch::GetTouchWorldPosition(const CameraView& camera) { return camera.ScreenToWorld(GetTouchPosition()); }
