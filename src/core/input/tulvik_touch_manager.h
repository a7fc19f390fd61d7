#pragma once

#include <optional>
#include <vector>

#include "core/common/singleton_component.h"
#include "core/input/custom_input.h"
#include "core/input/gesture_detectors.h"
#include "engine/base/objects/callback.h"

// Tracks one finger, or the left mouse button, and raises events for it regardless of the input gate.
class tulvikTouchManager final : public SingletonComponent<tulvikTouchManager> {
public:
    Subscribers<CustomInputEventArgs> TouchStart, TouchEnd;
    Subscribers<CustomInputEventArgs> Drag;  // in every frame in which it stays down
    Subscribers<FlickEventArgs> FlickStart, FlickComplete;

    void Start() override;
    void Update() override;

private:
    CustomInput Sample() const;

    std::vector<IGestureDetector*> Detectors;  // parts of the same object, which live as long as this one
    std::optional<CustomInput> lastInput;
};
