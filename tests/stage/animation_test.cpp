#include "engine/stage/animation/animator.h"
#include "engine/stage/animation/timeline.h"
#include "engine/stage/install.h"
#include "rig/world_test.h"

namespace {

constexpr auto graphs = R"xml(<graphs>
<graph name="figure" looks="s e n">
  <float name="Direction_X"/><float name="Direction_Y" value="-1"/><float name="Speed" value="1"/>
  <bool name="isWalk"/><trigger name="Hit"/>
  <state name="wait" loop="true">
    <sprites node="Body" names="wait_@"/>
    <to state="walk" when="isWalk"/>
  </state>
  <state name="walk" rate="10" loop="true">
    <sprites node="Body" names="walk_@_{1..3}"/>
    <event at="0.1" value="7"/>
    <to state="wait" when="!isWalk"/>
  </state>
  <state name="attack" length="0.5">
    <position node="Body" keys="0:0,0 0.25:40,0 0.5:0,0"/><alpha node="Body" keys="0:0.5"/>
    <event at="0.2" value="31"/><event at="0.5" value="32"/>
    <to state="wait" at="end"/>
  </state>
  <any><to state="attack" when="Hit Speed>0.5"/></any>
</graph>
<graph name="shared">
  <state name="wait" loop="true"><sequence node="Body" names="wait"/></state>
  <state name="bow"><sequence node="Body" names="bow attack"/><to state="wait" at="end"/></state>
</graph>
<graph name="once"><state name="turn" rate="10"><sprites names="a b c"/></state></graph>
</graphs>)xml";

// Shows the names of the pictures it is given.
struct Picture final : Graphic, SpriteView {
    std::string shown;
    void SetSprite(SpritePtr sprite) override { shown = sprite ? sprite->name : "-"; }
    void Draw(Painter&, const Rect&) override {}
};

SpritePtr Named(std::string_view name) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name;
    return sprite;
}

class AnimationTest : public WorldTest {
protected:
    AnimationTest() {
        SetSpriteSource(Named);
        InstallStage();
        EXPECT_TRUE(world.templates.LoadText(graphs, "test"));
        body.place.position = {5, 5, 0};
        animator.SetGraph("figure");
        animator.onEvent.Add({&animator, [this](int value) { events.push_back(value); }});
    }
    ~AnimationTest() override { SetSpriteSource(nullptr); }

    Object& figure = world.Create("Figure");
    Object& body = world.Create("Body", &figure);
    Picture& picture = body.AddComponent<Picture>();
    Animator& animator = figure.AddComponent<Animator>();
    std::vector<int> events;
};

constexpr int wait = AnimationId("Base Layer.wait"), attack = AnimationId("Base Layer.attack");

TEST_F(AnimationTest, AMotionPlaysOnceAndReturns) {
    Frames(1);
    animator.SetTrigger("Hit");
    Frames(1);
    EXPECT_EQ(animator.CurrentState(), attack) << "asked for in one frame, current in the next";
    EXPECT_EQ(animator.NormalizedTime(), 0);
    EXPECT_EQ(picture.color.a, 0.5f);
    Frames(7);
    EXPECT_GT(body.place.position.x, 35);
    animator.SetFloat("Speed", 2);
    Frames(2);
    EXPECT_NEAR(animator.NormalizedTime(), 11 / 15.0f, 1e-4f);
    Frames(3);
    EXPECT_EQ(animator.CurrentState(), wait);
    EXPECT_EQ(events, (std::vector{31, 32}));
    EXPECT_EQ(body.place.position.x, 5) << "back where it rested";
    EXPECT_EQ(picture.color.a, 1);

    EXPECT_TRUE(animator.Play("attack", 1));
    EXPECT_EQ(animator.NormalizedTime(), 1);
    EXPECT_FALSE(animator.GetBool("Hit")) << "a trigger is used up";
}

TEST_F(AnimationTest, APictureForEachDirection) {
    const struct {
        glm::vec2 direction;
        const char* shown;
        float side;
    } cases[] = {
        {{0, -1}, "wait_s", 1},   {{0.1f, 0.02f}, "wait_e", 1}, {{-30, 10}, "wait_e", -1}, {{0, 0}, "wait_e", -1},
        {{-1, 5}, "wait_n", 1},   {{0.5f, 0}, "wait_e", 1},     {{0, 2}, "wait_n", 1},     {{1, 1}, "wait_n", 1},
        {{1.1f, 1}, "wait_n", 1}, {{2, 1}, "wait_e", 1},        {{1, 1.1f}, "wait_e", 1},
    };
    for (const auto& c : cases) {
        animator.SetFloat("Direction_X", c.direction.x);
        animator.SetFloat("Direction_Y", c.direction.y);
        Frames(1);
        EXPECT_EQ(picture.shown, c.shown);
        EXPECT_EQ(body.place.scale.x, c.side) << c.direction.x << "," << c.direction.y;
    }
    animator.SetBool("isWalk", true);
    std::string seen;
    for (int i = 0; i < 12; ++i) {
        Frames(1);
        seen += picture.shown.back();
    }
    EXPECT_EQ(seen, "111222333111");
    EXPECT_EQ(events, std::vector{7});
}

TEST_F(AnimationTest, OneGraphServesFiguresWithTimesOfTheirOwn) {
    auto sheet = std::make_shared<Sheet>();
    sheet->states = {{"wait", true, {Named("w")}, {1}}, {"attack", false, {Named("1"), Named("2")}, {0.1f, 0.3f}}};
    animator.SetGraph("shared", sheet);
    EXPECT_EQ(picture.shown, "w");
    animator.Play("bow");
    std::string seen;
    for (int i = 0; i < 14; ++i) {
        Frames(1);
        seen += picture.shown;
    }
    EXPECT_EQ(seen, "111222222222ww") << "without a bow it attacks";

    animator.SetGraph("shared", std::make_shared<Sheet>());
    animator.Play("bow");
    Frames(1);
    EXPECT_EQ(animator.CurrentState(), wait) << "nothing to play, nothing to wait for";
}

TEST_F(AnimationTest, BattleFiguresKnowEveryMotion) {
    ASSERT_TRUE(world.templates.LoadFile("content/ui/figures.xml"));
    auto sheet = std::make_shared<Sheet>();
    sheet->states = {{"wait", true, {Named("w")}, {1}}};  // every figure has this much
    animator.SetGraph("battle_figure", sheet);
    for (const std::string motion :
         {"bow", "spear", "sword", "attack", "damage", "win", "skill", "shield", "down", "magic"}) {
        ASSERT_TRUE(animator.Play(motion)) << motion;
        Frames(30);
        const bool stays = motion == "win" || motion == "down";
        EXPECT_EQ(animator.CurrentState(), stays ? AnimationId("Base Layer." + motion) : wait) << motion;
        EXPECT_TRUE(stays || body.place.position == glm::vec3(5, 5, 0)) << motion;
    }
}

TEST_F(AnimationTest, NobodyWaitsForEver) {
    EXPECT_FALSE(animator.Play(AnimationId("dance")));
    EXPECT_EQ(animator.CurrentState(), wait);
    Frames(2);
    EXPECT_GE(animator.NormalizedTime(), 1) << "a single picture has nothing to play";
    animator.Play("attack");
    animator.SetEnabled(false);
    EXPECT_GE(animator.NormalizedTime(), 1) << "switched off";

    auto& none = world.Create("None").AddComponent<Animator>();
    none.SetTrigger("Hit");
    none.Play();
    EXPECT_FALSE(none.Play("attack"));
    EXPECT_GE(none.NormalizedTime(), 1);
    EXPECT_FALSE(none.IsPlaying());
    EXPECT_EQ(none.CurrentState(), 0);
}

TEST_F(AnimationTest, ASimplePlayer) {
    auto& clock = world.Create("Clock").AddComponent<Animator>();
    auto& face = clock.GetObject().AddComponent<Picture>();
    clock.SetGraph("once");
    clock.Stop();
    Frames(5);
    EXPECT_FALSE(clock.IsPlaying());
    EXPECT_EQ(face.shown, "a");
    clock.Play();
    EXPECT_TRUE(clock.IsPlaying());
    Frames(11);
    EXPECT_FALSE(clock.IsPlaying());
    EXPECT_EQ(face.shown, "c") << "stays on its last picture";
}

TEST_F(AnimationTest, WrongGraphsAreRefused) {
    AllowErrors("test:1: graph");
    for (const char* bad : {
             "<graph name='x'/>",
             "<graph name='x'><state name='a'><to state='b' at='end'/></state></graph>",
             "<graph name='x'><state name='a'><to state='a' when='unknown'/></state></graph>",
             "<graph name='x'><state name='a'><to state='a'/></state></graph>",
             "<graph name='x'><state name='a' lenght='2'/></graph>",
             "<graph name='x'><state name='a'><position keys='0;1'/></state></graph>",
         }) {
        EXPECT_FALSE(world.templates.LoadText(bad, "test")) << bad;
        EXPECT_EQ(FindAnimationGraph("x"), nullptr);
    }
}

struct Note final : TimelineClip {
    std::string* diary = nullptr;
    void OnTimelineStart() override { *diary += '('; }
    void OnClipStart() override { *diary += 's'; }
    void OnClipFrame(float time) override { *diary += time == 0 ? "0" : time == duration ? "1" : "."; }
};

TEST_F(WorldTest, ATimelineNeverSkipsAClipsEnd) {
    std::string diary;
    Object& object = world.Create("Timeline");
    auto& timeline = object.AddComponent<Timeline>();
    for (const auto& [start, duration] : {std::pair{0.0f, 0.1f}, {0.5f, 0.2f}}) {
        auto& note = world.Create("Clip", &object).AddComponent<Note>();
        note.diary = &diary;
        note.start = start;
        note.duration = duration;
    }
    timeline.Play();
    EXPECT_EQ(diary, "((");
    Frames(2, 0.08);
    EXPECT_TRUE(timeline.IsPlaying());
    Frames(2, 0.33);
    EXPECT_EQ(diary, "((s0.1s1");
    EXPECT_FALSE(timeline.IsPlaying());
}

}  // namespace
