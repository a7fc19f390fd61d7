/*
 * Brings up a debug page with the page active and its back button bound before the derived class's
 * Open runs, which is awaited before the base class's Initialize.
 */
#include "debug/screen/debug_manager.h"

#include "core/audio/play_sound.h"

Routine DebugPage::Initialize() {
    SetActive(true);
    uiCancelButton->SetCallback({this, &DebugPage::OnCancel});
    co_await Open();
    co_await StateBehaviour::Initialize();
}

void DebugPage::OnCancel() {
    PlaySound(Sound::cancel);
    Debug_Manager::I()->ChangeState(DebugState::TOP);
}
