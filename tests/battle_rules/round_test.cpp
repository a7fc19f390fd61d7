/*
 * Checks what surrounds the single blow: setting up a battle, choosing who acts, upkeep between
 * rounds, escape, and the booking of the fallen. SetUpBattle rolls speeds and then the first
 * strike, GatherActors turns commands and speed into an order, and DeadCheck settles a death with
 * its rewards. They communicate through the shared field and game objects, so tests that repeat a
 * step first reset the parts it fills. Scripted numbers and the count of draws also fix the order
 * of the rolls.
 */
#include "battle_rules/battle_test.h"

namespace {

class Round : public BattleTest {
protected:
    CharacterInfo& hero = AddMember();
    CharacterInfo& foe = AddEnemy();
    // A reference to the table row, not a copy, so changes made through it are what the battle
    // rules read.
    db::Enemy& kind = Row(foe.enemyLabel);
};

TEST_F(Round, DropsRollTheSlotThenOverkillThenTheThirdPiece) {
    kind.DropPar = {300, 0, 0};
    kind.DropParts = {PartsLabel::PARTS_001, PartsLabel::PARTS_002};
    foe.hpOver = 250;
    Set(hero, {{Luk, 33}});
    Teach(hero, SKILL_110_TAMER_DROPUP, passive, self, {1});
    GiveRune(hero, EnchantMagicCategoryLabel::ENCHANT_DROP_UP, 3);
    struct Case {
        const char* why;
        std::vector<int> numbers;
        bool killer, boosted, hard;
        int pieces, draws;
    };
    // A slot of 300 is 30 percent; with a killer, luck adds 3, the rune 3 and the skill 1, and a
    // boosted enemy doubles the 37 to 74. An overkill of 250 gives 25 percent for a second piece.
    // The third roll works the other way round: 37 gives no third piece and 40 does. Slots at 0
    // draw nothing except in hard mode, where all three slots and one overkill roll make four
    // draws.
    for (const Case& c : {
             Case{"chance 37", {37}, true, false, false, 0, 1},
             Case{"overkill 25", {36, 25}, true, false, false, 1, 2},
             Case{"third piece 38", {36, 24, 37}, true, false, false, 2, 3},
             Case{"three", {36, 24, 40}, true, false, false, 3, 3},
             Case{"no luck without a killer", {30}, false, false, false, 0, 1},
             Case{"boosted 74", {73, 99}, true, true, false, 1, 2},
             Case{"hard mode opens empty slots", {99, 1, 99}, true, false, true, 1, 4},
         }) {
        field.dropItemList.clear();
        foe.boost = c.boosted;
        game.mapMode = c.hard ? MAP_MODE::HARD : MAP_MODE::NORMAL;
        Numbers(c.numbers);
        MBattle::GetDrop(c.killer ? &hero : nullptr, foe);
        EXPECT_EQ(field.dropItemList.empty() ? 0 : field.dropItemList[0].num, c.pieces) << c.why;
        EXPECT_EQ(Draws(), c.draws) << c.why;
    }
}

TEST_F(Round, AFallenEnemyIsBookedOnce) {
    kind.Exp = 12;
    kind.BossFlag = true;
    Row(TrophyTableLabel::TROPHY_TABLE_M7ADV_04).TrophyValMax = 9;
    kind.DropPar = {1000, 1000, 0};
    kind.DropItem = {ITEM_ANTIDOTE, ITEM_ANTIDOTE};
    foe.suriParam = 500;
    // Only 99 below the limit, so returning the 500 has to stop at 99'999'999.
    game.mony = 99'999'900;
    At(game.questEnemy, foe.enemyLabel) = 0;
    Hp(foe) = 0;
    // The second call must change nothing but gatsNG, which is cleared each time. The foe is still
    // used after it leaves enemyList, so the list may not own it.
    for (int call = 0; call < 2; ++call) {
        foe.gatsNG = true;
        MBattle::DeadCheck(&hero, foe, true);
        EXPECT_FALSE(foe.gatsNG);
    }
    EXPECT_THAT(field.enemyList, IsEmpty());
    EXPECT_EQ(field.dropExp, 12);
    foe.boost = 1;
    MBattle::GetExp(foe);
    EXPECT_EQ(field.dropExp, 12 + 60) << "five times as much from a boosted enemy";
    ASSERT_EQ(field.dropItemList.size(), 1u);
    EXPECT_EQ(field.dropItemList[0].num, 2);
    EXPECT_EQ(At(game.questEnemy, foe.enemyLabel), 1);
    EXPECT_EQ(At(game.trophyParam, TrophyTableLabel::TROPHY_TABLE_M7ADV_04), 1) << "a boss";
    EXPECT_EQ(game.mony, 99'999'999);
    EXPECT_THAT(view.notices, ElementsAre("500STEAL_GOLD_BACK"));
}

TEST_F(Round, TheLastStandLeavesOneHpUnlessForbidden) {
    Teach(hero, SKILL_030_MONK_GUTS, passive, self, {100});
    hero.StateSet(POIZ, 15, 3);
    Hp(hero) = 0;
    Numbers({0});
    MBattle::DeadCheck(&foe, hero, true);
    EXPECT_EQ(Hp(hero), 1);
    EXPECT_TRUE(hero.setGuats);
    EXPECT_FALSE(hero.StateCheck(POIZ));
    // A chance of 100 is settled without a draw.
    EXPECT_EQ(Draws(), 0);

    Hp(hero) = 0;
    hero.gatsNG = true;
    MBattle::DeadCheck(&foe, hero, true);
    // The first call clears gatsNG, so without the check for the already dead this second call
    // would grant the last stand after all.
    MBattle::DeadCheck(&foe, hero, true);
    EXPECT_TRUE(hero.deadFlag);
    EXPECT_EQ(Hp(hero), 0) << "the fallen get no second roll";
}

TEST_F(Round, EscapeWeighsSpeedAndTheFirstStrike) {
    Set(hero, {{Spd, 50}, {Luk, 30}});
    Set(AddMember(), {{Spd, 30}});
    Set(foe, {{Spd, 50}});
    GiveRune(hero, EnchantMagicCategoryLabel::ENCHANT_ESCAPE, 0);
    field.activeChara = &hero;
    using enum eCharacterType;
    // The rune's 10 adds only 8, which fits scaling by the party's average speed over the foe's,
    // 40 / 50. Having struck first adds a full 30 after that. Each chance is tested from both
    // sides: one below it escapes, the chance itself does not.
    for (const auto& [opening, rune, chance] : {std::tuple{Max, 0, 30}, {Max, 10, 38}, {Player, 10, 68}}) {
        Row(RuneLabel::ENCHANT_HP_UP_001).ValA = rune;
        field.firstAttackType = opening;
        Numbers({chance - 1, chance});
        EXPECT_TRUE(MBattle::EscCheck(0));
        EXPECT_FALSE(MBattle::EscCheck(0));
    }
}

TEST_F(Round, PoisonStrikesInItsLastRoundAndSparesNobodysUpkeep) {
    CharacterInfo& next = AddEnemy();
    Set(hero, {{HpMax, 301}});
    Hp(hero) = 100;
    // One turn is left, so the poison has to strike before it expires: 15 percent of 301 is 45,
    // and 100 - 45 = 55.
    hero.StateSet(POIZ, 15, 1);
    foe.StateSet(POIZ, 100, 2);
    // Even a certain last stand does not save the foe from poison. Its removal happens during
    // upkeep, and next, which follows it in the list, must still get its healing.
    foe.StateSet(BUFF_GUTS_UP, 100, 3);
    next.StateSet(BUFF_TURN_HP_HEAL, 10, 3);
    Hp(next) = 50;
    Teach(hero, SKILL_079_ELEMENTALER_TURNMP, passive, self, {5});
    hero.saveParam.mpNow = 50;
    MBattle::RoundUpkeep();
    EXPECT_EQ(Hp(hero), 55) << "a share of the most HP";
    EXPECT_THAT(view.notices, ElementsAre("ABNORMALHEAL"));
    EXPECT_THAT(field.enemyList, ElementsAre(&next));
    EXPECT_EQ(Hp(next), 60);
    EXPECT_EQ(hero.saveParam.mpNow, 55);

    field.firstAttackType = eCharacterType::Object;
    MBattle::RoundUpkeep();
    EXPECT_EQ(Hp(next), 60) << "no regeneration in the opening round";
}

TEST_F(Round, TheAutomaticCureHasALevel) {
    db::Skill& cure = Teach(hero, SKILL_059_PRIEST_AUTOCLEARANCE, passive, self, {0, 100});
    for (int level = 0; level <= 5; ++level) {
        cure.ValA = {level};
        int needed = 0;
        // The order of this list is the order of the levels: DARK needs 1, and DEBUFF_ATK_P_DW
        // needs 5. Three turns are given so that a state that disappears was cured and did not run
        // out.
        for (const StateLabel state : {DARK, SIRN, POIZ, PARA, DEBUFF_ATK_P_DW}) {
            hero.StateClearAll();
            hero.StateSet(state, 0, 3);
            MBattle::RoundUpkeep();
            EXPECT_EQ(hero.StateCheck(state), level < ++needed) << NameOf(state) << " at level " << level;
        }
    }
}

TEST_F(Round, StealthHelpsAFirstStrikeAndCautionPreventsIt) {
    const auto first = [&](std::vector<int> numbers) {
        // SetUpBattle fills playerList again, so the previous party has to go first.
        field.playerList.clear();
        numbers.insert(numbers.begin(), 0);  // the hero's speed
        Numbers(numbers);
        MBattle::SetUpBattle(EnemyUnitLabel::ENEMY_UNIT_001);
        return field.firstAttackType;
    };
    Teach(hero, SKILL_099_THIEF_PREEMPTIVE, passive, self, {100});
    GiveRune(hero, EnchantMagicCategoryLabel::ENCHANT_PREEMPTIVE, 20);
    // The party's chance is 20, and only when that fails is the enemy's rolled, where 8 fails and
    // 7 succeeds. Caution later lowers the party's chance to 12 but leaves the enemy's alone.
    EXPECT_EQ(first({20, 8}), eCharacterType::Object);
    EXPECT_EQ(first({19}), eCharacterType::Player);
    Teach(foe, SKILL_019_ARCHER_CAUTION, passive, self, {60});
    GiveRune(foe, EnchantMagicCategoryLabel::ENCHANT_CAUTION, 20, RuneLabel::ENCHANT_HP_UP_002);
    EXPECT_EQ(first({12}), eCharacterType::Object);
    EXPECT_EQ(first({11}), eCharacterType::Player);
    EXPECT_EQ(first({12, 7}), eCharacterType::Enemy);
    field.bossBattle = true;
    EXPECT_EQ(first({12, 7}), eCharacterType::Object) << "a boss never strikes first";
}

TEST_F(Round, TheFastestActFirstAndThePartyWinsTies) {
    CharacterInfo& guarding = AddMember();
    CharacterInfo& quick = AddEnemy();
    Set(quick, {{Spd, 101}});
    hero.battleFuncParam.SetAtk(0, 0);
    guarding.battleFuncParam.SetGuard();
    MBattle::GatherActors();
    // A guarding member takes no turn, so it is missing from the list. After a first strike by the
    // party, enemies are left out as well, however fast they are.
    EXPECT_THAT(field.activeCharaList, ElementsAre(&quick, &hero, &foe));
    field.firstAttackType = eCharacterType::Player;
    MBattle::GatherActors();
    EXPECT_THAT(field.activeCharaList, ElementsAre(&hero));
}

// Uses the bare fixture because a hero and foe created beforehand would add to the party and the
// enemies counted here.
TEST_F(BattleTest, SettingUpRollsAppearanceSpeedAndFirstStrike) {
    auto& group = Row(EnemyUnitLabel::ENEMY_UNIT_001);
    // Only the first slot can appear: the second is empty and the third has a chance of 0. None of
    // the three needs a roll, so the numbers start with speeds.
    group.Enemy = {EnemyLabel::ENEMY_001, EnemyLabel::NONE, EnemyLabel::ENEMY_002};
    group.SetPar = {100, 50, 0};
    for (int no = 0; no < 5; ++no) AddMember();
    field.playerList.clear();
    game.playerInfo[0].battleFuncParam.SetItem(ITEM_ANTIDOTE, 0, 0);
    // Six numbers give the speeds, the enemy's first, from -15 for 4 up to 15 for 95. Then 8 fails
    // the party's first strike and 7 grants the enemy's.
    Numbers({4, 5, 15, 30, 85, 95, 8, 7});
    MBattle::SetUpBattle(EnemyUnitLabel::ENEMY_UNIT_001);

    ASSERT_EQ(field.enemyList.size(), 1u);
    std::vector speeds{field.enemyList[0]->battleSpeed};
    for (const CharacterInfo* member : field.playerList) speeds.push_back(member->battleSpeed);
    EXPECT_THAT(speeds, ElementsAre(-15, -10, -5, 0, 10, 15));
    EXPECT_EQ(field.firstAttackType, eCharacterType::Enemy);
    EXPECT_EQ(Draws(), 8);
    // A command left over from an earlier battle must not carry into this one.
    EXPECT_EQ(game.playerInfo[0].battleFuncParam.Type, eBattleFuncType::NONE);
}

TEST_F(BattleTest, HardModeHasItsOwnLevels) {
    auto& group = Row(EnemyUnitLabel::ENEMY_UNIT_001);
    group.Enemy = {EnemyLabel::ENEMY_002, EnemyLabel::ENEMY_001};
    group.SetPar = {100, 100};
    group.NormalLv = {5, 10};
    group.HardLv = {30, 40};
    auto& enemy = Row(EnemyLabel::ENEMY_001);
    // Skills and levels are matched by position, as are enemies and levels in the group. The test
    // reads the second entry of each, so taking the first by mistake would show.
    enemy.Skill = {SKILL_183_ENEMY_BIRDVOICE, SKILL_184_ENEMY_BITE};
    enemy.NormalLv = {2, 1};
    enemy.HardLv = {5, 3};
    for (const auto& [mode, level, skillLevel] :
         {std::tuple{MAP_MODE::NORMAL, 10, 1}, std::tuple{MAP_MODE::HARD, 40, 3}}) {
        game.mapMode = mode;
        MBattle::SetUpBattle(EnemyUnitLabel::ENEMY_UNIT_001);
        EXPECT_EQ(field.enemyList.back()->saveParam.lv, level);
        EXPECT_EQ(MCharaParam::GetSkill_Lv(*field.enemyList.back(), SKILL_184_ENEMY_BITE), skillLevel);
    }
}

}  // namespace
