/*
 * Checks how commands are given in battle: whose turn it is, aiming, the skill, item and tactics
 * menus, the Auto and AllAttack modes, and taking a command back. Most tests open a battle with
 * Meet, tap the controls and compare the active member and the stored commands with what a player
 * would expect. Several press at awkward moments, such as twice in one frame, during a fade or
 * just as a menu closes, because a press must count exactly once or not at all. Input is accepted
 * again only after the controls have come to rest, hence the waits between commands.
 */
#include "battle/flow/input/commands.h"
#include "battle_screen_test.h"
#include "tables/ElementTypeLabel.h"
#include "tables/Equip.h"
#include "tables/Skill.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

namespace {

using BattleInput = BattleScreenTest;

// NONE means that the member has no command yet, while NOT marks one who cannot act and is passed
// over, like the paralysed hero below.
eBattleFuncType CommandOf(int no) { return Rules::Game().playerInfo[no].battleFuncParam.Type; }

TEST_F(BattleInput, MembersAreCommandedInTurnAndCanBeTakenBack) {
    Member(0).StateSet(StateLabel::PARA, 0, 5);
    Member(3).StateSet(StateLabel::SIRN, 0, 5);
    Edit(Member(1).saveParam.equip[0].label).ElmentType = ElementTypeLabel::ELEMENT_FIRE;
    Meet(3);
    EXPECT_TRUE(Find("Attack/Icons/Icon0")) << "the element of the blow";
    ExpectGoodLayout();
    EXPECT_EQ(CommandOf(0), eBattleFuncType::NOT);
    EXPECT_EQ(Battle().activeChara, &Member(1));
    EXPECT_FALSE(Game().escapeCallback) << "nothing to take back";
    EXPECT_FALSE(CanTap(*Find("Target/Details"))) << "nobody has the skill for it";

    Tap("Guard");
    Settle();
    EXPECT_TRUE(Member(1).guard);
    EXPECT_EQ(TextOf("Member1/Balloon"), Rules::Row(SystemStringLabel::BUTTON_GUARD).text.en);
    PressBack();
    Settle();
    EXPECT_EQ(Battle().activeChara, &Member(1));
    EXPECT_EQ(CommandOf(1), eBattleFuncType::NONE);
    EXPECT_FALSE(Member(1).guard);

    // With three enemies the aim goes from 0 back to 2, and Next then returns it to 0.
    Tap("Previous");
    EXPECT_EQ(Battle().targetPosX, 2) << "the arrows wrap";
    EXPECT_EQ(TextOf("Target/Name"), Rules::Row(dummy).CharacterName.en);
    EXPECT_TRUE(Find("Target/Kind0")->GetComponent<Image>()->sprite) << "its kind";
    Tap("Next");
    EXPECT_EQ(Battle().targetPosX, 0);
    Tap("Enemy1/Marker");
    EXPECT_EQ(CommandOf(1), eBattleFuncType::NONE) << "a first tap only aims";
    Tap("Enemy1/Marker");
    Settle();
    EXPECT_EQ(CommandOf(1), eBattleFuncType::ATK);
    EXPECT_EQ(Member(1).battleFuncParam.Pos, (std::array{1, 0}));
    EXPECT_EQ(Battle().targetPosX, 1) << "the next member is offered the same enemy";

    // This is the order of member 2. The silenced member 3 is then active, and its Skill button
    // must open nothing.
    Tap("Attack");
    Tap("Skill");
    Settle();
    EXPECT_EQ(Battle().GetState(), BattleState::PLAYER) << "a silenced member has no skills";
}

TEST_F(BattleInput, WhoeverStrikesFirstIsAnnounced) {
    constexpr SkillLabel stealth = SkillLabel::SKILL_099_THIEF_PREEMPTIVE;
    Edit(stealth).ValA = {999};
    // The skill must be learned and in a passive slot before the battle starts, since the first
    // strike is settled at the beginning.
    MCharaParam::AddSkill(Member(0), stealth, 1);
    Member(0).saveParam.passiveSkill[0] = stealth;
    SetDummies(1);
    // Meet would wait until commands are accepted, and by then the banner would be gone.
    StartBattle(*this, unit);
    WaitUntil([this] { return Shows(Rules::Row(SystemStringLabel::TEXT_BATTLE_PLAYER_FIRST).text.en); }, "the banner");
    AwaitCommandInput(*this);
    EXPECT_EQ(Battle().firstAttackType, eCharacterType::Player);
}

TEST_F(BattleInput, AllAttackCommandsTheRestUntilItIsStopped) {
    Meet(1);
    Tap("Guard");
    Tap("Attack");
    EXPECT_FALSE(CanTap(*Find("Next"))) << "there is one enemy";
    Tap("AllAttack");
    EXPECT_EQ(TextOf("AllAttack"), Rules::Row(SystemStringLabel::BUTTON_RELEASE).text.en);
    EXPECT_EQ(CommandOf(0), eBattleFuncType::GARD);
    EXPECT_EQ(CommandOf(1), eBattleFuncType::ATK);
    // Only those without a command are taken over: the guard and the blow chosen by hand stay as
    // they are.
    for (int no = 2; no < 5; ++no) EXPECT_EQ(CommandOf(no), eBattleFuncType::AI_ATK);
    EXPECT_FLOAT_EQ(world.clock.timeScale, 1.8f);
    EXPECT_FALSE(Game().escapeCallback) << "commands can no longer be taken back";

    // Waiting for the turn first makes sure that the action seen next belongs to the second round.
    Reach(BattleState::TURN);
    Reach(BattleState::ACT_ATK);
    EXPECT_NE(CommandOf(0), eBattleFuncType::GARD) << "the next round asks for nothing";
    Tap("Auto");
    EXPECT_FALSE(Battle().autoAtkFlag) << "one mode at a time";
    Tap("AllAttack");
    EXPECT_FLOAT_EQ(world.clock.timeScale, 1.2f);
    FinishRound();
}

TEST_F(BattleInput, TheActionsBeginInTheThirdFrameWithoutAnimation) {
    Meet(1);
    // Called directly, since a tap would let frames pass and blur the count below.
    Battle().AllAtk(false);
    // Both waits are needed. The controls are still at rest in the frame of the call, so waiting
    // for rest alone would end at once.
    WaitUntil(AreMemberControlsMoving, "the controls to leave");
    WaitUntil([] { return !AreMemberControlsMoving(); }, "the controls to rest");
    Frames(2);
    EXPECT_EQ(Battle().GetState(), BattleState::PLAYER);
    Frames(1);
    EXPECT_EQ(Battle().GetState(), BattleState::ACT_START);
}

TEST_F(BattleInput, TwoInputsInOneFrameCountOnce) {
    Meet(1);
    // The enemy is already aimed at, so each click would confirm. If both counted, two members
    // would have been given orders.
    for (int taps = 0; taps < 2; ++taps) Battle().OnTargetCursolClick(0);
    AwaitCommandInput(*this);
    EXPECT_EQ(Battle().backCharaList.size(), 1u);

    // Kept as a copy, because the first call may replace or clear the callback while the second
    // must still go through the old one.
    const auto back = Game().escapeCallback;
    for (int taps = 0; taps < 2; ++taps) back();
    AwaitCommandInput(*this);
    EXPECT_EQ(Battle().activeChara, &Member(0));
}

TEST_F(BattleInput, TheTogglesAreDeadUnderADialogAndAFade) {
    Meet(3);
    for (int no = 0; no < 5; ++no) Tap("Attack");
    Reach(BattleState::ACT_ATK);
    // Measured now, because the button is later covered and could not be tapped by name.
    const glm::vec2 toggle = CenterOf(*Find("Auto"));
    const auto tapToggle = [&](int taps) {
        for (; taps > 0 && BattleManager::Find(); --taps) {
            // Looks before each tap, so every pass judges the tap before it. Leaving may close the
            // battle halfway, which ends the loop.
            ASSERT_FALSE(Battle().autoAtkFlag);
            TapAt(toggle);
        }
    };
    PressBack();
    tapToggle(12);
    TapText("Yes");
    tapToggle(12);
}

TEST_F(BattleInput, NoTapOnAToggleIsLostBetweenActions) {
    Meet(3);
    for (int no = 0; no < 5; ++no) Tap("Attack");
    Reach(BattleState::ACT_START);
    const glm::vec2 toggle = CenterOf(*Find("Auto"));
    for (int taps = 1; taps <= 40; ++taps) {
        TapAt(toggle);
        // Odd taps switch the mode on and even ones off, so one lost tap makes all the later ones
        // come out wrong.
        ASSERT_EQ(Battle().autoAtkFlag, taps % 2 == 1) << taps;
    }
}

TEST_F(BattleInput, ASkillIsAimedOnlyWhileItsListIsHidden) {
    constexpr SkillLabel blow = SkillLabel::SKILL_001_FIGHTER_HARDBLOW, aid = SkillLabel::SKILL_003_FIGHTER_FASTAID;
    for (const SkillLabel skill : {blow, aid}) MCharaParam::AddSkill(Member(0), skill, 1);
    Meet(2);
    Tap("Skill");
    ExpectGoodLayout();
    TapText(Rules::Row(blow).SkillName.en);
    ExpectGoodLayout();
    PressBack();
    TapText(Rules::Row(aid).SkillName.en);
    // Called on the marker itself, since it is hidden from taps. Twice, because the first press
    // aims and the second would confirm.
    for (int taps = 0; taps < 2; ++taps) Battle().enemyGridObject[0].point2D->OnButton();
    EXPECT_EQ(CommandOf(0), eBattleFuncType::NONE) << "the old markers confirm nothing";

    TapText(Rules::Row(blow).SkillName.en);
    // Taps the check beside the skill, which only decides whether the automatic modes may use it
    // and gives no command.
    Tap("SkillMenu/Check#0");
    EXPECT_FALSE(Member(0).saveParam.aiUseSkill[blow]);
    TapText(Rules::Row(blow).SkillName.en);
    // Moves the aim from enemy 0 to enemy 1, which is the cell expected in the command.
    Tap("Next");
    Tap("SkillMenu/Ok");
    AwaitCommandInput(*this);
    EXPECT_EQ(Member(0).battleFuncParam.ID, blow);
    EXPECT_EQ(Member(0).battleFuncParam.Pos, (std::array{1, 0}));
    EXPECT_EQ(Battle().activeChara, &Member(1));
}

// A menu's OK is where the next member's Attack appears, and its Back where Auto's tactics are.
TEST_F(BattleInput, ADoubleTapThatClosesAMenuPressesNothingBehindIt) {
    constexpr SkillLabel blow = SkillLabel::SKILL_001_FIGHTER_HARDBLOW;
    MCharaParam::AddSkill(Member(0), blow, 1);
    Meet(1);
    // Both places are measured while the buttons can be seen, before a menu covers them.
    const glm::vec2 attack = CenterOf(*Find("Attack")), tactics = CenterOf(*Find("Tactics"));
    const auto doubleTap = [this](glm::vec2 place) {
        TapAt(place);
        // The second tap comes as soon as input is accepted again, the earliest moment at which it
        // could hit the button behind the menu.
        AwaitCommandInput(*this);
        TapAt(place);
        Frames(10);
    };
    Tap("Skill");
    Settle();
    doubleTap(tactics);
    EXPECT_EQ(Battle().GetState(), BattleState::PLAYER);

    Tap("Skill");
    TapText(Rules::Row(blow).SkillName.en);
    Settle();
    doubleTap(attack);
    EXPECT_EQ(CommandOf(0), eBattleFuncType::SKILL);
    EXPECT_EQ(Battle().activeChara, &Member(1)) << "the second tap gives no order";
    // The same tap a little later must work, so the button is blocked only briefly.
    TapAt(attack);
    EXPECT_EQ(CommandOf(1), eBattleFuncType::ATK);
}

TEST_F(BattleInput, ARobbedEnemyIsMarkedAndCannotBeChosen) {
    constexpr SkillLabel steal = SkillLabel::SKILL_091_THIEF_STEAL;
    MCharaParam::AddSkill(Member(4), steal, 1);
    Meet(1);
    // Set after Meet, since the enemy exists only once the battle has begun.
    Enemy(0).stilItemHave = false;
    // The thief is the last of the five, so four others must be given a command first.
    for (int no = 0; no < 4; ++no) Tap("Guard");
    Tap("Skill");
    Settle();
    TapText(Rules::Row(steal).SkillName.en);
    Settle();
    EXPECT_TRUE(Find("Enemy0/Stolen"));
    EXPECT_FALSE(Find("Enemy0/Marker"));
    Tap("SkillMenu/Ok");
    EXPECT_EQ(CommandOf(4), eBattleFuncType::NONE);
}

TEST_F(BattleInput, AClaimedItemIsNotOfferedAgain) {
    constexpr ItemLabel potion = ItemLabel::ITEM_HEAL_BOTTLE_S;
    MItem::AddItem(ITEM_TYPE::ITEM, potion, 2);
    Meet(1);
    // Opens the list, looks for the message of an empty one and closes it again, so asking changes
    // neither the commands nor whose turn it is.
    const auto isOffered = [this] {
        Tap("Item");
        Settle();
        const bool hasRow = !Shows(Rules::Row(SystemStringLabel::LIST_EMPTY_MESSAGE).text.en);
        PressBack();
        AwaitCommandInput(*this);
        return hasRow;
    };
    Tap("Item");
    ExpectGoodLayout();
    Tap("ItemMenu/ListRow#0");
    Tap("ItemMenu/Ok");
    AwaitCommandInput(*this);
    Tap("Item");
    EXPECT_EQ(TextOf("ItemMenu/ListRow/Count"), "1") << "of two potions, one is claimed";
    Tap("ItemMenu/ListRow#0");
    Tap("ItemMenu/Ok");
    AwaitCommandInput(*this);
    EXPECT_FALSE(isOffered());

    // Two potions were claimed by members 0 and 1. When member 0 falls, its claim lapses and one
    // is free.
    Member(0).saveParam.hpNow = 0;
    EXPECT_TRUE(isOffered()) << "a fallen member claims nothing";
    Member(0).saveParam.hpNow = 1;
    // With member 0 standing again both are claimed, until taking back the command of member 1
    // frees one.
    Tap("Commands/Back");
    EXPECT_TRUE(isOffered());
}

TEST_F(BattleInput, TacticsChangeWithTheTap) {
    Meet(1);
    Tap("Tactics");
    ExpectGoodLayout();
    Tap("TacticsMenu/ListRow#1");
    // The choice counts from the tap on its row, so Back closes the menu without undoing it.
    Tap("TacticsMenu/Back");
    AwaitCommandInput(*this);
    EXPECT_EQ(Game().battleAiType, eAIType::Heal);
    EXPECT_EQ(TextOf("Modes/Tactics"), Rules::Row(SystemStringLabel::BUTTON_AI03).text.en);
    EXPECT_EQ(Battle().activeChara, &Member(0));
}

TEST_F(BattleInput, TheBackKeyClosesAnEnemysDetailsFirst) {
    MCharaParam::AddSkill(Member(0), SkillLabel::SKILL_109_TAMER_ENEMYINFO, 1);
    Member(0).saveParam.passiveSkill[0] = SkillLabel::SKILL_109_TAMER_ENEMYINFO;
    Meet(1);
    Enemy(0).StateSet(StateLabel::POIZ, 1, 3);
    // Gives the hero a command, so that there is something a back key could wrongly take back
    // while the details are open.
    Tap("Guard");
    EXPECT_TRUE(Find("Target/State0/Icon")) << "its poison";
    EXPECT_TRUE(Find("Target/Kind0")->GetComponent<Image>()->sprite) << "its kind";
    Tap("Target/Details");
    ExpectGoodLayout();
    ASSERT_TRUE(Find("EnemyDetails"));
    PressBack();
    EXPECT_FALSE(Find("EnemyDetails"));
    EXPECT_EQ(CommandOf(0), eBattleFuncType::GARD);
    PressBack();
    EXPECT_EQ(CommandOf(0), eBattleFuncType::NONE);
}

}  // namespace
