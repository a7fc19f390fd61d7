#include "core/scenes/m_safe_area.h"

#include <cmath>
#include <glm/vec2.hpp>

#include "core/game/global_param.h"
#include "engine/base/objects/object.h"
#include "engine/stage/canvas/canvas.h"
#include "engine/stage/view/camera_view.h"

namespace {

glm::vec2 ScreenPixels() {
    const auto* state = GlobalParam::Find();
    if (state && state->screenWidth > 0 && state->screenHeight > 0) return {state->screenWidth, state->screenHeight};
    return CurrentScreen().pixels;
}

glm::vec4 DeviceSafeArea() {
    if (GlobalParam::IsActive(false)) {
        const glm::vec4 remembered = GlobalParam::I()->safeArea;
        if (remembered.z > 0 && remembered.w > 0) return remembered;
    }
    return CurrentScreen().safeArea;
}

}  // namespace

glm::vec4 MSafeArea::GetSafeArea() {
    glm::vec4 area = DeviceSafeArea();
    if (area == glm::vec4(0)) area = {0, 0, ScreenPixels()};
    const float widest = area.w * 1560 / 720;
    if (area.z > widest) {
        area.x = std::ceil((area.z - widest) * 0.5f);  // from the screen's edge, not from the area's own
        area.z = widest;
    }
    return area;
}

void MSafeArea::ApplyLayout(Object& panel) {
    const glm::vec2 screen = ScreenPixels();
    const glm::vec4 area = GetSafeArea();
    panel.place.anchorMin = glm::vec2(area.x, area.y) / screen;
    panel.place.anchorMax = glm::vec2(area.x + area.z, area.y + area.w) / screen;
}

void MSafeArea::ApplyLayout(CameraView& camera) {
    const glm::vec2 screen = ScreenPixels();
    camera.viewport = GetSafeArea() / glm::vec4(screen, screen);
}

void CameraSetSafeArea::Update() {
    const glm::vec4 area = MSafeArea::GetSafeArea();
    if (area == m_SafeArea) return;
    m_SafeArea = area;
    if (auto* camera = GetComponent<CameraView>()) MSafeArea::ApplyLayout(*camera);
}
