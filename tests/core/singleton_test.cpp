/*
 * Checks that a singleton component has one instance at a time: the first keeps the place, a later
 * one is taken off its object, and the place is free again once the first is destroyed. The tests
 * build objects by hand or from a template and then ask the type itself for its instance.
 */
#include "core/common/singleton_component.h"
#include "rig/world_test.h"

namespace {

struct Service : SingletonComponent<Service> {
    static inline int awakened = 0;
    void OnAwake() override { ++awakened; }
};

// Looks for a service that is behind it in the same tree.
struct Early : Component {
    bool found = false;
    void OnAwake() override { found = Service::IsActive(false); }
};

using SingletonTest = WorldTest;

TEST_F(SingletonTest, TheSecondOfATypeRemovesItself) {
    // The counter is static and outlives a test, so it starts from zero here.
    Service::awakened = 0;
    EXPECT_FALSE(Service::IsActive(false));
    EXPECT_TRUE(LoggedLines().empty()) << "asking whether it is there says nothing";
    ExpectWarning("Service SingletonComponent is not");
    EXPECT_EQ(Service::I(), nullptr);

    Object& hidden = world.Create("hidden");
    hidden.SetActive(false);
    // It sits on an inactive object and still holds the place against the one added to an active
    // object.
    Service* first = &hidden.AddComponent<Service>();
    Object& other = world.Create("other");
    other.AddComponent<Service>();
    EXPECT_EQ(Service::I(), first);
    EXPECT_EQ(other.GetComponent<Service>(), nullptr) << "only the component goes, not its object";
    Frames(1);
    EXPECT_EQ(Service::I(), first);
    EXPECT_EQ(Service::awakened, 1);

    world.Destroy(&hidden);
    EXPECT_FALSE(Service::IsActive(false));
    EXPECT_EQ(&other.AddComponent<Service>(), Service::I()) << "the next one takes its place";
}

TEST_F(SingletonTest, IsFoundBeforeItsOwnSetUp) {
    RegisterComponents<Early, Service>();
    world.templates.LoadText("<template name='A'><Early/><object name='b'><Service/></object></template>", "a.xml");
    EXPECT_TRUE(world.Instantiate("A")->GetComponent<Early>()->found);
}

}  // namespace
