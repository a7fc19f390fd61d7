#include <set>

#include "debug/test_scenes/battle_stage.h"
#include "debug/test_scenes/message_text.h"
#include "debug/test_scenes/walking.h"
#include "rig/game_test.h"
#include "script/scp_controller.h"
#include "tables/all_rows.h"

namespace {

class TestScenes : public GameTest {
protected:
    void StartIn(const std::string& scene) {
        Start({.debugMode = true, .debugScene = scene});
        ASSERT_EQ(Scene(), scene);
        ExpectGoodLayout();
    }

    // Calls `eachFrame` until the play button is enabled again, and returns the seconds that took.
    double Play(const std::function<void()>& eachFrame = [] {}) {
        Find("Play")->GetComponent<Button>()->Click();
        const double began = world.clock.Time();
        WaitUntil([&] { return eachFrame(), Find("Play")->GetComponent<Button>()->IsInteractable(); }, "the end");
        return world.clock.Time() - began;
    }

    std::size_t EffectsOn(std::string_view cell) { return Find(std::string(cell) + "/Figure")->Children().size() - 1; }
};

TEST(MessageTest, ScriptsAreListedFiftyToATab) {
    const auto first = MessageText_State_List::ScriptsOfTab(0), last = MessageText_State_List::ScriptsOfTab(5);
    EXPECT_EQ(first.front(), ScpLabel::MainEvent_001);
    EXPECT_EQ(first.back(), ScpLabel::MainEvent_050);
    EXPECT_EQ(last.front(), ScpLabel::MainEvent_251);
    EXPECT_EQ(last.size(), 71u);
}

TEST_F(TestScenes, APlayedScriptReturnsToTheListAndAMissingOneIsRefused) {
    StartIn("MessageText");
    TapText("201-250");
    TapText("MainEvent_201");
    ASSERT_TRUE(WaitUntil([] { return ScpController::I()->isEnable(); }, "the script") && ReadScript());
    WaitUntil([&] { return Shows("MainEvent_001"); }, "the list");

    Edit(ScpLabel::MainEvent_002).FilePath = "";
    ExpectError("MainEvent_002 has no script");
    TapText("MainEvent_002");
    TapText("MainEvent_002");
    Settle();
    TapText("051-100");
    EXPECT_TRUE(Shows("MainEvent_051"));
}

TEST_F(TestScenes, TheSkillTestCyclesAndPlaysEverySkillForBothSides) {
    StartIn("BattleSkillTest");
    auto& test = *world.Find<BattleSkillTest>();
    Tap("Previous");
    EXPECT_EQ(test.skillLabel, SkillLabel::Num - 1);
    Tap("Next");
    EXPECT_EQ(test.skillLabel, 1);
    bool sawDamage = false;
    Play([&] { sawDamage = sawDamage || TextOf("EnemyCell/PopUp") == "9999"; });
    EXPECT_TRUE(sawDamage);

    world.clock.timeScale = 10;
    for (int skill = 1; skill < SkillLabel::Num; ++skill) {
        skill % 2 ? test.OnUseEnemy() : test.OnUsePlayer();
        test.OnLabelChange(1);
        Play();
    }
    EXPECT_EQ(EffectsOn("EnemyCell") + EffectsOn("PlayerCell"), 0u);
}

TEST_F(TestScenes, TheRushHasNoThirdEffectAndAMotionCanBeAwaited) {
    StartIn("BattleSkillTest");
    db::Skill& rush = Edit(world.Find<BattleSkillTest>()->skillLabel = SkillLabel::SKILL_026_MONK_RUSH);
    rush.EffectFunc = {EffectLabel::NONE, EffectLabel::NONE, EffectLabel::EFFECT_BTTLE_004};
    rush.EffectTarget = {0, 0, 2};
    rush.DamageTime = {-1, -1, -1};
    rush.WaitTime = {0, 0, 0};
    rush.Motion = 5;
    EXPECT_LT(Play([&] { EXPECT_EQ(EffectsOn("EnemyCell"), 0u); }), 0.5);
    rush.WaitTime[1] = -1;
    EXPECT_GT(Play(), 0.8);
}

TEST_F(TestScenes, TheEffectTestShakesAndStops) {
    StartIn("BattleEffectTest");
    db::Effect& row = Edit(EffectLabel::EFFECT_BTTLE_001);
    row.MaxTime = 20;
    row.VibrationTime = 19;
    row.VibrationWidth = 10;
    std::set<float> offsets;
    EXPECT_NEAR(Play([&] { offsets.insert(Find("Shaken")->place.position.x); }), 20, 0.1);
    EXPECT_EQ(*offsets.begin(), -5);
    EXPECT_EQ(*offsets.rbegin(), 14);

    row.MaxTime = -1;
    Tap("Play");
    Frames(90);
    EXPECT_EQ(EffectsOn("EnemyCell"), 1u);
    Tap("Stop");
    EXPECT_EQ(EffectsOn("EnemyCell"), 0u);
    EXPECT_EQ(Find("Shaken")->place.position.x, 0);

    Tap("Previous");
    Tap("Previous");
    EXPECT_EQ(TextOf("Plate"), "EFFECT_EVENT_003");
}

TEST(WalkTest, DirectionsAndStretch) {
    for (const auto& [stick, angle] :
         {std::pair{glm::vec2(0, -1), 0}, {{1, 0}, 1}, {{0, 1}, 2}, {{-1, 0.9f}, 3}, {{1, -1}, 0}, {{-1, 1}, 2}})
        EXPECT_EQ(Player_Test::AngleOf(stick), angle) << stick.x << "," << stick.y;

    const glm::vec3 farEye(3, 1000, -1000);
    EXPECT_NEAR(CharaModelChenge_Test::Stretch({}, 1, farEye, 0), 1, 0.01);
    EXPECT_NEAR(CharaModelChenge_Test::Stretch({}, 1, farEye, 1), std::sqrt(2), 0.01);
    EXPECT_NEAR(CharaModelChenge_Test::Lean({}, farEye, 1), 45, 0.01);
    EXPECT_EQ(CharaModelChenge_Test::Stretch({}, 1, {0, 10, 0}, 0.5f), 1);
}

TEST_F(TestScenes, TheCameraFollowsTheWalkerToTheExit) {
    StartIn("WalkTest");
    EXPECT_TRUE(Shows("30.0 fps"));
    EXPECT_FALSE(Shows("peak"));
    Game().debugFlag[0] = 1;
    HoldStick({0, 1}, 12);
    EXPECT_TRUE(Shows("peak"));
    EXPECT_NEAR(Find("Player")->WorldPosition().z, 2, 0.05);
    EXPECT_NEAR(Find("Camera")->WorldPosition().z, 2 - 17, 0.05);
    HoldStick({1, 0}, 36);
    Settle();
    EXPECT_EQ(Scene(), "BattleSkillTest");
}

}  // namespace
