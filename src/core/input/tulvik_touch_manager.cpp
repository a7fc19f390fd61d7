#include "core/input/tulvik_touch_manager.h"

#include <algorithm>

#include "engine/base/objects/world.h"
#include "engine/stage/input/input.h"

void tulvikTouchManager::Start() {
    for (IGestureDetector* detector : {static_cast<IGestureDetector*>(GetComponent<TouchDetector>()),
                                       static_cast<IGestureDetector*>(GetComponent<DragDetector>()),
                                       static_cast<IGestureDetector*>(GetComponent<FlickDetector>())})
        if (detector) Detectors.push_back(detector);
}

void tulvikTouchManager::Update() {
    const CustomInput input = Sample();
    for (IGestureDetector* detector : Detectors) detector->Enqueue(input);
    lastInput = input;
}

// The finger followed before, by its id; a frame without one goes back to id 0, which the next first finger has.
CustomInput tulvikTouchManager::Sample() const {
    CustomInput input;
    input.Time = World::Current().clock.Time();
    const auto touches = Input::Current().Touches();
    const auto touch = std::find_if(touches.begin(), touches.end(), [&](const Touch& candidate) {
        return lastInput ? candidate.id == lastInput->TouchId : candidate.phase == TouchPhase::Began;
    });
    if (touch == touches.end()) return input;

    input.TouchId = touch->id;
    input.ScreenPosition = touch->position;
    input.IsDown = touch->phase == TouchPhase::Began;
    input.IsDrag = touch->phase == TouchPhase::Moved || touch->phase == TouchPhase::Stationary;
    input.IsUp = !input.IsDown && !input.IsDrag;
    if (!lastInput) return input;
    input.DeltaTime = static_cast<float>(input.Time - lastInput->Time);
    if (!input.IsDown) input.DeltaPosition = input.ScreenPosition - lastInput->ScreenPosition;
    return input;
}
