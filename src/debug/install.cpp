#include "debug/install.h"

#include "debug/profiling_ui.h"
#include "debug/screen/chara_page.h"
#include "debug/screen/list_pages.h"
#include "debug/screen/ui_scroll_debug_list_child.h"
#include "debug/test_scenes/battle_stage.h"
#include "debug/test_scenes/message_text.h"
#include "debug/test_scenes/scene_parts.h"
#include "debug/test_scenes/walking.h"
#include "engine/base/templates/template_binder.h"
#include "ports/debug.h"

void InstallDebug() {
    RegisterCopyFields({"markTemplate"});
    RegisterComponents<ProfilingUI, ProfilingMeter, DebugView>();
    RegisterComponents<Debug_Manager, Debug_State_Init, Debug_State_Top, Debug_State_FlagList, Debug_State_ItemList,
                       Debug_State_TreasureList, Debug_State_Chara, Debug_State_Chara_Param, UIScrollDebugList,
                       UIScrollDebugTabList, UIScrollDebugListChild>();
    RegisterComponents<MessageText_Controller, MessageText_State_Init, MessageText_State_List, BattleSkillTest,
                       BattleEffectTest, Ground_Test, Player_Test, PlayerCamera_Test, CharaModelChenge_Test,
                       FadeIn_Test, LoadColliderScene_Test, LoadUIScene_Test, AllocMem_Test, TestItem>();

    Ports::Debug::SetFPSView = [](bool flag) {
        if (auto* overlay = ProfilingUI::Find()) overlay->SetFPSView(flag);
    };
    Ports::Debug::SetButtonView = [](bool flag) {
        if (auto* overlay = ProfilingUI::Find()) overlay->SetButtonView(flag);
    };
    Ports::Debug::UpdateText = [] {
        if (auto* overlay = ProfilingUI::Find()) overlay->UpdateText();
    };
    Ports::Debug::MoveToFront = [] {
        if (auto* overlay = ProfilingUI::Find()) overlay->GetObject().MoveToFront();
    };
}
