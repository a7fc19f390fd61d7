/*
 * Pins down how enemies and automatic party members choose their action. Decide fixes the random
 * numbers, runs the whole choice for one combatant and returns what it left in the field;
 * BaseWeight stops after the first step and returns the weight of one category. The first number
 * of a decision picks the category, and further ones settle a target, a skill or a chance. Most
 * expectations therefore sit right at the border between two results. Each test starts with two
 * members and one enemy, all with 100 HP.
 */
#include "battle_rules/battle_test.h"

namespace {

class Ai : public BattleTest {
protected:
    struct Decision {
        AI_FUNC kind;
        SkillLabel skill;
        // Counted as column + 3 * row, the same numbering as battleNo.
        int cell;
        bool operator==(const Decision&) const = default;
    };
    static Decision Attack(const CharacterInfo& target) { return {AI_FUNC::ATK, SkillLabel::NONE, target.battleNo}; }
    static Decision Cast(SkillLabel skill, const CharacterInfo& target) {
        return {AI_FUNC::SKL, skill, target.battleNo};
    }

    Decision Decide(CharacterInfo& actor, std::vector<int> numbers) {
        Numbers(std::move(numbers));
        field.activeChara = &actor;
        MBattleEnemy::SetFunc();
        // The skill is read only for a skill action; otherwise the field may still hold the label
        // of an earlier decision.
        return {field.AIFunc, field.AIFunc == AI_FUNC::SKL ? field.AISkillLabel : SkillLabel::NONE,
                field.AITargetX + 3 * field.AITargetY};
    }

    // The weight of a category before the actor's row and mode change it.
    int BaseWeight(CharacterInfo& actor, eAIFuncType category) {
        // The first two steps of a decision, without SetAIParam, which would scale the weights by
        // the actor's row.
        field.activeChara = &actor;
        MBattleEnemy::Initialize_AIData();
        MBattleEnemy::SetAIFuncType();
        return At(field.aiFuncPar, category);
    }

    void NeverAttack(const CharacterInfo& member) {
        // Changes the row of the job. It concerns this member alone, because AddMember gives each
        // one a job of its own.
        At(Row(member.saveParam.mainJob).AIParam, eAIFuncType::Attack) = 0;
    }

    CharacterInfo& hero = AddMember();
    CharacterInfo& ally = AddMember();
    CharacterInfo& foe = AddEnemy();
};

TEST_F(Ai, EnemiesPreferTheFrontRow) {
    CharacterInfo& middle = AddMember();
    CharacterInfo& back = AddMember();
    AddMember();
    // Hero and ally in front weigh 760 together, so 759 is the ally's last number. The middle adds
    // 300, and 1060 is the first number of the back row.
    EXPECT_EQ(Decide(foe, {0, 759}), Attack(ally));
    EXPECT_EQ(Decide(foe, {0, 1040}), Attack(middle));
    EXPECT_EQ(Decide(foe, {0, 1060}), Attack(back));
    EXPECT_EQ(Draws(), 2);
    // The taunt widens the hero's share by 700, so the number that just reached the back row now
    // falls on the hero.
    hero.StateSet(BUFF_TAR_UP, 700, 2);
    EXPECT_EQ(Decide(foe, {0, 1060}), Attack(hero)) << "a taunt attracts attacks";
    GiveRune(middle, EnchantMagicCategoryLabel::ENCHANT_TARGET_UP, 700);
    // The rune works like the taunt: 300 + 700.
    EXPECT_EQ(MBattleEnemy::GetHate(middle), 1000);
    back.StateSet(BUFF_TAR_DW, -300, 2);
    // A reduced weight stays above zero, so the member can still be chosen.
    EXPECT_EQ(MBattleEnemy::GetHate(back), 10);
}

TEST_F(Ai, WithoutAnyWeightAnEnemyAttacksOrGuards) {
    Row(foe.enemyLabel).AIParam = {};
    // A leftover from an earlier decision, which must be overwritten even when no category has any
    // weight.
    field.AIFunc = AI_FUNC::SKL;
    EXPECT_EQ(Decide(foe, {0}), Attack(hero));
    Hp(hero) = Hp(ally) = 0;
    EXPECT_EQ(Decide(foe, {0}).kind, AI_FUNC::DEF);
}

TEST_F(Ai, ADyingEnemyMayBoostOnce) {
    // The chance is 30 minus the HP in percent: 30 - 25 = 5 and 30 - 1 = 29. A number equal to it
    // fails, one below succeeds.
    for (const auto& [hp, chance] : {std::pair{25, 5}, {1, 29}}) {
        Hp(foe) = hp;
        foe.boost = 0;
        EXPECT_EQ(Decide(foe, {0, chance}).kind, AI_FUNC::ATK);
        EXPECT_EQ(Decide(foe, {0, chance - 1}).kind, AI_FUNC::BST);
        EXPECT_EQ(Draws(), 2);
        // A 0 would pass any chance, so the plain attack shows that the boost is spent until the
        // flag is reset.
        EXPECT_EQ(Decide(foe, {0}).kind, AI_FUNC::ATK);
    }
    foe.boost = 0;
    Row(foe.enemyLabel).BossFlag = true;
    // A boss does not boost, even with the best number.
    EXPECT_EQ(Decide(foe, {0}).kind, AI_FUNC::ATK);
}

TEST_F(Ai, EnemiesHealTheMostHurtWithoutADraw) {
    CharacterInfo& other = AddEnemy();
    Teach(foe, SKILL_237_ENEMY_BANDAGE, support, allies);
    Hp(foe) = 70;
    Hp(other) = 40;
    EXPECT_EQ(Decide(foe, {0}), Cast(SKILL_237_ENEMY_BANDAGE, other));
    // The one draw is for the category. The target follows from the wounds, 40 HP before 70.
    EXPECT_EQ(Draws(), 1);
}

TEST_F(Ai, ExpensiveSkillsAreRarerAndSweepsNeverRepeat) {
    Teach(foe, SKILL_184_ENEMY_BITE, physical, opponents).UseMp = {1};
    db::Skill& storm = Teach(foe, SKILL_267_ENEMY_SWORDSTORM, physical, opponents);
    storm.UseMp = {10};
    storm.Range = RangeLabel::RANGE_05;
    // Two bites weigh 3800 each, five storms 760 each.
    EXPECT_EQ(Decide(foe, {300, 7599}), Cast(SKILL_184_ENEMY_BITE, ally));
    EXPECT_EQ(Decide(foe, {300, 7600}).skill, storm.SkillLabel);
    foe.doubleSkill = storm.SkillLabel;
    // Without the storm, which was used last, the total shrinks to 7600. The number is taken
    // modulo the total, so 7600 becomes 0 and means the first bite.
    EXPECT_EQ(Decide(foe, {300, 7600}), Cast(SKILL_184_ENEMY_BITE, hero));
}

TEST_F(Ai, AThiefStealsOnceAndThenFlees) {
    Teach(foe, SKILL_224_ENEMY_PICKPOCKET, support, opponents);
    EXPECT_EQ(Decide(foe, {300, 0}), Cast(SKILL_224_ENEMY_PICKPOCKET, hero));
    foe.suriParam = 100;
    // Applies the skill's effect directly, without a decision. Afterwards the same 300 that led to
    // the theft leads to the escape.
    Use(Teach(foe, SKILL_225_ENEMY_WAIT, support, self, {2}), foe, foe);
    EXPECT_EQ(Decide(foe, {300}).kind, AI_FUNC::ESC);
    EXPECT_EQ(BaseWeight(foe, eAIFuncType::Escape), 600);
}

TEST_F(Ai, HealingWeighsByTheWorstWound) {
    Teach(hero, SKILL_012_ARCHER_HERB, support, allies, {10, 3});
    // Three for each percent missing: 90 * 3 = 270 and 21 * 3 = 63. From 80 percent on, a wound
    // alone counts for nothing.
    for (const auto& [hp, weight] : {std::pair{10, 270}, {79, 63}, {80, 0}}) {
        Hp(ally) = hp;
        EXPECT_EQ(BaseWeight(hero, eAIFuncType::Heal), weight);
    }
    // Poison brings in the ally at exactly 80 percent, with the usual 20 * 3 = 60, but at 81 not
    // even that helps.
    ally.StateSet(POIZ, 0, 2);
    EXPECT_EQ(BaseWeight(hero, eAIFuncType::Heal), 60) << "listed for its cure";
    Hp(ally) = 81;
    EXPECT_EQ(BaseWeight(hero, eAIFuncType::Heal), 0);
}

TEST_F(Ai, TheFirstSkillToAskAboutAStatusAnswersForAll) {
    Teach(hero, SKILL_168_EQUIP_LIMITBREAK, support, self);
    Teach(hero, SKILL_103_TAMER_HOWLING, support, allies);
    // The hero has the state and the ally does not. The first skill aims at the hero alone and
    // finds it present, and that answer also silences the second, which could have helped the
    // ally.
    hero.StateSet(BUFF_ATK_P_UP, 10, 2);
    EXPECT_EQ(BaseWeight(hero, eAIFuncType::Buff), 0);
    // Switched off by the player's setting, the first skill no longer asks, and the second gets
    // its own answer.
    At(hero.saveParam.aiUseSkill, SKILL_168_EQUIP_LIMITBREAK) = false;
    EXPECT_EQ(BaseWeight(hero, eAIFuncType::Buff), 100);
}

TEST_F(Ai, ASubJobCountsThreeTenths) {
    hero.saveParam.subJob = JobLabel::JOB_09_SAGE;
    Row(JobLabel::JOB_09_SAGE).AIParam.fill(50);
    Row(hero.saveParam.mainJob).BossAIParam.fill(20);
    field.activeChara = &hero;
    // Seven tenths of the main job and three of the sub job: 70 + 15 = 85. Against a boss the
    // other column counts, where the sub job has nothing: 14 + 0.
    for (const auto& [boss, weight] : {std::pair{false, 85}, {true, 14}}) {
        field.bossBattle = boss;
        // Starting from 100, the results read as percentages.
        field.aiFuncPar.fill(100);
        MBattleEnemy::SetAIParam();
        auto expected = std::vector(9, weight);
        expected.insert(expected.end(), {100, 100});  // escape and kill are not scaled
        EXPECT_THAT(field.aiFuncPar, testing::ElementsAreArray(expected));
    }
}

TEST_F(Ai, EachModeWeighsTheCategoriesInItsWay) {
    Teach(hero, SKILL_051_PRIEST_HEALING, support, allies);
    Teach(hero, SKILL_053_PRIEST_BRAVE, support, allies);
    Teach(hero, SKILL_001_FIGHTER_HARDBLOW, physical, opponents, {150});
    Teach(hero, SKILL_061_WIZARD_FIREBALL, magic, opponents, {150});
    Teach(hero, SKILL_082_SAGE_REVIVE, support, allies);
    Hp(ally) = 50;
    // Somebody has to be down, or reviving would weigh nothing.
    Hp(AddMember()) = 0;
    // Heal, revive, attack, attack skills, magic (counted with them), buff
    for (const auto& [mode, weights] : {std::pair{eAIType::Normal, std::array{150, 500, 60, 300, 0, 0}},
                                        {eAIType::Heal, {300, 1000, 60, 300, 0, 0}},
                                        {eAIType::Buff, {150, 500, 60, 300, 0, 100}},
                                        {eAIType::Eco, {150, 500, 300, 150, 0, 0}}}) {
        game.battleAiType = mode;
        Decide(hero, {0});
        // Healing is 50 * 3 = 150. The healing mode doubles it and the revival, the buff mode lets
        // buffs count, and the thrifty one moves weight from skills to the plain attack.
        EXPECT_THAT(std::span(field.aiFuncPar).first(6), testing::ElementsAreArray(weights)) << static_cast<int>(mode);
    }
}

TEST_F(Ai, ThePartyFinishesTheHealthiestEnemyItCan) {
    CharacterInfo& second = AddEnemy();
    CharacterInfo& third = AddEnemy();
    Set(hero, {{Atk, 126}});  // 50 damage
    // Nobody falls to 50 damage, so all three are equal and the 2 picks the third.
    EXPECT_EQ(Decide(hero, {0, 2}), Attack(third)) << "a tie is drawn";
    Hp(second) = 30;
    EXPECT_EQ(Decide(hero, {0, 2}), Attack(second));
    Hp(foe) = 40;
    // Now 30 and 40 HP are both within reach, and the healthier one is preferred. A single best
    // target still costs a draw, as the count below shows.
    EXPECT_EQ(Decide(hero, {0, 1}), Attack(foe));
    EXPECT_EQ(Draws(), 2);
}

TEST_F(Ai, ThePartyPrefersDefeatsAndThenDamageForItsMp) {
    CharacterInfo& second = AddEnemy();
    NeverAttack(hero);
    Teach(hero, SKILL_061_WIZARD_FIREBALL, magic, opponents, {150}).UseMp = {2};
    db::Skill& sweep = Teach(hero, SKILL_007_FIGHTER_SIDESWING, physical, opponents, {120});
    sweep.UseMp = {10};
    sweep.Range = RangeLabel::RANGE_03;
    // With nobody to defeat, damage per MP decides: 150 for 2 beats 120 for 10.
    EXPECT_EQ(Decide(hero, {0}), Cast(SKILL_061_WIZARD_FIREBALL, foe));
    Hp(second) = 20;
    // The plain attack competes among the skills although its own category weighs nothing. It
    // fells the second enemy for free.
    EXPECT_EQ(Decide(hero, {0}), Attack(second));
    Hp(foe) = 40;
    // Two defeats in one sweep are worth the 10 MP.
    EXPECT_EQ(Decide(hero, {0}).skill, sweep.SkillLabel);
    // Restricts the member to plain attacks, so the sweep is out and the certain defeat remains.
    hero.battleFuncParam.SetAIAtk();
    EXPECT_EQ(Decide(hero, {0}), Attack(second));
}

TEST_F(Ai, AFinishingBlowIsForThoseItDefeats) {
    NeverAttack(hero);
    Teach(hero, SKILL_094_THIEF_FINISHBLOW, physical, opponents, {150});  // 71 damage
    EXPECT_EQ(Decide(hero, {0}), Attack(foe));
    Hp(foe) = 70;
    // 71 damage is enough for 70 HP but was not for 100, where the skill was passed over for a
    // plain attack.
    EXPECT_EQ(Decide(hero, {0}), Cast(SKILL_094_THIEF_FINISHBLOW, foe));
}

TEST_F(Ai, TheThriftyModeKeepsToABudget) {
    game.battleAiType = eAIType::Eco;
    NeverAttack(hero);
    db::Skill& skill = Teach(hero, SKILL_061_WIZARD_FIREBALL, magic, opponents, {150});
    struct Case {
        int cost, mp;
        AI_FUNC kind;
    };
    // Out of 100 MP, a cost of 1 is accepted from 25 on, while a cost of 10 is refused at 40 and
    // accepted at 80.
    for (const Case& c :
         {Case{10, 40, AI_FUNC::ATK}, {10, 80, AI_FUNC::SKL}, {1, 24, AI_FUNC::ATK}, {1, 25, AI_FUNC::SKL}}) {
        skill.UseMp = {c.cost};
        hero.saveParam.mpNow = c.mp;
        EXPECT_EQ(Decide(hero, {0}).kind, c.kind) << c.mp;
    }
}

TEST_F(Ai, TheModeDecidesWhenToHealAndBuff) {
    NeverAttack(hero);
    Teach(hero, SKILL_051_PRIEST_HEALING, support, allies);
    Teach(hero, SKILL_053_PRIEST_BRAVE, support, others);
    Hp(ally) = 75;
    EXPECT_EQ(Decide(hero, {0}), Attack(foe));
    Hp(ally) = 49;
    EXPECT_EQ(Decide(hero, {0}), Cast(SKILL_051_PRIEST_HEALING, ally)) << "below half in every mode";
    Hp(ally) = 75;
    game.battleAiType = eAIType::Heal;
    EXPECT_EQ(Decide(hero, {0}), Cast(SKILL_051_PRIEST_HEALING, ally));
    // The score is the missing share of HP: 100 - 75.
    EXPECT_EQ(field.aiTargetList.list[0].Score1, 25);
    game.battleAiType = eAIType::Buff;
    // At 75 percent this mode leaves the wound alone and strengthens the ally; the hero is no
    // target, since the skill is for others.
    EXPECT_EQ(Decide(hero, {0}), Cast(SKILL_053_PRIEST_BRAVE, ally));

    Teach(hero, SKILL_082_SAGE_REVIVE, support, allies);
    Hp(ally) = 0;
    EXPECT_EQ(Decide(hero, {0}), Cast(SKILL_082_SAGE_REVIVE, ally));
}

TEST_F(Ai, ThePartyWastesNoAilmentOnTheImmune) {
    game.battleAiType = eAIType::Buff;
    NeverAttack(hero);
    Teach(hero, SKILL_065_WIZARD_SILENCE, support, opponents);
    Set(foe, {{RegiSirn, 200}});
    EXPECT_EQ(Decide(hero, {0}), Attack(foe));
    const CharacterInfo& second = AddEnemy();
    // The second enemy has the default resistance of 100 and can be silenced, so the skill becomes
    // worthwhile again.
    EXPECT_EQ(Decide(hero, {0}), Cast(SKILL_065_WIZARD_SILENCE, second));
}

}  // namespace
