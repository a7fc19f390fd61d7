#pragma once

#include <functional>
#include <glm/vec2.hpp>
#include <optional>
#include <span>
#include <vector>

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
    Input(const Input&) = delete;
    Input& operator=(const Input&) = delete;

    // From the device or a test, at any time; seen from the next frame on.
    void Press(int id, glm::vec2 position) { m_Waiting.push_back({id, position, TouchPhase::Began}); }
    void Move(int id, glm::vec2 position) { m_Waiting.push_back({id, position, TouchPhase::Moved}); }
    void Release(int id, glm::vec2 position) { m_Waiting.push_back({id, position, TouchPhase::Ended}); }
    void PressBack() { m_BackWaiting = true; }
    void SetStick(glm::vec2 direction) { m_Stick = direction; }  // arrows, WASD and the pad, at most 1 long
    void SetMouse(std::optional<glm::vec2> position) { m_Mouse = position; }  // none: it has left the window
    void TurnWheel(float notches) { m_WheelWaiting += notches; }              // positive: away from the player
    void CancelAll();                                                         // on pause and resume: nothing stays held

    void BeginFrame();  // the world's input phase

    // Raw touches, whatever the gate says.
    std::span<const Touch> Touches() const { return m_Touches; }
    glm::vec2 Stick() const { return m_Stick; }
    std::optional<glm::vec2> Mouse() const { return m_Mouse; }
    float Wheel() const { return m_Wheel; }
    bool BackPressed() const { return m_Back; }  // in this frame; the caller checks the gate

    // The gate governs canvas events and the back key: open while the switch is on and every condition holds.
    bool GateSwitch() const { return m_GateSwitch; }
    void SetGateSwitch(bool on) { m_GateSwitch = on; }
    void AddGateCondition(std::function<bool()> isOpen) { m_GateConditions.push_back(std::move(isOpen)); }
    bool IsGateOpen() const;

private:
    bool Apply(const Touch& event);  // false: this frame already shows a change of that touch

    std::vector<Touch> m_Touches;
    std::vector<Touch> m_Waiting;  // events of the devices, as touches of that phase
    std::vector<std::function<bool()>> m_GateConditions;
    std::optional<glm::vec2> m_Mouse;
    glm::vec2 m_Stick{0};
    float m_Wheel = 0, m_WheelWaiting = 0;
    bool m_Back = false, m_BackWaiting = false;
    bool m_GateSwitch = true;
};
