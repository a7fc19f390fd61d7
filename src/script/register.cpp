/*
 * Ties scripts to the rest of the program: templates learn the component types, the script port
 * gets functions that forward to the ScpController, and that controller is made in the
 * CommonSystem scene. The port can be filled before the controller exists, because its functions
 * look it up when they are called.
 */
#include "script/register.h"

#include "core/ports.h"
#include "engine/base/template_binder.h"
#include "script/full_tap_plate_controller.h"
#include "script/message_window_manager.h"
#include "script/scp_controller.h"
#include "script/select_window_controller.h"

void RegisterScriptComponents() {
    RegisterComponents<ScpController, MessageWindowManager, TextTypingView, CharaBustupController,
                       SelectWindowController, SelectMessageWindow_Controller, FullTapPlate_Controller>();
}

void ConnectScriptServices() {
    const auto find = [] { return ScpController::IsActive(false) ? ScpController::I() : nullptr; };
    auto& script = ThePorts().script;
    script.isEnable = [find] { return find() && find()->isEnable(); };
    script.Stop = [find] {
        if (find()) find()->SetSystemStopFlag(true);
    };
    script.CloseSystem = [find] {
        if (find()) find()->CloseSystem();
    };
    script.OnPointerUp = [find] {
        if (find()) find()->OnPointerUp();
    };
    script.Start = [find](ScpLabel label, Callback<> ended) {
        // Without a controller the result is false and the callback is dropped uncalled.
        return find() && find()->SetData(label, std::move(ended));
    };
}

void CreateScriptServices() {
    // Keeps a second call from making another controller.
    if (ScpController::IsActive(false)) return;
    World& world = World::Current();
    world.Create("ScpController", world.FindScene("CommonSystem")).AddComponent<ScpController>();
}
