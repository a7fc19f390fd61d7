// Scripts on maps: the points that start them, and the commands that stage them.

#include "core/audio/sound_manager.h"
#include "field/events/map_enemy_point.h"
#include "field/events/story_points.h"
#include "field/hud/field_hud.h"
#include "field_test.h"
#include "pilot/battles.h"
#include "rig/script_text.h"
#include "rules/m_func.h"
#include "tables/EventPointLabel.h"

namespace {

// Scripts set the mark to show how far they have got. The switch decides whether the event and the
// added points are there.
constexpr auto mark = FlagLabel::Temp01, switchOn = FlagLabel::Flag_200;
constexpr auto equals = ComparisonOperationLabel::COMPL_01;
constexpr auto event = EventListLabel::EVENT_LIST_200;

// Tests start a script with Run(), follow it with AwaitMark() where the middle matters, let
// ReadScript() take it to its end, and finish with ExpectFreePlay().
class StagingTest : public FieldTest {
protected:
    StagingTest() {
        // Due while the switch is on.
        db::EventList& row = Edit(event) = {};
        // Clearing the row has also wiped its label, so it is written again.
        row.SetLabel(event, NameOf(event));
        row.FlagLabel[0] = switchOn;
        row.ComparisonOperationLabel[0] = equals;
        row.FlagVal[0] = 1;
        row.SCPFile = ScpLabel::SystemEvent_06_HOSPITAL;
        MFunc::SetFlagParam(switchOn, 1);
        for (CharacterInfo& member : Game().playerInfo) member.saveParam.lv = 60;
        // Entering comes after the edits, and the starting place it gives is needed for the
        // origin.
        Enter();
        origin = Ground(Player().Position() + glm::vec3(0, 0, 5));
    }

    // A point that is present while the switch is on.
    MapEventPoint& AddPoint(EventPointLabel label, bool needsTap, glm::vec3 offset) {
        db::EventPoint& row = Edit(label);
        row.PopIconFlag = needsTap, row.EventListLabel = event;
        row.FlagLabel = switchOn, row.Operation = equals, row.OperationParam = 1;
        Object& point = *world.Instantiate("MapEvent", &MapController::I()->GetObject().Scene(), row.LabelName());
        point.SetWorldPosition(origin + offset);
        MapController::I()->Collect(point);
        MapController::I()->StartRoutine(MapController::I()->InitializeEventObject());
        Frames(5);
        return *point.GetComponent<MapEventPoint>();
    }

    // Writes a place relative to the origin the way scripts expect it, as three world coordinates
    // with the height of the ground.
    std::string Place(float x, float z) const {
        const glm::vec3 point = Ground(origin + glm::vec3(x, 0, z));
        return fmt::format("{} {} {}", point.x, point.y, point.z);
    }

    // Stops the player first, so that no earlier walk continues into the scene. The second
    // argument gives the script the function that frees the player at its end.
    void Run(const std::string& text) {
        Player().MoveStop(true);
        ScpController::I()->SetData(ReadScriptText("scp . LSTART\n" + text),
                                    {&Player(), &MapPlayerController::OnSetFreezeFlagEnd});
    }
    void AwaitMark(int value) {
        WaitUntil([&] { return MFunc::GetFlagParam(mark) == value; }, "the script's mark");
    }
    static bool IsRunning() { return ScpController::I()->isEnable(); }

    void WinBattle() {
        WaitUntil([&] { return world.IsSceneLoaded("Battle"); }, "the battle");
        // A failed assertion here leaves just this helper; the calling test goes on.
        ASSERT_TRUE(AwaitCommandInput(*this) && FightAutomatically(*this));
        // Taps through the results until the battle scene is gone. The limit keeps a battle that
        // never closes from hanging the test.
        for (int taps = 0; taps < 600 && world.IsSceneLoaded("Battle"); ++taps) TapAt({0, -320});
    }
    // What every scene must leave behind: control, the map's own music and a menu that opens. The
    // last check visits the menu, so points and signs are refreshed as well.
    void ExpectFreePlay() {
        ASSERT_TRUE(AwaitControl(*this) && Settle());
        EXPECT_EQ(SoundManager::I()->GetPlayBGMID(), Rules::Row(Game().activeSceneLabel).BGM);
        EXPECT_TRUE(CanTap(*Find("CommandBar/Menu")));
        ExpectBackKeyOpensMenu();
    }

    glm::vec3 origin;  // of open ground
};

}  // namespace

TEST_F(StagingTest, TheOKButtonServesThePointEnteredLastAndNeverOneThatHasGone) {
    // The points are two units apart: at -1.5 the player is in reach of the western one alone, at
    // 0 of both.
    const MapEventBase* west = &AddPoint(EventPointLabel::EVENT_POINT_011, true, {-1, 0, 0});
    const MapEventBase* east = &AddPoint(EventPointLabel::EVENT_POINT_012, true, {1, 0, 0});
    const auto servedAt = [&](float x) {
        // The player walks instead of being placed, because the order in which points are entered
        // is what counts. The latest one is at the back of the list.
        Player().SetMoveTarget(origin + glm::vec3(x, 0, 0));
        WaitUntil([] { return !Player().IsMoveing(); }, "the walk");
        return Game().activeEvent.empty() ? nullptr : Game().activeEvent.back().Get();
    };
    StandAt(*this, origin + glm::vec3(-4, 0, 0));
    EXPECT_EQ(servedAt(-1.5f), west);
    // Both are in reach, and the eastern one was entered last. On the way back it drops out, and
    // the western one, which was never left, serves again.
    EXPECT_EQ(servedAt(0), east);
    EXPECT_EQ(servedAt(-1.5f), west);
    ExpectBackKeyOpensMenu();
    // The same answer after the menu shows that the list of points in reach has been restored.
    EXPECT_EQ(servedAt(-1.5f), west);
    EXPECT_TRUE(CanTap(*Find("EVENT_POINT_011/Action")));
    EXPECT_TRUE(FindIn(west->GetObject(), "Sign")->IsActive());
    Run("wit . TIME 500\nscp . END");
    Frames(2);
    EXPECT_FALSE(FindIn(west->GetObject(), "Sign")->IsActive()) << "scenes are without signs";
    WaitUntil([] { return !IsRunning(); }, "the end of the script");

    // With the switch off the points vanish on return from the menu. From here on the two pointers
    // may be compared but no longer followed.
    MFunc::SetFlagParam(switchOn, 0);
    ExpectBackKeyOpensMenu();
    EXPECT_EQ(servedAt(-1.5f), nullptr);
    EXPECT_FALSE(Find("CommandBar/OK")->GetComponent<Button>()->IsInteractable());
}

TEST_F(StagingTest, AContactPointRunsItsScriptOnceButNeverInterruptsAnother) {
    AddPoint(EventPointLabel::EVENT_POINT_011, false, {0, 0, 0});
    // The player starts five units before the origin and is led three units past it, straight
    // across the contact point. Its script must not start during this one, nor afterwards.
    Run(fmt::format("chara . MOV Player {}\nwit . MOV_CHARA Player\nTemp01 $SET 1\nscp . END", Place(0, 3)));
    AwaitMark(1);
    AwaitControl(*this);
    EXPECT_FALSE(IsRunning());

    // Now nothing else is running, so standing on the point starts its script.
    Player().SetWarp(origin);
    WaitUntil(IsRunning, "the point's script");
    EXPECT_TRUE(Player().IsFrozen());
    // Turning the switch off while the script runs makes the point disappear afterwards, so it
    // cannot start again under the player's feet.
    MFunc::SetFlagParam(switchOn, 0);
    ReadScript();
    Frames(10);
    EXPECT_FALSE(IsRunning());
    EXPECT_FALSE(Find("EVENT_POINT_011"));
    ExpectFreePlay();
}

TEST_F(StagingTest, AWaitForTwoWalkersEndsWhenTheSlowerOneStands) {
    // The slow figure has three units to walk at speed 1 and arrives last. The line with the
    // leading bar joins its wait to the one before, so the mark is set when both stand. The wait
    // for a tap then keeps the scene open for the checks.
    Run(fmt::format(R"(chara . LOAD NPC NPC_01 slow
                       chara . SET slow {} UP
                       chara . SPEED slow 1
                       chara . MOV slow {}
                       chara . MOV Player {}
                       wit . MOV_CHARA Player
                       | wit . MOV_CHARA slow
                       chara . DIRECT_CHARA Player slow
                       Temp01 $SET 1
                       wit . TAP
                       scp . END)",
                    Place(2, 0), Place(2, 3), Place(0, 0)));
    AwaitMark(1);
    EXPECT_LT(DistanceTo(origin), 0.6f);
    const Object& slow = *ScpController::I()->characterList.at("slow");
    EXPECT_TRUE(IsNear(Flat(slow.WorldPosition() - origin), {2, 3}, 0.6f));
    // The direction is not normalized: the other figure stands two units to the right, so x is
    // near 2.
    EXPECT_GT(Player().GetDirect().x, 1) << "looks at the other one";
    EXPECT_FALSE(CanTap(*Find("CommandBar/Return")));
    ReadScript();
    ExpectFreePlay();
}

TEST_F(StagingTest, PeopleTurnAsTheScriptSays) {
    // Directions are meant as seen on the map, with UP along positive z.
    for (const auto& [way, facing] :
         {std::pair{"LEFT", glm::vec2(-1, 0)}, {"RIGHT", {1, 0}}, {"UP", {0, 1}}, {"DOWN", {0, -1}}}) {
        Run(fmt::format("chara . DIRECT Player {}\nscp . END", way));
        ReadScript();
        EXPECT_TRUE(IsNear(Player().GetDirect(), facing)) << way;
    }
}

TEST_F(StagingTest, NoScriptWaitsForSomeoneWhoCannotWalk) {
    // Both warnings have to appear: one for the place without ground, one for the wait that cannot
    // be fulfilled.
    ExpectWarning("A script waits for Player, who cannot walk");
    ExpectWarning("There is no ground for the player at (500, 0, 500)");
    // The player is hidden before being told to walk, so the walk never begins. A wait that
    // insisted on it would hold the script forever.
    Run(fmt::format(R"(chara . SET Player 500 0 500 UP
                       chara . HIDE Player TRUE
                       chara . MOV Player {}
                       wit . MOV_CHARA Player
                       chara . HIDE Player FALSE
                       scp . END)",
                    Place(0, 0)));
    // The short limit is part of the test: the wait has to be given up quickly.
    ReadScript(5);
    ExpectFreePlay();
}

TEST_F(StagingTest, AScriptHidesPeopleAndObjectsAndItsEffectsEndWithIt) {
    // The flag has to be set before the map opens, as it decides who is present there.
    MFunc::SetFlagParam(FlagLabel::Flag_103N, 1);
    Open("Ruins_B04");
    AwaitControl(*this);
    // Looked up anew at each call, because a hidden figure is not found and a kept pointer would
    // not show that.
    const auto person = [&] { return Find("NPC_25/Figure"); };
    const auto object = [&] { return Find("EVENT_OBJECT_01/View/Body"); };
    ASSERT_TRUE(person() && object());
    // The first mark comes with both effects and the shaking on, the second when one effect has
    // been stopped and person and object are hidden. The pauses after them leave time to look.
    Run(R"(eft . SET first EFFECT_EVENT_002 NPC_25
           eft . SET second EFFECT_EVENT_002 Player
           map . OBJECT_ANIM EVENT_OBJECT_01 shake
           Temp01 $SET 1
           wit . TIME 300
           eft . STOP first
           map . NPC_VIEW NPC_25 FALSE
           map . OBJECT_VIEW EVENT_OBJECT_01 FALSE
           Temp01 $SET 2
           wit . TAP
           scp . END)");
    AwaitMark(1);
    Frames(2);
    EXPECT_TRUE(Find("NPC_25/MapEffectStand") && Find("Player/MapEffectStand"));
    // Shaking shows as a turned picture, so two frames in it must be away from zero.
    EXPECT_NE(object()->place.rotation, 0);
    AwaitMark(2);
    EXPECT_FALSE(person() || object() || Find("NPC_25/MapEffectStand"));
    ReadScript();
    AwaitControl(*this);
    // The script stopped only the first effect by name; the second has to go when the script ends.
    EXPECT_FALSE(Find("MapEffectStand"));
    EXPECT_TRUE(person() && object()) << "their flag still holds";

    // She has no action of her own: the light behind her has it.
    for (const glm::vec2 side : {glm::vec2(0, -2), {2, 0}, {0, 2}, {-2, 0}, {2, -2}}) {
        StandAt(*this, Find("NPC_25")->WorldPosition() + glm::vec3(side.x, 0, side.y));
        EXPECT_TRUE(CanTap(*Find("CommandBar/OK"))) << side.x << ", " << side.y;
    }
}

TEST_F(StagingTest, AGiantWithNothingToSayIsWalkedAround) {
    MFunc::SetFlagParam(FlagLabel::Flag_002, 63);
    Open("Ruins_B09");
    AwaitControl(*this);
    // Start and goal are three units before and behind the giant, so the straight way leads right
    // through him.
    const glm::vec3 giant = Find("NPC_16")->WorldPosition(), beyond = giant + glm::vec3(0, 0, 3);
    StandAt(*this, giant - glm::vec3(0, 0, 3));
    Player().SetMoveTarget(beyond);
    float nearest = DistanceTo(giant);
    WaitUntil(
        [&] {
            // Measured at every step of the walk, because the closest moment lies somewhere in the
            // middle and the end would not reveal it.
            nearest = std::min(nearest, DistanceTo(giant));
            EXPECT_TRUE(Game().activeEvent.empty()) << "a person has no action for the OK button";
            return !Player().IsMoveing();
        },
        "the walk");
    EXPECT_GT(nearest, 1);
    EXPECT_LT(DistanceTo(beyond), 0.7f);
}

TEST_F(StagingTest, AWalkEndsWithTheSceneThatIsSkipped) {
    // Skipping jumps to the label and passes over the wait, while the player is still on the way
    // to a goal eight units off. The mark makes sure that the walk has been ordered before the
    // button is tapped.
    Run(fmt::format(R"(scp . SKIP_START
                       chara . MOV Player {}
                       Temp01 $SET 1
                       wit . MOV_CHARA Player
                       label SKIP_STOP
                       scp . END)",
                    Place(0, 8)));
    AwaitMark(1);
    Tap("SkipButton");
    AwaitControl(*this);
    Frames(2);
    EXPECT_FALSE(Player().IsMoveing());
}

TEST_F(StagingTest, TheCameraGlidesEvenlyAndReturnsToThePlayer) {
    Run("dsp . SET_TARGET_POS 0 0 0\ndsp . MOVE_TARGET_POS 10 0 0 2\nscp . END");
    WaitUntil([] { return ScpController::I()->cameraMoveVectorLerp.isActive(); }, "the glide");
    // Ten units in two seconds are 2.5 for every 15 frames. A glide that started gently would lag
    // behind at the first check.
    for (const float x : {2.5f, 5.0f, 7.5f}) {
        Frames(15);
        EXPECT_TRUE(IsNear(Flat(Player().GetCameraPosition()), {x, 0}, 0.2f));
    }
    ReadScript();
    EXPECT_LT(DistanceTo(Player().GetCameraPosition()), 0.01f);
}

TEST_F(StagingTest, AScriptMayChangeTheMapAndWalkThePlayerThere) {
    // Starts on another map, so that the script's change to the first one is a real one.
    Open("Grassland_A02");
    AwaitControl(*this);
    // The places are written out from the origin, which was measured on the target map. Place()
    // would look for ground on the map that is open now.
    Run(
        fmt::format("map . SET GRASSLAND_A01\nchara . SET Player {} UP\nchara . MOV Player {}\n"
                    "wit . MOV_CHARA Player\nscp . END",
                    fmt::format("{} {} {}", origin.x, origin.y, origin.z - 2),
                    fmt::format("{} {} {}", origin.x, origin.y, origin.z)));
    // Loading a map takes part of this time, hence the longer limit.
    ReadScript(20);
    ExpectFreePlay();
    EXPECT_EQ(Scene(), "Grassland_A01");
    EXPECT_LT(DistanceTo(origin), 0.6f);
    Tap("CommandBar/Menu");
    WaitUntil([&] { return world.IsSceneLoaded("Menu"); }, "the menu");
}

TEST_F(StagingTest, ABattleEndsItsScriptAndItsEventFollowsInTheDark) {
    TakeAutoSave();
    // The line after the battle must never run, as the battle ends its script; the mark is checked
    // to be still 0.
    Run("map . BATTLE ENCOUNT_BOSS_BLACKWOLF EVENT_LIST_200\nTemp01 $SET 1");
    WinBattle();
    WaitUntil(IsRunning, "the event after the battle");
    // The screen stays dark from the battle until the event has taken over, so the map does not
    // flash up in between.
    EXPECT_TRUE(IsDark());
    EXPECT_EQ(MFunc::GetFlagParam(mark), 0);
    // No save yet: one made here would lie between the fight and its scene.
    EXPECT_FALSE(TakeAutoSave());
    ReadScript();
    AwaitControl(*this);
    EXPECT_TRUE(TakeAutoSave()) << "the fight and its scene are not lost when the game is closed now";
    ExpectFreePlay();
}

TEST_F(StagingTest, ABattleWhoseEventIsNotDueEndsInABrightMap) {
    // With the switch off the event is not due, so nothing follows that would brighten the screen;
    // the return itself has to do it.
    MFunc::SetFlagParam(switchOn, 0);
    Run("map . BATTLE ENCOUNT_BOSS_BLACKWOLF EVENT_LIST_200");
    WinBattle();
    ExpectFreePlay();
    // The announced event must be forgotten, or it would still be pending after a later battle.
    EXPECT_EQ(Game().endEventLabel, EventListLabel::NONE);
}

TEST_F(StagingTest, ARefusedBattleLeavesThePlayerFree) {
    // A group without units yields nothing to fight, so the battle is refused and the script has
    // to end by itself.
    Edit(EnemyEncountLabel::ENCOUNT_BOSS_BLACKWOLF).Unit = {};
    ExpectError("The script's battle could not begin");
    Run("map . BATTLE ENCOUNT_BOSS_BLACKWOLF EVENT_LIST_200");
    ReadScript();
    ExpectFreePlay();
    EXPECT_EQ(Game().endEventLabel, EventListLabel::NONE);
    // The place to return to after the battle is cleared too, since no battle will make use of it.
    EXPECT_EQ(Game().playerPosition, nowhere);
}
