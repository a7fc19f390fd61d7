#include "engine/stage/canvas/bar.h"

#include <algorithm>
#include <cmath>

void ScrollBar::SetValue(float value) {
    m_Value = std::clamp(value, 0.0f, 1.0f);
    PlaceHandle();
}

void ScrollBar::SetSteps(int steps) { m_Steps = steps; }

void ScrollBar::SetHandleSize(float size) {
    m_HandleSize = size;
    PlaceHandle();
}

float ScrollBar::ShownSize() const { return std::clamp(m_HandleSize, m_MinSize, 1.0f); }

float ScrollBar::PointOnBar(glm::vec2 position) const {
    const Object* track = m_Handle ? m_Handle->Parent() : nullptr;
    if (!track) return 0;
    const glm::vec2 share = track->ToWorld().Inverse()(position) / track->Size() + track->place.pivot;
    return m_Vertical ? 1 - share.y : share.x;
}

bool ScrollBar::PrefersDrag(glm::vec2 way) const { return (std::abs(way.y) > std::abs(way.x)) == m_Vertical; }

void ScrollBar::OnPointerTap(const PointerEvent& event) {
    m_Finger = event.id;
    m_Grip = ShownSize() / 2;
    OnDrag(event);
}

void ScrollBar::OnDragBegin(const PointerEvent& event) {
    m_Finger = event.id;
    const float size = ShownSize(), grip = PointOnBar(event.pressedAt) - m_Value * (1 - size);
    m_Grip = grip >= 0 && grip <= size ? grip : size / 2;
}

void ScrollBar::OnDrag(const PointerEvent& event) {
    if (m_Finger != event.id) return;
    const float way = 1 - ShownSize();
    if (way > 0) Choose((PointOnBar(event.position) - m_Grip) / way);
}

void ScrollBar::Choose(float value) {
    value = std::clamp(value, 0.0f, 1.0f);
    if (m_Steps > 1) value = std::round(value * static_cast<float>(m_Steps - 1)) / static_cast<float>(m_Steps - 1);
    if (value == m_Value) return;
    SetValue(value);
    onValue();
}

void ScrollBar::PlaceHandle() {
    if (!m_Handle) return;
    const int axis = m_Vertical ? 1 : 0;
    const float size = ShownSize(), start = m_Value * (1 - size);
    Place& place = m_Handle->place;
    place.anchorMin[axis] = m_Vertical ? 1 - start - size : start;
    place.anchorMax[axis] = place.anchorMin[axis] + size;
    place.position[axis] = place.size[axis] = 0;
}
