#pragma once

#include "core/scenes/canvas_controllers.h"
#include "engine/stage/audio/audio_player.h"
#include "ports/upward_port.h"
#include "rig/frame_test.h"
#include "rig/neutral_tables.h"
#include "rig/script_text.h"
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
#include "tables/Message1Label.h"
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

    void Run(const std::string& text, Callback<> ended = {}) {
        Controller().SetData(ReadScriptText(text), std::move(ended));
    }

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
