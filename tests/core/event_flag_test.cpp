/*
 * Checks that a component built from a template compares an event flag with its value once, after
 * the reset phase of the global state has ended, and fires the animator's trigger when the
 * comparison holds.
 */
#include "engine/base/at.h"
#include "engine/stage/animation/animator.h"
#include "rig/frame_test.h"

namespace {

using EventFlagTest = FrameTest;

TEST_F(EventFlagTest, AnAnimationAsksItsFlagOnceLoadingHasEnded) {
    world.templates.LoadText(R"(<templates>
        <graph name="gate"><trigger name="Open"/><state name="closed" loop="true"/><state name="open" loop="true"/>
            <any><to state="open" when="Open"/></any></graph>
        <template name="Gate"><Animator graph="gate"/><AnimationTriggerSetToEventFlag animator="."
            triggerName="Open" flagLabel="Flag_007" conparisonLabel="COMPL_03" value="2"/></template></templates>)",
                             "gate.xml");
    auto& game = *GlobalParam::I();
    const auto isOpen = [&](int flag) {
        game.InitializeFlagReset();  // as while a game is loaded
        const auto* gate = world.Instantiate("Gate")->GetComponent<Animator>();
        Frames(3);
        game.Initialize();
        // Set before the first frame after Initialize, so this is the value the component gets to
        // see: 2 opens the gate, 1 leaves it closed.
        At(game.eventFlag, FlagLabel::Flag_007) = flag;
        Frames(3);
        // In the run that began with 1, a component still watching the flag would open the gate
        // now.
        At(game.eventFlag, FlagLabel::Flag_007) = 2;  // too late
        Frames(3);
        return gate->CurrentState() == AnimationId("Base Layer.open");
    };
    EXPECT_TRUE(isOpen(2));
    EXPECT_FALSE(isOpen(1));
}

}  // namespace
