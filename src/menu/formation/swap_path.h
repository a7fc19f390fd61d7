#pragma once

#include <cmath>
#include <numbers>

// How two members change places on the formation page.
namespace SwapPath {

inline constexpr float m_FUNC_TIME = 0.25f;  // seconds
inline constexpr float m_MOVE_Y = 16;        // height of the windows' arc

// The share of the way that is covered after so many seconds.
inline float Progress(float seconds) {
    const float t = std::fmin(seconds / m_FUNC_TIME, 1.0f);
    return 0.5f * (1 - std::cos(std::numbers::pi_v<float> * t));
}

inline float Height(float progress) { return std::sin(std::numbers::pi_v<float> * progress) * m_MOVE_Y; }

}  // namespace SwapPath
