#pragma once

#include <optional>
#include <vector>

#include "core/input/custom_input.h"
#include "engine/base/objects/object.h"

// Looks at each frame's sample and raises the touch manager's events.
class IGestureDetector {
public:
    virtual ~IGestureDetector() = default;
    virtual void Enqueue(const CustomInput& input) = 0;
};

class TouchDetector final : public Component, public IGestureDetector {
public:
    void Enqueue(const CustomInput& input) override;
};

class DragDetector final : public Component, public IGestureDetector {
public:
    void Enqueue(const CustomInput& input) override;
};

// A flick starts with an acceleration and completes when the finger leaves while still fast.
class FlickDetector final : public Component, public IGestureDetector {
public:
    void Enqueue(const CustomInput& input) override;

    void Fields(auto& f) {
        f("LevelingFrameCount", LevelingFrameCount);
        f("DetectAcceleration", DetectAcceleration);
        f("DefeatSpeed", DefeatSpeed);
        f("MinFlickDistance", MinFlickDistance);
        f("ContinuousDetect", ContinuousDetect);
    }

private:
    void Measure(CustomInput& now) const;
    void Follow(CustomInput& now, const CustomInput& before);
    void End(CustomInput& now, const CustomInput& before);

    int LevelingFrameCount = 5;  // samples in the window
    float DetectAcceleration = 1000;
    float DefeatSpeed = 100;  // a slower finger no longer flicks
    float MinFlickDistance = 0;
    bool ContinuousDetect = true;  // may start again within one touch

    std::vector<CustomInput> pastInputs;  // oldest first
    std::optional<CustomInput> FlickStartInput;
    bool IsDetected = false;  // during this touch
};
