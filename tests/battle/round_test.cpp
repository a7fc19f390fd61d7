/*
 * Plays rounds of a battle frame by frame and checks the outcome in the rules' data, on the screen
 * and in the sound log. A test edits table rows, opens a battle with Meet, gives a command through
 * Tap, Command or UseSkill, and lets frames run with Reach, WaitUntil or FinishRound up to the
 * state it wants. Statistics of the dummy enemy are changed before Meet, while HP, MP and states
 * are written straight into the combatants afterwards. EnemyTurn reverses the roles: the hero
 * guards and the enemy acts on a decision that the test supplies.
 */
#include "battle/flow/view/battle_character_controller.h"
#include "battle/rules/m_battle.h"
#include "battle_screen_test.h"
#include "tables/Effect.h"
#include "tables/Equip.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"
#include "tables/Skill.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

namespace {

using BattleRound = BattleScreenTest;

constexpr SkillLabel blow = SkillLabel::SKILL_001_FIGHTER_HARDBLOW;

TEST_F(BattleRound, PassesThroughItsStatesInOrder) {
    LeaveHeroAlone();
    Meet(1);
    // Seeded with the current state, so that the list starts at 2 and back() has an element from
    // the first poll on.
    std::vector<int> states{static_cast<int>(Battle().GetState())};
    Battle().OnTargetCursolClick(0);
    WaitUntil(
        [&] {
            const int state = static_cast<int>(Battle().GetState());
            // A state that lasts for several polls is entered once, yet 6, 7 and 13 may return
            // later in the round. The closing 1 is TURN, which ends the wait.
            if (state != states.back()) states.push_back(state);
            return Battle().GetState() == BattleState::TURN;
        },
        "the next round");
    EXPECT_EQ(states, (std::vector{2, 6, 7, 13, 6, 12, 7, 13, 6, 1}));
    EXPECT_LT(Enemy(0).saveParam.hpNow, 1000);
    EXPECT_LT(FigureOf(Enemy(0)).battleGridObject.point2D->hpGuageCon->Width(), 72) << "its bar is still full";
    EXPECT_EQ(FigureOf(Member(1)).battleCharacterController->GetAnimationState(), eCharacterAnimationType::down);
    EXPECT_EQ(FigureOf(Member(0)).battleCharacterController->GetObject().place.position, glm::vec3(0))
        << "back on its cell";
}

TEST_F(BattleRound, ATargetStrikesBackOnceAndOnlyAtTheLiving) {
    LeaveHeroAlone();
    Edit(dummy).InitATK = Edit(dummy).LimitATK = 25;
    Meet(1);
    // Both sides get the same state, so a counter could in principle be answered by another. After
    // the act the hero must be the active character again and CounterFlag must be down.
    Enemy(0).StateSet(StateLabel::BUFF_REF_UP, 100, 9);
    Member(0).StateSet(StateLabel::BUFF_REF_UP, 100, 9);
    Tap("Attack");
    Reach(BattleState::ACT_END);
    EXPECT_LT(Member(0).saveParam.hpNow, HpMax(Member(0)));
    EXPECT_EQ(TextOf("StatusBar/Member0/Hp/Now"), std::to_string(Member(0).saveParam.hpNow));
    EXPECT_EQ(Battle().activeChara, &Member(0));
    EXPECT_FALSE(Battle().CounterFlag);

    // The enemy's own blow comes back and fells it.
    Enemy(0).saveParam.hpNow = 1;
    // No new command is given: the round goes on from ACT_END, and the next blow is the enemy's.
    // It must not lead to a "Counter" notice, because the one who would strike is already down.
    Member(0).StateSet(StateLabel::BUFF_REF_PYH, 100, 9);
    Reach(BattleState::RESULT);
    EXPECT_FALSE(Shows("Counter"));
    EXPECT_EQ(Battle().dropExp, 10);
}

TEST_F(BattleRound, AMissAndPoisonAreHeard) {
    LeaveHeroAlone();
    Edit(dummy).InitAVD = Edit(dummy).LimitAVD = 999;
    Meet(2);
    // Cleared after Meet, so that the sounds of the opening are not counted.
    SoundLog().clear();
    Tap("Attack");
    Reach(BattleState::ACT_END);
    EXPECT_EQ(TimesPlayed(SELabel::SE_BATTLE_012), 1);
    const EffectLabel hit = MBattle::GetWeaponEquip(Member(0)).HitEffect;
    EXPECT_EQ(TimesPlayed(Rules::Row(hit).SE[0]), 0) << "not like a hit";

    // Three combatants suffer at the end of the round, but the sound is expected once and not
    // three times.
    for (CharacterInfo* chara : {&Enemy(0), &Enemy(1), &Member(0)}) chara->StateSet(StateLabel::POIZ, 1, 3);
    FinishRound();
    EXPECT_EQ(TimesPlayed(SELabel::SE_BATTLE_037), 1) << "once for everybody";
}

TEST_F(BattleRound, BothSidesFallingTogetherIsADefeat) {
    LeaveHeroAlone();
    Meet(1);
    Enemy(0).StateSet(StateLabel::BUFF_REF_PYH, 100, 9);
    // With 1 HP on each side, the hero's blow fells the enemy and its reflection fells the hero
    // within the same act. Defeat takes precedence, and the fallen enemy is still removed from the
    // list.
    Enemy(0).saveParam.hpNow = Member(0).saveParam.hpNow = 1;
    Tap("Attack");
    EXPECT_TRUE(Reach(BattleState::LOSE));
    EXPECT_TRUE(Battle().enemyList.empty());
}

TEST_F(BattleRound, AnAttackWithoutAnyTargetJustEnds) {
    Meet(1);
    Command({true, eBattleFuncType::ATK});
    Reach(BattleState::ACT_ATK);
    // The HP are emptied after the act has begun, so the command was valid when given and the
    // target vanishes underneath it. The battle has to move on to its result instead of waiting
    // for a blow.
    Enemy(0).saveParam.hpNow = 0;
    EXPECT_TRUE(Reach(BattleState::RESULT));
}

TEST_F(BattleRound, ASkillsDamageLandsOnceInTheFrameThatItsRowGives) {
    db::Skill& row = Edit(blow);
    row.EffectTarget = {0, 2, 0};
    // Quarters and eighths are exact in binary, so adding up frames of 0.125 cannot drift past a
    // limit by a rounding error.
    row.WaitTime = {0, 0.25f, 0.125f};
    row.DamageTime = {0, 0.25f, -1};
    row.SkillHitType = 2;
    // This resistance is what earns the remark about a weakness that the pop-up has to show below.
    Edit(dummy).Resist[0] = 50;
    Meet(1);
    UseSkill(blow, 0, 0);  // loads the effect
    FinishRound();

    // Taken after the rehearsal, which has already cost the enemy HP and the member MP.
    const int before = Enemy(0).saveParam.hpNow, mp = Member(0).saveParam.mpNow;
    // Set only now: the sound log is not cleared in this test, and the single critical sound
    // expected below has to come from the second use.
    Member(0).StateSet(StateLabel::BUFF_CRT_UP, 100, 9);
    UseSkill(blow, 0, 0);
    Reach(BattleState::ACT_SKILL);
    // At a scale of 1 a frame of 0.125 advances the battle by just that much, which makes the
    // frames countable.
    world.clock.timeScale = 1;
    // Eight frames pass without damage, the ninth brings it, and the tenth is there for the
    // pop-up.
    Frames(1 + 7, 0.125);  // the state opens in the first
    EXPECT_EQ(Enemy(0).saveParam.hpNow, before);
    const EffectLabel hit = MBattle::GetWeaponEquip(Member(0)).HitEffect;
    EXPECT_TRUE(Find("Enemy0/" + Rules::Row(hit).FilePath[0])) << "the weapon's hit is shown";
    EXPECT_NE(FigureOf(Member(0)).battleCharacterController->GetObject().place.position, glm::vec3(0))
        << "the member has left its cell";
    Frames(1, 0.125);
    const int after = Enemy(0).saveParam.hpNow;
    EXPECT_LT(after, before);
    Frames(1, 0.125);
    EXPECT_TRUE(Find("Enemy0/BattlePopUp/Critical")->GetComponent<Image>()->IsEnabled());
    EXPECT_EQ(TimesPlayed(SELabel::SE_BATTLE_079), 1) << "the sound of a critical hit";
    EXPECT_EQ(TextOf("Enemy0/BattlePopUp/Remark"), Rules::Row(SystemStringLabel::TEXT_BATTLE_WEAK1).text.en);
    Reach(BattleState::ACT_END);
    // The same HP as right after the hit: the rest of the skill must not apply the damage again.
    EXPECT_EQ(Enemy(0).saveParam.hpNow, after);
    EXPECT_EQ(Member(0).saveParam.mpNow, mp - row.UseMp[0]);
}

TEST_F(BattleRound, WaitingForAMotionNeverHangs) {
    // A negative time makes the skill wait for the motion itself. There is no EXPECT in this test;
    // it passes if FinishRound gets to the end of the round after each use.
    Edit(blow).WaitTime[1] = -1;
    Meet(1);
    for (const int motion : {1, 4, 10}) {  // one that returns, `down` and `win`
        Edit(blow).Motion = motion;
        UseSkill(blow, 0, 0);
        FinishRound();
    }
    // Without an animator there is no motion whose end could be reported, and the round still has
    // to finish.
    world.Destroy(FigureOf(Member(0)).battleCharacterController->GetAnimator());
    UseSkill(blow, 0, 0);
    FinishRound();
}

TEST_F(BattleRound, ASkillAimedAtAnEmptyCellFindsAnotherTarget) {
    Edit(blow).SkillHitType = 2;
    Meet(3);
    // Installed after Meet, so that the position counts from 0 for this skill.
    Game().random = RandomTableManager({50, 50, 50, 50});
    UseSkill(blow, 2, 2);
    Reach(BattleState::ACT_SKILL);
    Frames(1);
    // Exactly one number is drawn to replace the target. With 50 and three enemies that is 50 % 3
    // = 2, the last of the list.
    EXPECT_EQ(Game().random.GetNowPos(), 1);
    Reach(BattleState::ACT_END);
    EXPECT_LT(Enemy(50 % 3).saveParam.hpNow, 1000);
}

TEST_F(BattleRound, ASkillSaysWhyItCannotBeUsedAnyMore) {
    Meet(1);
    // Emptied behind the battle's back, so the skill is still ordered and fails only when it is
    // carried out.
    Member(0).saveParam.mpNow = 0;
    UseSkill(blow, 0, 0);
    WaitUntil([&] { return Shows("Not enough MP"); }, "the notice");
    FinishRound();
    Member(0).StateSet(StateLabel::SIRN, 1, 9);
    Member(0).saveParam.mpNow = 10;
    UseSkill(blow, 0, 0);
    WaitUntil([&] { return Shows("Silenced"); }, "the notice");
    // The notice has to name the real reason. An enemy is standing there, so a missing target
    // would be the wrong one.
    EXPECT_FALSE(Shows("No target left"));
    Reach(BattleState::ACT_END);
    EXPECT_EQ(Member(0).saveParam.mpNow, 10) << "nothing was cast";
}

TEST_F(BattleRound, AnItemIsUsedUpByAMissButNotWithoutATarget) {
    constexpr ItemLabel bomb = ItemLabel::ITEM_FIRE_BOTTLE, feather = ItemLabel::ITEM_REVIVAL_POTION;
    Edit(bomb).SkillHitType = 5;  // never hits
    Meet(1);
    // The second number is what remains of the one item added: the bomb is thrown and misses,
    // leaving 0, while the feather finds nobody to revive and stays at 1.
    for (const auto& [item, left] : {std::pair{bomb, 0}, std::pair{feather, 1}}) {
        MItem::AddItem(ITEM_TYPE::ITEM, item, 1);
        Command({true, eBattleFuncType::ITEM, item});
        FinishRound();
        EXPECT_EQ(MItem::GetInfo(item).have, left);
    }
    EXPECT_EQ(Enemy(0).saveParam.hpNow, 1000);
}

TEST_F(BattleRound, TheStatusBarFollowsPotionsAndSkills) {
    constexpr ItemLabel potion = ItemLabel::ITEM_HEAL_BOTTLE_L;
    Meet(1);
    for (const int no : {1, 2}) {
        Member(no).saveParam.hpNow = 1;
        // The HP were written directly, so the status bar has to be told before FinishRound
        // compares it.
        MBattle::UpdateHpMp(&Member(no));
    }
    MItem::AddItem(ITEM_TYPE::ITEM, potion, 1);
    Command({true, eBattleFuncType::ITEM, potion, {Member(1).BtlPosX, Member(1).BtlPosY}});
    FinishRound();  // looks at the bar
    UseSkill(SkillLabel::SKILL_051_PRIEST_HEALING, Member(2).BtlPosX, Member(2).BtlPosY);
    FinishRound();
    // Two ways of healing are covered: the potion for member 1 and the skill for member 2. The
    // exact HP are left open.
    for (const int no : {1, 2}) EXPECT_GT(Member(no).saveParam.hpNow, 1);
}

TEST_F(BattleRound, StolenGoodsWaitForTheQuestionAboutTheTitle) {
    constexpr PartsLabel ore = PartsLabel::PARTS_001;
    constexpr ItemLabel antidote = ItemLabel::ITEM_ANTIDOTE;
    constexpr RuneLabel rune = RuneLabel::ENCHANT_ATK_UP_001;
    struct Case {
        PartsLabel parts;
        ItemLabel item;
        RuneLabel rune;
        const std::string& name;
    };
    db::Enemy& row = Edit(dummy);
    row.StealDifficulty = 100;
    Meet(1);
    for (const Case& c : {Case{ore, {}, {}, Rules::Row(ore).PartsName.en},
                          {{}, antidote, {}, Rules::Row(antidote).ItemName.en},
                          {{}, {}, rune, Rules::Row(rune).RuneName.en}}) {
        // Each pass offers one kind of loot and blanks the other two, so the name shown can only
        // come from that kind.
        row.StealParts = c.parts, row.StealItem = c.item, row.StealRune = c.rune;
        // The same enemy is robbed three times and needs something to lose again in each pass.
        Enemy(0).stilItemHave = true;
        UseSkill(SkillLabel::SKILL_091_THIEF_STEAL, 0, 0);
        Reach(BattleState::ACT_SKILL);
        // Back raises the question while the skill is running. The frames that follow give the
        // theft time to finish behind it, and the goods are looked for after the answer.
        PressBack();
        Frames(90);
        TapText("No");
        WaitUntil([&] { return Shows(c.name); }, "the stolen goods");
        Frames(15);  // an earlier tap would be the second of a double tap
        TapAt({0, -320});
        FinishRound();
    }
    EXPECT_EQ(MItem::GetInfo(ore).have, 1);
    EXPECT_EQ(MItem::GetInfo(antidote).have, 1);
    EXPECT_EQ(MItem::GetInfo(rune).have, 1);
}

// These tests replace the decision of the first enemy's AI.
class EnemyTurn : public BattleScreenTest {
protected:
    // The hero guards, so that the enemy's act is the one to watch. Two frames inside ACT_AI let
    // the AI reach its own decision first; replaced any earlier, the action would be overwritten.
    // A test that needs a skill or a target as well sets them right after this call, before
    // another frame runs.
    void Decide(AI_FUNC action) {
        Command({false, eBattleFuncType::GARD});
        Reach(BattleState::ACT_AI);
        Frames(2);
        Battle().AIFunc = action;
    }
};

TEST_F(EnemyTurn, AnEnemyWhoFleesLeavesNothingBehind) {
    Edit(dummy).InitSPD = Edit(dummy).LimitSPD = 900;
    Meet(2);
    // Fetched beforehand, because after the escape Enemy(0) no longer means the one that fled. Its
    // figure still exists then, but is switched off.
    const Ref<BattleCharacterController> figure = FigureOf(Enemy(0)).battleCharacterController;
    Decide(AI_FUNC::ESC);
    FinishRound();
    EXPECT_EQ(Battle().enemyList.size(), 1u);
    EXPECT_EQ(Battle().dropExp, 0);
    EXPECT_FALSE(figure->GetObject().IsActive());
    EXPECT_FALSE(Find("Enemy0/Hp"));
}

TEST_F(EnemyTurn, ABoostLeavesHalfTheHp) {
    Meet(1);
    Enemy(0).saveParam.hpNow = 7;
    Decide(AI_FUNC::BST);
    Reach(BattleState::ACT_END);
    // The boost sets the HP to half of 1000 and does not add to them, which would give 507.
    EXPECT_EQ(Enemy(0).saveParam.hpNow, 500);
    EXPECT_TRUE(Battle().battleDamagePoolManager->IsIdle());
}

TEST_F(EnemyTurn, ASummonedEnemyAppearsInItsEffectAndWaitsARound) {
    constexpr SkillLabel call = SkillLabel::SKILL_275_ENEMY_SUMMONWOLF;
    Meet(1);
    Enemy(0).saveParam.skillList.Add(call, 1);
    Decide(AI_FUNC::SKL);
    Battle().AISkillLabel = call;
    // Column 1 and row 1 make cell 1 + 3 * 1 = 4, hence the name Enemy4.
    Battle().AITargetX = Battle().AITargetY = 1;
    EXPECT_TRUE(WaitFor("Enemy4/effect_summon"));
    Reach(BattleState::ACT_END);
    // The newcomer is second in the list but keeps the number of its cell; the names on the screen
    // follow the cell.
    EXPECT_EQ(Enemy(1).battleNo, 4);
    EXPECT_TRUE(Find("Enemy4/Hp"));
    // A few frames lead straight to the next TURN, so the newcomer has not acted in the round of
    // its arrival.
    Frames(4);
    EXPECT_EQ(Battle().GetState(), BattleState::TURN);
}

}  // namespace
