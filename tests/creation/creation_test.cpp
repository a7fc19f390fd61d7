/*
 * Plays character creation by tapping on its screens, from single pages up to the whole opening
 * from the title to the town. The first tests open the creation scene directly in one of its two
 * passes, the hero alone or his companions, and check what reaches the saved party and the bag.
 * The later ones let a running script lead through both passes, tapping whatever can be tapped,
 * and note the openingSeq values on the way.
 */
#include <algorithm>
#include <set>

#include "core/audio/sound_manager.h"
#include "core/scenes/scene_change_manager.h"
#include "creation/chara_create_manager.h"
#include "rig/game_test.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "script/scp_controller.h"
#include "tables/BGMLabel.h"
#include "tables/Job.h"
#include "tables/RandomName.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/dialog_message_manager.h"

namespace {

using enum eCharaCreateState;

class Creation : public GameTest {
protected:
    Creation() { Start({}); }

    static CharaCreate_Manager& Manager() { return *CharaCreate_Manager::I(); }
    // Gives the live record in the party, not a copy, so later edits show through the reference.
    static const CharacterSaveParam& Member(int no) {
        return Game().playerInfo[static_cast<std::size_t>(no)].saveParam;
    }

    // The pass must be set before the scene opens, as it decides which page comes first. The
    // companions' pass also needs a finished hero in slot 0, so one with his starting equipment is
    // made here.
    void OpenPass(eOpeningSeq pass) {
        MCharaParam::InitPlayerList(false);
        if (pass == eOpeningSeq::CharaCreate) {
            MCharaParam::CharaCreate(Game().playerInfo[0], "Kai", 0, 0, GodLabel::GOD_01_SUN, 1);
            MCharaParam::SetInitEquip(Game().playerInfo[0]);
        }
        Game().openingSeq = pass;
        Open("CharaCreate");
    }
    // Taps, waits until the screen is at rest and checks the state. A tap that should not leave
    // the page is written with the state it began in.
    void Go(std::string_view path, eCharaCreateState expected) {
        Tap(path);
        Settle();
        EXPECT_EQ(Manager().GetState(), expected) << path;
    }
    // Also makes sure that going back does not raise a dialog.
    void GoBack(eCharaCreateState expected) {
        PressBack();
        Settle();
        EXPECT_EQ(Manager().GetState(), expected);
        EXPECT_FALSE(DialogMessageManager::I()->isActive());
    }
    // Once the screen is dark the pass must have set the sequence to End.
    void AwaitEnd() {
        WaitUntil([] { return SceneChangeManager::I()->isFadeWait(); }, "the dark");
        EXPECT_EQ(Game().openingSeq, eOpeningSeq::End);
    }

    // The bag holds exactly what the party wears.
    static void ExpectStartingEquipment() {
        EXPECT_FALSE(Game().equipList.empty());
        // Every piece held must be worn by someone, with none to spare and none missing.
        for (const EquipInfo& stack : Game().equipList) EXPECT_EQ(stack.have, MItem::GetEquipNum(stack));
        for (const CharacterInfo& member : Game().playerInfo)
            if (const JobLabel job = member.saveParam.mainJob; job != JobLabel::NONE)
                EXPECT_GT(MItem::GetInfo(Rules::Row(job).EquipBody).have, 0);
    }
};

TEST_F(Creation, TheHeroIsEditedAndRegistered) {
    OpenPass(eOpeningSeq::PlayerCreate);
    EXPECT_EQ(TextOf("NameRow/Value"), Rules::Row(RandomNameLabel::DEFAULT_NAME_MAN_000).CharaName.Text());
    EXPECT_FALSE(Find("Gender"));
    EXPECT_TRUE(Find("Guide/Bup01_Patia"));
    // On the first page there is nowhere to go back to, so the state stays as it is.
    GoBack(CHARA);
    ExpectGoodLayout();

    Go("JobRow/Change", JOB);
    // A single tap on a tile already chooses the job, though the page stays open. It is index 3,
    // which ends as JOB_07_WIZARD.
    Go("Tile3", JOB);
    ExpectGoodLayout();
    GoBack(CHARA);
    EXPECT_EQ(Manager().selectJob, 3) << "the first tap counts";

    Go("GodRow/Change", GOD);
    Go("Gods/ListRow#3", GOD);
    ExpectGoodLayout();
    GoBack(CHARA);
    EXPECT_EQ(Manager().selectGod, GodLabel::GOD_01_SUN) << "the first tap does not";
    Go("GodRow/Change", GOD);
    Go("Gods/ListRow#3", GOD);
    // A god needs two taps on the same row: the first marks it, the second takes it and closes the
    // page.
    Go("Gods/ListRow#3", CHARA);

    const std::string preset = Manager().selectName;
    Go("NameRow/Change", NAME_ENTRY);
    Tap("Row0/L0/Key");
    // Leaving by Return throws away the letter just typed.
    Go("Return", CHARA);
    EXPECT_EQ(Manager().selectName, preset);
    Go("NameRow/Change", NAME_ENTRY);
    TapText("abc");
    // Takes off the last letter of the name. The next key adds an a, and System5 accepts the
    // result.
    Tap("System4");
    Tap("Row0/L0/Key");
    Go("System5", CHARA);

    Go("Editor/Next", STATUS);
    ExpectGoodLayout();
    // Reaching the status page gives no equipment yet; that comes with Create.
    EXPECT_TRUE(Game().equipList.empty());
    Tap("Create");
    AwaitEnd();
    // The preset without its last byte plus the typed letter, so the preset has to end in a
    // one-byte character.
    EXPECT_EQ(Member(0).sName, preset.substr(0, preset.size() - 1) + "a");
    EXPECT_EQ(Member(0).mainJob, JobLabel::JOB_07_WIZARD);
    // The row is counted from 0 and the god from 1, so ListRow#3 is god 4.
    EXPECT_EQ(Member(0).god, 4);
    ExpectStartingEquipment();
}

TEST_F(Creation, CompanionsAreEditedUndoneAndDealt) {
    Image& header = *Find("TopWindowManager/Panel/Clip")->GetComponent<Image>();
    // Cleared on purpose, so that a colour found later must have been set by opening this scene.
    header.color = {};  // of an earlier page
    OpenPass(eOpeningSeq::CharaCreate);
    EXPECT_NE(header.color, Color());
    GoBack(CHARA_LIST);
    // The party has no companions yet, so Done does not leave the list.
    Go("Party/Done", CHARA_LIST);
    Go("Card2", CHARA_LIST);
    // The first tap selects the card, the second opens its editor.
    Go("Card2", CHARA);
    EXPECT_EQ(Manager().selectJob, 0);
    EXPECT_NE(Manager().selectName, "");
    Go("Woman", CHARA);
    ExpectGoodLayout();
    Go("Editor/Next", STATUS);
    // Going on to the status page writes the edited values into the party at once.
    EXPECT_EQ(Member(2).gen, 1);
    GoBack(CHARA);
    GoBack(CHARA_LIST);
    // Backing out to the list takes those values away again, so the slot is empty as before.
    EXPECT_EQ(Member(2).mainJob, JobLabel::NONE);

    Go("Deal", CHARA_LIST);
    ExpectGoodLayout();
    for (int no = 2; no < 5; ++no) EXPECT_NE(Member(no).sName, Member(no - 1).sName) << no;
    // A copy, because Member gives a reference to the record that the edits below change.
    const CharacterSaveParam dealt = Member(2);
    Go("Card2", CHARA);  // still the selected one
    for (const char* row : {"NameRow", "JobRow", "GodRow"}) Go(std::string(row) + "/Random", CHARA);
    // Taps the gender that is not the present one, so that all four values differ from the dealt
    // ones.
    Go(dealt.gen == 0 ? "Woman" : "Man", CHARA);
    Go("Editor/Next", STATUS);
    // Compares just the values chosen on the pages, leaving the rest of the record aside.
    const auto identity = [](const CharacterSaveParam& member) {
        return std::tuple(member.sName, member.gen, member.mainJob, member.god);
    };
    EXPECT_NE(Member(2).sName, dealt.sName);
    EXPECT_NE(Member(2).gen, dealt.gen);
    EXPECT_NE(Member(2).mainJob, dealt.mainJob);
    EXPECT_NE(Member(2).god, dealt.god);
    GoBack(CHARA);
    GoBack(CHARA_LIST);
    // Backing out brings back the dealt companion, not an empty slot.
    EXPECT_EQ(identity(Member(2)), identity(dealt));

    Tap("Party/Done");
    AwaitEnd();
    EXPECT_EQ(Member(0).sName, "Kai");
    ExpectStartingEquipment();
}

// Plays like a player in a hurry, and notes every value of openingSeq.
class Opening : public Creation {
protected:
    // Waits for the script to start before stepping, since the step takes a script that is not
    // running as the end. Each step notes openingSeq when it has changed, collects the music and
    // makes one tap.
    void Play(bool skips) {
        const auto step = [&] {
            if (sequence.back() != Game().openingSeq) sequence.push_back(Game().openingSeq);
            if (!ScpController::I()->isEnable()) return true;
            // Music is noted only while no scene change is running, so a track that is on its way
            // in or out is not counted.
            if (Scene() == "CharaCreate" && SceneChangeManager::I()->isIdle())
                creationMusic.insert(SoundManager::I()->GetPlayBGMID());
            TapNext(skips);
            return false;
        };
        WaitUntil([] { return ScpController::I()->isEnable(); }, "the opening");
        WaitUntil(step, "the opening to end", 900);
    }

    // Starts with None, so back() has a value to compare with at the first step.
    std::vector<eOpeningSeq> sequence{eOpeningSeq::None};
    std::set<int> creationMusic;

private:
    // Makes one tap, on the first of these that exists and can be tapped. The order matters:
    // SkipButton goes before everything else when skipping. Outside the creation scene a tap at a
    // fixed point moves things on if none is found.
    void TapNext(bool skips) {
        std::vector<std::string_view> paths{"Editor/Next", "Status/Create", "SelectMessageWindow"};
        // The last companion has a job only after dealing, so Deal is tapped until then and Done
        // afterwards.
        paths.push_back(Member(4).mainJob ? "Party/Done" : "Party/Deal");
        if (skips) paths.insert(paths.begin(), "SkipButton");
        for (const auto path : paths)
            if (const Object* target = Find(path); target && CanTap(*target)) return TapAt(CenterOf(*target));
        if (Scene() != "CharaCreate") TapAt({0, -260});
    }
};

class OpeningRoad : public Opening, public testing::WithParamInterface<bool> {};

TEST_P(OpeningRoad, LeadsFromTheTitleToTheTownAndContinueReturnsThere) {
    Tap("Title/Touch");
    Tap("Commands/NewGame");
    Play(GetParam());
    Settle();
    using Seq = eOpeningSeq;
    EXPECT_EQ(sequence, (std::vector{Seq::None, Seq::PlayerCreate, Seq::End, Seq::TownCheck, Seq::CharaCreate, Seq::End,
                                     Seq::TownCheck, Seq::End}));
    // An exact set, so silence or any other track during creation would fail as well.
    EXPECT_EQ(creationMusic, std::set<int>{BGMLabel::BGM_GUILD});
    ReadScript();  // an event of the hub may follow
    WaitUntil([&] { return Find("Points/TOWN_07") && CanTap(*Find("Points/TOWN_07")); }, "the town map");
    EXPECT_FALSE(Find("LoadingCanvas/Loading"));

    // Kept as a copy, for the party is wiped before Continue. A matching name can then only come
    // from what was saved.
    const std::string name = Member(4).sName;
    GameSystem::I()->GoTitle();
    WaitFor("Title/Touch");
    MCharaParam::InitPlayerList(false);
    Tap("Title/Touch");
    Tap("Commands/Continue");
    WaitFor("Points/TOWN_07");
    EXPECT_EQ(Member(4).sName, name);
}

// Runs the road twice, once with false to read the messages and once with true to skip them.
INSTANTIATE_TEST_SUITE_P(ReadAndSkipped, OpeningRoad, testing::Bool());

TEST_F(Opening, StartsAfreshAfterAReturnToTheTitleInMidMessage) {
    // Broken off twice, so that what the first attempt left behind meets the second, before the
    // opening is played to its end.
    for (int attempt = 0; attempt < 2; ++attempt) {
        Tap("Title/Touch");
        Tap("Commands/NewGame");
        WaitUntil([] { return ScpController::I()->MessageSeq == eMsgSeq::WAIT; }, "the first message");
        PressBack();
        TapText(Rules::Row(SystemStringLabel::BUTTON_YES).text.Text());
        WaitFor("Title/Touch");
        EXPECT_FALSE(Find("MessageWindowManager/Window"));
    }
    Tap("Title/Touch");
    Tap("Commands/NewGame");
    Play(true);
    EXPECT_EQ(Scene(), "Town_00");
}

TEST_F(Opening, OnePassMayFollowTheOtherDirectly) {
    // This test does not come in through the title, so it empties the party itself.
    MCharaParam::InitPlayerList(false);
    ScpData script;
    // The two passes stand next to each other here, with no town between them.
    for (const char* command : {"PLAYER_CREATE", "CHARA_CREATE", "END"})
        script.line.push_back({.stackNum = 1, .list = {"scp", "CHK_TBL_FUNC1", command}});
    ScpController::I()->SetData(script, {});
    Play(false);
    EXPECT_NE(Member(4).mainJob, JobLabel::NONE);
}

}  // namespace
