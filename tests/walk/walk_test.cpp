#include <glm/geometric.hpp>

#include "engine/walk/falling_body.h"
#include "engine/walk/walk_mesh_builder.h"
#include "engine/walk/walk_space.h"
#include "engine/walk/walker.h"
#include "rig/world_test.h"

namespace {

constexpr float floorHeight = 0.5f;

float DistanceToBox(glm::vec2 point, glm::vec2 centre, glm::vec2 half) {
    return glm::length(glm::max(glm::abs(point - centre) - half, 0.0f));
}

// A yard of 18 by 18 with a wall from its north side down to z = -5.
float DistanceToWall(glm::vec2 point) { return DistanceToBox(point, {0, 2}, {1, 7}); }
std::optional<float> Yard(glm::vec2 point) {
    return DistanceToWall(point) > 0 ? std::optional(floorHeight) : std::nullopt;
}

// A sloping clearing with a ragged outline around a pond.
std::optional<float> Clearing(glm::vec2 point) {
    const float angle = std::atan2(point.y, point.x), distance = glm::length(point);
    const bool open = distance > 2 && distance < 7 + std::sin(angle * 5) + 0.3f * std::sin(angle * 17);
    return open ? std::optional(1 + point.x * 0.1f) : std::nullopt;
}

std::string Build(const GroundSampler& ground) { return BuildWalkMesh({-9, -9}, {9, 9}, ground); }

class WalkTest : public WorldTest {
protected:
    const WalkMesh& Lay(const GroundSampler& ground) {
        space.SetMesh(WalkMesh::Load(Build(ground)));
        return *WalkSpace::CurrentMesh();
    }

    template <class T>
    T& Put(float x, float z) {
        Object& object = world.Create("Thing");
        object.place.position = {x, floorHeight, z};
        return object.AddComponent<T>();
    }

    static glm::vec2 Where(const Component& thing) { return Flat(thing.GetObject().WorldPosition()); }

    WalkSpace& space = world.Create("Space").AddComponent<WalkSpace>();
};

TEST_F(WalkTest, APathRoundsAWallCloselyButKeepsItsDistance) {
    Lay(Yard);
    auto& walker = Put<Walker>(-6, 0);
    walker.SetDestination({6, 0, 0});
    EXPECT_GT(walker.RemainingDistance(), 16.7f);
    EXPECT_LT(walker.RemainingDistance(), 16.8f * 1.05f);

    // Repeating the destination changes neither the path nor the speed.
    for (float left; (left = walker.RemainingDistance()) > 0;) {
        walker.SetDestination({6, 0, 0});
        Frames(1);
        ASSERT_NEAR(left - walker.RemainingDistance(), std::min(left, walker.speed / 30), 1e-3f);
        ASSERT_GE(DistanceToWall(Where(walker)), walkerRadius);
    }
    EXPECT_LT(glm::distance(walker.GetObject().WorldPosition(), {6, floorHeight, 0}), 0.01f);
}

TEST_F(WalkTest, AnUnreachableGoalEndsAtTheNearestReachablePoint) {
    const WalkMesh& mesh = Lay([](glm::vec2 p) { return std::abs(p.x) > 1 ? std::optional(0.5f) : std::nullopt; });
    EXPECT_TRUE(mesh.Connected({-6, 0, 6}, {-3, 0, -6}));
    EXPECT_FALSE(mesh.Connected({-6, 0, 6}, {6, 0, 6}));
    auto& walker = Put<Walker>(-6, -6);
    for (const glm::vec3 goal : {glm::vec3(6, 0, 3), glm::vec3(0, 0, -2), glm::vec3(300, 0, 5)}) {
        walker.SetDestination(goal);
        Frames(150);
        EXPECT_NEAR(Where(walker).x, -1.5f, 0.11f);
        EXPECT_NEAR(Where(walker).y, goal.z, 0.1f);
        walker.SetDestination(goal);
        EXPECT_NEAR(walker.RemainingDistance(), 0, 1e-3f);
    }
}

TEST_F(WalkTest, AWalkerPushedIntoARaggedBorderStaysOnTheGroundAndComesFree) {
    const WalkMesh& mesh = Lay(Clearing);
    auto& walker = Put<Walker>(4, 0);
    for (float angle = 0; angle < 40; angle += 0.7f) {
        const glm::vec3 step = glm::vec3(std::cos(angle), 0, std::sin(angle)) / 6.0f;
        for (int i = 0; i < 60; ++i) {
            walker.Move(step);
            const glm::vec3 now = walker.GetObject().WorldPosition();
            ASSERT_TRUE(mesh.Contains(now));
            ASSERT_NEAR(now.y, Clearing(Flat(now)).value_or(-1), 0.07f);
        }
        walker.SetDestination({4, 0, 0});
        Frames(200);
        ASSERT_LT(glm::distance(Where(walker), {4, 0}), 0.01f) << angle;
    }
}

TEST_F(WalkTest, AWalkerSlidesAlongACurvedBorderWithoutCatching) {
    Lay([](glm::vec2 point) { return glm::length(point) < 8 ? std::optional(floorHeight) : std::nullopt; });
    auto& walker = Put<Walker>(7, 0);
    for (int i = 0; i < 60 * 30; ++i) {
        const glm::vec2 before = Where(walker), out = glm::normalize(before);
        const glm::vec2 push = glm::normalize(glm::vec2(-out.y, out.x) + out) / 6.0f;
        walker.Move({push.x, 2, push.y});
        ASSERT_GT(glm::distance(before, Where(walker)), 0.3f / 6) << i;
    }
}

TEST_F(WalkTest, WarpsAndWrittenPositionsSnapToTheMeshOrFail) {
    Lay(Yard);
    auto& walker = Put<Walker>(-6, 0);
    EXPECT_FALSE(walker.Warp({30, 0, 0}));
    EXPECT_FALSE(walker.Warp({std::nanf(""), 0, 0}));
    EXPECT_TRUE(walker.Warp({0.8f, 0, 0}));
    EXPECT_NEAR(Where(walker).x, 1.5f, 0.11f);

    walker.SetDestination({6, 0, 0});
    walker.stopped = true;
    Frames(5);
    walker.GetObject().place.position = {6, 7, 4};
    EXPECT_TRUE(walker.IsOnMesh());
    EXPECT_NEAR(walker.RemainingDistance(), 4, 1e-3f);
    walker.GetObject().place.position = {40, 0, 0};
    EXPECT_FALSE(walker.IsOnMesh());
}

TEST_F(WalkTest, WalkersSlideAroundObstaclesAndStopAtOneThatCoversTheGoal) {
    Lay(Yard);
    const auto& chest = Put<Obstacle>(-5, 0);
    auto& walker = Put<Walker>(-5, -5);
    for (const float goal : {5.0f, 0.0f}) {
        walker.SetDestination({-5, 0, goal});
        for (int i = 0; i < 150; ++i) {
            Frames(1);
            ASSERT_GT(glm::distance(Where(walker), Where(chest)), 0.79f);
        }
        EXPECT_EQ(walker.RemainingDistance(), 0);
        EXPECT_LT(glm::distance(Where(walker), {-5, goal}), 0.85f);
    }
    walker.avoidance = Avoidance::None;
    walker.SetDestination({-5, 0, 0});
    Frames(30);
    EXPECT_LT(glm::distance(Where(walker), Where(chest)), 0.01f);
}

TEST_F(WalkTest, OnlyWalkersThatJostlePushEachOther) {
    Lay(Yard);
    for (const bool jostle : {false, true}) {
        auto &a = Put<Walker>(-7, -4), &b = Put<Walker>(-3, -4);
        a.jostles = b.jostles = jostle;
        a.SetDestination({-5, 0, 4});
        b.SetDestination({-5, 0, 4});
        Frames(120);
        EXPECT_EQ(glm::distance(Where(a), Where(b)) > 0.7f, jostle);
    }
}

TEST_F(WalkTest, ContactsReportEveryWayInAndOut) {
    std::string heard;
    auto &a = Put<ContactArea>(0, 0), &b = Put<ContactArea>(10, 0);
    b.size = {2, 8};
    for (const auto& [area, name] : {std::pair(&a, "A"), std::pair(&b, "B")})
        for (const auto& [notice, sign] : {std::pair(&area->onEnter, '+'), {&area->onStay, '='}, {&area->onLeave, '-'}})
            notice->Add({area, [&heard, text = sign + std::string(name)](Object&) { heard += text; }});
    auto& body = Put<ContactBody>(1.5f, 0);
    glm::vec3& position = body.GetObject().place.position;

    const auto offAndOn = [](Component& part) { part.SetEnabled(false), part.SetEnabled(true); };
    const std::tuple<const char*, std::function<void()>, const char*> steps[] = {
        {"just outside", [] {}, ""},
        {"walks in", [&] { position.x = 1.3f; }, "+A=A"},
        {"stands", [] {}, "=A"},
        {"area off and on", [&] { offAndOn(a); }, "-A+A=A"},
        {"body off and on", [&] { offAndOn(body); }, "-A+A=A"},
        {"warped to the box's corner", [&] { position = {11.2f, 0, 4.2f}; }, "-A+B=B"},
        {"far above", [&] { position.y = 9; }, "-B"},
        {"in a solid area", [&] { a.solid = true, position = {0, 0, 0}; }, ""},
        {"which becomes pass-through", [&] { a.solid = false; }, "+A=A"},
        {"hidden", [&] { body.GetObject().SetActive(false); }, "-A"},
    };
    for (const auto& [what, change, expected] : steps) {
        heard.clear();
        change();
        Frames(1);
        EXPECT_EQ(heard, expected) << what;
    }
}

TEST_F(WalkTest, AThrownThingComesToRestOnTheGround) {
    Lay(Yard);
    auto& thing = Put<FallingBody>(-5, 0);
    thing.GetObject().place.position.y += 0.7f;
    thing.AddImpulse({0.5f, 4.5f, 0});
    Frames(14);
    EXPECT_NEAR(thing.GetObject().place.position.y, 2.2f, 0.1f);
    Frames(60);
    EXPECT_EQ(thing.Velocity(), glm::vec3(0));
    EXPECT_NEAR(thing.GetObject().place.position.y, floorHeight + thing.radius, 0.01f);
    EXPECT_NEAR(Where(thing).x, -4.35f, 0.15f);
}

TEST(WalkMeshBytes, RepeatAndAreRefusedWhenDamaged) {
    const std::string bytes = Build(Clearing);
    EXPECT_EQ(bytes, Build(Clearing));
    EXPECT_FALSE(WalkMesh::Load(bytes.substr(0, bytes.size() / 2)));
    EXPECT_FALSE(WalkMesh::Load("x" + bytes.substr(1)));
    EXPECT_FALSE(WalkMesh::Load(Build([](glm::vec2) { return std::nullopt; })));

    // A wrong number is refused, or does no harm: the sanitizers watch.
    int refused = 0;
    for (std::size_t at = 0; at < bytes.size(); at += 2) {
        std::string damaged = bytes;
        damaged[at] = damaged[at + 1] = '\x7f';
        const auto mesh = WalkMesh::Load(damaged);
        refused += !mesh;
        if (!mesh) continue;
        mesh->FindPath({4, 0, 0}, {-4, 0, 1});
        mesh->Slide({4, 0, 0}, {1, 1});
    }
    EXPECT_GT(refused, 100);
}

}  // namespace
