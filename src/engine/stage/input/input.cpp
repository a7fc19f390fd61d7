#include "engine/stage/input/input.h"

#include <algorithm>
#include <utility>

namespace {

Input* g_Current = nullptr;

bool HasEnded(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled; }

}  // namespace

Input::Input() { g_Current = this; }
Input::~Input() { g_Current = nullptr; }
Input& Input::Current() { return *g_Current; }

void Input::CancelAll() {
    m_Waiting.clear();
    for (const Touch& touch : m_Touches)
        if (!HasEnded(touch)) m_Waiting.push_back({touch.id, touch.position, TouchPhase::Canceled});
    m_Stick = {0, 0};
}

void Input::BeginFrame() {
    std::erase_if(m_Touches, HasEnded);
    for (Touch& touch : m_Touches) touch.phase = TouchPhase::Stationary;
    std::erase_if(m_Waiting, [this](const Touch& event) { return Apply(event); });
    m_Back = std::exchange(m_BackWaiting, false);
    m_Wheel = std::exchange(m_WheelWaiting, 0.0f);
}

bool Input::Apply(const Touch& event) {
    const auto touch =
        std::find_if(m_Touches.begin(), m_Touches.end(), [&](const Touch& t) { return t.id == event.id; });
    if (touch == m_Touches.end()) {
        if (event.phase == TouchPhase::Began) m_Touches.push_back(event);
        return true;
    }
    if (touch->phase == TouchPhase::Began || HasEnded(*touch)) return false;
    if (event.phase != TouchPhase::Began) *touch = event;
    return true;
}

bool Input::IsGateOpen() const {
    return m_GateSwitch &&
           std::all_of(m_GateConditions.begin(), m_GateConditions.end(), [](const auto& isOpen) { return isOpen(); });
}
