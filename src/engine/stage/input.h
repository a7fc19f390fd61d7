#pragma once

#include "engine/base/callback.h"
#include "engine/base/object.h"

#include <span>
#include <string>
#include <vector>

#include <glm/vec2.hpp>

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

// Began, Ended and Canceled show for exactly one frame; a tap shorter than a frame takes two.
struct Touch {
    int id = 0;             // the left mouse button is 0, its other buttons are negative
    glm::vec2 position{0};  // canvas units from the centre, y up
    TouchPhase phase = TouchPhase::Began;
};

// What the player does, sampled once a frame. Devices and tests feed it; screens read it.
class Input {
public:
    static Input& Current();
    Input();
    ~Input();

    // From the device or a test, at any time; seen from the next frame on.
    void Press(int id, glm::vec2 position);
    void Move(int id, glm::vec2 position);
    void Release(int id, glm::vec2 position);
    void PressBack();
    void SetStick(glm::vec2 direction) { m_Stick = direction; }  // arrows, WASD and the pad, -1 to 1
    void CancelAll();                                            // on pause and resume: nothing stays held

    void BeginFrame();  // the world's input phase

    // Raw touches, whatever the gate says.
    std::span<const Touch> Touches() const { return m_Touches; }
    glm::vec2 Stick() const { return m_Stick; }
    bool BackPressed() const { return m_Back; }  // in this frame; whoever serves it asks the gate

    // The gate governs canvas events and the back key: open while the switch is on and nothing holds it shut.
    bool GateSwitch() const { return m_GateSwitch; }
    void SetGateSwitch(bool on) { m_GateSwitch = on; }
    void AddGateCondition(std::function<bool()> isOpen) { m_GateConditions.push_back(std::move(isOpen)); }
    bool IsGateOpen() const;

private:
    struct Event {
        int id;
        glm::vec2 position;
        TouchPhase phase;
    };

    std::vector<Touch> m_Touches;
    std::vector<Event> m_Waiting;
    std::vector<std::function<bool()>> m_GateConditions;
    glm::vec2 m_Stick{0};
    bool m_Back = false, m_BackWaiting = false;
    bool m_GateSwitch = true;
};
