#pragma once

#include <optional>
#include <set>

#include "core/common/singleton_component.h"
#include "engine/stage/canvas/button.h"
#include "engine/stage/input/pointer_events.h"
#include "state/options.h"

// A base with a knob, its child "Stick". The value is the knob's offset as a share of its travel, at most 1 long.
class JoystickBase : public Component {
public:
    glm::vec2 Value() const { return _position; }
    void SetKnob(glm::vec2 offset);

    void OnAwake() override;

private:
    static constexpr float _radius = 100;

    Ref<Object> _stick;
    glm::vec2 _position{0};
};

// The stick that stays in its place. It follows the first finger on it.
class JoystickController_Normal final : public JoystickBase, public PointerTarget {
public:
    void Init();

    bool WantsDrag() const override { return true; }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDragBegin(const PointerEvent& event) override { OnPointerDown(event); }
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override { OnPointerUp(event); }

    void Fields(auto& f) { f("_shouldResetPosition", _shouldResetPosition); }

private:
    bool _shouldResetPosition = true;
    bool m_isDragging = false;
    std::optional<int> m_Finger;
};

// The stick that appears where a finger comes down. The touch surface feeds it.
class JoystickController_Free final : public SingletonComponent<JoystickController_Free, JoystickBase> {
public:
    void SetActive(bool flag);
    void OnBeginPress(const PointerEvent& event);
    void OnDrag(const PointerEvent& event);
    void OnEndDrag(const PointerEvent* event);  // null: only lets go

    void OnAwake() override;
    void Fields(auto& f) { f("touchSurface", m_TouchSurface); }

    float m_ScaleSize = 1.5f;

private:
    Button* ButtonBeneathSurface(glm::vec2 position) const;
    glm::vec2 InDragArea(const PointerEvent& event) const;

    Ref<Graphic> m_TouchSurface;
    std::optional<int> m_TapID;  // of the finger that holds it
    Ref<Button> m_Button;        // found beneath the finger when it came down
};

// A clear surface over the map that passes touches to the free stick, and lets go of it while two fingers drag.
class JoystickTouchEventHandler final : public SingletonComponent<JoystickTouchEventHandler>, public PointerTarget {
public:
    void Initialize();

    bool WantsDrag() const override { return true; }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDragBegin(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnDragEnd(const PointerEvent& event) override;

private:
    std::set<int> m_DraggingFingers;
};

// Shows the kind of stick that the options choose, and gives the player its value.
class JoystickManager final : public SingletonComponent<JoystickManager> {
public:
    void Show(JOYSTICK_TYPE type, glm::vec2 position, PAD_SIZE padSize);  // all of the four below
    void SetActive(bool flag);
    void SetType(JOYSTICK_TYPE type);
    void SetViewPosition(glm::vec2 position, PAD_SIZE padSize);  // from the centre of the area, and kept inside it
    void Initialize();                                           // forgets the fingers

    // The deflection of the stick on the screen; while that rests, of the keys or the pad.
    glm::vec2 GetPosition() const;

    // How far the image may be from the centre of the area along each axis; 0 if it is the larger one.
    static glm::vec2 GetAreaSize(const Object& area, const Object& image);

    void Start() override;

    void Fields(auto& f) {
        f("joystick", joystick);
        f("joystickFree", joystickFree);
        f("checkAreaRect", checkAreaRect);
    }

private:
    void ShowKindInUse();

    Ref<JoystickController_Normal> joystick;
    Ref<JoystickController_Free> joystickFree;
    Ref<Object> checkAreaRect;
    JOYSTICK_TYPE m_eJoySticjType = JOYSTICK_TYPE::NORMAL;
    bool m_Active = true;
};

// For trying a stick out: moves its object by the stick's value.
class JoystickMovingCube final : public Component {
public:
    void Update() override;
};
