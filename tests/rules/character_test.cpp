#include "engine/base/text/json.h"
#include "ports/battle.h"
#include "ports/system.h"
#include "rig/rules_test.h"
#include "rules/action_kinds.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/runes_in_effect.h"

namespace {

using enum CharaParamType;
using MCharaParam::GetParam;
using Rune = EnchantMagicCategoryLabel;

class CharacterTest : public RulesTest {
protected:
    CharacterTest() {
        auto& job = Row(JobLabel::JOB_01_FIGHTER);
        job.InitHP = job.LimitHP = {200, 200};
        job.TypeHP = {1, 1};
        hero.characterType = eCharacterType::Player;
        hero.saveParam.mainJob = JobLabel::JOB_01_FIGHTER;
        hero.saveParam.lv = 50;
        hero.saveParam.hpNow = 200;
        Row(FormationLabel::FORMATION_01).FormationPos = {1, 2, 0, 3, 4, 0, 5, 0, 0};
    }
    ~CharacterTest() override { Ports::ClearAll(); }

    void InBattle() {
        Ports::Battle::battleIsOn = [] { return true; };
    }
    void Wear(EquipParts slot, EquipLabel label, RuneLabel rune = RuneLabel::NONE) {
        hero.saveParam.equip[static_cast<std::size_t>(slot)] = {label, 0, rune};
    }
    void SetPassive(SkillLabel label, db::List<int> valA, int level = 1) {
        auto& skill = Row(label);
        skill.ActionType = Rules::passiveAction;
        skill.ValA = valA;
        auto& slots = hero.saveParam.passiveSkill;
        *std::find(slots.begin(), slots.end(), SkillLabel::NONE) = label;
        MCharaParam::AddSkill(hero, label, level);
    }
    db::Rune& RuneOf(RuneLabel label, Rune category, int valA, int rare = 0) {
        auto& rune = Row(label);
        rune.EnchantMagicCategory = category;
        rune.ValA = valA;
        rune.Rare = rare;
        return rune;
    }

    CharacterInfo& hero = game.playerInfo[0];
};

TEST_F(CharacterTest, AttackAddsUpAllItsSources) {
    auto& job = Row(JobLabel::JOB_01_FIGHTER);
    job.InitATK[0] = 40;
    job.LimitATK[0] = 980;
    job.TypeATK[0] = 1;
    hero.StateSet(StateLabel::BUFF_ATK_P_UP, 30, 2);
    hero.StateSet(StateLabel::DEBUFF_ALL_P_DW, -20, 2);
    auto& sword = Row(EquipLabel::EQUIP_ONESWORD_01);
    sword.EquipCategory = EquipCategoryLabel::EQUIP_CATEGORY_ONESWORD;
    sword.EquipATK = {30, 45};
    sword.ProficiencyMax = 50;
    game.proficiencyList[EquipLabel::EQUIP_ONESWORD_01].param = 50;
    Wear(EquipParts::RHnd, EquipLabel::EQUIP_ONESWORD_01, RuneLabel::ENCHANT_ATK_UP_001);
    RuneOf(RuneLabel::ENCHANT_ATK_UP_001, Rune::ENCHANT_ATK_UP, 8);
    Row(ItemLabel::ITEM_TOME_ATK).ValA = 2;
    hero.saveParam.boostItemNum[2] = 3;
    SetPassive(SkillLabel::SKILL_008_FIGHTER_ONESWORDMASTERY, {12});
    SetPassive(SkillLabel::SKILL_009_FIGHTER_HOLDING, {10});
    EXPECT_EQ(GetParam(hero, Atk), 642);
    sword.EquipCRT = {2, 3};
    SetPassive(SkillLabel::SKILL_139_NINJA_CRTUP, {4});
    EXPECT_EQ(GetParam(hero, Crt), 3 + 4) << "the mastered sword and the passive";

    Wear(EquipParts::LHnd, EquipLabel::EQUIP_SHIELD_01);
    EXPECT_EQ(GetParam(hero, Atk), 632);
    Wear(EquipParts::LHnd, EquipLabel::NONE);
    hero.boost = 1;
    EXPECT_EQ(GetParam(hero, Atk), 897);
    EXPECT_EQ(GetParam(hero, HpMax), 300);
    hero.boost = 0;
    hero.StateClear(StateLabel::BUFF_ATK_P_UP);
    EXPECT_EQ(GetParam(hero, Atk), 510 * 80 / 100 + 81);
}

TEST_F(CharacterTest, SpeedHasAFloorAndTheBattlesOwnSpread) {
    auto& job = Row(JobLabel::JOB_01_FIGHTER);
    struct Case {
        int own, battleSpeed, outside, inside;
    };
    for (const Case& c : {Case{3, -15, 10, 9}, Case{137, 15, 137, 157}}) {
        job.InitSPD[0] = job.LimitSPD[0] = c.own;
        hero.battleSpeed = c.battleSpeed;
        Ports::ClearAll();
        EXPECT_EQ(GetParam(hero, Spd), c.outside);
        InBattle();
        EXPECT_EQ(GetParam(hero, Spd), c.inside);
    }
    job.InitAVD[0] = job.LimitAVD[0] = 87;
    hero.boost = 1;  // moves all but the avoidance
    EXPECT_EQ(GetParam(hero, Avd), 87);
    hero.StateSet(StateLabel::PARA, 0, 1);
    EXPECT_EQ(GetParam(hero, Avd), 43);
}

TEST_F(CharacterTest, PassivesAskForTheRowAndForLowHealth) {
    auto& job = Row(JobLabel::JOB_01_FIGHTER);
    job.InitATK[0] = job.LimitATK[0] = 100;
    SetPassive(SkillLabel::SKILL_050_SAMURAI_FRONTATKUP, {7});
    SetPassive(SkillLabel::SKILL_130_DANCER_MIDDLEATKUP, {20});
    EXPECT_EQ(GetParam(hero, Atk), 107);
    Row(FormationLabel::FORMATION_01).FormationPos = {0, 2, 0, 3, 1, 0, 5, 0, 0};
    EXPECT_EQ(GetParam(hero, Atk), 120);
    Row(FormationLabel::FORMATION_01).FormationPos = {};  // who stands nowhere fights in front
    EXPECT_EQ(GetParam(hero, Atk), 107);

    Wear(EquipParts::Head, EquipLabel::EQUIP_HAT_01, RuneLabel::ENCHANT_DYING_ATK_001);
    RuneOf(RuneLabel::ENCHANT_DYING_ATK_001, Rune::ENCHANT_DYING_ATK, 30);
    hero.saveParam.hpNow = 50;
    EXPECT_EQ(GetParam(hero, Atk), 107);
    hero.battleNo = 0;
    EXPECT_EQ(GetParam(hero, Atk), 137);
    hero.saveParam.hpNow = 51;
    EXPECT_EQ(GetParam(hero, Atk), 107);
}

TEST_F(CharacterTest, RunesOfOneKindAddUpOnlyWhereTheyMay) {
    RuneOf(RuneLabel::ENCHANT_ATK_UP_001, Rune::ENCHANT_ATK_UP, 5, 2);
    RuneOf(RuneLabel::ENCHANT_ATK_UP_002, Rune::ENCHANT_ATK_UP, 3, 5);
    Wear(EquipParts::Head, EquipLabel::EQUIP_HAT_01, RuneLabel::ENCHANT_ATK_UP_001);
    Wear(EquipParts::Body, EquipLabel::EQUIP_CLOTH_01, RuneLabel::ENCHANT_ATK_UP_001);
    auto& kind = Row(Rune::ENCHANT_ATK_UP);
    kind.Duplication = true;
    EXPECT_EQ(MItem::GetMagicParamValueA(hero, Rune::ENCHANT_ATK_UP), 10);
    kind.Duplication = false;
    EXPECT_EQ(MItem::GetMagicParamValueA(hero, Rune::ENCHANT_ATK_UP), 5);
    Wear(EquipParts::Head, EquipLabel::EQUIP_HAT_01, RuneLabel::ENCHANT_ATK_UP_002);
    EXPECT_EQ(MItem::GetMagicParamValueA(hero, Rune::ENCHANT_ATK_UP), 3) << "the rarest";
    RuneOf(RuneLabel::ENCHANT_ATK_UP_003, Rune::ENCHANT_ATK_UP, 9, 5);
    Wear(EquipParts::Head, EquipLabel::EQUIP_HAT_01, RuneLabel::ENCHANT_ATK_UP_003);
    Wear(EquipParts::Body, EquipLabel::EQUIP_CLOTH_01, RuneLabel::ENCHANT_ATK_UP_002);
    EXPECT_EQ(MItem::GetMagicParamValueA(hero, Rune::ENCHANT_ATK_UP), 9) << "the stronger of two that are as rare";
}

TEST_F(CharacterTest, GodsAndFormationsBlessThePartyAlone) {
    RuneOf(RuneLabel::ENCHANT_LUK_UP_001, Rune::ENCHANT_LUK_UP, 1);
    RuneOf(RuneLabel::ENCHANT_LUK_UP_002, Rune::ENCHANT_LUK_UP, 20);
    RuneOf(RuneLabel::ENCHANT_LUK_UP_003, Rune::ENCHANT_LUK_UP, 300);
    Row(Rune::ENCHANT_LUK_UP).Duplication = true;
    auto& god = Row(GodLabel::GOD_05_FIRE);
    god.EnchantMagicAbility[2] = RuneLabel::ENCHANT_LUK_UP_001;
    god.FlagLabel = FlagLabel::God_05_Fire;
    god.Operation = ComparisonOperationLabel::COMPL_03;
    god.OperationParam = 1;
    Row(FormationLabel::FORMATION_01).CharaAbility[1] = RuneLabel::ENCHANT_LUK_UP_002;
    Wear(EquipParts::RHnd, EquipLabel::EQUIP_KNIFE_01, RuneLabel::ENCHANT_LUK_UP_003);
    hero.saveParam.god = GodLabel::GOD_05_FIRE;

    EXPECT_EQ(MItem::GetMagicParamValueA(hero, Rune::ENCHANT_LUK_UP), 320);
    MFunc::SetFlagParam(FlagLabel::God_05_Fire, 1);
    EXPECT_EQ(MItem::GetMagicParamValueA(hero, Rune::ENCHANT_LUK_UP), 321);
    hero.characterType = eCharacterType::Enemy;
    EXPECT_EQ(MItem::GetMagicParamValueA(hero, Rune::ENCHANT_LUK_UP), 300);
}

TEST_F(CharacterTest, AResistanceOf200BlocksAnAilmentAndEndsARunningOne) {
    auto& resist = Row(JobLabel::JOB_01_FIGHTER).Resist;
    resist[6] = 199;
    EXPECT_EQ(MCharaParam::SetState(nullptr, hero, StateLabel::POIZ, 10, 4), 4);
    EXPECT_TRUE(hero.StateCheck(StateLabel::POIZ));
    resist[6] = 200;
    EXPECT_EQ(MCharaParam::SetState(nullptr, hero, StateLabel::POIZ, 10, 4), 0);
    EXPECT_FALSE(hero.StateCheck(StateLabel::POIZ));

    // The rune against all ailments leaves death alone.
    RuneOf(RuneLabel::ENCHANT_HP_UP_001, Rune::ENCHANT_ABNORMAL_FULLREGI, 0);
    Wear(EquipParts::Acce, EquipLabel::EQUIP_ACCESSORY_01, RuneLabel::ENCHANT_HP_UP_001);
    resist = {};
    EXPECT_EQ(MCharaParam::SetTurnNum(hero, StateLabel::PARA, 4), 0);
    EXPECT_EQ(MCharaParam::SetTurnNum(hero, StateLabel::DEAD, 4), 4);
}

TEST_F(CharacterTest, ResistancesReadTheirOwnColumnAndGrowWithThePriestsPassive) {
    for (std::size_t i = 0; i < 10; ++i) {
        Row(JobLabel::JOB_01_FIGHTER).Resist[i] = 100;
        Row(EquipLabel::EQUIP_HAT_01).Resist[i] = static_cast<int>(i);
    }
    Wear(EquipParts::Head, EquipLabel::EQUIP_HAT_01);
    SetPassive(SkillLabel::SKILL_060_PRIEST_RESISTABNORMAL, {10, 20, 30}, 3);
    hero.StateSet(StateLabel::DEBUFF_REGI_DARK_DW, -50, 1);
    constexpr std::array expected{100, 101, 102, 103, 84, 135, 136, 107, 108, 109};
    for (int i = 0; i < 10; ++i)
        EXPECT_EQ(GetParam(hero, static_cast<CharaParamType>(static_cast<int>(RegiObje) + i)), expected[i]) << i;
}

TEST_F(CharacterTest, TheDancerLengthensWhatHelpsHerSide) {
    SetPassive(SkillLabel::SKILL_128_DANCER_TURNPLUS, {2});
    Row(SkillLabel::SKILL_128_DANCER_TURNPLUS).ValB = {3};
    Row(StateLabel::BUFF_ATK_P_UP).StateType = StateTypeLabel::BUFF;
    Row(StateLabel::DEBUFF_ATK_P_DW).StateType = StateTypeLabel::DEBUFF;
    CharacterInfo friendly, enemy;
    friendly.characterType = eCharacterType::Player;
    enemy.characterType = eCharacterType::Enemy;
    const auto turns = [&](CharacterInfo& target, StateLabel state, int asked) {
        return MCharaParam::SetState(&hero, target, state, 30, asked);
    };
    EXPECT_EQ(turns(friendly, StateLabel::BUFF_ATK_P_UP, 8), 9);
    EXPECT_EQ(turns(friendly, StateLabel::BUFF_ATK_P_UP, 1), 1);
    EXPECT_EQ(turns(enemy, StateLabel::BUFF_ATK_P_UP, 3), 3);
    EXPECT_EQ(turns(enemy, StateLabel::DEBUFF_ATK_P_DW, 3), 6);
}

TEST_F(CharacterTest, SkillsComeFromJobsAndMasteredEquipment) {
    SetPassive(SkillLabel::SKILL_090_SAGE_BACKSMPUP, {1, 2, 3}, 3);
    MCharaParam::AddSkill(hero, SkillLabel::SKILL_001_FIGHTER_HARDBLOW, 4);
    MCharaParam::AddSkill(hero, SkillLabel::SKILL_001_FIGHTER_HARDBLOW, 2);
    EXPECT_EQ(MCharaParam::GetSkill_Lv(hero, SkillLabel::SKILL_001_FIGHTER_HARDBLOW), 4);
    game.proficiencySkill = {SkillLabel::SKILL_001_FIGHTER_HARDBLOW, SkillLabel::SKILL_090_SAGE_BACKSMPUP};
    EXPECT_EQ(MCharaParam::GetSkill_Lv(hero, SkillLabel::SKILL_001_FIGHTER_HARDBLOW), 1);
    EXPECT_EQ(MCharaParam::GetSkill_Lv(hero, SkillLabel::SKILL_090_SAGE_BACKSMPUP), 3) << "set in a slot";
    EXPECT_EQ(MCharaParam::GetSkill_ValA(hero, SkillLabel::SKILL_090_SAGE_BACKSMPUP), 3);
    EXPECT_EQ(MCharaParam::GetSkill_ValA(hero, SkillLabel::SKILL_090_SAGE_BACKSMPUP, 0), 0);

    Row(JobLabel::JOB_01_FIGHTER).Skill = {SkillLabel::SKILL_001_FIGHTER_HARDBLOW};
    Row(SkillLabel::SKILL_001_FIGHTER_HARDBLOW).SkillUseType = 1;  // battle alone
    MCharaParam::PlayerSkillSet(hero, true);
    ASSERT_EQ(hero.battleActiveSkillList.size(), 1u);
    MCharaParam::AddSkill(hero, SkillLabel::SKILL_001_FIGHTER_HARDBLOW, 5);
    EXPECT_EQ(hero.battleActiveSkillList[0]->lv, 5) << "the battle's entry is the learned one";
    MCharaParam::PlayerSkillSet(hero, false);
    EXPECT_TRUE(hero.battleActiveSkillList.empty());
}

TEST_F(CharacterTest, AShieldInTheRightHandGainsNoAttackFromItsMastery) {
    Row(EquipLabel::EQUIP_SHIELD_01).EquipCategory = EquipCategoryLabel::EQUIP_CATEGORY_SHIELD;
    Wear(EquipParts::RHnd, EquipLabel::EQUIP_SHIELD_01);
    const int without = GetParam(hero, Atk);
    SetPassive(SkillLabel::SKILL_038_KNIGHT_SHIELDMASTERY, {12});
    EXPECT_EQ(GetParam(hero, Atk), without);
    Wear(EquipParts::LHnd, EquipLabel::EQUIP_SHIELD_01);
    EXPECT_EQ(GetParam(hero, Grd), 12) << "it helps to block";
}

TEST_F(CharacterTest, PassiveSlotsOpenWithTheLevel) {
    SetPassive(SkillLabel::SKILL_098_THIEF_KNIFEMASTERY, {1});
    SetPassive(SkillLabel::SKILL_100_THIEF_LUKUP, {1});
    Row(SkillLabel::SKILL_120_EXPLORER_SEARCHUP).ActionType = Rules::passiveAction;
    for (const auto& [level, slot] : {std::pair{9, -1}, {10, 2}}) {
        hero.saveParam.lv = level;
        EXPECT_EQ(MCharaParam::GetBlankPassiveSlot(hero, SkillLabel::SKILL_120_EXPLORER_SEARCHUP), slot);
    }
    EXPECT_EQ(MCharaParam::GetBlankPassiveSlot(hero, SkillLabel::SKILL_100_THIEF_LUKUP), -1) << "is set already";
}

TEST_F(CharacterTest, ANewGameMakesItsHero) {
    auto& job = Row(JobLabel::JOB_02_ARCHER);
    job.InitHP = {90, 110};
    job.LimitHP = {900, 900};
    job.TypeHP = {1, 1};
    job.EquipBody = EquipLabel::EQUIP_CLOTH_01;
    job.EquipFoot = EquipLabel::EQUIP_SHOES_01;
    job.Skill = {SkillLabel::SKILL_011_ARCHER_AIM, SkillLabel::SKILL_018_ARCHER_BOWMASTERY,
                 SkillLabel::SKILL_019_ARCHER_CAUTION, SkillLabel::SKILL_020_ARCHER_BACKSATKUP};
    job.SkillLv = {1, 1, 0, 1};
    for (const auto label : {SkillLabel::SKILL_018_ARCHER_BOWMASTERY, SkillLabel::SKILL_019_ARCHER_CAUTION,
                             SkillLabel::SKILL_020_ARCHER_BACKSATKUP})
        Row(label).ActionType = Rules::passiveAction;
    Row(EquipLabel::EQUIP_CLOTH_01).BookID = 1;
    Row(EquipLabel::EQUIP_SHOES_01).BookID = 2;
    Row(FlagLabel::DayCount).Val = 7;
    Ports::System::jewelBalance = [] { return 100; };
    game.mony = 5000;

    MCharaParam::InitPlayerList(false);
    EXPECT_EQ(game.mony, 0);
    EXPECT_EQ(game.jewel, 100);
    EXPECT_EQ(game.shopRank, ShopRankLabel::RANK_01);
    EXPECT_EQ(MFunc::GetFlagParam(FlagLabel::DayCount), 7);

    MCharaParam::CharaCreate(hero, "アリス", 1, 1, GodLabel::GOD_06_SEA, 1);
    MCharaParam::SetInitEquip(hero);
    const auto& member = hero.saveParam;
    EXPECT_EQ(member.mainJob, JobLabel::JOB_02_ARCHER);
    EXPECT_EQ(member.hpNow, 110);
    EXPECT_EQ(member.equip[0].label, EquipLabel::EQUIP_NOWEAPON);
    EXPECT_EQ(member.equip[3].label, EquipLabel::EQUIP_CLOTH_01);
    ASSERT_EQ(game.equipList.size(), 2u);
    EXPECT_EQ(game.equipList[0].have, 1);
    EXPECT_EQ(member.passiveSkill[0], SkillLabel::SKILL_018_ARCHER_BOWMASTERY);
    EXPECT_EQ(member.passiveSkill[1], SkillLabel::SKILL_020_ARCHER_BACKSATKUP);
    EXPECT_EQ(Json::Write(member).substr(0, 18), "{\"fID\":0,\"sName\":\"");
    EXPECT_EQ(MCharaParam::GetBattleIconName(hero), "Player_icon_0000");

    MCharaParam::CharaCreate(hero, "nobody", 0, -1, GodLabel::GOD_01_SUN, 5);
    EXPECT_EQ(member.mainJob, JobLabel::NONE);
    EXPECT_EQ(member.sName, "アリス");
    EXPECT_EQ(MCharaParam::GetForceCharaInfo(5), nullptr);
}

}  // namespace
