#include "engine/stage/controls.h"

#include "engine/base/world.h"
#include "engine/stage/animator.h"
#include "engine/stage/scroll_view.h"
#include "engine/stage/timeline.h"

Controls::Controls(World& world) {
    world.OnPhase(Phase::Input, [this] {
        input.BeginFrame();
        m_Pointers.Step();
    });
    world.OnPhase(Phase::Scroll, [&world] { ScrollView::StepAll(world.clock.UnscaledDelta()); });
    world.OnPhase(Phase::Animation, [&world] { Animator::StepAll(world.clock.Delta()); });
    world.OnPhase(Phase::Timeline, [&world] { Timeline::StepAll(world.clock.Delta()); });
}
