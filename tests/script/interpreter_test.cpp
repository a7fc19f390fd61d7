#include <random>

#include "engine/base/text/json.h"
#include "ports/field.h"
#include "ports/script.h"
#include "rig/script_test.h"

namespace {

constexpr FlagLabel first = FlagLabel::Flag_001, second = FlagLabel::Flag_002;

class Interpreter : public ScriptTest {
protected:
    // The value of Flag_001 after one line of arithmetic; it is 5 before.
    int Calculate(const std::string& line) {
        MFunc::SetFlagParam(first, 5);
        Run(line + "\nwit . TAP");
        Frames(1);
        return Flag(first);
    }
    bool Decide(const std::string& condition) {
        MFunc::SetFlagParam(first, 0);
        Run("$IF . " + condition + " $FUNC2 Flag_001 $SET 1\nwit . TAP");
        Frames(1);
        return Flag(first) == 1;
    }
};

TEST_F(Interpreter, Conditions) {
    for (const char* holds :
         {"1 $OK 1", "1 $NG 2", "2 $LOBIG 2", "1 $ROBIG 2", "2 $ROBIG 2", "2 $LBIG 1", "1 $RBIG 2",
          "1 $OK 1 $OR 0 $OK 1 $AND 0 $OK 1", "1 $OK 1 $AND 0 $OK 1 $OR 1 $OK 1", "0 $OK 1 1 $OK 1"})
        EXPECT_TRUE(Decide(holds)) << holds;
    for (const char* fails : {"1 $OK 2", "1 $NG 1", "1 $LOBIG 2", "2 $ROBIG 1", "1 $LBIG 1", "1 $RBIG 1", "1 like 1",
                              "0 $OK 1 $AND 1 $OK 1 $OR 1 $OK 1", "1 $OK 1 0 $OK 1"})
        EXPECT_FALSE(Decide(fails)) << fails;
    ExpectError("unknown ScpFunc :: CHK_TBL_IF,CHK_TBL_FUNC1,1,CHK_TBL_OK,1,");
    Run("$IF . 1 $OK 1\nwit . TAP");
    Frames(2);
    EXPECT_EQ(Controller().activeData->linePos, 1) << "the script goes on";
}

TEST_F(Interpreter, Arithmetic) {
    struct Case {
        const char* line;
        int value;
    };
    for (const Case& c : {
             Case{"Flag_001 $SET 2 $ADD Flag_001 $MUL 3", 21},
             Case{"Flag_001 $SET -7 $DIV 2", -3},
             Case{"Flag_001 $SET 2147483647 $ADD 1", -2147483647 - 1},
             Case{"Flag_001 $SUB 8", -3},
             Case{"Flag_001 $SET 4 $ADD", 4},
             Case{"Flag_001 $SET 4 $OK 9", 4},
             Case{"Flag_001", 5},
         })
        EXPECT_EQ(Calculate(c.line), c.value) << c.line;
    ExpectError("script cannot divide 7 by 0");
    EXPECT_EQ(Calculate("Flag_001 $SET 7 $DIV 0"), 5) << "the whole line is void";
    ExpectError("script cannot divide -2147483648 by -1");
    EXPECT_EQ(Calculate("Flag_001 $SET -2147483648 $DIV -1"), 5);
    ExpectError("変換出来ない数値です :: much");
    EXPECT_EQ(Calculate("Flag_001 $SET much"), 0);
}

TEST_F(Interpreter, AJumpEndsItsFrame) {
    Run(R"(wit . TAP
           | Flag_001 $SET 1
           | $GO . there
           | Flag_002 $SET 1
           label there
           Flag_002 $ADD 2
           wit . TAP)");
    Frames(1);
    EXPECT_EQ(Flag(first), 1);
    EXPECT_EQ(Controller().activeData->linePos, 4);
    Frames(2);
    EXPECT_EQ(Flag(second), 2) << "the line behind the jump never ran";
    ExpectError("not found label >> nowhere");
    Run("$GO . nowhere\n| Flag_002 $SET 7\nwit . TAP");
    Frames(1);
    EXPECT_EQ(Flag(second), 7) << "the group goes on";
}

TEST_F(Interpreter, OnAMapItWaitsForThePlayer) {
    AddScene("Map");
    Changer().SceneChange("Map", false);
    FramesUntil([&] { return world.IsSceneLoaded("Map") && Changer().isIdle(); });
    Run("Flag_001 $SET 1\nwit . TAP");
    Frames(3);
    EXPECT_EQ(Flag(first), 0);
    Ports::Field::hasPlayer = Ports::Field::GetInit = [] { return true; };
    Frames(3);
    EXPECT_EQ(Flag(first), 1);
}

TEST_F(Interpreter, WaitsForATimeFromTheNextFrameOn) {
    struct Case {
        const char* milliseconds;
        int frames;
    };
    for (const Case& c : {Case{"500", 5}, Case{"0", 2}}) {
        Run(std::string("wit . TIME ") + c.milliseconds + "\nwit . TAP");
        Frames(c.frames - 1, 0.125);
        EXPECT_EQ(Controller().activeData->linePos, 0);
        Frames(1, 0.125);
        EXPECT_EQ(Controller().activeData->linePos, 1) << c.milliseconds;
    }
}

TEST_F(Interpreter, BeginsBehindTheChosenEntry) {
    const char* quest = R"(entry QUEST_INIT
                           Flag_001 $SET 1
                           wit . TAP
                           entry QUEST_CLEAR
                           Flag_001 $SET 3
                           wit . TAP)";
    Run(quest);
    Controller().ChangeSystemLabel("QUEST_CLEAR");
    Frames(2);
    EXPECT_EQ(Flag(first), 3);
    ExpectError("not found label >> QUEST_LOST");
    Run(quest);
    Controller().ChangeSystemLabel("QUEST_LOST");
    Frames(2);
    EXPECT_EQ(Flag(first), 1) << "from the first line then";
}

// At 16 frames a second, which binary numbers count exactly.
TEST_F(Interpreter, AHeldFingerTapsAgain) {
    Run("wit . TIME 100000");
    std::vector<double> taps;
    now = 10 - 1.0 / 16;
    controls.input.Press(0, {0, 0});
    for (int i = 0; i < 22; ++i) {
        Controller().screenTapWaitState = 1;
        Frames(1, 1.0 / 16);
        if (Controller().screenTapWaitState == 2) taps.push_back(now);
    }
    EXPECT_EQ(taps, (std::vector{10.0, 11.0625, 11.1875, 11.3125}));
    controls.input.Release(0, {0, 0});
    Controller().screenTapWaitState = 1;
    Frames(5, 1.0 / 16);
    EXPECT_EQ(Controller().screenTapWaitState, 1);
}

TEST_F(Interpreter, AsksAndTellsTheAnswer) {
    Run("sel . SET MES_001_0010 MES_001_0010 MES_001_0010 $FUNC2 MES_001_0010\nFlag_001 $SET sel . GET $ADD 10\nwit . "
        "TAP");
    Frames(2);
    EXPECT_EQ(SelectWindowController::I()->GetListMax(), 3);
    SelectWindowController::I()->SetSelectPos(1);
    Frames(2);
    EXPECT_EQ(Flag(first), 12);
}

TEST_F(Interpreter, OnlyWholeMarksBecomeNames) {
    GlobalParam::I()->playerInfo[0].saveParam.sName = "#NAME#x";
    GlobalParam::I()->playerInfo[4].saveParam.sName = "Ed";
    tables.Message1DataObject.ListArray[Message1Label::MES_001_0020].MessageText = {
        "#NAME#と#NAME#", "Ah, #NAME# and #NAME5#! #NAME, #NAME6# #1"};
    Controller().SetMessageLabelToString("MES_001_0020");
    EXPECT_EQ(Controller().MessageText_jp, "#NAME#xと#NAME#x");
    EXPECT_EQ(Controller().MessageText_en, "Ah, #NAME#x and Ed! #NAME, #NAME6# #1");
    ExpectError("None Message Label = MES_000");
    Controller().SetMessageLabelToString("MES_000");
    EXPECT_EQ(Controller().MessageText_jp, "");
}

TEST_F(Interpreter, TheNextScriptOfACallbackKeepsItsOwn) {
    bool hasEnded = false;
    Run("scp . END\n| Flag_001 $SET 9", {&Controller(), [&] {
                                             EXPECT_FALSE(Controller().isEnable());
                                             Run("scp . SKIP_START\nwit . TIME 100\nscp . END",
                                                 {&Controller(), [&] { hasEnded = true; }});
                                         }});
    Frames(2);
    EXPECT_EQ(Flag(first), 0) << "nothing runs behind the end";
    EXPECT_TRUE(MessageWindowManager::I()->skipButton->IsActive());
    Frames(8);
    EXPECT_TRUE(hasEnded);
    EXPECT_FALSE(Controller().isEnable());
    EXPECT_FALSE(MessageWindowManager::I()->skipButton->IsActive());
    EXPECT_FALSE(MessageWindowManager::I()->hideObject->IsActive());
}

TEST_F(Interpreter, ASkipGoesOnBehindTheScene) {
    Run(R"(scp . SKIP_START
           label SKIP_STOP
           msg . SET MES_001_0010
           | sel . SET MES_001_0010
           | dsp . EVENT_FADE_IN 9000 255 240 200
           | wit . TAP
           label SKIP_STOP
           Flag_001 $SET 1
           wit . TIME 1000
           scp . END)");
    Frames(5);
    Tap("SkipButton");
    EXPECT_TRUE(Changer().isFade());
    FramesUntil([&] { return Flag(first) == 1; });
    EXPECT_TRUE(Changer().isFadeWait()) << "dark until the script or its end brightens the screen";
    EXPECT_EQ(SelectWindowController::I()->GetListMax(), 0);
    EXPECT_FALSE(MessageWindowManager::I()->skipButton->IsActive());
    EXPECT_FALSE(MessageWindowManager::I()->screenTapWaitButton->IsInteractable());
    EXPECT_EQ(MessageWindowManager::I()->eventFadeImage->color.a, 0) << "the next message has no veil behind it";
    FramesUntil([&] { return !Controller().isEnable(); });
    FramesUntil([&] { return Changer().isIdle(); });
}

TEST_F(Interpreter, ASkipToNowhereShowsTheSceneAgain) {
    Run("scp . SKIP_START\nmsg . SET MES_001_0010\nFlag_001 $SET 1\nwit . TAP");
    Frames(5);
    ExpectError("not found SKIP_STOP label");
    Controller().OnSkipButton();
    FramesUntil([&] { return Flag(first) == 1; });
    EXPECT_TRUE(Changer().isIdle());
}

TEST_F(Interpreter, BrokenScriptsEnd) {
    struct Case {
        const char *why, *text;
        int stackNum;
        const char* problem;
    };
    for (const Case& c : {
             Case{"no end", "Flag_001 $SET 1", 1, "script without an end: nothing follows line 0"},
             Case{"no lines", "", 0, "script without an end: nothing follows line 0"},
             Case{"a group of nothing", "wit . TAP", 0, "script without an end: nothing follows line 0"},
             Case{"a group past the end", "wit . TAP", 2, "script without an end: nothing follows line 0"},
         }) {
        ExpectError(c.problem);
        ScpData script = ReadScriptText(c.text);
        if (!script.line.empty()) script.line[0].stackNum = c.stackNum;
        bool hasEnded = false;
        Controller().SetData(script, {&Controller(), [&] { hasEnded = true; }});
        Frames(1);
        EXPECT_TRUE(hasEnded) << c.why;
        EXPECT_FALSE(Controller().isEnable());
    }
    ExpectError("unknown ScpFunc :: dance,now,");
    Run("jmp\ndance now\nFlag_002 $SET 1\nwit . TAP");
    Frames(3);
    EXPECT_EQ(Flag(second), 1) << "an unknown line ends, also behind a jmp";
}

TEST_F(Interpreter, AMissingScriptFreezesNobody) {
    AllowErrors("");
    bool hasEnded = false;
    int frozen = 0;
    Ports::Field::hasPlayer = [] { return true; };
    Ports::Field::SetFreezeFlag = [&](bool, bool) { ++frozen; };
    EXPECT_FALSE(Controller().SetData(ScpLabel::MainEvent_001, {&Controller(), [&] { hasEnded = true; }}));
    EXPECT_FALSE(hasEnded);
    Frames(1);
    EXPECT_TRUE(hasEnded);
    EXPECT_EQ(frozen, 0);
    tables.ScpDataObject.ListArray[ScpLabel::MainEvent_002].FilePath = "../exceldb/Item_DB";
    EXPECT_FALSE(Controller().SetData(ScpLabel::MainEvent_002));
    EXPECT_TRUE(WasLogged("MainEvent_002 has no script"));
}

TEST_F(Interpreter, ReleasesTheFieldBeforeTheCallback) {
    std::string calls;
    Ports::Field::hasPlayer = [] { return true; };
    Ports::Field::GetInit = [] { return true; };
    Ports::Field::SetFreezeFlag = [&](bool player, bool) { calls += player ? "freeze " : "release "; };
    Ports::Field::SetEventFlag = [&](bool flag) { calls += flag ? "event " : "free "; };
    Ports::Field::SetEscapeCallBack_to_Menu = [&] { calls += "menu "; };
    Ports::Field::ShowCommandBar = [&](bool) { calls += "controls "; };
    Run("scp . END", {&Controller(), [&] { calls += "callback"; }});
    Frames(1);
    EXPECT_EQ(calls, "freeze event controls release menu free callback");
}

TEST_F(Interpreter, TheWayToTheTitleEndsAllWithoutTheCallback) {
    bool hasEnded = false;
    Run("wit . TAP\n| Flag_001 $ADD 1\nscp . END", {&Controller(), [&] { hasEnded = true; }});
    Ports::Script::Stop();
    Frames(2);
    EXPECT_EQ(Flag(first), 0);
    Ports::Script::CloseSystem();
    Frames(2);
    EXPECT_FALSE(hasEnded || Controller().isEnable() || Controller().systemStop);
}

TEST_F(Interpreter, SurvivesAnyStoredScript) {
    AllowErrors("");
    std::minstd_rand random(3);
    const std::string words[] = {
        "CHK_TBL_IF", "CHK_TBL_GO", "CHK_TBL_FUNC2", "Flag_001", "CHK_TBL_SET", "CHK_TBL_DIV", "sel", "GET",
        "SET",        "msg",        "wit",           "TIME",     "0",           "-1",          "X",   "bup",
        "FACE",       "RIGHT",      "scp",           "END",      "CHK_TBL_AND", "jmp",         "itm", ""};
    for (int i = 0; i < 200; ++i) {
        ScpData script;
        for (int k = 0; k < 6; ++k) {
            auto& line = script.line.emplace_back();
            line.stackNum = static_cast<int>(random() % 5) - 1;
            for (auto n = random() % 9; n > 0; --n) line.list.push_back(words[random() % std::size(words)]);
        }
        script.label.push_back({static_cast<int>(random() % 9) - 1, "X"});
        Controller().SetData(script, {});
        Frames(8);
        ScpData read;
        std::string text = Json::Write(script);
        text[random() % text.size()] = static_cast<char>(random());
        if (Json::Read(text, read).empty()) Controller().SetData(read, {});
        Frames(2);
    }
}

TEST_F(Interpreter, ThePlayerWaitsForThePlacesNameAfterAScript) {
    bool released = false;
    Ports::Field::hasPlayer = [] { return true; };
    Ports::Field::SetFreezeFlag = [&](bool player, bool) { released = !player; };
    Ports::Field::SetEscapeCallBack_to_Menu = [&] { released = true; };
    GlobalParam::I()->fieldNameView = true;
    Run("scp . END");
    Frames(2);
    EXPECT_FALSE(Controller().isEnable() || released);
    EXPECT_TRUE(GlobalParam::I()->escapeCallback) << "the back key would ask about the title";
}

}  // namespace
