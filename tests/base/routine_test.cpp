#include "rig/world_test.h"

namespace {

struct Host : Component {};

class RoutineTest : public WorldTest {
protected:
    Component& host = world.Create("host").AddComponent<Host>();
};

Routine ShowCard(std::vector<long>* shownIn) {
    shownIn->push_back(World::Current().clock.FrameCount());
    co_await NextFrame();
}

Routine ShowCards(std::vector<long>* shownIn) {
    for (int i = 0; i < 5; ++i) co_await ShowCard(shownIn);
}

Routine Nothing() { co_return; }

Routine AwaitNothingOften(int* done) {
    for (int i = 0; i < 100; ++i) co_await Nothing();
    *done = 1;
}

// Tells when its locals are destroyed.
struct Farewell {
    std::string* log;
    ~Farewell() { *log += "gone "; }
};

struct Page : Component {
    Routine Open(std::string* log) {
        const Farewell local{log};
        for (;;) {
            *log += "step ";
            co_await NextFrame();
        }
    }
};

Routine AwaitPage(Page* page, std::string* log) {
    co_await page->Open(log);
    *log += "after ";
}

TEST_F(RoutineTest, StartsAtOnceAndStepsOncePerFrame) {
    std::vector<long> shownIn;
    const auto handle = host.StartRoutine(ShowCards(&shownIn));
    EXPECT_EQ(shownIn, std::vector<long>{0}) << "the first step runs within the call";
    Frames(4);
    EXPECT_EQ(shownIn, (std::vector<long>{0, 1, 2, 3, 4}));
    EXPECT_TRUE(handle.IsRunning());
    Frames(1);
    EXPECT_FALSE(handle.IsRunning()) << "the whole ends on the sixth frame";
}

TEST_F(RoutineTest, NestedOnesThatNeverWaitCostNoFrame) {
    int done = 0;
    host.StartRoutine(AwaitNothingOften(&done));
    EXPECT_EQ(done, 1);
}

TEST_F(RoutineTest, EndsWithTheObjectWhoseMemberItIs) {
    std::string log;
    world.templates.LoadText("<scene name='Shop'/>", "shop.xml");
    world.LoadScene("Shop");
    Frames(1);
    auto& page = world.Create("page", world.FindScene("Shop")).AddComponent<Page>();
    const auto handle = host.StartRoutine(AwaitPage(&page, &log));
    Frames(1);
    world.UnloadScene("Shop");
    EXPECT_EQ(log, "step step ");
    Frames(1);
    EXPECT_EQ(log, "step step gone after ") << "its locals go, the one awaiting it goes on";
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(RoutineTest, EndsWhenItsHostIsSwitchedOffOrDestroyed) {
    for (const bool destroyed : {false, true}) {
        std::string log;
        Object& object = world.Create("window");
        auto& window = object.AddComponent<Host>();
        auto& page = world.Create("page").AddComponent<Page>();
        const auto handle = window.StartRoutine(page.Open(&log));
        Frames(1);
        if (destroyed) {
            world.Destroy(&object);
        } else {
            object.SetActive(false);
            object.SetActive(true);
        }
        EXPECT_FALSE(handle.IsRunning());
        Frames(2);
        EXPECT_EQ(log, "step step gone ");
    }
}

TEST_F(RoutineTest, MayStopOrDestroyItselfAndRunsOnToItsNextWait) {
    struct Suicidal : Component {
        Routine Run(std::string* log) {
            World::Current().Destroy(&GetObject());
            *log += "still here ";
            co_await NextFrame();
            *log += "never";
        }
    };
    std::string log;
    auto& component = world.Create("x").AddComponent<Suicidal>();
    component.StartRoutine(component.Run(&log));
    Frames(3);
    EXPECT_EQ(log, "still here ");
}

Routine Waits(std::string* log, bool* open) {
    co_await WaitSeconds{0.5};
    *log += "half a second ";
    co_await WaitUntil{[open] { return *open; }};
    *log += "open ";
    co_await WaitFrames{3};
    *log += "three frames";
}

TEST_F(RoutineTest, WaitsForGameTimeConditionsAndFrames) {
    std::string log;
    bool open = true;
    world.clock.timeScale = 2;
    host.StartRoutine(Waits(&log, &open));
    Frames(7);
    EXPECT_EQ(log, "");
    Frames(1);
    EXPECT_EQ(log, "half a second open ") << "0.5 s at double speed are 7.5 frames; a condition that holds costs none";
    Frames(2);
    EXPECT_EQ(log, "half a second open ");
    Frames(1);
    EXPECT_EQ(log, "half a second open three frames");
}

TEST_F(RoutineTest, WorkIsCutIntoSlicesByTheGivenClock) {
    double clock = 0;
    WorkSlice slice([&] { return clock; });
    int pauses = 0;
    for (int unit = 1; unit <= 69; ++unit) {
        clock = unit * 0.2;
        pauses += slice.IsOver();
    }
    EXPECT_EQ(pauses, 34);
    for (int unit = 0; unit < 10; ++unit) EXPECT_FALSE(slice.IsOver()) << "a still clock never pauses";
}

}  // namespace
