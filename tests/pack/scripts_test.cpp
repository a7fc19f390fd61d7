#include "scripts/scripts.h"

#include <filesystem>
#include <gtest/gtest.h>
#include <random>

#include "engine/base/text/json.h"
#include "scripts/checks.h"
#include "tables/all_labels.h"

namespace {

struct ScriptCompilerTest : testing::Test {
    // What the compiler says; the result is in `script`.
    std::string Compile(const std::string& text, std::string name = "MainEvent_020") {
        Pack pack("content", std::filesystem::temp_directory_path());
        Messages messages(tables);
        testing::internal::CaptureStderr();
        script = CompileScript(pack, tables, messages, name, text);
        if (script) scripts.push_back(*script);
        CheckScripts(pack, tables, scripts);
        if (script) scripts.pop_back();
        return testing::internal::GetCapturedStderr();
    }

    std::string Line(int line) const {
        std::string words;
        for (const auto& word : script->steps[static_cast<std::size_t>(line)].words) words += word + " ";
        return words;
    }

    struct Case {
        std::string text, problem;  // none: it is fine
    };
    void CompileAll(std::initializer_list<Case> cases) {
        for (const auto& [text, problem] : cases) {
            const std::string told = Compile(text);
            EXPECT_TRUE(problem.empty() ? told.empty() : told.find(problem) != told.npos) << text << "\n" << told;
        }
    }

    Tables tables;
    std::optional<Script> script;
    std::vector<Script> scripts;  // that exist already
};

TEST_F(ScriptCompilerTest, GuildQuest) {
    ASSERT_EQ(Compile(R"(
cast clerk Bup09_Hanna "ハンナ" "Hanna"
entry QUEST_INIT
say clerk "狼の毛皮を三枚。受ける？" "Three wolf pelts. Will you take it?"
choose Temp01 "受ける" "Yes" | "やめる" "No"
if Temp01 == 1 : qst SET
go DONE
entry QUEST_CANCEL
choose Temp01 "続ける" "Keep it" | "取り下げる" "Give it up"
if Temp01 == 2 : qst DEL
go DONE
entry QUEST_CLEAR
qst GET   # pays
say clerk "助かったよ。" "You saved us."
label DONE
msg CLOSE
scp END
)"),
              "");
    std::string stored = Json::Write(script->Stored());
    for (const std::string unused : {R"("state":0,)", R"("listPos":0,"paramTime":0,"paramTimeXY":[0,0],"waitTime":0,)"})
        for (auto at = stored.find(unused); at != stored.npos; at = stored.find(unused))
            stored.erase(at, unused.size());
    EXPECT_EQ(stored, R"({"linePos":0,"line":[)"
                      R"({"stackNum":1,"list":["CHK_TBL_SYS","CHK_TBL_FUNC1","QUEST_INIT"]},)"
                      R"({"stackNum":1,"list":["msg","CHK_TBL_FUNC1","SET","MES_020_0010"]},)"
                      R"({"stackNum":1,"list":["sel","CHK_TBL_FUNC1","SET","MES_020_0020","MES_020_0030"]},)"
                      R"({"stackNum":3,"list":["Temp01","CHK_TBL_SET","sel","CHK_TBL_FUNC1","GET"]},)"
                      R"({"stackNum":2,"list":["CHK_TBL_IF","CHK_TBL_FUNC1","Temp01","CHK_TBL_OK","1",)"
                      R"("CHK_TBL_FUNC2","qst","CHK_TBL_FUNC1","SET"]},)"
                      R"({"stackNum":1,"list":["CHK_TBL_GO","CHK_TBL_FUNC1","DONE"]},)"
                      R"({"stackNum":1,"list":["CHK_TBL_SYS","CHK_TBL_FUNC1","QUEST_CANCEL"]},)"
                      R"({"stackNum":1,"list":["sel","CHK_TBL_FUNC1","SET","MES_020_0040","MES_020_0050"]},)"
                      R"({"stackNum":3,"list":["Temp01","CHK_TBL_SET","sel","CHK_TBL_FUNC1","GET"]},)"
                      R"({"stackNum":2,"list":["CHK_TBL_IF","CHK_TBL_FUNC1","Temp01","CHK_TBL_OK","2",)"
                      R"("CHK_TBL_FUNC2","qst","CHK_TBL_FUNC1","DEL"]},)"
                      R"({"stackNum":1,"list":["CHK_TBL_GO","CHK_TBL_FUNC1","DONE"]},)"
                      R"({"stackNum":1,"list":["CHK_TBL_SYS","CHK_TBL_FUNC1","QUEST_CLEAR"]},)"
                      R"({"stackNum":1,"list":["qst","CHK_TBL_FUNC1","GET"]},)"
                      R"({"stackNum":1,"list":["msg","CHK_TBL_FUNC1","SET","MES_020_0060"]},)"
                      R"({"stackNum":1,"list":["CHK_TBL_LBL","CHK_TBL_FUNC1","DONE"]},)"
                      R"({"stackNum":1,"list":["msg","CHK_TBL_FUNC1","CLOSE"]},)"
                      R"({"stackNum":1,"list":["scp","CHK_TBL_FUNC1","END"]}],)"
                      R"("label":[{"linePos":14,"name":"DONE"}],"sys":[{"linePos":0,"name":"QUEST_INIT"},)"
                      R"({"linePos":6,"name":"QUEST_CANCEL"},{"linePos":11,"name":"QUEST_CLEAR"}]})");
    const auto& line = tables.Message2[Message2Label::MES_020_0010];
    EXPECT_EQ(line.MessageText.en, "Three wolf pelts. Will you take it?");
    EXPECT_EQ(line.NameText.ja, "ハンナ");
    EXPECT_EQ(tables.Message2[Message2Label::MES_020_0020].NameText.ja, "") << "answers have no speaker";
}

// Fades, creation and scenes in the order in which a new game begins.
TEST_F(ScriptCompilerTest, ASpeakerTakesTheSideOfWhoeverDidNotSpeakLast) {
    ASSERT_EQ(Compile(R"(
horik "a" "a"
hanna.glad "b" "b"
horik "c" "c"
pite "d" "d"
pite.angry "e" "e"
pite "f" "f"
clear
scp END
)"),
              "");
    std::string portraits;
    for (const ScriptStep& step : script->steps) {
        if (step.Is(eScpFunc::bup, "MOVE_IN"))
            portraits += (step.isLeft ? "<" : ">") + step.arguments[0] + step.arguments[1] + " ";
        if (step.Is(eScpFunc::bup, "FACE")) portraits += step.arguments[0] + " ";
    }
    EXPECT_EQ(portraits, ">Bup06_Horik0 <Bup09_Hanna1 <Bup03_Pite0 3 0 ");

    EXPECT_NE(Compile("if Temp01 == 1\nhorik \"a\" \"a\"\nend\nscp END").find("in one branch only"), std::string::npos);
}

TEST_F(ScriptCompilerTest, LongSceneNeedsFewGroups) {
    ASSERT_EQ(Compile(R"(
cast smith Bup06_Horik "ホリック" "Horik"
twn LOAD TOWN_07
snd BGM BGM_EVENT_01
skip
  dsp FADE_IN 800 0 0 0
  bup RIGHT MOVE_IN smith 1
  say smith "a" "a"
  say smith.2 "b" "b"
  wit TIME 300
  say smith.1 "c" "c"
  bup RIGHT MOVE_OUT
  msg CLOSE
endskip
scp PLAYER_CREATE
twn LOAD TOWN_07
snd BGM BGM_EVENT_01
dsp FADE_IN 500 0 0 0
bup RIGHT MOVE_IN smith 1
say smith "d" "d"
choose Temp01 "e" "e" | "f" "f"
if Temp01 == 1 : say smith "g" "g"
bup RIGHT MOVE_OUT
msg CLOSE
scp CHARA_CREATE
scp OPENING_END
Flag_001 = 1 ; Town01 = 1 ; Town02 = 1 ; Town03 = 1 ; Town04 = 1 ; Town05 = 1
itm ADD MONY 500
twn LOAD TOWN_TOP
scp END
)"),
              "");
    EXPECT_EQ(script->steps.size(), 37u);
    EXPECT_EQ(script->groups.size(), 24u);
    EXPECT_EQ(Line(13), "scp CHK_TBL_FUNC1 SKIP_HIDE ");
    EXPECT_EQ(script->Find("SKIP_STOP"), 14) << "behind the button's end";
    EXPECT_EQ(Line(4), "bup CHK_TBL_FUNC1 RIGHT MOVE_IN Bup06_Horik 1 ");
    EXPECT_EQ(Line(0), "twn CHK_TBL_FUNC1 LOAD TOWN_07 0 ");
}

TEST_F(ScriptCompilerTest, BlocksBecomeJumps) {
    ASSERT_EQ(Compile("if Temp01 >= 2 and (Town01 == 1 or Town02 < 3)\n wit TIME 1\nelse\n wit TIME 2\nend\nscp END"),
              "");
    EXPECT_EQ(Line(0),
              "CHK_TBL_IF CHK_TBL_FUNC1 Temp01 CHK_TBL_LOBIG 2 CHK_TBL_AND Town01 CHK_TBL_OK 1 CHK_TBL_OR Town02 "
              "CHK_TBL_RBIG 3 CHK_TBL_FUNC2 CHK_TBL_GO CHK_TBL_FUNC1 if 1 then ");
    EXPECT_EQ(Line(1), "CHK_TBL_GO CHK_TBL_FUNC1 if 1 else ");
    EXPECT_EQ(script->Find("if 1 then"), 2);
    EXPECT_EQ(Line(4), "CHK_TBL_GO CHK_TBL_FUNC1 if 1 end ");
    EXPECT_EQ(script->Find("if 1 else"), 5);
    EXPECT_EQ(script->Find("if 1 end"), 7);
    ASSERT_EQ(Compile("Temp01 = -7 + itm GET ITEM ITEM_ANTIDOTE / Temp02\nscp END"), "");
    EXPECT_EQ(Line(0),
              "Temp01 CHK_TBL_SET -7 CHK_TBL_ADD itm CHK_TBL_FUNC1 GET ITEM ITEM_ANTIDOTE CHK_TBL_DIV Temp02 ");
}

TEST_F(ScriptCompilerTest, TellsWrongLinesWithTheirPlace) {
    tables.Item.Use(ItemLabel::ITEM_ANTIDOTE);
    for (const Case& c : {
             Case{"wait 3", ":1: error: \"wait\" is no command"},
             Case{"\nmsg OPEN", ":2: error: there is no \"msg OPEN\""},
             Case{"itm ADD HOPE 3", "\"itm ADD\" of what?"},
             Case{"wit TIME soon", "\"soon\" is neither a number nor a flag"},
             Case{"wit TIME", "a number is missing"},
             Case{"wit TIME 3 4", "\"4\" is too much"},
             Case{"bup IN Bup99 1", "Bustup has no row \"Bup99\""},
             Case{"itm ADD ITEM ITEM_EYE_DROPS 1", "ITEM_EYE_DROPS is unused"},
             Case{"bup ACTIVE yes", "\"yes\" must be one of TRUE FALSE"},
             Case{"msg SET MES_999", "there is no line MES_999"},
             Case{"say smith \"a\" \"b\"", "smith is not cast"},
             Case{"hanna.happy \"a\" \"b\"", "no face is called \"happy\""},
             Case{"cast h Bup06_Horik \"a\" \"b\"\nsay h \"a\"", ":2: error: the English text is missing"},
             Case{"cast h Bup06_Horik \"a", "a text without its closing quote"},
             Case{"tell \"a\" \"#NAME# and #NAME6#\"", "no name belongs to the mark in \"#NAME6#\""},
             Case{"Temp01 = 4 / 0", "division by 0"},
             Case{"Temp01 = wit TAP", "\"wit TAP\" has no value"},
             Case{"Temp01 + 1", "\"=\" is missing"},
             Case{"if Temp01 = 1 : wit TAP", "\"=\" is no operator here"},
             Case{"if Temp01 == 1 and Temp02 == 1 or Temp03 == 1 : wit TAP", "needs brackets"},
             Case{"if Temp01 == 1 : Temp01 = 2 ; wit TAP\nelse", ":2: error: \"else\" without its \"if\""},
             Case{"if Temp01 == 1 : label X", "one command may follow the colon"},
             Case{"wit TAP\nif Temp01 == 1\nscp END", "\"if\" from line 2 is still open"},
             Case{"skip\nscp END", "\"skip\" from line 1 is still open"},
             Case{"label X\nlabel X", ":2: error: X is defined further up too"},
             Case{"use nothing", ":1: error: there is no part \"nothing\""},
             Case{"\nuse quest_cancel",
                  "quest_cancel.part:6: error: $1 is not given (scripts/MainEvent_020.txt:2 uses this)"},
         }) {
        EXPECT_NE(Compile(c.text).find(c.problem), std::string::npos) << c.text;
        EXPECT_FALSE(script) << c.text;
    }
    const std::string log = Compile("cast h Bup06_Horik \"a\" \"b\"\nh \"a\"\nclear\nscp END");
    EXPECT_EQ(log.find("error"), log.rfind("error")) << log;
}

// Each of these would leave the player stuck, in the dark or without a reward.
TEST_F(ScriptCompilerTest, RefusesSilentTraps) {
    const std::string cast = "cast h Bup06_Horik \"a\" \"b\" ; ";
    for (const Case& c : {
             Case{"wit TAP", ":1: error: the script can run past its end"},
             Case{"if Temp01 == 1 : scp END", "the script can run past its end"},
             Case{"wit TAP\nentry QUEST_INIT\nscp END", ":1: error: the script runs on into the entry QUEST_INIT"},
             Case{"", ":1: error: nothing happens in it"},
             Case{"go X\nscp END", ":1: error: there is no label X"},
             Case{"wit TAP\nlabel X\nwit TIME 1\ngo X", ":4: error: from here the script never ends"},
             Case{"scp LSTART\nchara LOAD NPC NPC_06 h\nchara MOV g 1 2 3\nscp END",
                  ":3: error: there is nobody called g"},
             Case{"itm SUB MONY 0\nscp END", "the amount must be 1 or more"},
             Case{"skip\nFlag_001 = 1\nendskip\ntwn LOAD TOWN_TOP\nscp END",
                  ":2: error: a skip would leave out the change of Flag_001"},
             Case{"skip\nitm ADD MONY 5\nendskip\ntwn LOAD TOWN_TOP\nscp END",
                  ":2: error: a skip would leave this out"},
             Case{"skip\nTemp01 = 1\nendskip\nif Temp01 == 1 : wit TAP\ntwn LOAD TOWN_TOP\nscp END",
                  "Temp01 is read behind endskip"},
             Case{"skip\ntwn LOAD TOWN_01\nendskip\ntwn LOAD TOWN_TOP\nscp END",
                  ":2: error: a skip would leave out this change"},
             Case{"skip\nendskip\nscp END", ":3: error: a skip leaves the screen dark"},
             Case{"skip\nendskip\ndsp FADE_IN 1 0 0 0\nscp END", "a skip leaves the music silent"},
             Case{"dsp FADE_OUT 1 0 0 0\ndsp FADE_IN 1 0 0 0\nscp END", ":2: error: the music is silent since"},
             Case{"h \"a\" \"a\"\ntwn LOAD TOWN_TOP\nscp END", ":2: error: the message window is still open"},
             Case{"bup IN Bup06_Horik 1\nmap SET GRASSLAND_A01\nscp END", "the left portrait is still shown"},
             Case{"bup RIGHT IN Bup06_Horik 1\nbup OUT\nscp PLAYER_CREATE\nscp END",
                  "the right portrait is still shown"},
             Case{"scp SKIP_START\nscp PLAYER_CREATE\nscp END", ":2: error: the skip button still shows"},
             Case{"skip\ngo X\nendskip\nwit TAP\nlabel X\nwit TIME 1\nscp END", "the skip button still shows"},
             Case{"map SET TOWN_TOP\nscp END", "TOWN_TOP is no map"},
             Case{"twn LOAD GRASSLAND_A01\nscp END", "GRASSLAND_A01 is no place of the town"},
             Case{"{\nwit TIME 1\nwit TIME 2\n}\nscp END", ":3: error: there is only one of this"},
             Case{"{\nwit TIME 1\nscp END\n}", ":3: error: this needs a group of its own"},
             Case{"entry QUEST_CLEAR\nif Temp01 == 1 : qst GET\nscp END", ":3: error: QUEST_CLEAR comes here without"},
             Case{"entry QUEST_CANCEL\nqst DEL\nscp END", ":2: error: ask before the quest is given up"},
             Case{"entry QUEST_CLEAR\nqst GET\nitm ADD PARTS PARTS_001 1\nscp END",
                  ":3: error: name this reward in the quest's row"},
             Case{"twn LOAD TOWN_01\nchoose Temp01 \"a\" \"a\"\nscp END", ":2: error: the screen is dark here"},
             Case{"chara SPEED Player 1\nscp END", ":1: warning: scripts on a map begin"},
             Case{"map SET GRASSLAND_A01\nh \"a\" \"a\"\nscp END", ":2: warning: the field's controls still show"},
         }) {
        std::string text = c.text;
        if (const auto speech = text.find("h \"a\""); speech != text.npos) text.insert(speech, cast + "say ");
        const std::string told = Compile(text);
        EXPECT_NE(told.find(c.problem), std::string::npos) << c.text << "\n" << told;
    }
}

TEST_F(ScriptCompilerTest, ArrivalsBeginInTheDark) {
    auto& event = tables.EventList.Use(EventListLabel::EVENT_LIST_001);
    event.StackIDLabel = EventListLabel::EVENT_SYSTEM_02;
    event.SCPFile = ScpLabel::MainEvent_020;
    event.FlagLabel[0] = FlagLabel::Flag_020;
    event.ComparisonOperationLabel[0] = ComparisonOperationLabel::COMPL_01;
    const std::string talk = "tell \"a\" \"a\"\nclear\nFlag_020 = 1\nscp END";
    EXPECT_NE(Compile(talk).find(":1: error: the screen is dark here"), std::string::npos);
    EXPECT_NE(Compile("dsp FADE_IN 1 0 0 0\n" + talk).find(":1: error: the music is silent"), std::string::npos);
    EXPECT_EQ(Compile("snd BGM BGM_BAR\ndsp FADE_IN 1 0 0 0\n" + talk), "");
    event.StackIDLabel = EventListLabel::NONE;
    EXPECT_EQ(Compile("scp LSTART\n" + talk), "") << "the player walks into it";
}

TEST_F(ScriptCompilerTest, ArrivalsDoNotStartAgain) {
    auto& event = tables.EventList.Use(EventListLabel::EVENT_LIST_001);
    event.StackIDLabel = EventListLabel::EVENT_SYSTEM_04;
    tables.EventList.Use(EventListLabel::EVENT_LIST_002);
    event.SCPFile = ScpLabel::MainEvent_020;
    event.FlagLabel[0] = FlagLabel::Flag_020;
    event.ComparisonOperationLabel[0] = ComparisonOperationLabel::COMPL_01;
    const std::string choose = "snd BGM BGM_BAR\ndsp FADE_IN 1 0 0 0\nchoose Temp01 \"a\" \"a\" | \"b\" \"b\"\n";
    const std::string error = ":2: error: EVENT_LIST_001 will start again", closedDoor = "twn LOAD TOWN_TOP\nscp END";
    CompileAll({
        {"Flag_020 = 1\nscp END", ""},
        {"Flag_020 = Flag_020 + 1\nscp END", ""},
        {"Flag_020 = 0\nscp END", error},
        {"Flag_021 = 1\nscp END", error},
        {"itm SUB ITEM ITEM_ANTIDOTE 1\nscp END", error},
        {choose + "if Temp01 == 1\nFlag_020 = 1\nelse\nFlag_020 = 2\nend\nscp END", ""},
        {choose + "if Temp01 == 1 : Flag_020 = 1\nscp END", ":5: warning: EVENT_LIST_001 may start again"},
        {"map BATTLE ENCOUNT_001_WOLF EVENT_LIST_002", ""},
        {closedDoor, ""},
    });
    event.StackIDLabel = EventListLabel::EVENT_SYSTEM_01;
    CompileAll({{closedDoor, error}});

    event.StackIDLabel = EventListLabel::NONE;
    tables.MapPointLink.Use(MapPointLinkLabel::POINT_MINE_A01_01).EventListLabel = EventListLabel::EVENT_LIST_001;
    event.FlagLabel[1] = FlagLabel::Flag_021;
    event.ComparisonOperationLabel[1] = ComparisonOperationLabel::COMPL_01;
    CompileAll({{"Flag_021 = 1\nscp END", ""}});
    event.LogicalOperation[0] = LogicalOperationLabel::LOGICAL_02;
    CompileAll({{"Flag_021 = 1\nscp END", error}});
    event.FlagLabel = {};
    event.ItemLabel[0] = ItemLabel::ITEM_ANTIDOTE;
    event.LogicalOperation = {};
    CompileAll({{"itm SUB ITEM ITEM_ANTIDOTE 1\nscp END", ""}});
}

TEST_F(ScriptCompilerTest, QuestsHaveAFlagOfTheirOwn) {
    const auto quest = [](const std::string& accepted, const std::string& cancelled, const std::string& done) {
        return "entry QUEST_INIT\nif " + accepted + " == 1 : go END\nqst SET ; " + accepted +
               " = 1\nscp END\nentry QUEST_CANCEL\nchoose Temp01 \"a\" \"a\"\nqst DEL ; " + cancelled +
               " = 0\nscp END\nentry QUEST_CLEAR\nqst GET ; " + done + " = 2\nlabel END\nscp END";
    };
    EXPECT_EQ(Compile(quest("Flag_024", "Flag_024", "Flag_024"), "MainEvent_021"), "");
    scripts.push_back(*script);
    CompileAll({
        {quest("Flag_025", "Flag_025", "Flag_025"), ""},
        {quest("Flag_024", "Flag_025", "Flag_025"), ":3: error: Flag_024 tells that the quest is accepted, but QUEST_"},
        {quest("Flag_025", "Flag_024", "Flag_025"), "but QUEST_CANCEL does not change it"},
        {quest("Flag_025", "Flag_025", "Flag_024"), "but QUEST_CLEAR does not change it"},
        {quest("Flag_024", "Flag_024", "Flag_024"),
         "020.txt:3: error: Flag_024 tells that the quest of MainEvent_021 is accepted"},
        // Nothing asks whether this one is accepted, so the flag means something else.
        {"entry QUEST_INIT\nqst SET ; Flag_026 = 1\nscp END", ""},
    });
}

TEST_F(ScriptCompilerTest, NamesTheLabelThatIsMissing) {
    std::string lines;
    for (int i = 0; i < 100; ++i) lines += "tell \"a\" \"a\"\n";
    EXPECT_NE(Compile(lines, "MainEvent_112").find(":15: error: the message tables have no line left"),
              std::string::npos);
}

TEST_F(ScriptCompilerTest, QuestsHaveTheEntriesThatTheGuildCalls) {
    auto& quest = tables.EventList.Use(EventListLabel::EVENT_LIST_001);
    quest.EventType = 1;
    quest.SCPFile = ScpLabel::MainEvent_020;
    EXPECT_NE(
        Compile("entry QUEST_INIT\nentry QUEST_CANCEL\nentry QUEST_CLER\nscp END").find("needs the entry QUEST_CLEAR"),
        std::string::npos);
}

TEST_F(ScriptCompilerTest, SurvivesAnyBytes) {
    std::minstd_rand random(7);
    const std::string words[] = {"if ", "Temp01 ", "== ", "1 ", ": ",    "{ ",   "\"",      "msg ", "SET ", "say ",
                                 "\n",  "end ",    "| ",  "; ", "skip ", "\xff", "choose ", "use ", "= ",   "( "};
    for (int i = 0; i < 100; ++i) {
        std::string text;
        for (int k = 0; k < 40; ++k)
            text += k % 4 ? words[random() % std::size(words)] : std::string(1, static_cast<char>(random()));
        Compile(text);
    }
}

}  // namespace
