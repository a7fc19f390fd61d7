#include "rig/rules_test.h"

#include "engine/base/at.h"
#include "menu/formation/swap_path.h"
#include "menu/rules/bag.h"
#include "menu/rules/learned_skills.h"
#include "menu/rules/loadout.h"
#include "menu/rules/party.h"
#include "menu/rules/use.h"
#include "rules/action_kinds.h"
#include "rules/m_item.h"

namespace {

using namespace MenuRules;
using Five = std::array<int, 5>;

constexpr auto healing = SkillLabel::SKILL_051_PRIEST_HEALING;
constexpr auto swordMastery = SkillLabel::SKILL_008_FIGHTER_ONESWORDMASTERY;
constexpr auto backRowMp = SkillLabel::SKILL_090_SAGE_BACKSMPUP;
constexpr auto sword = EquipLabel::EQUIP_ONESWORD_01;

// Member i has job i + 1, 40 MP at most and the maximum HP below. Positions 3 and 4 are in the back row.
constexpr Five maxHp{95, 101, 200, 50, 100};

class MenuRulesTest : public RulesTest {
protected:
    MenuRulesTest() {
        Row(FormationLabel::FORMATION_01).FormationPos = {1, 0, 2, 0, 3, 0, 4, 0, 5};
        game.selectFormation = FormationLabel::FORMATION_01;
        for (int i = 0; i < partySize; ++i) {
            auto& job = Row(static_cast<JobLabel>(i + 1));
            job.InitHP = job.LimitHP = {maxHp[i], maxHp[i]};
            job.InitMP = job.LimitMP = {40, 40};
            job.TypeHP = job.TypeMP = {1, 1};
            game.playerInfo[i].characterType = eCharacterType::Player;
            game.playerInfo[i].saveParam = {
                .fID = i, .mainJob = job.JobLabel, .lv = 50, .hpNow = maxHp[i], .mpNow = 40};
        }
    }

    static CharacterSaveParam& Saved(int position) { return Member(position).saveParam; }
    static void Set(int CharacterSaveParam::* points, Five values) {
        for (int i = 0; i < partySize; ++i) Saved(i).*points = values[i];
    }
    static Five All(int CharacterSaveParam::* points) {
        return {Saved(0).*points, Saved(1).*points, Saved(2).*points, Saved(3).*points, Saved(4).*points};
    }

    db::Skill& Learn(int position, SkillLabel label, int value, int cost = 0) {
        auto& skill = Row(label);
        skill.Target = 1;
        skill.SkillLvMax = 1;
        skill.ValA = {value};
        skill.UseMp = {cost};
        skill.UseLimit.fill(true);
        MCharaParam::AddSkill(Member(position), label, 1);
        return skill;
    }
    void LearnPassive(int position, SkillLabel label, int value = 0) {
        Learn(position, label, value).ActionType = Rules::passiveAction;
    }

    EquipInfo Own(EquipLabel label, EquipCategoryLabel category, int count, RuneLabel rune = RuneLabel::NONE) {
        Row(label).EquipCategory = category;
        Row(label).EquipLimit.fill(true);
        return game.equipList.emplace_back(EquipInfo{label, count, rune});
    }
};

constexpr auto hp = &CharacterSaveParam::hpNow, mp = &CharacterSaveParam::mpNow;

TEST_F(MenuRulesTest, ItemsRestoreAShareOfTheMaximum) {
    constexpr Five hurt{10, 0, 190, 50, 100}, spent{0, 0, 40, 35, 40};
    struct Case {
        const char* why;
        ItemLabel item;
        int percent, target;
        Affected affected;
        Five hp, mp;
    };
    for (const Case& c : {
             Case{"truncates", ItemLabel::ITEM_HEAL_BOTTLE_S, 30, 0, {0}, {38, 0, 190, 50, 100}, spent},
             Case{"not for the unhurt", ItemLabel::ITEM_HEAL_BOTTLE_M, 30, 3, {}, hurt, spent},
             Case{"not for the fallen", ItemLabel::ITEM_HEAL_BOTTLE_M, 30, 1, {}, hurt, spent},
             Case{"large: all who need it", ItemLabel::ITEM_HEAL_BOTTLE_L, 30, 2, {0, 2}, {38, 0, 200, 50, 100}, spent},
             Case{"large mana", ItemLabel::ITEM_MANA_BOTTLE_L, 50, 0, {0, 3}, hurt, {20, 0, 40, 40, 40}},
             Case{"elixir at full HP", ItemLabel::ITEM_ELIXIR_BOTTLE_S, 10, 3, {3}, hurt, {0, 0, 40, 39, 40}},
             Case{"elixir", ItemLabel::ITEM_ELIXIR_BOTTLE_M, 30, 0, {0}, {38, 0, 190, 50, 100}, {12, 0, 40, 35, 40}},
             Case{"large elixir",
                  ItemLabel::ITEM_ELIXIR_BOTTLE_L,
                  30,
                  0,
                  {0, 2, 3},
                  {38, 0, 200, 50, 100},
                  {12, 0, 40, 40, 40}},
             Case{"revival", ItemLabel::ITEM_REVIVAL_POTION, 50, 1, {1}, {10, 50, 190, 50, 100}, spent},
             Case{"revival of the living", ItemLabel::ITEM_REVIVAL_POTION, 50, 0, {}, hurt, spent},
             Case{"an item without an effect is kept", ItemLabel::ITEM_HOLY_WATER, 50, 0, {}, hurt, spent},
         }) {
        SCOPED_TRACE(c.why);
        Set(hp, hurt);
        Set(mp, spent);
        Row(c.item).ValA = c.percent;
        game.itemList[c.item].have = 2;
        EXPECT_EQ(UseItem(c.item, c.target), c.affected);
        EXPECT_EQ(All(hp), c.hp);
        EXPECT_EQ(All(mp), c.mp);
        EXPECT_EQ(game.itemList[c.item].have, c.affected.empty() ? 2 : 1);
    }
    EXPECT_FALSE(CheckItemUse(ItemLabel::ITEM_HOLY_WATER));
}

TEST_F(MenuRulesTest, TomesStopAtTheirLimit) {
    for (const auto& [tome, index, limit] : {std::tuple{ItemLabel::ITEM_TOME_HP, 0, 30},
                                             {ItemLabel::ITEM_TOME_MP, 1, 30},
                                             {ItemLabel::ITEM_TOME_LUK, 9, 100}}) {
        game.itemList[tome].have = 5;
        Saved(2).boostItemNum[index] = limit - 1;
        EXPECT_EQ(UseItem(tome, 2), Affected{2});
        EXPECT_EQ(UseItem(tome, 2), Affected{});
        EXPECT_EQ(Saved(2).boostItemNum[index], limit);
        EXPECT_EQ(game.itemList[tome].have, 4);
    }
}

TEST_F(MenuRulesTest, SkillsHealAndCostMp) {
    constexpr Five hurt{10, 0, 100, 50, 100};
    struct Case {
        const char* why;
        SkillLabel skill;
        int value, cost, target;
        Affected affected;
        Five hp;
    };
    for (const Case& c : {
             Case{"an amount", SkillLabel::SKILL_003_FIGHTER_FASTAID, 30, 5, 2, {2}, {10, 0, 130, 50, 100}},
             Case{"up to the maximum", SkillLabel::SKILL_012_ARCHER_HERB, 300, 5, 0, {0}, {95, 0, 100, 50, 100}},
             Case{"a share", healing, 30, 40, 0, {0}, {38, 0, 100, 50, 100}},
             Case{"too costly", healing, 30, 41, 0, {}, hurt},
             Case{"each by the own maximum",
                  SkillLabel::SKILL_081_SAGE_AREAHEALING,
                  30,
                  30,
                  0,
                  {0, 2},
                  {38, 0, 160, 50, 100}},
             Case{"revival", SkillLabel::SKILL_082_SAGE_REVIVE, 50, 5, 1, {1}, {10, 50, 100, 50, 100}},
         }) {
        SCOPED_TRACE(c.why);
        Set(hp, hurt);
        Saved(4).mpNow = 40;
        Learn(4, c.skill, c.value, c.cost);
        EXPECT_EQ(UseSkill(c.skill, Member(4), c.target), c.affected);
        EXPECT_EQ(All(hp), c.hp);
        EXPECT_EQ(Saved(4).mpNow, c.affected.empty() ? 40 : 40 - c.cost);
    }
}

TEST_F(MenuRulesTest, TheSkillListFollowsTabAndFilter) {
    constexpr auto firstAid = SkillLabel::SKILL_003_FIGHTER_FASTAID, herb = SkillLabel::SKILL_012_ARCHER_HERB,
                   revive = SkillLabel::SKILL_082_SAGE_REVIVE, ofGear = SkillLabel::SKILL_177_EQUIP_EARTHCLEAN;
    Saved(0).subJob = JobLabel::JOB_06_PRIEST;
    Row(JobLabel::JOB_01_FIGHTER).Skill = {swordMastery, SkillLabel::NONE, firstAid, herb};
    Row(JobLabel::JOB_06_PRIEST).Skill = {healing, backRowMp, revive};
    LearnPassive(0, swordMastery);
    Learn(0, healing, 30, 40);
    Learn(0, revive, 30, 41);
    Learn(0, firstAid, 30).SkillUseType = 1;
    Row(ofGear).SkillUseType = 1;
    game.proficiencySkill = {ofGear};

    const auto list = [](SkillTab tab, bool usableOnly) {
        std::vector<SkillLabel> labels;
        for (const SkillLvInfo& skill : ListSkills(Member(0), tab, usableOnly)) labels.push_back(skill.label);
        return labels;
    };
    EXPECT_EQ(list(SkillTab::ALL, false), (std::vector{swordMastery, firstAid, healing, revive, ofGear}));
    EXPECT_EQ(list(SkillTab::SUB, false), (std::vector{healing, revive}));
    EXPECT_EQ(list(SkillTab::ALL, true), std::vector{healing}) << "not passive, for battles only or too costly";
}

TEST_F(MenuRulesTest, OnlySparePiecesThatFitAreOffered) {
    const EquipInfo stack = Own(sword, EquipCategoryLabel::EQUIP_CATEGORY_ONESWORD, 3);
    Own(EquipLabel::EQUIP_SHIELD_01, EquipCategoryLabel::EQUIP_CATEGORY_SHIELD, 1);
    Own(EquipLabel::EQUIP_BOW_01, EquipCategoryLabel::EQUIP_CATEGORY_BOW, 1);
    Row(EquipLabel::EQUIP_BOW_01).EquipLimit.fill(false);
    for (const int position : {0, 1, 2}) {
        EXPECT_EQ(GearCandidates(Member(position), EquipParts::RHnd).size(), 1u);
        Wear(Member(position), EquipParts::RHnd, stack);
    }
    EXPECT_TRUE(GearCandidates(Member(0), EquipParts::RHnd).empty());
    TakeOff(Member(2), EquipParts::RHnd);
    EXPECT_EQ(Saved(2).equip[0].label, EquipLabel::EQUIP_NOWEAPON);
    EXPECT_EQ(GearCandidates(Member(0), EquipParts::RHnd).size(), 1u);
}

TEST_F(MenuRulesTest, EveryChangeLowersPointsToTheNewMaxima) {
    auto& vigour = Row(RuneLabel::ENCHANT_HP_UP_001);
    vigour.EnchantMagicCategory = EnchantMagicCategoryLabel::ENCHANT_HP_UP;
    vigour.ValA = 20;
    const EquipInfo armour =
        Own(EquipLabel::EQUIP_ARMOR_01, EquipCategoryLabel::EQUIP_CATEGORY_ARMOR, 1, vigour.RuneLabel);
    Wear(Member(4), EquipParts::Body, armour);
    ASSERT_EQ(MCharaParam::GetParam(Member(4), CharaParamType::HpMax), 120);
    Saved(4).hpNow = 110;
    TakeOff(Member(4), EquipParts::Body);
    Wear(Member(4), EquipParts::Body, armour);
    EXPECT_EQ(Saved(4).hpNow, 100) << "lowered with the maximum, not raised with it";

    CharacterInfo& sage = Member(4);
    LearnPassive(4, backRowMp, 30);
    Row(FormationLabel::FORMATION_02).FormationPos = {5, 0, 2, 0, 3, 0, 4, 0, 1};
    for (const auto& change : std::initializer_list<std::function<void()>>{
             [&] { SetPassive(sage, 0, SkillLabel::NONE); }, [] { SetFormation(FormationLabel::FORMATION_02); },
             [] { SwapPositions(0, 4); }}) {
        SetFormation(FormationLabel::FORMATION_01);
        SetPassive(sage, 0, backRowMp);
        sage.saveParam.mpNow = MCharaParam::GetParam(sage, CharaParamType::MpMax);
        ASSERT_GT(sage.saveParam.mpNow, 40);
        change();
        EXPECT_EQ(sage.saveParam.mpNow, 40);
    }
}

TEST_F(MenuRulesTest, APassiveIsInOneSlotAndMayCarryAWeapon) {
    LearnPassive(0, backRowMp);
    LearnPassive(0, swordMastery);
    Learn(0, healing, 30);
    SetPassive(Member(0), 1, swordMastery);
    EXPECT_EQ(PassiveCandidates(Member(0), 0), std::vector{backRowMp});
    EXPECT_EQ(PassiveCandidates(Member(0), 1), (std::vector{swordMastery, backRowMp}));

    Wear(Member(0), EquipParts::RHnd, Own(sword, EquipCategoryLabel::EQUIP_CATEGORY_ONESWORD, 1));
    EXPECT_FALSE(CheckSkillReleaseToEquip(Member(0), swordMastery)) << "the job allows the sword";
    Row(sword).EquipLimit[0] = false;
    EXPECT_TRUE(CheckSkillReleaseToEquip(Member(0), swordMastery));
    EXPECT_FALSE(CheckSkillReleaseToEquip(Member(0), backRowMp));
    SetPassive(Member(0), 1, backRowMp);
    EXPECT_EQ(Saved(0).equip[0].label, EquipLabel::EQUIP_NOWEAPON);
}

TEST_F(MenuRulesTest, TheBagListsEachStackUnderItsCategory) {
    constexpr auto club = EquipLabel::EQUIP_CLUB_01;
    Own(club, EquipCategoryLabel::EQUIP_CATEGORY_CLUB, 1);
    Own(sword, EquipCategoryLabel::EQUIP_CATEGORY_ONESWORD, 1);
    Own(EquipLabel::EQUIP_MONSTER_001, EquipCategoryLabel::EQUIP_CATEGORY_MONSTER, 1);
    Own(club, EquipCategoryLabel::EQUIP_CATEGORY_CLUB, 1, RuneLabel::ENCHANT_HP_UP_001);
    const auto list = [](BagTab tab, int button) {
        std::vector<EquipLabel> labels;
        for (const auto& row : ListBag(tab, At(bagTabs, tab).categories[button])) labels.push_back(row.equip.label);
        return labels;
    };
    EXPECT_EQ(list(BagTab::WEAPON, 0), (std::vector{sword, club, club}));
    EXPECT_EQ(list(BagTab::WEAPON, 6), (std::vector{club, club}));
    for (const BagTab tab : {BagTab::ITEM, BagTab::PARTS, BagTab::ARMOR, BagTab::NOTEQUIP, BagTab::RUNE})
        EXPECT_TRUE(list(tab, 0).empty());
}

TEST(SwapPath, EasesAlongAnArc) {
    for (const auto& [seconds, way, height] : {std::tuple{0.0625f, 29.3, 7.10}, {0.125f, 100, 16}, {0.3f, 200, 0}}) {
        EXPECT_NEAR(200 * SwapPath::Progress(seconds), way, 0.02);
        EXPECT_NEAR(SwapPath::Height(SwapPath::Progress(seconds)), height, 0.01);
    }
}

}  // namespace
