#pragma once

#include <glm/vec3.hpp>

// Moves a point along a straight line at constant speed. Its owner advances it.
class VectorLerp {
public:
    // With a duration of 0 it stays at its start.
    void Start(glm::vec3 start, glm::vec3 end, float seconds) {
        m_NowPosition = start;
        m_EndPosition = end;
        m_TimeScale = seconds;
        m_MovePosition = seconds > 0 ? (end - start) / seconds : glm::vec3(0);
    }
    void Initialize() { m_TimeScale = 0; }  // stops it where it is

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
    glm::vec3 m_NowPosition{0}, m_EndPosition{0}, m_MovePosition{0};  // the last one is the velocity, per second
    float m_TimeScale = 0;                                            // seconds left
};
