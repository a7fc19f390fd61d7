#pragma once

#include <optional>

#include "engine/base/text/fields.h"
#include "engine/stage/input/pointer_events.h"

class ScrollBar;

// A window onto a larger content, moved along one axis by drag, glide and wheel. Its own rectangle is the window. The
// content is its child, anchored with its pivot at the edge where it begins. The content's position is the only state,
// so code may write it at any time.
class ScrollView : public Component, public PointerTarget {
public:
    bool horizontal = false, vertical = true;  // vertical wins

    float Position() const;  // 0 shows the beginning; grows forward
    void SetPosition(float position);
    float MaxPosition() const;  // 0: all fits
    void Stop() { m_Speed = 0; }
    bool IsMoving() const { return m_Finger || m_Speed != 0; }

    Object* Content() const { return m_Content; }
    ScrollBar* Bar() const { return m_Bar; }

    void OnAwake() override;
    void OnDisable() override;
    bool WantsPress() const override { return false; }
    bool WantsDrag() const override { return MaxPosition() > 0; }
    bool PrefersDrag(glm::vec2 way) const override;
    bool OnPressInside() override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;
    bool WantsWheel() const override { return MaxPosition() > 0; }
    void OnWheel(float notches) override;

    void Fields(auto& f) {
        f("content", m_Content);
        f("bar", m_Bar, Optional);
        f("horizontal", horizontal);
        f("vertical", vertical);
    }

private:
    bool Step();
    void FollowFinger();
    int Axis() const { return vertical ? 1 : 0; }
    float Direction() const;
    float Overshoot(float position) const;  // beyond which end, and how far
    void OnBar();
    void UpdateBar();

    Ref<Object> m_Content;
    Ref<ScrollBar> m_Bar;
    float m_Speed = 0;            // units a second
    float m_LastPosition = 0;     // of the last step in a drag
    std::optional<int> m_Finger;  // drags it; of several, the last to begin
};
