#pragma once

#include "core/scenes/screen_owner.h"
#include "core/scenes/state_behaviour.h"
#include "debug/rules/debug_rows.h"
#include "ui/buttons/ui_button.h"

// The scene "Debug", which MFunc::StartDebug loads over a town screen or a map.
class Debug_Manager final : public ScreenOwner<Debug_Manager, DebugState> {};

class Debug_State_Init final : public StateBehaviour {
public:
    void UpdateState() override { Debug_Manager::I()->ChangeState(DebugState::TOP); }
};

// A page of the debug screen. Its back button leads to the top page.
class DebugPage : public StateBehaviour {
public:
    Routine Initialize() override;
    virtual void OnCancel();

    void Fields(auto& f) {
        StateBehaviour::Fields(f);
        f("uiCancelButton", uiCancelButton);
    }

protected:
    virtual Routine Open() = 0;

private:
    Ref<UIButton> uiCancelButton;
};
