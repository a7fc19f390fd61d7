#pragma once

#include <glm/vec3.hpp>

// A straight, even way from one point to another. Whoever owns it steps it with his own time.
class VectorLerp {
public:
    // Without a time it stays at its start.
    void Start(glm::vec3 start, glm::vec3 end, float seconds) {
        m_NowPosition = start;
        m_EndPosition = end;
        m_TimeScale = seconds;
        m_MovePosition = seconds > 0 ? (end - start) / seconds : glm::vec3(0);
    }
    void Initialize() { m_TimeScale = 0; }  // it ends where it is

    void UpdatePosition(float step) {
        if (!isActive()) return;
        m_NowPosition += m_MovePosition * step;
        m_TimeScale -= step;
        if (isActive()) return;
        m_NowPosition = m_EndPosition;
        m_TimeScale = 0;
    }

    glm::vec3 GetPosition() const { return m_NowPosition; }
    bool isActive() const { return m_TimeScale > 0; }

private:
    glm::vec3 m_NowPosition{0}, m_EndPosition{0}, m_MovePosition{0};  // the last one a second
    float m_TimeScale = 0;                                            // seconds left
};
