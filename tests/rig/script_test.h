#pragma once

#include <sstream>

#include "core/scenes/canvas_controllers.h"
#include "engine/stage/audio/audio_player.h"
#include "ports/upward_port.h"
#include "rig/frame_test.h"
#include "rig/neutral_tables.h"
#include "rig/sounds.h"
#include "rig/ui_content.h"
#include "rules/m_func.h"
#include "script/install.h"
#include "script/message_window_manager.h"
#include "script/scp_controller.h"
#include "script/select_window_controller.h"
#include "tables/BGM.h"
#include "tables/Bustup.h"
#include "tables/Message1.h"
#include "tables/SE.h"
#include "tables/Scp.h"
#include "ui/parts/object_pool_manager.h"

// Scripts as the title shows them, with a game in progress and neutral tables. Message MES_001_0010 reads "abcde".
class ScriptTest : public FrameTest {
protected:
    ScriptTest() {
        FillNeutral(tables);
        tables.Message1DataObject.ListArray[Message1Label::MES_001_0010].MessageText = {"abcde", "fghij"};
        InstallScript();
        AddScene("Title");
        Changer().SceneChange("Title", false);
        FramesUntil([&] { return world.IsSceneLoaded("Title") && Changer().isIdle(); });
        Changer().StartFadeIn();
        FramesUntil([&] { return Changer().isIdle(); });
        world.Instantiate("MessageWindowManager", &ScpCanvasController::I()->GetObject());
        CreateScriptServices();
    }
    ~ScriptTest() override { Ports::ClearAll(); }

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

// With sounds, which SoundLog() lists, and two people, Smith and Clerk, whose portraits have two faces.
class PeopleTest : public ScriptTest {
protected:
    PeopleTest() {
        for (auto& row : tables.SEDataObject.ListArray) row.FilePath = "SE/" + row.SELabel_string, row.Volume = 1;
        for (auto& row : tables.BGMDataObject.ListArray) row.FilePath = "BGM/" + row.BGMLabel_string, row.Volume = 1;
        SetSoundSource([](std::string_view name) { return Hum(std::string(name), 0.1f); });
        SoundManager::I()->Initialize();
        SoundLog().clear();
        world.templates.LoadText(R"(<templates>
<template name="{Smith,Clerk}">
    <image name="Body"/><image name="Calm"/><image name="Angry"/>
    <CharaBustupController baseImage="Body" faceList="Calm Angry"/>
</template>
<template name="Pool"><ObjectPoolManager bustupList="Smith Clerk" uiScrollListCategoryTemplate="CategoryButton"/></template>
</templates>)",
                                 "portraits.xml");
        tables.BustupDataObject.ListArray[smith].FilePath = "Smith";
        tables.BustupDataObject.ListArray[clerk].FilePath = "Clerk";
        auto& pool = *world.Instantiate("Pool")->GetComponent<ObjectPoolManager>();
        pool.StartRoutine(pool.Initialize({}));
        FramesUntil([&] { return pool.isInitialized(); });
        window.SetActive(true);
    }
    ~PeopleTest() override { SetSoundSource(nullptr); }

    // The name of the place where a person's portrait is; empty if it is not in the window.
    std::string PlaceOf(std::string_view person) const {
        for (const auto* place : {"LeftIn", "LeftOut", "RightIn", "RightOut"})
            if (window.hideObject->Find(place)->Find(person)) return place;
        return "";
    }

    static constexpr BustupLabel smith = BustupLabel::BUP_01_VOL, clerk = BustupLabel::BUP_02_VAL;
    MessageWindowManager& window = *MessageWindowManager::I();
};
