/*
 * Uses skills and items on prepared targets and checks what they leave behind: HP and MP, states
 * and their turns, money, loot, and the popups and notices shown. Use runs a skill's routine to
 * its end; where the moment of an effect matters, the test steps the routine itself and looks at
 * the state in between. Many cases edit a table row first, because the rules read chances, powers
 * and kinds from there. A roll succeeds when it is below the chance, so cases often sit on both
 * sides of that border.
 */
#include "battle/rules/effects/skill_traits.h"
#include "battle/rules/item_rules.h"
#include "battle_rules/battle_test.h"
#include "rules/m_book.h"

namespace {

class Effects : public BattleTest {
protected:
    // The power is written to the item's row before each use, and hero is always the user, so
    // hero's passive skills bear on the result.
    void UseItem(ItemLabel item, int power, CharacterInfo& target) {
        Row(item).ValA = power;
        Row(item).SkillHitType = 2;
        MBattle::ItemFuncOne(Row(item), hero, target);
    }

    CharacterInfo& hero = AddMember();
    CharacterInfo& ally = AddMember();
    CharacterInfo& foe = AddEnemy();
};

TEST_F(Effects, AHealLockStopsHealingButNotTheCure) {
    Set(ally, {{HpMax, 250}});
    Hp(ally) = 10;
    Use(Teach(hero, SKILL_051_PRIEST_HEALING, support, allies, {30}), hero, ally);
    for (const StateLabel state : {DEBUFF_HEAL_LOCK, POIZ, PARA}) ally.StateSet(state, 0, 3);
    // The second value, 3, is the cure level: enough for POIZ but not for PARA. The lock stops
    // only the healing part, so HP stays at 10 + 75, where 75 is 30 percent of 250.
    Use(Teach(hero, SKILL_012_ARCHER_HERB, support, allies, {50, 3}), hero, ally);
    EXPECT_THAT(Shown(), ElementsAre("75", "HEAL_BLOCK"));
    EXPECT_EQ(Hp(ally), 85);
    EXPECT_FALSE(ally.StateCheck(POIZ));
    EXPECT_TRUE(ally.StateCheck(PARA));
    // The ally still carries PARA and the lock from above. Level 4 removes the first, and the lock
    // has to survive until level 5.
    for (const int level : {4, 5}) {
        Use(Teach(hero, SKILL_052_PRIEST_CLEARANCE, support, allies, {level}), hero, ally);
        EXPECT_FALSE(ally.StateCheck(PARA));
        EXPECT_EQ(ally.StateCheck(DEBUFF_HEAL_LOCK), level < 5) << "the highest level lifts debuffs too";
    }
}

TEST_F(Effects, RevivalClearsStatesAndRestoresTheBalloon) {
    Set(ally, {{HpMax, 301}});
    Hp(ally) = 0;
    ally.deadFlag = true;
    ally.StateSet(DARK, 0, 3);
    field.activeCharaList = {&ally};
    Use(Teach(hero, SKILL_082_SAGE_REVIVE, support, allies, {50}), hero, ally);
    // Half of 301 is 150 after truncation.
    EXPECT_EQ(Hp(ally), 150);
    EXPECT_FALSE(ally.deadFlag || ally.StateCheck(DARK));
    EXPECT_TRUE(view.balloon);
}

TEST_F(Effects, AWeaponCarriesOneElement) {
    const db::Skill& skill = Teach(foe, SKILL_255_ENEMY_MODECHANGE, support, self, {10, 20, 30});
    // The rolls mark the borders of the thirds: up to 33 is fire, 34 to 66 water, and 67 wind.
    // States are not cleared between passes, so each pass also shows that the new element removes
    // the one before.
    for (const auto& [number, element] :
         {std::pair{33, BUFF_WP_FIRE}, {34, BUFF_WP_WATER}, {67, BUFF_WP_WIND}, {66, BUFF_WP_WATER}}) {
        Numbers({number});
        Use(skill, foe, foe);
        for (const StateLabel each : {BUFF_WP_FIRE, BUFF_WP_WATER, BUFF_WP_WIND})
            EXPECT_EQ(foe.StateGetParam(each), each == element ? 10 : 0) << number;
    }
    EXPECT_EQ(foe.StateGetParam(BUFF_HIT_P_UP), 30);
}

// So a new status needs only its row.
TEST_F(Effects, TheTableTellsBuffsFromDebuffs) {
    Numbers({0});
    for (const auto& [skill, state] : {std::pair{SKILL_011_ARCHER_AIM, BUFF_HIT_P_UP},
                                       {SKILL_031_KNIGHT_TAUNT, BUFF_TAR_UP},
                                       {SKILL_034_KNIGHT_PRESSURE, DEBUFF_ALL_P_DW}}) {
        const db::Skill& row = Teach(hero, skill, support, opponents, {10, 20, 30});
        for (const StateTypeLabel type : {StateTypeLabel::BUFF, StateTypeLabel::DEBUFF}) {
            const bool isBuff = type == StateTypeLabel::BUFF;
            // Each state is tried as both types, whatever its name says. The colour and the
            // derived traits have to follow the row as it stands now, so neither may be remembered
            // from an earlier pass.
            Row(state).StateType = type;
            Use(row, hero, foe);
            EXPECT_EQ(view.color, isBuff ? DamageColorType::Buff : DamageColorType::DeBuff) << NameOf(state);
            EXPECT_EQ(BattleRules::DeriveTraits(skill).buffs.size(), isBuff ? 1u : 0u) << NameOf(state);
        }
    }
}

TEST_F(Effects, AilmentsLastByResistance) {
    const db::Skill& skill = Teach(hero, SKILL_116_EXPLORER_FLASH, support, opponents, {49});
    // The base of 4 turns scales by 200 minus the resistance, in percent. At 180 that is 0.8,
    // truncated to 0, and the ailment is then blocked without drawing a number.
    for (const auto& [resistance, turns] : {std::pair{0, 8}, {100, 4}, {150, 2}, {180, 0}}) {
        Set(foe, {{RegiDark, resistance}});
        foe.StateClearAll();
        Numbers({0});
        Use(skill, hero, foe);
        EXPECT_EQ(foe.StateGetTurn(DARK), turns);
        EXPECT_THAT(Shown(), ElementsAre(turns > 0 ? "DARKNESS_HIT" : "DARKNESS_BLOCK"));
        EXPECT_EQ(Draws(), turns > 0 ? 1 : 0);
    }
}

TEST_F(Effects, FailureIsShownOnceOrNotAtAll) {
    struct Case {
        SkillLabel skill;
        Kind kind;
        std::vector<int> numbers;
        std::vector<std::string> shown;
    };
    // Four failed ailments make a single MISS, and one success hides the failures beside it. A
    // physical skill has already shown its damage, so a failed side effect adds nothing. That
    // damage is 7 because half the power is squared to a quarter of 31. With all three values at
    // 50, a roll of 50 misses for KNIGHT_PRESSURE, while TAMER_WAIT already misses at 25.
    for (const Case& c : {
             Case{SKILL_153_EQUIP_CURSE, support, {99}, {"MISS"}},
             Case{SKILL_153_EQUIP_CURSE, support, {99, 99, 0, 99}, {"POISON_HIT"}},
             Case{SKILL_257_ENEMY_CURSEGAS, support, {99, 99, 99, 99, 0}, {"FIRE_RESIST_DW"}},
             Case{SKILL_006_FIGHTER_HEADBASH, physical, {99}, {"7"}},
             Case{SKILL_006_FIGHTER_HEADBASH, physical, {0}, {"7", "SILENCE_HIT"}},
             Case{SKILL_006_FIGHTER_HEADBASH, support, {0}, {}},
             Case{SKILL_015_ARCHER_BALANCEBREAK, physical, {0}, {"7", "HIT_DW", "AVD_DW"}},
             Case{SKILL_253_ENEMY_MAJIN, physical, {99, 0}, {"7", "NO_HEAL"}},
             Case{SKILL_034_KNIGHT_PRESSURE, support, {50}, {"MISS"}},
             Case{SKILL_104_TAMER_WAIT, support, {25}, {"MISS"}},
             Case{SKILL_104_TAMER_WAIT, support, {24}, {"PARALYZE_HIT"}},
         }) {
        foe.StateClearAll();
        Numbers(c.numbers);
        Use(Teach(hero, c.skill, c.kind, opponents, {50, 50, 50}), hero, foe);
        EXPECT_EQ(Shown(), c.shown) << NameOf(c.skill);
    }
    // Full resistance is reported for each ailment by name, unlike failed rolls, which share one
    // MISS.
    Set(foe, {{RegiDark, 200}, {RegiSirn, 200}, {RegiPoiz, 200}, {RegiPara, 200}});
    Use(Row(SKILL_153_EQUIP_CURSE), hero, foe);
    EXPECT_THAT(Shown(), ElementsAre("DARKNESS_BLOCK", "SILENCE_BLOCK", "POISON_BLOCK", "PARALYZE_BLOCK"));
}

TEST_F(Effects, DeathWaitsForItsEffectAndSparesTheProtected) {
    // Use returns 30 for a MaxTime of 1, so the length of the wait comes from the effect's row.
    Row(EffectLabel::EFFECT_BTTLE_039).MaxTime = 1;
    const db::Skill& death = Teach(foe, SKILL_238_ENEMY_DEATHFANG, support, opponents, {100});
    EXPECT_EQ(Use(death, foe, hero), 30);
    EXPECT_EQ(Hp(hero), 0);

    const db::Skill& scream = Teach(foe, SKILL_213_ENEMY_DEATHSCREAM, support, opponents, {100});
    Use(scream, foe, ally);
    Use(scream, foe, ally);
    EXPECT_EQ(Hp(foe), 0);
    // The rune protects by being worn, since its value is 0. The ally therefore keeps the 25 HP
    // left after the screams.
    GiveRune(ally, EnchantMagicCategoryLabel::ENCHANT_DEATH_FULLREGI, 0);
    Use(death, foe, ally);
    EXPECT_EQ(Hp(ally), 25);
    EXPECT_THAT(Shown(), ElementsAre("MISS", "DEATH_BLOCK"));
}

TEST_F(Effects, TheRushSpendsItsCharges) {
    Set(hero, {{Atk, 200}});
    Set(foe, {{HpMax, 999}});
    const db::Skill& charge = Teach(hero, SKILL_025_MONK_RUSHCHARGE, support, self, {10});
    for (int i = 0; i < 3; ++i) Use(charge, hero, hero);
    MBattle::RoundUpkeep();  // charges last until they are spent
    EXPECT_EQ(hero.StateGetTurn(BUFF_ATK_BOOST), 3);
    // Throws away the popups of the three charges, so that the check below sees only the blows.
    Shown();
    Numbers({0});
    // Three charges add three blows to the first, and 10 each to the power: 60 + 30 = 90 percent,
    // and 126 * 0.9 * 0.9 gives 102 a blow. Afterwards the charges are gone.
    EXPECT_EQ(Use(Teach(hero, SKILL_026_MONK_RUSH, physical, opponents, {60, 10}), hero, foe), 12);
    EXPECT_THAT(Shown(), ElementsAre("102", "102", "102", "102"));
    EXPECT_EQ(At(game.trophyParam, TrophyTableLabel::TROPHY_TABLE_M7ADV_03), 306);
    EXPECT_EQ(hero.muscleCount, 0);
    EXPECT_FALSE(hero.StateCheck(BUFF_ATK_BOOST));
}

TEST_F(Effects, DrainsFeedTheirUserAndSomeSkillsTakeMp) {
    Hp(foe) = 50;
    // The hero loses 31 and the user regains half of it: 50 + 15 = 65.
    Use(Teach(foe, SKILL_212_ENEMY_BLOODSUCKING, physical, opponents, {100, 50}), foe, hero);
    EXPECT_EQ(Hp(hero), 69);
    EXPECT_EQ(Hp(foe), 65);
    for (const SkillLabel skill : {SKILL_249_ENEMY_MANALEAK, SKILL_266_ENEMY_MANASLASH}) {
        ally.saveParam.mpNow = 100;
        Use(Teach(foe, skill, physical, opponents, {100}), foe, ally);
        // The 31 comes off MP instead of HP, which stays at 100.
        EXPECT_EQ(ally.saveParam.mpNow, 69) << NameOf(skill);
        EXPECT_EQ(Hp(ally), 100) << NameOf(skill);
    }
}

TEST_F(Effects, AFinishingBlowRaisesTheDropsOfThoseItFells) {
    Row(foe.enemyLabel).DropPar = {500};
    Row(foe.enemyLabel).DropItem = {ITEM_ANTIDOTE};
    // A roll of 99 would fail the drop chance of 500, which is 50 percent, so the item can only
    // come from the raised chance. The first use leaves the foe alive and must not mark it.
    Numbers({99});
    Use(Teach(hero, SKILL_094_THIEF_FINISHBLOW, physical, opponents, {100, 100}), hero, foe);
    EXPECT_FALSE(foe.cutOffDead);
    Hp(foe) = 1;
    Use(Row(SKILL_094_THIEF_FINISHBLOW), hero, foe);
    MBattle::DeadCheck(&hero, foe, true);
    EXPECT_EQ(field.dropItemList.size(), 1u);
}

TEST_F(Effects, SomeStatesLastForOneAction) {
    hero.StateSet(BUFF_ATK_P_UP, 10, 3);
    for (const auto& [skill, state] : {std::pair{SKILL_001_FIGHTER_HARDBLOW, MOMENT_HIT_P},
                                       {SKILL_016_ARCHER_OVERDRAW, MOMENT_HIT_P},
                                       {SKILL_092_THIEF_FEINTATTACK, MOMENT_HIT_P},
                                       {SKILL_117_EXPLORER_GAMBLE, MOMENT_HIT_P},
                                       {SKILL_047_SAMURAI_IAI, MOMENT_REF_BLOCK},
                                       {SKILL_191_ENEMY_BODYATTACK, MOMENT_REF_BLOCK}}) {
        MBattleSkill::MomentStart(Teach(hero, skill, physical, opponents, {100, -20}), &hero);
        EXPECT_TRUE(hero.StateCheck(state)) << NameOf(skill);
        // Ending the action removes only the momentary states; the ordinary buff set before the
        // loop outlives all six passes.
        MBattleSkill::MomentEnd(&hero);
        EXPECT_FALSE(hero.StateCheck(state)) << NameOf(skill);
    }
    EXPECT_TRUE(hero.StateCheck(BUFF_ATK_P_UP));
}

TEST_F(Effects, StolenGoodsArriveOnTheTap) {
    Row(foe.enemyLabel).StealDifficulty = 20;
    Row(foe.enemyLabel).StealItem = ITEM_ANTIDOTE;
    GiveRune(hero, EnchantMagicCategoryLabel::ENCHANT_STEAL_UP, 5);
    const db::Skill& steal = Teach(hero, SKILL_091_THIEF_STEAL, support, opponents, {15});
    // The chance is 40, so 40 misses and 39 succeeds. The first number goes to this use and the
    // second to the routine stepped by hand below.
    Numbers({40, 39});
    Use(steal, hero, foe);
    EXPECT_THAT(Shown(), ElementsAre("MISS"));

    Routine stealing = MBattle::SkillFuncOne(steal, hero, foe);
    for (int frame = 0; frame < 3; ++frame) EXPECT_TRUE(stealing.Step());
    EXPECT_EQ(MItem::GetInfo(ITEM_ANTIDOTE).have, 0);
    // Takes the handler out before calling it, so the tap is delivered once. Until then the
    // routine keeps waiting and the item is not in the bag.
    std::exchange(view.tap, nullptr)();
    EXPECT_FALSE(stealing.Step());
    EXPECT_EQ(MItem::GetInfo(ITEM_ANTIDOTE).have, 1);

    // The enemy has already been robbed, so another attempt gives a notice and draws no number;
    // the count stays at 2.
    Use(steal, hero, foe);
    EXPECT_THAT(view.notices, ElementsAre("STOLEN"));
    EXPECT_EQ(Draws(), 2);
}

TEST_F(Effects, TheLibraryRevealsOnlyWhileItIsOpen) {
    Routine reading = MBattle::SkillFuncOne(Teach(hero, SKILL_101_TAMER_LIBRARY, support, opponents), hero, foe);
    for (int frame = 0; frame < 3; ++frame) EXPECT_TRUE(reading.Step());
    EXPECT_TRUE(MBook::Get(foe.enemyLabel, MBook::eBookMons::DEAD));
    // Closing the panel lets the routine finish and take back the DEAD entry it had set, while
    // ENCNT stays. A routine dropped before this point would not have been seen to undo it.
    view.panelOpen = false;
    EXPECT_FALSE(reading.Step());
    EXPECT_FALSE(MBook::Get(foe.enemyLabel, MBook::eBookMons::DEAD));
    EXPECT_TRUE(MBook::Get(foe.enemyLabel, MBook::eBookMons::ENCNT));
}

TEST_F(Effects, APickpocketTakesNoMoreThanThereIs) {
    game.mony = 300;
    // Both bounds are 500, yet only the 300 at hand is taken, and suriParam records the amount
    // really stolen.
    Use(Teach(foe, SKILL_224_ENEMY_PICKPOCKET, support, opponents, {100, 500, 500}), foe, hero);
    EXPECT_EQ(game.mony, 0);
    EXPECT_EQ(foe.suriParam, 300);
    Use(Row(SKILL_224_ENEMY_PICKPOCKET), foe, hero);
    EXPECT_THAT(view.notices, ElementsAre("300STOLEN_MONEY")) << "an empty purse is a miss";
}

TEST_F(Effects, ASummonedEnemySitsOutTheRound) {
    field.AITargetX = 1;
    field.AITargetY = 2;
    RunToEnd(MBattleSkill::TargetFunc(Teach(foe, SKILL_275_ENEMY_SUMMONWOLF, support, self, {1}), foe, nullptr, 0));
    ASSERT_EQ(field.enemyList.size(), 2u);
    EXPECT_EQ(field.enemyList[1]->battleNo, 7);
    EXPECT_EQ(field.recallNum, 1);
    // The new wolf is in enemyList but must not appear among the actors of this round. The hero
    // and the ally are absent too, as no command was given to them.
    MBattle::GatherActors();
    EXPECT_THAT(field.activeCharaList, ElementsAre(&foe));
}

TEST_F(Effects, BottlesHealAShareThatMasteryRaises) {
    Set(ally, {{HpMax, 250}});
    Hp(ally) = ally.saveParam.mpNow = 1;
    UseItem(ITEM_HEAL_BOTTLE_S, 30, ally);
    // Mastery adds its 10 to the bottle's 30 points of percentage, so the second bottle heals 40
    // percent of 250. Raising 30 by a tenth would give only 82.
    Teach(hero, SKILL_069_WIZARD_ITEMMASTERY, passive, self, {10});
    UseItem(ITEM_HEAL_BOTTLE_S, 30, ally);
    // The lock blocks the HP half of the elixir but not the MP half, which still restores 40.
    ally.StateSet(DEBUFF_HEAL_LOCK, 0, 2);
    UseItem(ITEM_ELIXIR_BOTTLE_S, 30, ally);
    EXPECT_THAT(Shown(), ElementsAre("75", "100", "HEAL_BLOCK", "40"));
    EXPECT_EQ(Hp(ally), 176);
    EXPECT_EQ(ally.saveParam.mpNow, 41);
}

TEST_F(Effects, ThrownItemsHurtOrAfflict) {
    Set(foe, {{HpMax, 999}, {RegiSirn, 150}});
    Row(ITEM_FIRE_BOTTLE).ActionType = ActionTypeLabel::ACTION_TYPE_01;
    // The two zeros are the spread of the bottles. Resistance 150 halves the powder's 60 to a
    // chance of 30, so 30 misses and 29 hits, and it halves the 4 turns to 2.
    Numbers({0, 0, 30, 29});
    UseItem(ITEM_FIRE_BOTTLE, 200, foe);
    foe.guard = true;
    UseItem(ITEM_FIRE_BOTTLE, 200, foe);
    UseItem(ITEM_SILENCE_POWDER, 60, foe);
    UseItem(ITEM_SILENCE_POWDER, 60, foe);
    EXPECT_THAT(Shown(), ElementsAre("126", "63", "MISS", "SILENCE_HIT"));
    EXPECT_EQ(foe.StateGetTurn(SIRN), 2);
}

}  // namespace
