#pragma once

#include "engine/stage/canvas/button.h"
#include "town/frame/facility_state.h"
#include "ui/animation/ui_animation.h"

class UITownTopBase;

// The shop front with its doors open. One tap leads to the day's report.
class Town_02_State_Open final : public FacilityState {
public:
    Routine Initialize() override;
    Routine DestroyState() override;

    void OnScreenTap();

    void Fields(auto& f) {
        FacilityState::Fields(f);
        f("uiTownTopBase", uiTownTopBase);
        f("signAnimation", signAnimation);
        f("tapWait", tapWait);
        f("tapScreen", tapScreen);
    }
    static void Handlers(auto& h) { h("OnScreenTap", &Town_02_State_Open::OnScreenTap); }

private:
    Ref<UITownTopBase> uiTownTopBase;
    Ref<UIAnimation> signAnimation;  // the sign that says "open"
    Ref<UITapWaitManager> tapWait;
    Ref<Button> tapScreen;
};
