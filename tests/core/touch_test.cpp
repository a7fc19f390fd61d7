/*
 * Feeds made-up finger movements into the input and checks which gestures the touch manager
 * reports, and in what order. Each event the manager offers adds a word to a log. Press, Move and
 * Release change the finger, let frames pass and hand back the words gathered meanwhile. The last
 * test reads the state of the first touch directly instead.
 */
#include "core/input/q_touch.h"
#include "core/input/tulvik_touch_manager.h"
#include "engine/stage/input/input.h"
#include "rig/world_test.h"

namespace {

// Flicks depend on speed, so the length of a frame is fixed: 30 units in one frame are 1800 a
// second.
constexpr double sixtieth = 1.0 / 60;

class TouchTest : public WorldTest {
protected:
    TouchTest() {
        // The input has to begin its frame in every frame, in the input phase.
        world.OnPhase(Phase::Input, [this] { input.BeginFrame(); });
        Object& object = world.Create("touches");
        manager = &object.AddComponent<tulvikTouchManager>();
        object.AddComponent<TouchDetector>();
        object.AddComponent<DragDetector>();
        object.AddComponent<FlickDetector>();
        Listen(manager->TouchStart, "down ");
        Listen(manager->TouchEnd, "up ");
        Listen(manager->Drag, "drag ");
        Listen(manager->FlickStart, "flick ");
        Listen(manager->FlickComplete, "complete ");
        Frames(1, sixtieth);
    }

    // Ties a word to an event, so the order of words in the log is the order of the reports.
    template <class Event>
    void Listen(Subscribers<Event>& event, const char* word) {
        event.Add(Callback<Event>(manager, [this, word](const Event&) { log += word; }));
    }

    // Moves the finger there and lets the frames pass; returns the gestures that were reported.
    std::string Move(float x, int frames = 1) {
        input.Move(0, {x, 0});
        Frames(frames, sixtieth);
        return std::exchange(log, {});
    }
    std::string Press(float x) {
        input.Press(0, {x, 0});
        Frames(1, sixtieth);
        return std::exchange(log, {});
    }
    std::string Release(float x) {
        input.Release(0, {x, 0});
        Frames(1, sixtieth);
        return std::exchange(log, {});
    }

    Input input;
    std::string log;
    Ref<tulvikTouchManager> manager;
};

TEST_F(TouchTest, AFastFingerFlicks) {
    EXPECT_EQ(Press(0), "down ");
    EXPECT_EQ(Move(30), "drag flick ");
    // The flick is reported once, when the finger becomes fast, and not again while it stays so.
    EXPECT_EQ(Move(50), "drag ");
    EXPECT_EQ(Move(70), "drag ");
    EXPECT_EQ(Release(90), "up complete ");
    // The finger jumps from 90 back to 0 between touches, and that distance must not count as
    // movement.
    EXPECT_EQ(Press(0), "down ") << "the next touch is measured afresh";
    EXPECT_EQ(Release(0), "up ");
}

TEST_F(TouchTest, ASlowedFingerNoLongerFlicksButMayAgain) {
    Press(0);
    EXPECT_EQ(Move(30), "drag flick ");
    EXPECT_EQ(Move(30, 2), "drag drag ") << "a resting finger drags";
    // A rest of ten frames ends the flick, so the next 30 units start a new one. The words are
    // dropped but the log is still emptied.
    Move(30, 10);
    EXPECT_EQ(Move(60), "drag flick ");
    Move(60, 12);
    EXPECT_EQ(Release(60), "up ") << "at rest when released";
}

TEST_F(TouchTest, ASecondFingerIsNotFollowed) {
    Press(0);
    input.Press(1, {200, 0});
    // The second finger is 200 units away and adds neither a press nor a flick to the log.
    EXPECT_EQ(Move(0), "drag ");
    input.Release(1, {200, 0});
    EXPECT_EQ(Move(0), "drag ");
    EXPECT_EQ(Release(0), "up ");
}

TEST_F(TouchTest, TheFirstTouchIsReadAsItStands) {
    EXPECT_EQ(qTouch::GetTouch(), eTouchInfo::None);
    EXPECT_EQ(qTouch::GetTouchPosition(), glm::vec3(0));
    Press(40);
    // Each helper runs a single frame here, so the phase read is that of the frame just past.
    EXPECT_EQ(qTouch::GetTouch(), eTouchInfo::Began);
    EXPECT_EQ(qTouch::GetTouchPosition(), glm::vec3(40, 0, 0));
    Move(50);
    EXPECT_EQ(qTouch::GetTouch(), eTouchInfo::Moved);
    Release(50);
    EXPECT_EQ(qTouch::GetTouch(), eTouchInfo::Ended);
}

}  // namespace
