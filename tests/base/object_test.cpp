#include "engine/base/objects/callback.h"
#include "rig/world_test.h"

namespace {

std::string g_Log;

struct Witness : Component {
    std::string Who() const { return GetObject().Name() + " "; }
    void OnAwake() override { g_Log += "awake:" + Who(); }
    void Start() override { g_Log += "start:" + Who(); }
    void OnEnable() override { g_Log += "on:" + Who(); }
    void OnDisable() override { g_Log += "off:" + Who(); }
    void Update() override { g_Log += "update:" + Who(); }
    void OnDestroy() override { g_Log += "destroy:" + Who(); }
};

// A part that finds at its start that it has nothing to do.
struct Retiring : Witness {
    void Start() override {
        Witness::Start();
        SetEnabled(false);
    }
    void FixedUpdate() override { g_Log += "step:" + Who(); }
};

// Made in the middle of a frame.
struct Maker : Component {
    void FixedUpdate() override {
        if (!std::exchange(made, true)) World::Current().Create("late").AddComponent<Retiring>();
    }
    bool made = false;
};

class ObjectTest : public WorldTest {
protected:
    ObjectTest() { g_Log.clear(); }
    std::string TakeLog() { return std::exchange(g_Log, {}); }
};

TEST_F(ObjectTest, HooksFollowTheActiveState) {
    Object& parent = world.Create("parent");
    parent.SetActive(false);
    Object& child = world.Create("child", &parent);
    child.AddComponent<Witness>();
    Frames(1);
    EXPECT_EQ(TakeLog(), "awake:child ") << "the creation hook runs although inactive, Start waits";
    parent.SetActive(true);
    EXPECT_EQ(TakeLog(), "on:child ");
    Frames(1);
    EXPECT_EQ(TakeLog(), "start:child update:child ");
    parent.SetActive(true);
    child.SetActive(false);
    child.SetActive(true);
    Frames(1);
    EXPECT_EQ(TakeLog(), "off:child on:child update:child ");
    world.Destroy(&parent);
    EXPECT_EQ(TakeLog(), "off:child destroy:child ");
    Frames(1);
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(ObjectTest, StartComesFirstAndMayBeTheEnd) {
    world.Create("early").AddComponent<Retiring>();
    world.Create("maker").AddComponent<Maker>();
    world.Frame(0.05);  // a slow one has several steps
    world.Frame(0.05);
    EXPECT_EQ(TakeLog(), "awake:early on:early start:early off:early awake:late on:late start:late off:late ");
}

TEST_F(ObjectTest, EverythingHeldReadsAsEmptyAfterDeath) {
    Object& object = world.Create("door");
    auto& door = object.AddComponent<Witness>();
    const Ref<Witness> reference = &door;
    int calls = 0;
    const Callback<> callback(&door, [&] { ++calls; });
    Subscribers<int> subscribers;
    auto& other = world.Create("other").AddComponent<Witness>();
    subscribers.Add(Callback<int>(&door, [&](int n) { calls += n; }));
    subscribers.Add(Callback<int>(&other, [&](int n) { calls += 10 * n; }));
    callback();
    subscribers(1);
    EXPECT_EQ(calls, 12);

    world.Destroy(&object);
    EXPECT_EQ(reference, nullptr);
    EXPECT_EQ(world.FindObject("door"), nullptr);
    EXPECT_FALSE(callback);
    callback();
    subscribers(1);
    EXPECT_EQ(calls, 22);
}

TEST_F(ObjectTest, AHandlerMayReplaceItselfWhileItRuns) {
    auto& owner = world.Create("owner").AddComponent<Witness>();
    std::string log;
    Callback<> handler;
    handler = Callback<>(&owner, [&, text = std::string("a long enough text to live on the heap ")] {
        handler = Callback<>(&owner, [&] { log += "new "; });
        log += text;
    });
    handler();
    handler();
    EXPECT_EQ(log, "a long enough text to live on the heap new ");
}

// Takes the lent object back to the pool when the screen that borrowed it dies.
struct Borrower : Component {
    Ref<Object> loan, pool;
    void OnDestroy() override {
        if (loan) loan->SetParent(pool);
    }
};

TEST_F(ObjectTest, ALentObjectOutlivesTheTreeThatHoldsIt) {
    Object& pool = world.Create("pool");
    Object& lent = world.Create("lent", &pool);
    lent.lent = true;
    lent.AddComponent<Witness>();
    Object& screen = world.Create("screen");
    lent.SetParent(&screen);
    auto& borrower = world.Create("borrower", &screen).AddComponent<Borrower>();  // behind it in the tree
    borrower.loan = &lent;
    borrower.pool = &pool;
    TakeLog();

    world.Destroy(&screen);
    Frames(2);
    EXPECT_EQ(TakeLog(), "start:lent update:lent update:lent ") << "its own destroy hook did not run";
    ASSERT_EQ(lent.Parent(), &pool);
    world.Destroy(&lent);
    EXPECT_EQ(TakeLog(), "off:lent destroy:lent ") << "later it can still be destroyed for good";
}

TEST_F(ObjectTest, PlacesAreRightInTheNextStatement) {
    Object& canvas = world.Create("canvas");
    canvas.place.size = {1280, 720};
    Object& panel = world.Create("panel", &canvas);
    panel.place = Place::Fill(20);
    EXPECT_EQ(panel.Size(), glm::vec2(1240, 680));
    Object& corner = world.Create("corner", &panel);
    corner.place.anchorMin = corner.place.anchorMax = corner.place.pivot = {1, 1};
    corner.place.position = {-10, -10, 0};
    EXPECT_EQ(corner.WorldPosition(), glm::vec3(610, 330, 0));

    canvas.place.size = {1560, 720};
    panel.place.scale = {0.5f, 0.5f, 1};
    EXPECT_EQ(corner.WorldPosition(), glm::vec3(375, 165, 0));
    Object& other = world.Create("other", &canvas);
    other.place.scale = {2, 2, 1};
    corner.SetParent(&other, true);
    EXPECT_EQ(corner.WorldPosition(), glm::vec3(375, 165, 0)) << "kept where it lies";
    EXPECT_EQ(corner.place.scale.x, 0.25f);
    const glm::vec3 away = corner.ToWorld().Inverse()(glm::vec3(375, 165, 0));
    EXPECT_EQ(away, glm::vec3(0, 0, 0));
}

TEST_F(ObjectTest, ScenesLieOnTopOfOneAnother) {
    world.templates.LoadText(R"(<scenes><scene name="Town"><object name="square"/></scene>
                                        <scene name="Menu"><object name="page"/></scene></scenes>)",
                             "scenes.xml");
    const auto town = world.LoadScene("Town");
    EXPECT_FALSE(town.IsDone());
    Frames(1);
    EXPECT_TRUE(town.IsDone());
    world.SetActiveScene("Town");
    world.Create("guest");
    const auto unload = world.UnloadScene("Town");
    const auto menu = world.LoadScene("Menu");
    EXPECT_EQ(world.FindObject("guest"), nullptr);
    Frames(1);
    EXPECT_TRUE(unload.IsDone() && menu.IsDone());
    EXPECT_EQ(world.LoadedScenes(), std::vector<std::string>{"Menu"});
    EXPECT_NE(world.FindObject("page"), nullptr);

    ExpectError("There is no scene \"Nowhere\"");
    EXPECT_TRUE(world.LoadScene("Nowhere").Failed());
}

TEST_F(ObjectTest, QuitDuringLoadingAndUnloadingLeavesNothing) {
    std::string text = "<scene name='Big'>";
    for (int i = 0; i < 200; ++i) text += "<witness/>";
    RegisterComponents<Witness>();
    world.templates.LoadText(text + "</scene>", "big.xml");
    world.clock.SetSource([this] { return now += 0.001; });  // every look at the clock takes a millisecond
    const auto first = world.LoadScene("Big");
    Frames(3);
    EXPECT_FALSE(first.IsDone()) << "a large scene takes several frames";
    EXPECT_EQ(TakeLog(), "");
    while (!first.IsDone()) Frames(1);
    EXPECT_NE(world.Find<Witness>(), nullptr);
    const auto second = world.LoadScene("Big");
    Frames(1);
    world.UnloadScene("Big");
    world.Quit();
    EXPECT_TRUE(second.IsDone());
    EXPECT_EQ(world.CountObjects(), 0u);
}

}  // namespace
