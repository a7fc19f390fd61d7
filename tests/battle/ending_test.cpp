/*
 * Follows a battle from its last blow back to the map or the title: shared experience, drops and
 * notices after a victory, escapes, the choice between reviving and retrying after a defeat, and
 * leaving by the back key. Some tests call the reward rules directly, while the others play a
 * short battle, overwrite its drops once the results are reached and tap through the screens.
 * ExpectBattleIsOver is the common last check that nothing of the battle stays behind. Jewels and
 * the victory count live outside the battle, so tests set them beforehand.
 */
#include "battle/flow/ending/battle_state_result.h"
#include "battle/flow/ending/rewards.h"
#include "battle/flow/view/battle_character_controller.h"
#include "battle_screen_test.h"
#include "core/audio/sound_manager.h"
#include "core/publisher/vorna_billing.h"
#include "engine/stage/audio/audio_player.h"
#include "field/events/map_enemy_point.h"
#include "field/player/map_player_controller.h"
#include "pilot/maps.h"
#include "saving/m_save_load.h"
#include "saving/slot_store.h"
#include "state/current_options.h"
#include "tables/ArenaLeague.h"
#include "tables/BGMLabel.h"
#include "tables/Equip.h"
#include "tables/ExpTable.h"
#include "tables/SceneFile.h"
#include "tables/Skill.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

namespace {

class BattleEnd : public BattleScreenTest {
protected:
    // Starts from a known balance, so that a jewel earned in a test can be told from one that was
    // there before.
    BattleEnd() { HaveJewels(0); }

    static const std::string& Text(SystemStringLabel label) { return Rules::Row(label).text.en; }
    // Returns a reference, so a test can set the count as well as read it.
    static int& Victories() { return GlobalStaticParam::OptionData().jewelBattleCount; }

    static void HaveJewels(int count) {
        // Points can only be spent or appended here, so the whole balance is spent first. Going
        // from 9 to 10 spends 9 and appends 10. The game's own count is then copied from the
        // billing side, as both must agree.
        Vorna_Billing::I()->UsePoint(Vorna_Billing::I()->GetPoint());
        Vorna_Billing::I()->AppendPoint(count);
        Game().jewel = Vorna_Billing::I()->GetPoint();
    }

    void TapOn() {
        Settle();
        TapAt({0, -320});
    }

    void Choose(std::string_view button) {
        WaitFor(button);
        Tap(button);
        TapText("Yes");
    }

    // To the end of the results. Returns the names of the notices on the way.
    std::vector<std::string> TapThroughNews() {
        std::vector<std::string> seen;
        // Stops when the battle has closed, or after 20 taps if it does not. A notice still
        // visible at two checks is listed twice, so a count of 1 also shows that one tap dismissed
        // it.
        for (int taps = 0; taps < 20 && BattleManager::Find(); ++taps) {
            TapOn();
            Frames(15);
            for (const SystemStringLabel notice :
                 {SystemStringLabel::BOX_INFO_PROFICIER, SystemStringLabel::TEXT_DIALOG_CHECK_SUBJOB,
                  SystemStringLabel::TEXT_DIALOG_CHECK_PASSIVOPEN})
                if (Shows(Text(notice))) seen.emplace_back(NameOf(notice));
        }
        return seen;
    }

    void ExpectBattleIsOver() {
        Settle();
        EXPECT_FALSE(Game().battleEnable);
        // Battles run at a faster time scale, which would speed up the map if it stayed.
        EXPECT_EQ(world.clock.timeScale, 1);
        for (const CharacterInfo& member : Game().playerInfo) EXPECT_EQ(member.battleNo, -1);
    }
};

TEST_F(BattleEnd, ExperienceIsSharedAmongThoseWhoCanGrow) {
    constexpr SkillLabel talent = SkillLabel::SKILL_129_DANCER_EXPUP;
    Edit(talent).ValA = {10};
    MCharaParam::AddSkill(Member(3), talent, 1);
    Member(3).saveParam.passiveSkill[0] = talent;
    Member(1).saveParam.lv = 99;
    Member(4).saveParam.hpNow = 0;
    std::vector<CharacterInfo*> party;
    for (CharacterInfo& member : Game().playerInfo) {
        // The shares expected below hold for members without a god.
        member.saveParam.god = GodLabel::NONE;
        party.push_back(&member);
    }
    // Members 0, 2 and 3 can grow: 1000 / 3 gives 333, and the talent's 10 percent lifts member 3
    // to 366. Member 1 at level 99 and the fallen member 4 get 0 and are left out of the division.
    EXPECT_EQ(Rewards::ShareExperience(party, 1000, false), (std::vector{333, 0, 333, 366, 0}));
    // The talent works on the raised share as well: 520 and a tenth more is 572.
    EXPECT_EQ(Rewards::ShareExperience(party, 1000, true), (std::vector{520, 0, 520, 572, 0}));
    EXPECT_EQ(Rewards::ShareExperience({party.data(), 1}, 3, true), std::vector{5}) << "a bonus is at least 1";
    // This is the member at level 99 alone, so the number of receivers is 0 and must not be
    // divided by.
    EXPECT_EQ(Rewards::ShareExperience({&party[1], 1}, 1000, false), std::vector{0}) << "nobody to divide by";
}

TEST_F(BattleEnd, TheFallenDoNotPractiseTheirEquipment) {
    constexpr EquipLabel knife = EquipLabel::EQUIP_KNIFE_01, bow = EquipLabel::EQUIP_BOW_01;
    // Proficiency is kept for each kind of equipment and not for each member, so the two must
    // carry different pieces to show whose was practised.
    Member(0).saveParam.equip = {EquipInfo{knife}};
    Member(1).saveParam.equip = {EquipInfo{bow}};
    Member(1).saveParam.hpNow = 0;
    const std::vector party{&Member(0), &Member(1)};
    Rewards::PractiseEquipment(party);
    EXPECT_GT(Game().proficiencyList[knife].param, 0);
    EXPECT_EQ(Game().proficiencyList[bow].param, 0);
}

TEST_F(BattleEnd, AnArenaLeaguePaysHalfTheSecondTime) {
    constexpr ArenaLeagueLabel league = ArenaLeagueLabel::ARENALEAGUE_R1_01;
    Edit(league).ArenaPoint = 7;
    // The order matters, because the first grant makes the later ones repeats. It pays all 7, the
    // second pays 7 / 2 = 3 and gives 10, and the third would pass 999999 and stops there.
    for (const auto& [before, after] : {std::pair{0, 7}, {7, 10}, {999998, 999999}}) {
        Game().arenaPoint = before;
        Rewards::GrantArenaPoints(league);
        EXPECT_EQ(Game().arenaPoint, after);
    }
}

TEST_F(BattleEnd, AVictoryHandsOutEverythingInTurn) {
    const EquipLabel sword = Member(0).saveParam.equip[0].label;
    // One battle now earns the full proficiency, so the notice about it is due after this victory.
    Edit(sword).ProficiencyBattle = Rules::Row(sword).ProficiencyMax;
    // The next victory is the tenth: it pays one jewel and sets the count back to 0.
    Victories() = 9;
    Meet(1);
    // Lasts longer than the fight, so only the end of the battle can have removed it.
    Member(0).StateSet(StateLabel::DARK, 0, 9);
    Win();
    // The drops are replaced after the results are reached but before the first tap, which goes on
    // to show them.
    Battle().dropItemList = {{ITEM_TYPE::ITEM, ItemLabel::ITEM_ANTIDOTE, 2}};
    // 9000 for each of the five, enough for several levels, so that the count-up can be caught
    // halfway.
    Battle().dropExp = 5 * 9000;
    WaitFor("Results/Prompt");
    Frames(30);
    ExpectGoodLayout();
    TapOn();
    EXPECT_EQ(Victories(), 0);
    EXPECT_EQ(Game().jewel, 1);
    EXPECT_TRUE(Shows(Text(SystemStringLabel::LABEL_DIALOG_BOOTY_TITLE)));
    EXPECT_EQ(TextOf("DialogRow#0/Count"), "2");
    ExpectGoodLayout();

    Tap("Drops/List");
    WaitUntil([] { return Member(0).saveParam.lv > 1; }, "the count-up");
    EXPECT_TRUE(Find("Card0/LevelUp"));
    EXPECT_EQ(TimesPlayed(SELabel::JIN_005), 1) << "the jingle of a victory";
    EXPECT_GT(TimesPlayed(SELabel::JIN_003), 0) << "the jingle of a new level";
    EXPECT_LT(std::stoi(TextOf("Card0/Strip/Value")), 5 * 9000) << "its own share";
    EXPECT_EQ(MItem::GetInfo(ItemLabel::ITEM_ANTIDOTE).have, 2);
    // The count-up must still be running here, or the tap below would prove nothing.
    EXPECT_LT(Member(0).saveParam.lv, 10);
    TapAt({0, 0});
    EXPECT_GE(Member(0).saveParam.lv, 10) << "a tap adds the rest at once";
    ExpectGoodLayout();

    const std::vector<std::string> seen = TapThroughNews();
    EXPECT_EQ(std::ranges::count(seen, "TEXT_DIALOG_CHECK_SUBJOB"), 1);
    EXPECT_EQ(std::ranges::count(seen, "TEXT_DIALOG_CHECK_PASSIVOPEN"), 1);
    EXPECT_EQ(seen.front(), "BOX_INFO_PROFICIER");
    EXPECT_FALSE(MItem::GetProficiencyNewGet(sword));
    EXPECT_FALSE(Member(0).StateCheck(StateLabel::DARK));
    ExpectBattleIsOver();

    // The sword is already mastered and the other news has been given, so a second victory must
    // bring no notice at all.
    Meet(1);
    Win();
    EXPECT_EQ(TapThroughNews(), std::vector<std::string>()) << "told once";
}

TEST_F(BattleEnd, ExperienceIsCountedUpInAboutNinetySteps) {
    LeaveHeroAlone();
    Member(0).saveParam.lv = 50;
    Member(0).saveParam.god = GodLabel::NONE;
    Meet(1);
    Win();
    Battle().dropExp = 333;
    Frames(40);
    // The survivor cheers while a fallen member stays down.
    for (const auto& [no, motion] : {std::pair(0, eCharacterAnimationType::win), {1, eCharacterAnimationType::down}})
        EXPECT_EQ(FigureOf(Member(no)).battleCharacterController->GetAnimationState(), motion);
    TapOn();
    WaitUntil([] { return Member(0).saveParam.exp > 0; }, "the count-up");
    EXPECT_EQ(TextOf("Card0/Strip/Value"), "333");
    // The step is 333 / 90 = 3 in whole numbers. The wait ends when the first step has been added,
    // and 109 more frames make 110 steps, or 330. One more step reaches 333, and the frames after
    // it must add nothing.
    Frames(109);
    EXPECT_EQ(Member(0).saveParam.exp, 330);
    Frames(5);
    EXPECT_EQ(Member(0).saveParam.exp, 333);
}

TEST_F(BattleEnd, ATapAddsTheRestOfTheExperience) {
    constexpr int pool = 200'000;
    LeaveHeroAlone();
    Member(0).saveParam.lv = 50;
    Member(0).saveParam.god = GodLabel::NONE;
    Meet(1);
    Win();
    Battle().dropExp = pool;
    Frames(40);
    TapOn();
    WaitUntil([] { return Member(0).saveParam.exp > 0; }, "the count-up");
    TapAt({0, 0});
    // The exp field holds only what was gained since the last level, so the points used up by each
    // level reached are added back. The row of a level tells what it cost to get there, hence the
    // start at 51 for a hero of level 50.
    int gained = Member(0).saveParam.exp;
    for (int level = 51; level <= Member(0).saveParam.lv; ++level)
        gained += Rules::Row(static_cast<ExpTableLabel>(level)).NextPoint;
    EXPECT_EQ(gained, pool);
}

TEST_F(BattleEnd, AnEscapeCountsAsNoVictory) {
    // One more victory would pay a jewel, so an escape wrongly counted would show in both numbers
    // below.
    Victories() = 9;
    Game().mapMode = MAP_MODE::HARD;
    Meet(1);
    Command({true, eBattleFuncType::ESC});
    Reach(BattleState::RESULT);
    LeaveResults(*this);
    EXPECT_EQ(Member(0).saveParam.exp, 1) << "the bonus of the hard mode is at least 1";
    EXPECT_EQ(Victories(), 9);
    EXPECT_EQ(Game().jewel, 0);
    ExpectBattleIsOver();

    // The second way out is a skill, which must end in the same results but cost magic points.
    Meet(1);
    const int mp = Member(0).saveParam.mpNow;
    UseSkill(SkillLabel::SKILL_097_THIEF_ESCAPE, 0, 0);
    Reach(BattleState::RESULT);
    EXPECT_TRUE(Battle().resultEscape);
    EXPECT_LT(Member(0).saveParam.mpNow, mp);
}

TEST_F(BattleEnd, TheFastestTapsDoNotCutTheJingleShort) {
    for (const auto& [escapes, seconds] : {std::pair{false, 2.1}, {true, 1.2}}) {
        Meet(1);
        escapes ? Command({true, eBattleFuncType::ESC}) : Win();
        Reach(BattleState::RESULT);
        // With nothing to count up, only the jingle can hold the results back.
        Battle().dropExp = 0;
        const double start = world.clock.Time();
        auto* results = Find("BattleManager/Result")->GetComponent<Battle_State_Result>();
        const auto hasLeft = [&] {
            // Taps each time the condition is looked at, which is faster than any player. The time
            // scale returns to 1 when the results let go.
            results->OnTap();
            return world.clock.timeScale == 1;
        };
        WaitUntil(hasLeft, "the results to end");
        EXPECT_GE(world.clock.Time() - start, seconds);
        LeaveResults(*this);
    }
}

// Otherwise the music of the results would start after the field is back.
TEST_F(BattleEnd, TheJinglesEndBeforeTheResultsCan) {
    // These limits are the shortest stays checked in the test above, so a longer sound needs both
    // places changed.
    EXPECT_LE(SoundManager::I()->PlaySE(SELabel::JIN_005)->Length(), 2.1f);
    EXPECT_LE(SoundManager::I()->PlaySE(SELabel::SE_SYSTEM_013)->Length(), 1.2f);
}

TEST_F(BattleEnd, AnArenaDefeatReturnsWithoutAQuestion) {
    Game().arenaLeague = ArenaLeagueLabel::ARENALEAGUE_R1_01;
    Meet(1);
    Lose();
    // No button is tapped after the defeat: the battle has to close by itself.
    EXPECT_TRUE(WaitUntil([] { return !BattleManager::Find(); }, "the battle to close", 2));
    ExpectBattleIsOver();
}

TEST_F(BattleEnd, TenJewelsRestoreTheParty) {
    HaveJewels(9);
    Meet(1);
    // Changed while the battle is already running, so hearing this music later shows that the
    // revival starts it from the table.
    Edit(unit).BGM = BGMLabel::BGM_BATTLE_02;
    // An odd value that tells the same enemy from a newly made one, since a revival goes on with
    // the battle and does not begin it again.
    Enemy(0).saveParam.hpNow = 123;
    Lose();
    Battle().firstAttackType = eCharacterType::Enemy;  // as after falling in an ambush
    WaitFor("Revive");
    EXPECT_EQ(TimesPlayed(SELabel::JIN_006), 1) << "the jingle of a defeat";
    EXPECT_EQ(TextOf("Jewels/Count"), "9");
    ExpectGoodLayout();
    Tap("Revive");
    EXPECT_TRUE(Find("Revive")) << "nine are too few";

    HaveJewels(10);
    Tap("Retry");
    // Declining the retry must leave the choice open, as Revive is taken right after it.
    TapText("No");
    Choose("Revive");
    Reach(BattleState::TURN);
    // Despite the ambush set above, the party is asked for commands and the enemies get no second
    // first strike.
    Frames(3);
    EXPECT_EQ(Battle().GetState(), BattleState::PLAYER);
    EXPECT_EQ(Game().jewel, 0);
    EXPECT_FLOAT_EQ(world.clock.timeScale, 1.2f);
    EXPECT_EQ(SoundManager::I()->GetPlayBGMID(), BGMLabel::BGM_BATTLE_02);
    EXPECT_EQ(Enemy(0).saveParam.hpNow, 123);
    for (const CharacterInfo& member : Game().playerInfo) EXPECT_EQ(member.saveParam.hpNow, HpMax(member));
}

TEST_F(BattleEnd, ARetryBeginsAsTheBattleDid) {
    constexpr ItemLabel potion = ItemLabel::ITEM_HEAL_BOTTLE_S;
    // Replaces the table that holds nothing but 50, so that the position compared later can really
    // differ.
    Game().random = RandomTableManager();
    Game().random.Initialize(7);
    Game().endEventLabel = static_cast<EventListLabel>(1);
    Game().playerPosition = {1, 2, 3};
    Game().enemyEncountTime = 1;
    // The filter is stored with the options by the system save. Loading the battle's snapshot must
    // not bring back an older one, which is checked after the victory.
    Game().recipeCookingFilter.sortOder.assign(6, 1);
    MSaveLoad::SystemSave();
    MItem::AddItem(ITEM_TYPE::ITEM, potion, 1);
    Member(0).saveParam.hpNow = 50;
    Meet(2);
    // Taken once the battle accepts commands. The retry must come back to exactly these values,
    // whatever was used up or lost since.
    const int position = Game().random.GetNowPos(), hp = Member(0).saveParam.hpNow;
    const std::string background = Game().enemyUnitBGName;

    // The potion is spent during the battle, so finding one afterwards shows that the bag was
    // restored too.
    MItem::AddItem(ITEM_TYPE::ITEM, potion, -1);
    Lose();
    Choose("Retry");
    Reach(BattleState::INIT);
    AwaitCommandInput(*this);
    EXPECT_EQ(Game().random.GetNowPos(), position);
    EXPECT_EQ(Member(0).saveParam.hpNow, hp);
    EXPECT_EQ(MItem::GetInfo(potion).have, 1);
    EXPECT_EQ(Battle().enemyList.size(), 2u);
    EXPECT_EQ(Game().enemyUnitBGName, background);
    EXPECT_EQ(Game().endEventLabel, 1);
    EXPECT_EQ(Game().playerPosition, glm::vec3(1, 2, 3));
    EXPECT_EQ(Game().enemyEncountTime, 1) << "the next monster must not attack at once";

    // The event was set to see it survive the retry. It is cleared so that the victory has none to
    // go on with.
    Game().endEventLabel = EventListLabel::NONE;
    Win();
    LeaveResults(*this);
    EXPECT_EQ(GlobalStaticParam::OptionData().recipeCookingFilter.sortOder, std::vector(6, 1));
    ExpectBattleIsOver();
}

// The retry loads a saved game while the map stays loaded underneath.
TEST_F(BattleEnd, AfterARetryTheMapGoesOnWithoutItsMonster) {
    Game().activeSceneLabel = SceneFileLabel::GRASSLAND_A01;
    Open(Rules::Row(SceneFileLabel::GRASSLAND_A01).SceneName);
    // The reference is used again after the retry, which works because the map and its controller
    // stay loaded all the time.
    MapPlayerController& player = *MapPlayerController::I();
    ASSERT_TRUE(WaitUntil([&] { return player.GetPhase() == MapPlayerController::ePhase::Active; }, "the map"));
    // Standing before the chest gives the last step something to open, which proves that the map
    // reacts to input again.
    StandBefore(*this, "TREASURE_GRASSLAND_A01_01");
    Game().fieldRingButton = false;
    const glm::vec3 place = player.Position();
    const int music = SoundManager::I()->GetPlayBGMID();
    auto* monster = Find("ENEMY_GRASSLAND_A01_01")->GetComponent<MapEnemyPoint>();
    SetDummies(1);
    ASSERT_TRUE(player.StartBattle(false, static_cast<EnemyEncountLabel>(1), unit, monster, EventListLabel::NONE));

    AwaitCommandInput(*this);
    Lose();
    Choose("Retry");
    Reach(BattleState::INIT);
    AwaitCommandInput(*this);
    Win();
    LeaveResults(*this);
    Settle();
    ExpectBattleIsOver();
    EXPECT_EQ(player.Position(), place);
    WaitUntil([music] { return SoundManager::I()->GetPlayBGMID() == music; }, "the map's music");
    // Exactly one monster is gone: the beaten one must not return with the loaded game, and the
    // others must not vanish.
    EXPECT_EQ(std::ranges::count(Game().mapEnemyList, false, &MapEnemyInfo::active), 1);
    EXPECT_FALSE(Game().fieldRingButton) << "the command buttons are still folded away";
    Tap("CommandBar/OK");
    WaitFor("Dialog");  // of the chest
}

TEST_F(BattleEnd, WithoutItsSnapshotARetryLeadsToTheTitle) {
    Meet(1);
    Lose();
    // The snapshot is taken out of the preferences and the store is told to forget what it holds,
    // so the retry finds nothing to load.
    Preferences::Current().Remove("vorna_quorvellane_12");
    SlotStore::I().Forget();
    // Announced before the retry, because the warning is logged while it tries to load.
    ExpectWarning("Slot 11 holds no game that can be read");
    Choose("Retry");
    WaitUntil([this] { return Shows("could not be loaded"); }, "the notice");
    TapOn();
    WaitUntil([] { return !BattleManager::Find() && !GameSystem::I()->isTitleReturn(); }, "the title");
    ExpectBattleIsOver();
}

TEST_F(BattleEnd, TheBackKeyLeavesInTheMiddleOfAnAction) {
    Meet(1);
    Tap("Auto");
    // In the middle of an action neither results nor defeat have run, so leaving must do all the
    // tidying up on its own.
    Reach(BattleState::ACT_ATK);
    PressBack();
    TapText("Yes");
    WaitUntil([] { return !BattleManager::Find() && !GameSystem::I()->isTitleReturn(); }, "the title");
    ExpectBattleIsOver();
}

}  // namespace
