#pragma once

#include "engine/stage/animation/animator.h"
#include "town/frame/facility_state.h"
#include "ui/animation/ui_animation.h"

// The night between two days: the only place where the calendar advances. It ends with an auto-save of the new day.
class Town_02_State_DayChange final : public FacilityState {
public:
    Routine Initialize() override;

    void Fields(auto& f) {
        FacilityState::Fields(f);
        f("uiClock", uiClock);
        f("uiClockAnimation", uiClockAnimation);
        f("sky", sky);
    }

private:
    Routine _UpdateState();
    Routine TurnClock();

    Ref<Animator> uiClock;  // its hands
    Ref<UIAnimation> uiClockAnimation;
    Ref<Animator> sky;  // from night to morning, while the hands turn
};
