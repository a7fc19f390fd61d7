#pragma once

#include <glm/vec2.hpp>
#include <string>

#include "engine/base/objects/component.h"
#include "engine/stage/animation/animator.h"
#include "tables/ComparisonOperationLabel.h"
#include "tables/FlagLabel.h"

// Scrolls the texture of its object. In the fast quality mode it moves only in every second frame, or less often.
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

// Marks a place in a scene for those who edit it.
class ViewPosition final : public Component {};

// Sets an animation's trigger if a flag condition holds when the scene opens.
class AnimationTriggerSetToEventFlag final : public Component {
public:
    void Start() override { StartRoutine(SetTrigger()); }

    void Fields(auto& f) {
        f("animator", animator, Optional);
        f("triggerName", triggerName);
        f("flagLabel", flagLabel);
        f("conparisonLabel", conparisonLabel);
        f("value", value);
    }

private:
    Routine SetTrigger();

    Ref<Animator> animator;
    std::string triggerName;
    FlagLabel flagLabel = FlagLabel::NONE;
    ComparisonOperationLabel conparisonLabel = ComparisonOperationLabel::NONE;
    int value = 0;
};
