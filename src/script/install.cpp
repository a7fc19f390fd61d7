#include "script/install.h"

#include "engine/base/templates/template_binder.h"
#include "ports/script.h"
#include "script/chara_bustup_controller.h"
#include "script/full_tap_plate_controller.h"
#include "script/message_window_manager.h"
#include "script/scp_commands.h"
#include "script/scp_controller.h"
#include "script/select_window_controller.h"

namespace {

void SetPorts() {
    Ports::Script::isEnable = [] { return ScpController::Find() && ScpController::I()->isEnable(); };
    Ports::Script::Stop = [] {
        if (auto* script = ScpController::Find()) script->SetSystemStopFlag(true);
    };
    Ports::Script::CloseSystem = [] {
        if (auto* script = ScpController::Find()) script->CloseSystem();
    };
    Ports::Script::OnPointerUp = [] {
        if (auto* script = ScpController::Find()) script->OnPointerUp();
    };
    Ports::Script::Start = [](ScpLabel label, Callback<> ended) {
        return ScpController::Find() && ScpController::I()->SetData(label, std::move(ended));
    };
}

}  // namespace

void InstallScript() {
    RegisterComponents<ScpController, MessageWindowManager, TextTypingView, CharaBustupController,
                       SelectWindowController, SelectMessageWindow_Controller, FullTapPlate_Controller>();
    AddFlowCommands();
    AddPictureCommands();
    AddRewardCommands();
    AddSceneCommands();
    AddSoundAndFadeCommands();
    AddTalkCommands();
    SetPorts();
}

void CreateScriptServices() {
    if (ScpController::IsActive(false)) return;
    World& world = World::Current();
    world.Create("ScpController", world.FindScene("CommonSystem")).AddComponent<ScpController>();
}
