#include "engine/stage/animation/particles.h"

#include "rig/stage_test.h"

namespace {

class ParticlesTest : public StageTest {
protected:
    ParticlesTest() {
        world.templates.Clear();
        world.templates.LoadText(R"xml(<templates>
          <template name="Burst"><ParticleEffect duration="0.5" burst="4" rate="10" life="0.2,0.5" speed="100,200"
              colorOverLife="#ff0000 0.5:#0000ff 1:#0000ff00"/></template>
          <template name="Glow"><ParticleEffect duration="1" loop="true" rate="3" life="1"/></template>
        </templates>)xml",
                                 "test");
    }
    ParticleEffect& Make(const char* name, Object* parent = nullptr) {
        return *world.Instantiate(name, parent ? parent : &canvas)->GetComponent<ParticleEffect>();
    }
    std::size_t Seen() const { return painter.Vertices().size() / 4; }

    Object& canvas = AddCanvas().GetObject();
};

TEST_F(ParticlesTest, PlayDieAndBeginAnew) {
    auto& burst = Make("Burst");
    Frames(1);
    EXPECT_EQ(Seen(), 5u) << "the burst, and the first one of the flow";
    const float first = painter.Vertices()[0].position.x;
    Frames(6);
    EXPECT_NEAR(burst.Time(), 7 * frame, 1e-5f);
    EXPECT_EQ(burst.ColorOverLife().At(0.25f).b, 0.5f);
    Frames(10);
    EXPECT_TRUE(burst.IsAlive() && !burst.IsPlaying());
    EXPECT_GT(Seen(), 0u);
    Frames(15);
    EXPECT_FALSE(burst.IsAlive());
    EXPECT_EQ(Seen(), 0u);

    Make("Glow", &burst.GetObject());
    EXPECT_TRUE(burst.IsAlive()) << "as long as an effect below it";
    burst.GetObject().SetActive(false);
    EXPECT_FALSE(burst.IsAlive());
    burst.GetObject().SetActive(true);
    Frames(1);
    EXPECT_EQ(painter.Vertices()[0].position.x, first) << "the same once more";
    EXPECT_TRUE(burst.IsPlaying());
}

TEST_F(ParticlesTest, ALoopFlowsEvenly) {
    auto& glow = Make("Glow");
    Frames(60);
    for (int i = 0; i < 60; ++i) {
        Frames(1);
        EXPECT_NEAR(static_cast<float>(Seen()), 3, 1);
    }
    EXPECT_TRUE(glow.IsPlaying());
    EXPECT_LE(glow.Time(), 1);
}

TEST_F(ParticlesTest, AbsurdNumbersStayBounded) {
    world.templates.LoadText(R"xml(<templates>
      <template name="Negative"><ParticleEffect duration="1" rate="-1e30" life="1"/></template>
      <template name="Flood"><ParticleEffect duration="1e-30" loop="true" burst="1" rate="1e30" life="1e30"/></template>
    </templates>)xml",
                             "absurd");
    Make("Negative");
    Frames(2);
    EXPECT_EQ(Seen(), 0u);
    Make("Flood");
    Frames(2);
    EXPECT_LT(Seen(), 1000u);
}

}  // namespace
