#pragma once

#include <array>
#include <vector>

#include "town/frame/facility_state.h"
#include "town/hub/town_badges.h"
#include "ui/buttons/ui_button.h"

// A button on the town map. Its object is named like its row of the Town table.
class Town_Controller_TownPoint final : public Component {
public:
    // Prepares the point's show clip, or hides the point when its row is missing or not open yet.
    void Initialize(UIButton::CallbackSelectID callback, int callback_id, bool icon_enable);
    bool GetActive() const { return GetObject().IsActive(); }

    void OnAwake() override { GetObject().SetActive(false); }

    void Fields(auto& f) {
        f("uiButton", uiButton);
        f("uiButtonIcon", uiButtonIcon);
    }

    Ref<UIButton> uiButton;
    Ref<Object> uiButtonIcon;  // the badge
};

// The town map. Every opening saves the game to the automatic slot, once the party exists.
class Town_00_State_Top final : public FacilityState {
public:
    using ePoint = eTownPoint;

    Routine Initialize() override;
    Routine DestroyState() override;

    void OnTownPointTap(int id);
    void OnMenu();

    void Fields(auto& f) {
        FacilityState::Fields(f);
        f("townPoint", townPoint);
    }

private:
    void Initialize_TopWindow();
    void _Initialize_Base();
    Routine _StartAnimation_Base();
    void _Destroy_Base();
    void OnDungeonPoint();
    Routine OnMenuStartFadeOut();
    Routine OnMenuEndFadeOut();

    std::array<Ref<Town_Controller_TownPoint>, static_cast<int>(ePoint::MAX)> townPoint;

    std::vector<Ref<UIButton>> townList;  // the buttons shown in this visit
};
