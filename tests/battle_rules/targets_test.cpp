#include "battle/rules/item_rules.h"
#include "battle_rules/battle_test.h"

namespace {

class Targets : public BattleTest {
protected:
    bool CanUse(SkillLabel skill, bool inBattle = true) {
        return MBattleSkill::TargetCheck(skill, hero, nullptr, inBattle);
    }

    CharacterInfo& hero = AddMember();
    CharacterInfo& ally = AddMember();
    CharacterInfo& foe = AddEnemy();
};

TEST_F(Targets, ASkillNeedsItsPlaceMpWeaponAndVoice) {
    constexpr auto label = SKILL_051_PRIEST_HEALING;
    db::Skill& skill = Teach(hero, label, support, allies);
    EXPECT_TRUE(CanUse(label, false));
    skill.SkillUseType = 1;
    EXPECT_FALSE(CanUse(label, false));
    EXPECT_TRUE(CanUse(label));

    skill.UseMp = {101};
    EXPECT_FALSE(CanUse(label));
    Teach(foe, SKILL_184_ENEMY_BITE, physical, opponents).UseMp = {101};
    EXPECT_TRUE(MBattleSkill::TargetCheck(SKILL_184_ENEMY_BITE, foe, nullptr, true)) << "enemies pay nothing";
    skill.UseMp = {100};

    skill.UseLimit[4] = false;
    EXPECT_FALSE(CanUse(label)) << "bare hands count as gloves";
    skill.UseLimit[4] = true;
    hero.StateSet(SIRN, 0, 1);
    EXPECT_FALSE(CanUse(label));
}

TEST_F(Targets, SomeSkillsAskMoreOfTheirUser) {
    for (const auto skill : {SKILL_026_MONK_RUSH, SKILL_097_THIEF_ESCAPE, SKILL_175_EQUIP_REVERS})
        Teach(hero, skill, physical, opponents);
    EXPECT_FALSE(CanUse(SKILL_026_MONK_RUSH));
    EXPECT_TRUE(CanUse(SKILL_097_THIEF_ESCAPE));
    EXPECT_FALSE(CanUse(SKILL_175_EQUIP_REVERS));
    hero.muscleCount = 1;
    field.bossBattle = true;
    Hp(hero) = 25;
    EXPECT_TRUE(CanUse(SKILL_026_MONK_RUSH));
    EXPECT_FALSE(CanUse(SKILL_097_THIEF_ESCAPE));
    EXPECT_TRUE(CanUse(SKILL_175_EQUIP_REVERS));
}

TEST_F(Targets, SummoningHasItsLimits) {
    for (const auto& [boss, limit] : {std::pair{false, 9}, {true, 17}}) {
        Row(foe.enemyLabel).BossFlag = boss;
        field.recallNum = limit;
        EXPECT_FALSE(MBattleSkill::SummonCheck(foe));
        field.recallNum = limit - 1;
        EXPECT_TRUE(MBattleSkill::SummonCheck(foe));
    }
    for (int i = 0; i < 4; ++i) AddEnemy();
    EXPECT_FALSE(MBattleSkill::SummonCheck(foe));
}

TEST_F(Targets, TheAiSkipsWhoAlreadyHasItAll) {
    struct Case {
        SkillLabel skill;
        std::vector<StateLabel> states;
        bool worthIt;
    };
    for (const Case& c : {
             Case{SKILL_053_PRIEST_BRAVE, {BUFF_ATK_P_UP}, true},
             Case{SKILL_053_PRIEST_BRAVE, {BUFF_ATK_P_UP, BUFF_MAT_P_UP}, false},
             Case{SKILL_072_ELEMENTALER_FIREWEAPON, {BUFF_WP_WATER}, false},
             Case{SKILL_033_KNIGHT_IRONHEART, {BUFF_REGI_DARK_UP}, false},
             Case{SKILL_064_WIZARD_BRIGHTNESS, {DARK}, false},
             Case{SKILL_093_THIEF_EYEBREAK, {DARK}, true},
             Case{SKILL_121_DANCER_HEALSONG, {BUFF_TURN_HP_HEAL}, true},
             Case{SKILL_044_SAMURAI_HASSOU, {BUFF_REF_UP}, false},
             Case{SKILL_160_EQUIP_COUNTERPOSE, {BUFF_REF_UP}, false},
             Case{SKILL_025_MONK_RUSHCHARGE, {BUFF_ATK_BOOST, BUFF_DEF_P_UP}, true},
             Case{SKILL_176_EQUIP_LIVE, {BUFF_GUTS_UP}, true},
             Case{SKILL_066_WIZARD_DISPELL, {DARK}, false},
             Case{SKILL_066_WIZARD_DISPELL, {BUFF_GUTS_UP}, true},
             Case{SKILL_264_ENEMY_KINGROAR, {PARA}, false},
             Case{SKILL_264_ENEMY_KINGROAR, {PARA, BUFF_GUTS_UP}, true},
             Case{SKILL_264_ENEMY_KINGROAR, {}, true},
             Case{SKILL_254_ENEMY_MAJINRELEASE, {}, true},
         }) {
        const db::Skill& skill = Teach(hero, c.skill, support, allies);
        ally.StateClearAll();
        for (const StateLabel state : c.states) ally.StateSet(state, 0, 2);
        EXPECT_EQ(MBattleSkill::TargetCheck(skill, hero, ally, true), c.worthIt) << NameOf(c.skill);
        EXPECT_TRUE(MBattleSkill::TargetCheck(skill, hero, ally, false)) << NameOf(c.skill);
    }
}

TEST_F(Targets, OnlyACrossMayRestOnAnEmptyCell) {
    db::Skill& skill = Teach(hero, SKILL_037_KNIGHT_CROSSSLASH, physical, opponents);
    for (const auto range : {RangeLabel::RANGE_01, RangeLabel::RANGE_03, RangeLabel::RANGE_04}) {
        skill.Range = range;
        EXPECT_TRUE(MBattleSkill::CursorTargetCheck(skill.SkillLabel, hero, 0, 0, false));
        EXPECT_EQ(MBattleSkill::CursorTargetCheck(skill.SkillLabel, hero, 1, 0, false), range == RangeLabel::RANGE_04);
        EXPECT_FALSE(MBattleSkill::CursorTargetCheck(skill.SkillLabel, hero, 1, 1, false));
    }
}

TEST_F(Targets, ListsHoldWhomTheActionCanReach) {
    const auto& list = field.targetList.charaList;
    Hp(ally) = 0;
    Teach(hero, SKILL_082_SAGE_REVIVE, support, allies);
    MBattleSkill::SetTargetList(hero, SKILL_082_SAGE_REVIVE, false);
    EXPECT_THAT(list, ElementsAre(&ally));

    Teach(hero, SKILL_091_THIEF_STEAL, support, opponents);
    foe.stilItemHave = false;
    MBattleSkill::SetTargetList(hero, SKILL_091_THIEF_STEAL, false);
    EXPECT_THAT(list, IsEmpty());
    MBattleSkill::SetTargetList(hero, SKILL_091_THIEF_STEAL, true);
    EXPECT_THAT(list, ElementsAre(&foe));

    Row(ITEM_ANTIDOTE).Target = allies;
    MBattleItem::SetTargetList(hero, ITEM_ANTIDOTE);
    EXPECT_THAT(list, ElementsAre(&hero));
}

TEST_F(Targets, ABlowAtAnEmptyCellTurnsToTheNearest) {
    CharacterInfo &aimed = AddEnemy(), &beside = AddEnemy();
    AddEnemy();
    CharacterInfo& behind = AddEnemy();
    // The order in which they are hit: the first of its row, then the other one, and then the row behind.
    for (CharacterInfo* next : {&aimed, &foe, &beside, &behind}) {
        EXPECT_EQ(MBattle::FindAttackTarget(hero, 1, 0), next);
        Hp(*next) = 0;
    }
}

TEST_F(Targets, TheCursorStartsWhereItIsNeeded) {
    CharacterInfo& third = AddMember();
    field.targetList.charaList = field.playerList;
    Hp(ally) = Hp(third) = 40;
    third.saveParam.mpNow = 99;
    ally.StateSet(POIZ, 0, 2);
    third.StateSet(SIRN, 0, 2);
    EXPECT_EQ(MBattle::GetHpParMinTarget(0, 0), 0) << "it stays on its cell";
    EXPECT_EQ(MBattle::GetHpParMinTarget(-1, -1), 1);

    Teach(hero, SKILL_051_PRIEST_HEALING, support, allies);
    Teach(hero, SKILL_052_PRIEST_CLEARANCE, support, allies, {2});
    EXPECT_EQ(MBattle::GetSkillInitTarget(hero, SKILL_051_PRIEST_HEALING, 0, 0), 1);
    EXPECT_EQ(MBattle::GetSkillInitTarget(hero, SKILL_052_PRIEST_CLEARANCE, 0, 0), 2);
    for (const auto& [item, index] : {std::pair{ITEM_HEAL_BOTTLE_S, 1},
                                      {ITEM_ELIXIR_BOTTLE_S, 2},
                                      {ITEM_THROAT_TROCHE, 2},
                                      {ITEM_EYE_DROPS, 0},
                                      {ITEM_CUREALL, 1}}) {
        Row(item).Target = allies;
        EXPECT_EQ(MBattle::GetItemInitTarget(item, 0, 0), index) << NameOf(item);
    }
}

TEST_F(RulesTest, TheMenuOffersOnlyWhatHelps) {
    CharacterInfo& member = game.playerInfo[0];
    member.characterType = eCharacterType::Player;
    member.saveParam.boostItemNum = {30, 0, 99};
    const auto helps = [&](ItemLabel item) { return MBattleItem::TargetCheck(item, nullptr, &member, false); };
    EXPECT_TRUE(helps(ITEM_REVIVAL_POTION));
    EXPECT_FALSE(helps(ITEM_TOME_ATK));
    member.saveParam.hpNow = 1;
    EXPECT_FALSE(helps(ITEM_REVIVAL_POTION));
    EXPECT_TRUE(helps(ITEM_TOME_ATK));
    EXPECT_FALSE(helps(ITEM_TOME_HP));
    EXPECT_FALSE(helps(ITEM_CUREALL));
    EXPECT_FALSE(MBattleSkill::TargetCheck(SKILL_097_THIEF_ESCAPE, member, nullptr, false));
}

}  // namespace
