/*
 * Declares the arena's controller and its INIT and TOP states. The controller stores no figures of
 * its own; it holds the references to the shared displays, which the states move and refresh
 * through I().
 */
#pragma once

#include <array>

#include "town/arena/arena_panels.h"
#include "town/frame/facility_controller.h"
#include "town/frame/facility_init_state.h"
#include "town/frame/facility_top_state.h"

// INIT and TOP must stay first: the shared states know them only as Facility::initState and
// topState, the numbers 0 and 1.
enum class eTown06State { INIT, TOP, ARENA, ITEM, MAX };

// The arena. The party's points and its entries for the day stay on the screen through all of its states.
class Town_06_Controller final : public FacilityController<Town_06_Controller, eTown06State> {
public:
    Town_06_Controller();

    void UnionParamAnimation(eUIAnimationPlayType anime_type, bool play = true);
    void UnionParamUpdate();

    void Fields(auto& f) {
        FacilityController::Fields(f);
        f("leftFuncWindow", leftFuncWindow);
        f("battleNumAnimation", battleNumAnimation);
        f("battleNumText", battleNumText);
        f("battleNumIcon", battleNumIcon);
    }

private:
    Ref<UILeftFuncWindow> leftFuncWindow;
    Ref<UIAnimation> battleNumAnimation;
    Ref<Label> battleNumText;
    // UnionParamUpdate tints the whole array, so the scene has to supply an icon for each possible
    // entry.
    std::array<Ref<Image>, GlobalDefine::ARENA_NUM_MAX> battleNumIcon;
};

class Town_06_State_Init final : public FacilityInitState {
public:
    Routine Initialize() override;

private:
    void OnScriptStarted() override;
};

class Town_06_State_Top final : public FacilityTopState {
private:
    void OnBuilt() override;
};
