#include "rules/m_book.h"
#include "script/scp_controller.h"
#include "visit_test.h"

namespace {

// A board with no quests but the test's own, which all use the clerk's plain script.
class QuestBoard : public VisitTest {
protected:
    QuestBoard() {
        Rules::ForEachLabel<EventListLabel>([this](EventListLabel label) {
            if (Rules::Row(label).EventType < 1) return;
            quests.push_back(label);
            Edit(label) = {};
        });
    }

    db::EventList& Offer(int no, eQuestState state = eQuestState::NONE) {
        db::EventList& quest = Edit(quests[no]);
        quest.EventListLabel = quests[no];
        quest.EventType = 1;
        quest.QuestNo = no;
        quest.IconName = "icon_0003";
        quest.SCPFile = ScpLabel::MainEvent_201;
        quest.EndComparisonOperationLabel.fill(ComparisonOperationLabel::COMPL_03);
        quest.EndPartsLabel[0] = ore;
        quest.EndFlagVal[0] = 5;
        State(no) = state;
        return quest;
    }
    eQuestState& State(int no) { return Game().questStateList[quests[no]]; }
    void TapAndRead(std::string_view path) {
        Tap(path);
        EXPECT_TRUE(ScpController::I()->isEnable());
        ReadScript();
        Settle();
    }

    static constexpr PartsLabel ore = PartsLabel::PARTS_001;
    std::vector<EventListLabel> quests;
};

TEST_F(QuestBoard, AQuestIsSeenAcceptedAndGivenUp) {
    Offer(0).EndEquipLabel[1] = EquipLabel::EQUIP_KNIFE_05;
    Offer(1);
    Visit("Town_01", 0);
    ExpectGoodLayout();
    EXPECT_EQ(State(0), eQuestState::NOW);
    EXPECT_EQ(State(1), eQuestState::NEW);

    TapAndRead("QuestRow#0");
    EXPECT_EQ(State(0), eQuestState::GET);
    EXPECT_TRUE(MBook::GetQuest(EquipLabel::EQUIP_KNIFE_05));
    EXPECT_EQ(TextOf("Quest1"), "1");
    TapAndRead("QuestRow#0");
    EXPECT_EQ(State(0), eQuestState::GET) << "she only says that it is not finished";
    Tap("QuestRow/GiveUp");
    for (int taps = 0; taps < 2; ++taps) {  // the first shows the whole question
        Frames(10);
        TapAt({});
    }
    TapText("Keep it");
    Settle();
    EXPECT_EQ(State(0), eQuestState::GET);
    TapAndRead("QuestRow/GiveUp");
    EXPECT_EQ(State(0), eQuestState::NOW);
    Back();
    EXPECT_TRUE(Says(Label::SCENE_TITLE_GUILD)) << "the back key works after a script";
}

TEST_F(QuestBoard, AReportTakesPartsAndPiecesButNoItems) {
    const EquipLabel weapon = Member(0).equip[0].label;
    db::EventList& delivery = Offer(0, eQuestState::GET);
    delivery.EndEquipLabel[1] = weapon;
    delivery.EndFlagVal[1] = 2;
    delivery.RewardMoney = 500;
    Offer(1, eQuestState::GET).EndItemLabel[0] = ItemLabel::ITEM_ANTIDOTE;  // goes before its parts
    MItem::AddItem(ITEM_TYPE::PARTS, ore, 8);
    MItem::AddItem(ITEM_TYPE::ITEM, ItemLabel::ITEM_ANTIDOTE, 5);
    MItem::AddItem(ITEM_TYPE::EQUIP, weapon, 4 - MItem::GetInfo(weapon).have);
    Game().mony = 99'999'699;

    Visit("Town_01", 0);
    EXPECT_TRUE(Says(Label::TEXT_QUEST_CLEAR));
    TapAndRead("QuestRow#0");
    EXPECT_EQ(State(0), eQuestState::END);
    EXPECT_EQ(MItem::GetInfo(weapon).have, 2);
    EXPECT_EQ(TextOf("TopWindowManager/Gold"), "99999999");
    TapAndRead("QuestRow#0");
    EXPECT_EQ(State(1), eQuestState::END);
    EXPECT_EQ(MItem::GetInfo(ore).have, 3);
    EXPECT_EQ(MItem::GetInfo(ItemLabel::ITEM_ANTIDOTE).have, 5);
    EXPECT_EQ(Game().trophyParam[TrophyTableLabel::TROPHY_TABLE_M7ADV_07], 2);
    EXPECT_TRUE(Says(Label::LIST_EMPTY_MESSAGE));
}

TEST_F(QuestBoard, ARewardThatDoesNotFitIsAnnouncedBeforeTheGoodsAreTaken) {
    db::EventList& quest = Offer(0, eQuestState::GET);
    quest.RewardItem = ItemLabel::ITEM_ANTIDOTE;
    quest.RewardItemNum = 2;
    MItem::AddItem(ITEM_TYPE::PARTS, ore, 5);
    MItem::AddItem(ITEM_TYPE::ITEM, quest.RewardItem, 98);

    Visit("Town_01", 0);
    Tap("QuestRow#0");
    Answer(false);
    EXPECT_EQ(State(0), eQuestState::CLER);
    EXPECT_EQ(MItem::GetInfo(ore).have, 5);
    Tap("QuestRow#0");
    Answer(true);
    ReadScript();
    EXPECT_EQ(State(0), eQuestState::END);
    EXPECT_EQ(MItem::GetInfo(quest.RewardItem).have, 99);
}

TEST_F(QuestBoard, WithTenAcceptedOnlyReportsAreTaken) {
    for (int no = 0; no < 10; ++no) Offer(no, eQuestState::GET);
    Offer(0, eQuestState::GET).EndFlagVal[0] = 0;
    Offer(10).QuestName = {"十一", "Eleventh"};
    Visit("Town_01", 0);
    EXPECT_FALSE(IsShaded("QuestRow#0"));
    EXPECT_TRUE(IsShaded("QuestRow#1"));
    Drag({-300, -200}, {-300, 200});
    Frames(60);
    for (int taps = 0; taps < 2; ++taps) TapText("Eleventh");
    EXPECT_EQ(State(10), eQuestState::NOW);
    EXPECT_FALSE(ScpController::I()->isEnable());

    Back();
    Choose("Service0");
    TapAndRead("QuestRow#0");
    EXPECT_EQ(State(0), eQuestState::END);
}

using Training = VisitTest;

TEST_F(Training, TheFeeIsTheSumOfTheLevelsCrossed) {
    const SkillLabel skill = Rules::Row(Member(0).mainJob).Skill[0];
    Edit(skill).UpgradeCost = {100, 200, 400, 800};
    Edit(skill).SkillLvMax = 4;
    Member(0).skillList = {};
    Game().mony = 700;
    const auto level = [&] { return MCharaParam::GetSkill_Lv(Game().playerInfo[0], skill); };
    Visit("Town_01", 1);
    Choose("Skill/Card0");
    ExpectGoodLayout();
    Tap("TrainingRow#0");
    Answer(false);
    EXPECT_EQ(level(), 0);
    Tap("TrainingRow#0");
    Answer(true);
    EXPECT_EQ(level(), 1);
    EXPECT_EQ(Game().mony, 600);

    for (int taps = 0; taps < 2; ++taps) Tap("UIInfoSkill/LevelUp");
    EXPECT_EQ(TextOf("TrainingRow#0/Fee"), "1400");
    Tap("TrainingRow#0");
    EXPECT_FALSE(IsDialogOpen());
    Tap("LevelDown");
    Tap("Train");
    Answer(true);
    EXPECT_EQ(level(), 3);
    EXPECT_EQ(TextOf("TopWindowManager/Gold"), "0");

    MCharaParam::AddSkill(Game().playerInfo[0], skill, 4);
    Back();
    Choose("Skill/Card0");
    EXPECT_EQ(TextOf("TrainingRow#0/Fee"), Text(Label::TEXT_HYPHEN1));
    EXPECT_FALSE(IsEnabled("Train") || IsEnabled("UIInfoSkill/LevelUp"));
}

TEST_F(Training, TheSubJobsTabFallsBackToTheMainJob) {
    Member(0).subJob = JobLabel::JOB_04_KNIGHT;
    Visit("Town_01", 1);
    Choose("Skill/Card0");
    Tap("Skills/Tab1");
    EXPECT_TRUE(Says(Label::LABEL_LIST_JOB_SKILL04));
    Tap("Categories/1");
    EXPECT_TRUE(Says(Label::LABEL_LIST_JOB_SKILL02));
    EXPECT_EQ(TextOf("TrainingRow#0/Name"), Rules::Row(Rules::Row(Member(1).mainJob).Skill[0]).SkillName.en);
    EXPECT_EQ(TextOf("Pupil/Name"), Member(1).sName);
}

using JobChange = VisitTest;

TEST_F(JobChange, ANewJobTakesOffWhatItForbidsAndKeepsOldSkills) {
    const EquipLabel sword = Member(0).equip[0].label;
    const int swords = MItem::GetInfo(sword).have, hp = Member(0).hpNow;
    const auto skills = Member(0).skillList;
    Visit("Town_01", 2);
    Choose("Job/Card0");
    ExpectGoodLayout();
    EXPECT_EQ(TextOf("Job0/Tag"), Text(Label::LABEL_MAIN_JOB));
    EXPECT_FALSE(IsEnabled("Job6")) << "a slot comes first";
    Tap("Page/Slot0");
    EXPECT_FALSE(IsEnabled("Job13")) << "not open yet";
    Tap("Job6");
    Tap("Job6");
    Answer(false);
    EXPECT_EQ(Member(0).mainJob, JobLabel::JOB_01_FIGHTER);
    Tap("Job6");
    Answer(true);

    EXPECT_EQ(Member(0).mainJob, JobLabel::JOB_07_WIZARD);
    EXPECT_EQ(TextOf("Page/Slot0/Name"), Rules::Row(JobLabel::JOB_07_WIZARD).JobName.en);
    EXPECT_EQ(Member(0).equip[0].label, EquipLabel::EQUIP_NOWEAPON);
    EXPECT_EQ(MItem::GetInfo(sword).have, swords);
    EXPECT_LT(Member(0).hpNow, hp);
    EXPECT_EQ(Member(0).hpNow, MaxHp(0));
    EXPECT_GT(Member(0).skillList.size(), skills.size());
    for (const auto& old : skills) EXPECT_EQ(MCharaParam::GetSkill_Lv(Game().playerInfo[0], old->label), old->lv);
    Back();
    EXPECT_EQ(TextOf("Job/Card0/MainJob/Value"), Rules::Row(JobLabel::JOB_07_WIZARD).JobName.en);
}

TEST_F(JobChange, TheSubJobOpensAtLevelTenAndDiffersFromTheMainJob) {
    Member(0).lv = 9;
    Member(1).lv = 10;
    const int hp = Member(1).hpNow;
    Visit("Town_01", 2);
    Choose("Job/Card0");
    EXPECT_FALSE(IsEnabled("Page/Slot1"));
    Tap("Members/1");
    for (int taps = 0; taps < 2; ++taps) Tap("Page/Slot1");
    EXPECT_FALSE(IsEnabled("Job1"));
    Back();
    EXPECT_TRUE(Says(Label::ANNOUNCE_GUILD05));
    Tap("Page/Slot1");
    for (int taps = 0; taps < 2; ++taps) Tap("Job0");
    Answer(true);
    EXPECT_EQ(Member(1).subJob, JobLabel::JOB_01_FIGHTER);
    EXPECT_EQ(Member(1).mainJob, JobLabel::JOB_02_ARCHER);
    EXPECT_EQ(Member(1).hpNow, hp);
}

}  // namespace
