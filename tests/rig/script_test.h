#pragma once

#include <sstream>

#include "core/canvas_controllers.h"
#include "rig/frame_test.h"
#include "rig/neutral_tables.h"
#include "rig/ui_content.h"
#include "rules/m_func.h"
#include "script/field_port.h"
#include "script/message_window_manager.h"
#include "script/register.h"
#include "script/scp_controller.h"
#include "script/select_window_controller.h"
#include "tables/Message1.h"
#include "tables/Scp.h"

// Scripts as the title shows them, with a game in progress and neutral tables. Message MES_001_0010 reads "abcde".
class ScriptTest : public FrameTest {
protected:
    ScriptTest() {
        FillNeutral(tables);
        tables.Message1DataObject.ListArray[Message1Label::MES_001_0010].MessageText = {"abcde", "fghij"};
        RegisterScriptComponents();
        ConnectScriptServices();
        TheScpField() = {};
        AddScene("Title");
        Changer().SceneChange("Title", false);
        FramesUntil([&] { return world.IsSceneLoaded("Title") && Changer().isIdle(); });
        Changer().StartFadeIn();
        FramesUntil([&] { return Changer().isIdle(); });
        world.Instantiate("MessageWindowManager", &ScpCanvasController::I()->GetObject());
        CreateScriptServices();
    }
    ~ScriptTest() override { TheScpField() = {}; }

    // A script line by line, in its stored words: "." is the one that nobody reads, $SET is CHK_TBL_SET. A line that
    // begins with | runs beside the one above it. "label X" and "entry X" are markers.
    static ScpData Read(const std::string& text) {
        ScpData script;
        std::vector<bool> joins;
        std::istringstream lines(text);
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line);
            std::vector<std::string> list;
            for (std::string word; words >> word;)
                list.push_back(word == "." ? "CHK_TBL_FUNC1" : word[0] == '$' ? "CHK_TBL_" + word.substr(1) : word);
            if (list.empty()) continue;
            const int place = static_cast<int>(script.line.size());
            if (list[0] == "label") script.label.push_back({place, list[1]}), list[0] = "CHK_TBL_LBL";
            if (list[0] == "entry") script.sys.push_back({place, list[1]}), list[0] = "CHK_TBL_SYS";
            joins.push_back(list[0] == "|");
            if (joins.back()) list.erase(list.begin());
            script.line.push_back({.stackNum = 1, .list = list});
        }
        for (std::size_t i = joins.size(); i-- > 1;)
            if (joins[i]) script.line[i - 1].stackNum = script.line[i].stackNum + 1;
        return script;
    }
    void Run(const std::string& text, Callback<> ended = {}) { Controller().SetData(Read(text), std::move(ended)); }

    static int Flag(FlagLabel flag) { return MFunc::GetFlagParam(flag); }
    static ScpController& Controller() { return *ScpController::I(); }

    UiContent content{world, tables};
};
