#pragma once

#include <glm/vec2.hpp>

class Object;

// Shakes a layer of the screen in real time. Every frame of it takes two numbers of the game's random table.
class ScreenShake {
public:
    void Start(float seconds, glm::vec2 amplitude, float delay = 0);
    void Step(Object& layer);  // once a frame

private:
    float m_Duration = 0;  // 0: at rest
    float m_Delay = 0;
    float m_Elapsed = 0;  // since it was requested, or since it began to move
    bool m_IsMoving = false;
    glm::vec2 m_Amplitude{0};
};
