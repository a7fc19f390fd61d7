/*
 * Sets up the hub scene, prepares each arrival in it and carries out the change to the next scene.
 * On arrival the INIT state resets the party's position, lifts HP where needed and picks the
 * script to play, which may be one that the TOP state left in dungeonFlagEvent. The other states
 * leave the hub by starting SceneChange on the controller.
 */
#include "town/hub/town_00_controller.h"

#include <algorithm>

#include "core/packages/pool_resources.h"
#include "core/scenes/scene_change_manager.h"
#include "rules/game.h"
#include "tables/SceneFile.h"
#include "tables/SystemStringLabel.h"
#include "ui/bars/top_window_controller.h"

Town_00_Controller::Town_00_Controller()
    : FacilityController({.scene = SceneFileLabel::TOWN_TOP,
                          .event = EventListLabel::EVENT_SYSTEM_01,
                          .title = SystemStringLabel::SCENE_TITLE_TOWN}) {}

void Town_00_Controller::OnAwake() {
    menuButton->SetActive(false);
    FacilityController::OnAwake();
}

void Town_00_Controller::OnGameLoaded() {
    menuButton->SetText(SystemStringLabel::BUTTON_MENU);
    FacilityController::OnGameLoaded();
}

void Town_00_Controller::OnRefused() { Log::Error("StateがBusy状態です"); }

Routine Town_00_Controller::SceneChange(SceneFileLabel label) {
    Rules::Game().activeSceneLabel = label;
    SceneChangeManager::I()->StartFadeOut();  // turns input off as well
    co_await NextFrame();
    co_await SceneChangeManager::FadeEnd();

    // The town's pictures are dropped only now that the fade has ended, as they were on screen
    // until then.
    TopWindow_Controller::I()->EndAnimation(true);
    for (const char* package : {"scp", "chara_bustup", "effect", "battle_image", "battle_bg", "ui_template", "town_bg"})
        Pool_Resources::I().Clear(package);
    SceneChangeManager::I()->SceneChange(Rules::Row(label).SceneName, true);
}

Routine Town_00_State_Init::Initialize() {
    Town_00_Controller::I()->menuButton->SetActive(false);
    // A member at 0 HP comes back with 1, while one at 35 keeps 35.
    for (CharacterInfo& member : Rules::Game().playerInfo) member.saveParam.hpNow = std::max(member.saveParam.hpNow, 1);
    Rules::Game().playerPosition = {0, 0, 0};
    co_await FacilityInitState::Initialize();
}

// The facility's own script goes first. The queued one is taken out as it is returned, so it comes
// up once; if it has to wait, it stays queued for the next call.
ScpLabel Town_00_State_Init::NextScript() {
    const ScpLabel event = FacilityInitState::NextScript();
    return event != ScpLabel::NONE ? event : std::exchange(Town_00_Controller::I()->dungeonFlagEvent, ScpLabel::NONE);
}
