#pragma once

#include <glm/vec2.hpp>

// What one followed touch did in a frame. Lengths are canvas units, times seconds.
struct CustomInput {
    glm::vec2 ScreenPosition{0};
    glm::vec2 DeltaPosition{0};  // since the frame before
    float DeltaTime = 0;
    double Time = 0;
    bool IsDown = false, IsUp = false, IsDrag = false;  // at most one; a resting finger drags too
    int TouchId = 0;

    // Measured by the flick detector against the oldest sample of its window.
    bool IsFlicking = false;
    float LevelingTime = 0;
    glm::vec2 MovedDistance{0};
    glm::vec2 LevelingOriginSpeedVector{0};

    glm::vec2 SpeedVector() const { return LevelingTime < 0.0001f ? glm::vec2(0) : MovedDistance / LevelingTime; }
    glm::vec2 AccelerationVector() const {
        return LevelingTime < 0.0001f ? glm::vec2(0) : (SpeedVector() - LevelingOriginSpeedVector) / LevelingTime;
    }
};

struct CustomInputEventArgs {
    CustomInput Input;
};

struct FlickEventArgs {
    CustomInput StartInput, EndInput;
};
