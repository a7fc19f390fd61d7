#pragma once

#include "tables/SceneFileLabel.h"
#include "tables/ScpLabel.h"
#include "town/frame/facility_controller.h"
#include "town/frame/facility_init_state.h"
#include "ui/buttons/ui_button.h"

enum class eTown00State { INIT, TOP, DUNGEON, MAX };

// The hub: the town map and the dungeon gate.
class Town_00_Controller final : public FacilityController<Town_00_Controller, eTown00State> {
public:
    Town_00_Controller();

    // Darkens the screen, drops the town's cached assets and changes to a facility or a map.
    Routine SceneChange(SceneFileLabel label);

    void OnAwake() override;

    void Fields(auto& f) {
        FacilityController::Fields(f);
        f("townAllButtonCanvas", townAllButtonCanvas);
        f("menuButton", menuButton);
    }

    Ref<AlphaGroup> townAllButtonCanvas;  // holds all points
    Ref<UIButton> menuButton;
    ScpLabel dungeonFlagEvent = ScpLabel::NONE;  // queued by the dungeon point for INIT to play

private:
    void OnGameLoaded() override;
    void OnRefused() override;
};

// Arriving in the hub also revives fallen members.
class Town_00_State_Init final : public FacilityInitState {
public:
    Routine Initialize() override;

private:
    ScpLabel NextScript() override;
};

enum class eTown07State { INIT, MAX };

// An empty stage for event scripts. The script that loads it also fades in and leaves it.
class Town_07_Controller final : public FacilityController<Town_07_Controller, eTown07State> {
public:
    Town_07_Controller() : FacilityController({.scene = SceneFileLabel::TOWN_07}) {}
};

class Town_07_State_Init final : public FacilityInitState {
public:
    void UpdateState() override {}
};
