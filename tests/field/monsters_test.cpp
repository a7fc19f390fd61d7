/*
 * Checks the monsters that walk on maps: which group they stand for, when they chase, what a touch
 * does and when they return. A monster has three sides here: the point on the map, the figure that
 * walks around it, and the record in the game state that says whether it is active and which unit
 * it stands for. Rows are edited before Enter(), while records and figures are used after it,
 * since loading the map creates them. Stored random numbers decide the draws, which makes them
 * repeatable.
 */
#include "battle/flow/battle_manager.h"
#include "field/events/map_drop_item.h"
#include "field/events/map_enemy_point.h"
#include "field/hud/minimap_item.h"
#include "field_test.h"
#include "pilot/battles.h"
#include "tables/ComparisonOperationLabel.h"

namespace {

using Point = EnemyPointLabel;
using Unit = EnemyUnitLabel;

class MonsterTest : public FieldTest {
protected:
    static constexpr Point first = Point::ENEMY_GRASSLAND_A01_01, second = Point::ENEMY_GRASSLAND_A01_02;

    MapEnemyPoint& Monster(Point label = first) { return Thing<MapEnemyPoint>(NameOf(label)); }
    // The figure moves on its own, while the point it belongs to stays where it is. GetPosition()
    // is relative to that point and Position() is in the world.
    MapCharacterController& Figure(Point label = first) { return *Monster(label).Character(); }
    // The search result is dereferenced at once, so the label must be in the list, which holds
    // once the map has been entered.
    static MapEnemyInfo& Record(Point label = first) {
        return *std::ranges::find(Game().mapEnemyList, label, &MapEnemyInfo::label);
    }

    // On any side that has ground at that distance from the monster's point.
    void StandAway(float distance) {
        const glm::vec3 home = Monster().GetObject().WorldPosition();
        // Tries a full circle in steps of 0.1 radians, about 63 directions.
        for (float angle = 0; angle < 6.3f; angle += 0.1f) {
            const glm::vec3 place = Ground(home + distance * glm::vec3(std::cos(angle), 0, std::sin(angle)));
            // Ground() may shift a place, so the distance is measured again. The tests stand 0.1
            // inside or outside a radius, which a deviation below 0.03 cannot blur.
            if (std::abs(glm::distance(place, home) - distance) < 0.03f) return StandAt(*this, place);
        }
        FAIL() << "no ground at " << distance;
    }
};

}  // namespace

TEST_F(MonsterTest, AGroupIsDrawnByWeight) {
    constexpr auto label = EnemyEncountLabel::ENCOUNT_BOSS_BLACKWOLF;
    db::EnemyEncount& row = Edit(label);
    row.Unit = {Unit::ENEMY_UNIT_001, Unit::ENEMY_UNIT_002, Unit::ENEMY_UNIT_003};
    // The weights add up to 8. The number 11 leaves 3, just past the share of the first unit, and
    // the second has none, so the third is drawn. The number 10 leaves 2, which still belongs to
    // the first.
    row.Par = {3, 0, 5};
    Game().random = RandomTableManager({11, 10, 0});
    EXPECT_EQ(MapPlayerController::GetEncountUnitLabel(label), Unit::ENEMY_UNIT_003);
    EXPECT_EQ(MapPlayerController::GetEncountUnitLabel(label), Unit::ENEMY_UNIT_001);
    // Without any weight the first unit is taken and no number is used up, so the position in the
    // table stays at 2.
    row.Par = {0, 0, 0};
    EXPECT_EQ(MapPlayerController::GetEncountUnitLabel(label), Unit::ENEMY_UNIT_001);
    EXPECT_EQ(Game().random.GetNowPos(), 2);
    row.Unit = {};
    EXPECT_EQ(MapPlayerController::GetEncountUnitLabel(label), Unit::NONE);
}

TEST_F(MonsterTest, TwoMonstersTouchedAtOnceGiveOneBattleAndThePlayerIsFreeAfterIt) {
    Edit(first).RepopTime = 60;
    // A high level lets the automatic fight end in a victory.
    for (CharacterInfo& member : Game().playerInfo) member.saveParam.lv = 30;
    Enter();
    const glm::vec3 place = Figure().Position();
    // The second monster is put 0.1 beside the first, so the player arrives within reach of both
    // in the same moment.
    Figure(second).SetWarp(place + glm::vec3(0.1f, 0, 0));
    TakeAutoSave();
    StandAt(*this, place);
    // The game is saved at the touch, before the battle begins.
    EXPECT_TRUE(TakeAutoSave());
    EXPECT_FALSE(Record().active);
    EXPECT_EQ(Record().repopTime, 60);
    EXPECT_TRUE(Record(second).active);
    EXPECT_EQ(Game().enemyEncountTime, 1);
    EXPECT_EQ(Game().enemyUnitLabel, Record().unit);

    // Sent home during the change of scenes; otherwise it would stand where the player comes back
    // and start a second battle.
    Figure(second).SetWarp(Monster(second).GetObject().WorldPosition());
    WaitUntil([&] { return world.IsSceneLoaded("Battle"); }, "the battle");
    ASSERT_TRUE(AwaitCommandInput(*this) && FightAutomatically(*this) && LeaveResults(*this) && AwaitControl(*this));
    EXPECT_FALSE(TakeAutoSave());
    EXPECT_EQ(Monster().GetState(), eMapEventState::DISABLE);
    EXPECT_LT(DistanceTo(place), 1);
    Frames(30);
    // Thirty frames are one second, so 60 has become 59: the time spent in battle does not count
    // towards the return.
    EXPECT_NEAR(Record().repopTime, 59, 0.2);
    EXPECT_TRUE(CanTap(*Find("CommandBar/Menu")));
    ExpectBackKeyOpensMenu();
}

TEST_F(MonsterTest, AGameSavedAtATouchLeavesAMomentToGetAway) {
    Enter();
    // Set after the map has loaded, so this is about the background chosen at the touch, not about
    // the map.
    Game().mapMode = MAP_MODE::HARD;
    StandAt(*this, Figure().Position());
    WaitUntil([&] { return world.IsSceneLoaded("Battle"); }, "the battle");
    EXPECT_TRUE(Game().enemyUnitBGName.ends_with("_hard")) << Game().enemyUnitBGName;
    ASSERT_TRUE(AwaitCommandInput(*this));
    // Leaving in mid-battle means that Continue finds the save made at the touch, with the player
    // still standing on the monster.
    GameSystem::I()->GoTitle();
    WaitUntil([&] { return Scene() == "Title"; }, "the title");
    Settle();
    TapAt({0, 0});
    TapText("Continue");
    WaitUntil([&] { return Scene() == "Grassland_A01"; }, "the map");
    ASSERT_TRUE(AwaitControl(*this));
    // Three seconds, about 90 frames, in which the monster must leave the player alone although
    // they stand together.
    Frames(int(3 / frame));
    EXPECT_TRUE(Record().active) << "there must be time to choose Town";
    ExpectBackKeyOpensMenu();
    WaitUntil([&] { return !Record().active; }, "the next touch", 6);
}

TEST_F(MonsterTest, AMonsterWithoutAGroupCannotBeTouched) {
    // Without a group there is nothing to fight, so the contact must neither freeze the player nor
    // use up the monster.
    Edit(first).Encount = EnemyEncountLabel::NONE;
    Enter();
    StandAt(*this, Figure().Position());
    EXPECT_FALSE(Player().IsFrozen());
    EXPECT_TRUE(Record().active);
}

TEST_F(MonsterTest, ABeatenMonsterReturnsWhenItsTimeIsUpAndThePlayerHasLeft) {
    Edit(first).RepopTime = 2;
    Edit(first).MoveArea = 5;
    Enter();
    // Four units away is inside the monster's area of 5, which holds back its return.
    StandAway(4);
    // The figure is displaced and the unit cleared so that the return can be seen to restore the
    // place and draw a new unit.
    Figure().SetPosition({1, 0, 0});
    Monster().DeadEnemy();
    Record().unit = Unit::NONE;
    // Three seconds, longer than the 2 it needs, so the player's presence is the one thing in the
    // way.
    Frames(90);
    EXPECT_FALSE(Record().active);
    StandAway(6);
    Frames(2);
    EXPECT_TRUE(Record().active);
    EXPECT_NE(Record().unit, Unit::NONE);
    EXPECT_TRUE(IsNear(Flat(Figure().GetPosition()), {0, 0}));
}

TEST_F(MonsterTest, StealthShortensTheChaseRadiusAndTheLeashEndsTheChase) {
    db::EnemyPoint& row = Edit(first);
    // A chase starts within 6 and, once begun, lasts up to 12. That is why 11.9 below still counts
    // although 6.1 did not.
    row.HomingStart = 6, row.HomingMax = 12, row.StopTime = 1, row.MoveArea = 3;
    Edit(RuneLabel::ENCHANT_STEALTH_MOVE_001).ValA = 0;  // one of the gods gives it
    Enter();
    const auto chases = [&](float distance) { return StandAway(distance), Figure().SetPlayerTrackingFlag(); };
    EXPECT_FALSE(chases(6.1f));
    // Ends whatever the figure was doing, so that the next question starts from rest.
    Figure().MoveStop();
    EXPECT_TRUE(chases(5.9f));
    EXPECT_TRUE(chases(11.9f));
    EXPECT_FALSE(chases(12.1f));

    // After losing the player it stands still for the StopTime of one second: not yet moving after
    // 20 frames, moving after 40. Its wandering must not use up the stored random numbers.
    const int drawn = Game().random.GetNowPos();
    Figure().SetSpeed(2, 2);
    Frames(20);
    EXPECT_FALSE(Figure().IsMoveing());
    Frames(20);
    EXPECT_TRUE(Figure().IsMoveing());
    EXPECT_EQ(Game().random.GetNowPos(), drawn);

    // With no speed the figure cannot walk off while the player is being placed.
    Figure().SetSpeed(0, 0);
    // Stealth of 50 percent cuts the starting radius from 6 to 3, hence the distances of 3.1 and
    // 2.9. It is enough that the fourth member wears it.
    Edit(RuneLabel::ENCHANT_STEALTH_MOVE_001).ValA = 50;
    Game().playerInfo[3].saveParam.equip[0].magic1 = RuneLabel::ENCHANT_STEALTH_MOVE_001;
    EXPECT_FALSE(chases(3.1f));
    // Five frames are a sixth of a second: 0.5 units at the running speed of 3, but 0.17 at the
    // walking speed of 1.
    Figure().SetSpeed(1, 3);
    EXPECT_TRUE(chases(2.9f));
    const glm::vec3 before = Figure().Position();
    Frames(5);
    EXPECT_NEAR(glm::distance(Figure().Position(), before), 0.5f, 0.05f) << "it runs";
}

TEST_F(MonsterTest, ItsSignsTellOfBossesAndOfQuests) {
    // Takes the part of the icon's name after the last underscore, so a name ending in "_boss"
    // gives "boss", together with whether the quest sign is on.
    const auto signs = [&] {
        const std::string marker = std::string(NameOf(first)) + "/Marker";
        const std::string& icon = Find(marker)->GetComponent<qLib_MiniMapItem>()->Icon()->sprite->name;
        return std::pair(icon.substr(icon.rfind('_') + 1), Figure().questIcon->IsActive());
    };
    Enter();
    EXPECT_EQ(signs(), std::pair(std::string("enemy"), false));

    constexpr auto hunt = EventListLabel::EVENT_LIST_001;
    db::EventList& quest = Edit(hunt) = {};
    // The unit was drawn on entering, so its enemies are looked up here. Each real one becomes a
    // boss, and the last one also becomes the target of the quest.
    for (const EnemyLabel enemy : Rules::Row(Record().unit).Enemy) {
        if (enemy == EnemyLabel::NONE) continue;
        Edit(enemy).BossFlag = true;
        quest.EndEnemyLabel[0] = enemy;
    }
    quest.EndComparisonOperationLabel[0] = ComparisonOperationLabel::COMPL_03;
    quest.EndFlagVal[0] = 1;
    Game().questStateList[hunt] = eQuestState::GET;
    // The signs are refreshed on the way back from the menu.
    ExpectBackKeyOpensMenu();
    EXPECT_EQ(signs(), std::pair(std::string("boss"), true));
    EXPECT_GT(Figure().Body().GetComponentInChildren<Animator>()->GetObject().place.scale.x, 1) << "a boss is large";
}

TEST_F(MonsterTest, TheMenuLeavesMonstersWhereTheyAre) {
    Enter();
    // Moved away from its usual place, so a monster that was put back on return would be noticed.
    const glm::vec3 place = Ground(Figure().Position() + glm::vec3(1.5f, 0, 0));
    Figure().SetWarp(place);
    ExpectBackKeyOpensMenu();
    EXPECT_TRUE(IsNear(Flat(Figure().Position()), Flat(place)));
}

TEST_F(MonsterTest, DamagedRecordsAreMendedOnArrival) {
    // The first record has a unit beyond the table and a place far off the map, the second a label
    // that belongs to no point.
    Game().mapEnemyList = {{first, static_cast<Unit>(99999), {900, 0, 900}, {}, true},
                           {static_cast<Point>(-5), Unit::ENEMY_UNIT_001, {}, {}, true}};
    Open("Grassland_A01");
    AwaitControl(*this);
    EXPECT_LT(Record().unit, Unit::Num);
    EXPECT_TRUE(IsNear(Flat(Figure().GetPosition()), {0, 0}));
}

TEST_F(MonsterTest, TheThirdBlowDefeatsAMonsterWithoutABattle) {
    Enter();
    StandAway(1.5f);
    const glm::vec3 before = Figure().Position();
    Monster().OnForcusTap();
    Frames(2);
    // A blow that does not defeat the monster pushes it away from the player.
    EXPECT_GT(DistanceTo(Figure().Position()), DistanceTo(before));
    Monster().OnForcusTap();
    EXPECT_TRUE(Record().active);
    Monster().OnForcusTap();
    EXPECT_FALSE(Record().active);
    // After five seconds no pick-up may be left lying on the map.
    Frames(150);
    EXPECT_FALSE(Find("MapDropItem"));
}
