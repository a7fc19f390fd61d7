#include <fmt/core.h>

#include "engine/stage/animation/animator.h"
#include "panel_test.h"
#include "panels/details/ui_info_arena_window_slot.h"
#include "panels/details/ui_info_enemy.h"
#include "panels/details/ui_info_equip.h"
#include "panels/details/ui_info_god.h"
#include "panels/details/ui_info_parts.h"
#include "panels/details/ui_info_quest.h"
#include "panels/details/ui_info_rune.h"
#include "panels/details/ui_info_skill.h"
#include "rules/m_book.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/m_item.h"

namespace {

using Rules::Row;
using enum MBook::eBookMons;

constexpr EquipLabel sword = EquipLabel::EQUIP_ONESWORD_09;
constexpr PartsLabel ore = PartsLabel::PARTS_050, wood = PartsLabel::PARTS_051;
constexpr EnemyLabel wolf = EnemyLabel::ENEMY_006;
const std::string unknown = "？？？？？ gray";

// A condition that holds once Flag_011 is set.
void LockBehindFlag(auto& row) {
    row.FlagLabel = FlagLabel::Flag_011;
    row.Operation = ComparisonOperationLabel::COMPL_03;
    row.OperationParam = 1;
}

class DetailsTest : public PanelTest {
protected:
    std::string Stars() const {
        std::string stars;
        for (int i = 0; i < 5; ++i) stars += SpriteOf(fmt::format("Star{}", i)).substr(5, 1);  // full, half, empty
        return stars;
    }
    static void ClearStatistics(db::Equip& row) {
        row.EquipATK = row.EquipDEF = row.EquipMAT = row.EquipMDF = row.EquipHIT = {};
        row.EquipAVD = row.EquipSPD = row.EquipLUK = row.EquipCRT = row.EquipGRD = {};
    }
};

TEST_F(DetailsTest, EquipmentShowsItsRecipeAndWorth) {
    db::Equip& row = Edit(sword);
    row.Rarity = 7;
    row.PartsRecipe = {ore, PartsLabel::NONE, wood};
    row.PartsNum = {3, 0, 2};
    MItem::AddItem(ITEM_TYPE::PARTS, ore, 2);
    MItem::AddItem(ITEM_TYPE::PARTS, wood, 2);

    auto& info = Make<UIInfoEquip>();
    info.Initialize(sword, false, 0, {canvas, [&] { info.SetPageParam(1); }});
    EXPECT_EQ(Stars(), "fffhe");
    EXPECT_EQ(Read("Parts0/Column2"), "2 red");
    EXPECT_FALSE(Has("Parts1"));
    EXPECT_EQ(Read("Parts2/Column2"), "2");
    EXPECT_EQ(Read("Kind/Value"), Word(Text::BUTTON_CATEGORY_ONESWORD));
    Tap("Panels/PageButton");
    EXPECT_TRUE(Has("Page1") && !Has("Page0"));

    MItem::AddProficiency(sword, 0, 9999, 100);
    info.Initialize(sword, false, 0, {});
    EXPECT_EQ(Read("Head/Name"), row.EquipName.en + "+");
    EXPECT_EQ(Read("Mastery/Value"), "100.0 red");
    EXPECT_EQ(Read("Price/Value"), std::to_string(row.Price[1]));

    info.Initialize(EquipLabel::EQUIP_MONSTER_001, false, 0, {});
    EXPECT_EQ(Read("Kind/Value"), Word(Text::BUTTON_CATEGORY_MONSTER));
}

TEST_F(DetailsTest, EquipmentShowsItsStatisticsElementAndJobs) {
    db::Equip& row = Edit(sword);
    ClearStatistics(row);
    row.EquipDEF = {5, 6};
    row.EquipCRT = {3, 4};
    row.EquipLimit = {true, false, true};
    LockBehindFlag(Edit(JobLabel::JOB_03_MONK));
    const EquipInfo piece{sword, 1, RuneLabel::ENCHANT_WEAPON_ATTR_003, RuneLabel::ENCHANT_WEAPON_ATTR_001};

    auto& info = Make<UIInfoEquip>();
    info.Initialize(piece, false, 1, {});
    EXPECT_EQ(Read("Statistic0/Caption") + Read("Statistic0/Value"), "DEF5");
    EXPECT_EQ(Read("Statistic1/Value"), "3<size=18><color=#808060>%</size></color>");
    EXPECT_FALSE(Has("Statistic2") || Has("Statistic5"));
    EXPECT_EQ(Read("Element/Value"), "Fire") << "the last rune wins";
    EXPECT_EQ(SpriteOf("JobIcon0/Icon") + SpriteOf("JobIcon0/Mark"), Row(JobLabel::JOB_01_FIGHTER).IconName);
    EXPECT_EQ(SpriteOf("JobIcon1/Mark"), "mark_refused");
    EXPECT_EQ(SpriteOf("JobIcon2/Icon"), GlobalDefine::QUESTION_ICON);
    EXPECT_EQ(Read("JobName0"), "");

    SwitchLanguage(Language::JP);
    info.SetPageParam(1);
    EXPECT_EQ(Read("JobName0") + Read("JobName1") + Read("JobName2"), "戦士弓使い gray？？？ gray");
    EXPECT_EQ(SpriteOf("JobIcon1/Icon") + SpriteOf("JobIcon1/Mark"), "");

    row.EquipATK = row.EquipMAT = row.EquipMDF = row.EquipHIT = row.EquipAVD = {1, 1};
    AllowErrors("there is no entry 6 among 6");
    info.SetPageParam(1);
    EXPECT_EQ(Read("Statistic5/Caption"), Word(Text::BOX_AVD)) << "a seventh statistic is left out";
}

TEST_F(DetailsTest, TheEncyclopediaHidesWhatIsUnknown) {
    auto& equip = Make<UIInfoEquip>();
    equip.Initialize(sword, true, 0, {});
    EXPECT_FALSE(IsShown());
    MBook::SetNewRecipe(sword);
    equip.Initialize(sword, true, 0, {});
    EXPECT_TRUE(IsShown()) << "the recipe is enough for a label";
    equip.Initialize(EquipInfo{sword}, true, 0, {});
    EXPECT_FALSE(IsShown()) << "but not for a piece";

    Make<UIInfoParts>().Initialize(ore, true);
    EXPECT_FALSE(IsShown());

    constexpr RuneLabel rune = RuneLabel::ENCHANT_ATK_UP_003;
    Edit(rune).Rare = 3;
    auto& info = Make<UIInfoRune>();
    info.Initialize(rune, true);
    EXPECT_FALSE(IsShown());
    info.Initialize(rune, false);
    EXPECT_TRUE(IsShown());
    EXPECT_EQ(Stars(), "fffee");

    auto& slot = Make<UIInfoArenaWindow_Slot>();
    slot.Initialize(PartsLabel::NONE);
    EXPECT_FALSE(panel->IsActive());
    slot.Initialize(ore);
    EXPECT_EQ(Read("Name") + Read("Count"), "????? gray");
    MBook::SetNew(ore);
    slot.Initialize(ore);
    EXPECT_EQ(Read("Name") + Read("Count"), Row(ore).PartsName.en + "0");
}

TEST_F(DetailsTest, MaterialsNameOnlyTheSourcesThatThePartyKnows) {
    db::Parts& row = Edit(ore);
    row.PartsRecipe = {};
    row.GetMap = static_cast<DungeonLabel>(1);
    row.GetEnemy = {wolf};
    LockBehindFlag(Edit(row.GetMap));
    Edit(wolf).DropParts = {wood, ore, PartsLabel::NONE};
    MBook::Set(wolf, DROP1);

    auto& info = Make<UIInfoParts>();
    info.Initialize(ore, false);
    EXPECT_EQ(Read("Parts0/Name") + Read("Parts0/Times") + Read("Parts0/Column2"), "Cannot Be Crafted gray");
    EXPECT_EQ(Read("Source0/Name"), unknown);
    EXPECT_EQ(Read("Source1/Name"), unknown) << "it dropped something else";
    EXPECT_FALSE(Has("Source2"));

    row.PartsRecipe = {PartsLabel::NONE, wood};
    row.PartsNum = {0, 5};
    MItem::AddItem(ITEM_TYPE::PARTS, wood, 1);
    MBook::Set(wolf, DROP2);
    MFunc::SetFlagParam(FlagLabel::Flag_011, 1);
    info.Initialize(ore, false);
    EXPECT_FALSE(Has("Parts0"));
    EXPECT_EQ(Read("Parts1/Column2"), "1") << "red only when none is owned";
    EXPECT_EQ(Read("Source0/Name"), Row(row.GetMap).DungeonName.en);
    EXPECT_EQ(Read("Source1/Name"), Row(wolf).CharacterName.en);
}

TEST_F(DetailsTest, TheThirdBlessingIsLocked) {
    constexpr GodLabel god = GodLabel::GOD_01_SUN;
    LockBehindFlag(Edit(god));
    auto& info = Make<UIInfoGod>();
    info.Initialize(god);
    EXPECT_EQ(Read("Blessing2/Name") + SpriteOf("Blessing2/Icon"), "Lockedicon_0013");
    MFunc::SetFlagParam(FlagLabel::Flag_011, 1);
    info.Initialize(god);
    EXPECT_EQ(Read("Blessing2/Name"), Row(Row(god).EnchantMagicAbility[2]).EnchantMagicAbilityName.en);
    Edit(god).EnchantMagicAbility[2] = RuneLabel::NONE;
    info.Initialize(god);
    EXPECT_EQ(Read("Blessing2/Name") + SpriteOf("Blessing2/Icon") + SpriteOf("Blessing2/Tile"), "");
}

class SkillTest : public PanelTest {
protected:
    SkillTest() {
        db::Skill& row = Edit(skill);
        row.SkillLvMax = 4;
        row.UpgradeCost = {100, 200, 400, 800};
        row.Power = {0, 120, 150, 110};
        row.UseMp = {0, 4, 6, 3};
        row.ValA = {30, 0, 0, 0};
        row.ValB = {-5, 0, 0, 0};
        Edit(row.SkillInfoText[0]).SkillText = {"$ValA$と[ValA]", "[ValA] [ValB] $ValB$"};
    }
    std::string Buttons() const {
        std::string enabled;
        for (const char* name : {"LevelDown", "Train", "LevelUp"})
            enabled += Part<Button>(name)->IsInteractable() ? "y" : "n";
        return enabled;
    }

    static constexpr SkillLabel skill = SkillLabel::SKILL_041_SAMURAI_MINEUCHI;
    UIInfoSkill& info = Make<UIInfoSkill>();
};

TEST_F(SkillTest, ThePlainViewFillsInTheLevelsValues) {
    MCharaParam::AddSkill(Member(0), skill, 2);
    info.Initialize(skill, Member(0), 0);
    EXPECT_EQ(Read("Level/Value"), "1");
    EXPECT_TRUE(Shows("30 -5 5"));
    EXPECT_EQ(Read("Power/Value"), "-");
    EXPECT_EQ(Read("Mp/Value"), "4") << "the member's own cost";
    EXPECT_FALSE(Part<AlphaGroup>("Buttons")->takesTouches);

    info.Initialize(skill, Member(0), 2);
    SwitchLanguage(Language::JP);
    EXPECT_EQ(Read("Power/Value"), "120") << "a number does not turn back into the dash";
}

TEST_F(SkillTest, TheTrainingViewComparesAndPrices) {
    struct Case {
        int now, target, money;
        const char *level, *power, *mp, *fee, *buttons;
    };
    for (const Case& c : {
             Case{0, 1, 100, "1 red", "-", "-", "100", "nyy"},
             Case{1, 3, 600, "3 red", "150 red▲ red", "6 red▲ red", "600", "yyy"},
             Case{1, 3, 599, "3 red", "150 red▲ red", "6 red▲ red", "600 red", "yny"},
             Case{3, 3, 999, "3", "150", "6", "-", "nny"},
             Case{3, 9, 999, "4 red", "110 blue▼ blue", "3 blue▼ blue", "800", "yyn"},
         }) {
        SCOPED_TRACE(fmt::format("from {} to {} with {}", c.now, c.target, c.money));
        if (c.now > 0) MCharaParam::AddSkill(Member(0), skill, c.now);
        Game().mony = c.money;
        info.Initialize(skill, Member(0), c.now, c.target, Reporter());
        EXPECT_EQ(Read("Level/Value"), c.level);
        EXPECT_EQ(Read("Power/Value") + Read("Power/Mark"), c.power);
        EXPECT_EQ(Read("Mp/Value") + Read("Mp/Mark"), c.mp);
        EXPECT_EQ(Read("Fee/Amount"), c.fee);
        EXPECT_EQ(Buttons(), c.buttons);
    }
    Tap("Panels/Train");
    Tap("Panels/LevelDown");
    EXPECT_EQ(reported, (std::vector{1, 0}));
}

TEST_F(DetailsTest, AMonsterIsRevealedStepByStep) {
    db::Enemy& row = Edit(wolf);
    row.DropParts = {ore, PartsLabel::NONE, PartsLabel::NONE};
    row.DropItem = {}, row.DropEquip = {}, row.DropRune = {};
    row.StealParts = wood, row.StealItem = {}, row.StealEquip = {}, row.StealRune = {};
    row.Resist[1] = 50;
    MBook::SetNew(ore);
    MBook::SetNew(wood);
    auto& info = Make<UIInfoEnemy>();
    const auto show = [&](bool library = false) { info.Initialize(wolf, true, "UI", true, library); };
    const auto figures = [&] { return Find("Panels/Figure")->Children().size(); };

    show();
    EXPECT_FALSE(IsShown());

    for (const auto bit : {ENCNT, DROP1}) MBook::Set(wolf, bit);
    show();
    EXPECT_EQ(Read("Steal/Name"), "????? gray");
    MBook::Set(wolf, STIL);
    show();
    EXPECT_EQ(Read("Habitat/Name"), Row(row.EncountMap).DungeonName.en);
    EXPECT_EQ(Read("Kind0/Name"), Row(row.EnemyCategory[0]).EnemyCategoryName.en);
    EXPECT_EQ(Read("Drop0/Name"), "????? gray") << "drops need a defeat";
    EXPECT_EQ(Read("Drop1/Name") + SpriteOf("Drop1/Icon"), "－－－－－ gray");
    EXPECT_EQ(Read("Steal/Name"), Row(wood).PartsName.en) << "a theft does not";
    EXPECT_EQ(Read("MemoText"), unknown);
    EXPECT_EQ(Read("Resistance1/Name"), "??? gray");

    show(true);
    EXPECT_EQ(Read("MemoText") + Read("Resistance1/Name"), row.EnemyMemo.en + Word(Text::TEXT_RESIST02));
    EXPECT_EQ(Read("Drop0/Name"), "????? gray");

    MBook::Set(wolf, DEAD);
    show();
    EXPECT_EQ(Read("Drop0/Name"), Row(ore).PartsName.en);
    EXPECT_EQ(figures(), 1u);
    Tap("Panels/Stage");
    EXPECT_EQ(panel->GetComponentInChildren<Animator>()->CurrentState(), AnimationId("Base Layer.attack"));
    info.SetView(false);
    EXPECT_EQ(figures(), 0u);
}

class QuestTest : public PanelTest {
protected:
    QuestTest() { row = {}; }

    static constexpr EventListLabel quest = EventListLabel::EVENT_LIST_300;
    db::EventList& row = Edit(quest);
    UIInfoQuest& info = Make<UIInfoQuest>();
};

TEST_F(QuestTest, KillsCountOnlyOnceTheQuestIsTaken) {
    row.EndEnemyLabel = {wolf};
    row.EndFlagVal = {5};
    struct Case {
        eQuestState state;
        int kills;
        const char* progress;
    };
    for (const Case& c : {Case{eQuestState::NOW, 3, "0 red"}, Case{eQuestState::GET, -1, "0 red"},
                          Case{eQuestState::GET, 3, "3 red"}, Case{eQuestState::CLER, 5, "5"}}) {
        Game().questStateList[quest] = c.state;
        Game().questEnemy[wolf] = c.kills;
        info.Initialize(quest);
        EXPECT_EQ(Read("Goal0/Column1"), c.progress);
    }
    EXPECT_EQ(Read("Goals/Column1"), Word(Text::LABEL_INFO_KILL));
}

TEST_F(QuestTest, RowsFollowTheGoalsAndRewards) {
    row.EndFlagLabel = {FlagLabel::Flag_011, FlagLabel::Flag_013};
    row.EndText = {"行け", "Go"};
    row.RewardRune = RuneLabel::ENCHANT_HP_UP_001;
    row.RewardRuneNum = 2;
    info.Initialize(quest);
    EXPECT_EQ(Read("Goal0/Text") + Read("Goals/Column1"), "Go");
    EXPECT_EQ(Read("Reward0/Name") + Read("Reward0/Count"), Row(row.RewardRune).RuneName.en + "2");
    EXPECT_FALSE(Has("Goal1") || Has("Reward1"));

    row.EndEquipLabel = {EquipLabel::NONE, sword};
    row.EndFlagVal = {1, 2};
    MItem::AddItem(ITEM_TYPE::EQUIP, sword, 3);
    for (const int no : {0, 1}) MItem::EquipItem(Member(no), EquipParts::RHnd, {sword});
    row.RewardMoney = 70;
    row.RewardParts = ore;
    AllowErrors("there is no entry 2 among 2");  // the rune is a third reward
    info.Initialize(quest);
    EXPECT_EQ(Read("Goal1/Column1"), "1 red") << "worn pieces do not count";
    EXPECT_EQ(Read("Reward0/Amount") + Read("Reward1/Name"), "70" + Row(ore).PartsName.en);
}

}  // namespace
