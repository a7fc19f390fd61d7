#pragma once

#include <glm/vec2.hpp>

#include "engine/base/component.h"

// Moves the texture of the thing beside it. With the plain look it moves only in every second frame, or more rarely.
class UVScroll final : public Component {
public:
    void Start() override;
    void Update() override;

    void Fields(auto& f) {
        f("speed", speed);
        f("skipFrameMax", skipFrameMax);
    }

private:
    glm::vec2 speed{1};  // hundredths of the texture a second
    int skipFrameMax = 1;
    int skipFrame = 0;
    double updateTime = 0;  // when the offset was last brought back below 1
};

// Switches its object off once the particle effect on it has died down.
class DisableParticle final : public Component {
public:
    void OnEnable() override { StartRoutine(WaitForEnd()); }

private:
    Routine WaitForEnd();
};
