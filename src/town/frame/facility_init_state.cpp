/*
 * Plays the place's due events and opens TOP when none is left. Initialize creates the preload
 * objects and records the active scene. Each update then does nothing until no script, return to
 * the title or scene change is in the way, and asks NextScript what comes next.
 */
#include "town/frame/facility_init_state.h"

#include <algorithm>

#include "core/game/global_param.h"
#include "core/scenes/scene_change_manager.h"
#include "rules/m_func.h"
#include "script/scp_controller.h"
#include "ui/bars/top_window_controller.h"

namespace {

bool MayStartEvent() {
    // A changer that waits for its fade passes too, since the fade-in is started later, by the
    // state that follows.
    const auto& changer = *SceneChangeManager::I();
    return !ScpController::I()->isEnable() && !GameSystem::I()->isTitleReturn() &&
           (changer.isIdle() || changer.isFadeWait());
}

}  // namespace

Routine FacilityInitState::Initialize() {
    // INIT is entered again after a work state; the test for empty keeps the objects from being
    // created twice.
    if (m_PreloadObjects.empty() && hideCanvas)
        for (const std::string& name : preloadTemplates)
            m_PreloadObjects.emplace_back(World::Current().Instantiate(name, &hideCanvas->GetObject()));
    GlobalParam::I()->activeSceneLabel = Owner().info.scene;
    co_await StateBehaviour::Initialize();
}

void FacilityInitState::UpdateState() {
    if (!MayStartEvent()) return;
    const ScpLabel script = NextScript();
    if (script == ScpLabel::NONE) return Owner().ChangeStateNo(Facility::topState);
    // Without this record the next update would pick the same script again and TOP would not open.
    // With it, NextScript answers NONE.
    if (!ScpController::I()->SetData(script)) return m_FailedScripts.push_back(script);
    TopWindow_Controller::I()->EndAnimation(false);
    OnScriptStarted();
}

ScpLabel FacilityInitState::NextScript() {
    const ScpLabel script = MFunc::CheckEvent(Owner().info.event);
    return std::ranges::count(m_FailedScripts, script) > 0 ? ScpLabel::NONE : script;
}
