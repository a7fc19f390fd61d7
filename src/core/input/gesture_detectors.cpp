#include "core/input/gesture_detectors.h"

#include <glm/geometric.hpp>

#include "core/input/tulvik_touch_manager.h"

void TouchDetector::Enqueue(const CustomInput& input) {
    if (input.IsDown) tulvikTouchManager::I()->TouchStart({input});
    if (input.IsUp) tulvikTouchManager::I()->TouchEnd({input});
}

void DragDetector::Enqueue(const CustomInput& input) {
    if (input.IsDrag) tulvikTouchManager::I()->Drag({input});
}

void FlickDetector::Enqueue(const CustomInput& input) {
    if (!input.IsDown && !input.IsDrag && !input.IsUp) return;
    CustomInput now = input;
    const bool isFirst = pastInputs.empty();
    if (!isFirst) {
        Measure(now);
        Follow(now, pastInputs.back());
        if (now.IsUp) return End(now, CustomInput(pastInputs.back()));
    }
    pastInputs.push_back(now);
    while (static_cast<int>(pastInputs.size()) > LevelingFrameCount) pastInputs.erase(pastInputs.begin());
}

void FlickDetector::Measure(CustomInput& now) const {
    const CustomInput& oldest = pastInputs.front();
    now.MovedDistance = now.ScreenPosition - oldest.ScreenPosition;
    now.LevelingTime = static_cast<float>(now.Time - oldest.Time);
    now.LevelingOriginSpeedVector = oldest.SpeedVector();
}

void FlickDetector::Follow(CustomInput& now, const CustomInput& before) {
    const float speed = glm::length(now.SpeedVector());
    if (before.IsFlicking) {
        now.IsFlicking = speed > DefeatSpeed;
        if (!now.IsFlicking) FlickStartInput.reset();
        return;
    }
    const bool accelerates = glm::length(now.AccelerationVector()) > DetectAcceleration && speed > 0.0001f;
    if (!accelerates || (IsDetected && !ContinuousDetect)) return;
    now.IsFlicking = IsDetected = true;
    FlickStartInput = now;
    tulvikTouchManager::I()->FlickStart({pastInputs.front(), now});
}

void FlickDetector::End(CustomInput& now, const CustomInput& before) {
    const bool completes = now.IsFlicking && FlickStartInput &&
                           glm::distance(FlickStartInput->ScreenPosition, now.ScreenPosition) > MinFlickDistance;
    IsDetected = false;
    pastInputs.clear();
    if (!completes) return;
    now.IsFlicking = false;
    FlickStartInput.reset();
    tulvikTouchManager::I()->FlickComplete({before, now});
}
