#pragma once

#include "engine/base/objects/callback.h"
#include "engine/stage/input/pointer_events.h"

// A bar with a handle, for lists and sliders. Only the player's moves are reported; writes from code are silent. The
// template makes the handle as thick as the bar (fill="0"); it slides within its parent's rectangle, a vertical one
// from the top down.
class ScrollBar : public Component, public PointerTarget {
public:
    Subscribers<> onValue;

    float Value() const { return m_Value; }  // 0 to 1
    void SetValue(float value);
    int Steps() const { return m_Steps; }
    void SetSteps(int steps);  // how many values the player can choose between; 0: any
    float HandleSize() const { return m_HandleSize; }
    void SetHandleSize(float size);  // a share of the bar, never drawn below the smallest one

    void OnAwake() override { PlaceHandle(); }
    bool WantsDrag() const override { return true; }
    bool PrefersDrag(glm::vec2 way) const override;
    void OnPointerTap(const PointerEvent& event) override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

    void Fields(auto& f) {
        f("handle", m_Handle);
        f("vertical", m_Vertical);
        f("value", m_Value);
        f("steps", m_Steps);
        f("handleSize", m_HandleSize);
        f("minSize", m_MinSize);
        f("onValue", onValue);
    }

private:
    float ShownSize() const;
    float PointOnBar(glm::vec2 position) const;  // 0 to 1 along the way
    void Choose(float value);
    void PlaceHandle();

    Ref<Object> m_Handle;
    float m_Value = 0, m_HandleSize = 0.2f, m_MinSize = 0.1f;
    float m_Grip = 0;  // from the handle's start to the finger
    int m_Finger = 0;  // of several that drag it, the last to begin
    int m_Steps = 0;
    bool m_Vertical = false;
};
