/*
 * Opens and closes a work screen in a fixed order around the panels of a subclass. Initialize
 * builds everything, waits a frame and then starts the fade, the bars, the filter and the panels.
 * The title, guide and buttons given to Initialize_TopWindow are stored, so that ShowTopWindow can
 * bind them again after a script or a battle.
 */
#include "town/frame/facility_work_state.h"

#include "core/audio/play_sound.h"
#include "core/scenes/scene_change_manager.h"
#include "ui/animation/clips.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/bars/top_window_controller.h"

Routine FacilityWorkState::Initialize() {
    SetActive(true);
    Clips::Prepare(filterAnimation);
    // Must come before ShowTopWindow, which reads the title and the guide stored during this call.
    BuildPanels();
    co_await NextFrame();

    SceneChangeManager::I()->StartFadeIn();
    ShowTopWindow();
    co_await ShowPanels();
    co_await Clips::Still(filterAnimation);
    co_await SceneChangeManager::FadeEnd();
    co_await StateBehaviour::Initialize();
}

// The header bar stays: the next state sets it up again.
Routine FacilityWorkState::DestroyState() {
    // The filter's clip starts before the panels are awaited, so that they disappear together and
    // not one after the other.
    Clips::Hide(filterAnimation);
    KeyAnnounceButtonManager::I()->EndKeyButton();
    co_await HidePanels();
    co_await Clips::Still(filterAnimation);
    co_await StateBehaviour::DestroyState();
}

void FacilityWorkState::OnBack() {
    PlaySound(Sound::cancel);
    Owner().ChangeStateNo(Facility::initState);
}

void FacilityWorkState::Initialize_TopWindow(SystemStringLabel title, SystemStringLabel guide, HeaderButtons buttons) {
    m_Title = title;
    m_Buttons = buttons;
    SetGuide(guide);
    BindTopWindow();
}

void FacilityWorkState::BindTopWindow() {
    // An empty callback stands for a button that is not offered: BackAndHome fills both, Back only
    // the second, None neither. The back key gets the same callback as the header, so None clears
    // it too.
    Callback<> home, back;
    if (m_Buttons == HeaderButtons::BackAndHome) home = {this, &FacilityWorkState::OnHome};
    if (m_Buttons != HeaderButtons::None) back = {this, &FacilityWorkState::OnBack};
    TopWindow_Controller::I()->Initialize(m_Title, home, back, true);
    GameSystem::I()->SetEscapeCallback(back);
}

void FacilityWorkState::SetGuide(SystemStringLabel guide) {
    // Stored as well as shown, because ShowTopWindow needs the text again once EndKeyButton has
    // closed the key guide.
    m_Guide = guide;
    KeyAnnounceButtonManager::I()->SetTextMessage(guide);
}

void FacilityWorkState::ShowTopWindow() {
    BindTopWindow();
    TopWindow_Controller::I()->StartAnimation();
    KeyAnnounceButtonManager::I()->ShowMessage(m_Guide);
    Clips::Show(filterAnimation);
}

void FacilityWorkState::HideTopWindow() {
    HideBars();
    Clips::Hide(filterAnimation);
}

void FacilityWorkState::HideBars() {
    TopWindow_Controller::I()->EndAnimation(false);
    KeyAnnounceButtonManager::I()->EndKeyButton();
}
