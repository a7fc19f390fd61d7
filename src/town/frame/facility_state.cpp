/*
 * Gives the town's states their common services: finding the controller, leaving for the hub,
 * playing the scene's music, covering the scene and offering the debug screen. What differs
 * between places is read from the controller's FacilityInfo through Owner().
 */
#include "town/frame/facility_state.h"

#include <cassert>

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/scenes/mmenu.h"
#include "core/scenes/scene_change_manager.h"
#include "rules/game.h"
#include "tables/SceneFile.h"
#include "ui/bars/top_window_controller.h"

Facility& FacilityState::Owner() const {
    auto* owner = GetObject().GetComponentInParent<Facility>();
    assert(owner && "a town state belongs below its controller");
    return *owner;
}

void FacilityState::OnHome() {
    PlaySound(Sound::home);
    LeaveForHub();
}

void FacilityState::LeaveForHub() { SceneChangeManager::I()->SceneChange(NameOf(eSceneType::Town_00), true); }

void FacilityState::PlayMusicOfScene(float fadeTime) const {
    SoundManager::I()->PlayBGM(Rules::Row(Owner().info.scene).BGM, fadeTime);
}

void FacilityState::SetCovered(bool covered) {
    Owner().sceneCamera->visible = !covered;
    if (!hideCanvas) return;
    hideCanvas->alpha = covered ? 0 : 1;
    // Alpha alone would leave an unseen layer that can still take touches, so both are switched.
    hideCanvas->takesTouches = !covered;
}

void FacilityState::OfferDebugScreen(Callback<> restore) {
    // Kept as a member because it is needed only when the debug screen closes. A later offer
    // replaces it.
    m_RestoreAfterDebug = std::move(restore);
    TopWindow_Controller::I()->SetDebugCallback(
        {this, [this] { MFunc::StartDebug(nullptr, {this, &FacilityState::_MenuDestroyEnumerator}, nullptr); }});
}

Routine FacilityState::_MenuDestroyEnumerator() {
    GameSystem::I()->SetAppQualityLevel();
    m_RestoreAfterDebug();
    co_await NextFrame();
}
