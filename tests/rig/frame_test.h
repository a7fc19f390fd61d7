#pragma once

#include "core/audio/sound_manager.h"
#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/install.h"
#include "core/publisher/vorna_billing.h"
#include "core/publisher/vorna_eula.h"
#include "core/publisher/vorna_news.h"
#include "core/scenes/scene_change_manager.h"
#include "data/excel.h"
#include "engine/base/storage/preferences.h"
#include "ports/system.h"
#include "rig/every_picture.h"
#include "rig/stage_test.h"

// The game's own common-system scene, loaded, without packages and without what is built on top of it. Scenes are small
// ones of the test.
class FrameTest : public StageTest {
protected:
    FrameTest() {
        AllowErrors("SystemDefine.json is missing");
        SystemDefine::I().m_List.clear();
        for (const char* flag : {"ASSET_BUNDLE_DISABLE", "ASSET_BUNDLE_STMODE", "DEBUG_MODE", "AUTO_SAVE_MINI",
                                 "VORNA_LIB_DISABLE", "VORNA_VERSION"})
            SystemDefine::I().m_List.push_back({flag, false, "", "", ""});
        SetFlag("ASSET_BUNDLE_DISABLE", true);
        Ports::ClearAll();
        Ports::System::LoadGame = ConnectServices;
        InstallCore();
        world.templates.LoadFile("content/ui/style.xml");
        world.templates.LoadFile("content/scenes/common_system.xml");
        world.LoadScene("CommonSystem");
        for (int i = 0; i < 10 && !(GameSystem::IsActive(false) && !GameSystem::I()->isLoad()); ++i) Frames(1);
        Frames(1);
    }
    ~FrameTest() override { Ports::ClearAll(); }

    static Routine ConnectServices() {
        Vorna_Billing::I()->Init();
        Vorna_Eula::I()->vEulaInit();
        co_await WaitUntil{[] { return Vorna_Eula::I()->isUpdateEnd(); }};
        Vorna_News::I()->Initialize();
    }

    static void SetFlag(std::string_view name, bool on) { SystemDefine::I().SetSystemDefineData(name, on); }

    // A scene with the given content, ready to be changed to.
    void AddScene(const std::string& name, const std::string& content = "") {
        world.templates.LoadText("<scene name='" + name + "'>" + content + "</scene>", name + ".xml");
    }

    int FramesUntil(const std::function<bool()>& condition, int limit = 300) {
        int count = 0;
        for (; count < limit && !condition(); ++count) Frames(1);
        EXPECT_LT(count, limit);
        return count;
    }

    Preferences preferences;
    EveryPicture pictures;
    ExcelDBController tables{[](std::string_view) { return std::nullopt; }, [this] { return world.clock.RealTime(); }};
    SceneChangeManager& Changer() { return *SceneChangeManager::I(); }
};
