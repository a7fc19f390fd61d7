#pragma once

#include <utility>
#include <vector>

#include "core/scenes/screen_owner.h"
#include "engine/stage/canvas/canvas.h"
#include "tables/all_tables.h"

// A button of a facility's top screen and the state that it opens.
struct FacilityButton {
    template <class State>
    FacilityButton(SystemStringLabel caption, State state) : caption(caption), state(static_cast<int>(state)) {}

    SystemStringLabel caption;
    int state;
};

// What distinguishes one place of the town from the others.
struct FacilityInfo {
    SceneFileLabel scene{};  // also chooses the music
    EventListLabel event{};  // checked on arrival and after every work state
    TownLabel town{};        // its first script chooses the keeper and the greeting
    SystemStringLabel title{};
    std::vector<FacilityButton> buttons = {};
};

// A facility's controller as the shared states see it, without its state enum.
class Facility {
public:
    static constexpr int initState = 0, topState = 1;

    explicit Facility(FacilityInfo info) : info(std::move(info)) {}
    virtual ~Facility() = default;

    virtual void ChangeStateNo(int state) = 0;

    const FacilityInfo info;
    Ref<Canvas> sceneCamera;  // the scene's canvas, hidden while the menu or a battle covers it
};

// The owner of a town scene. It belongs on the scene's canvas, with its states below it. State begins with INIT and
// TOP.
template <class T, class State>
class FacilityController : public ScreenOwner<T, State>, public Facility {
public:
    explicit FacilityController(FacilityInfo place) : Facility(std::move(place)) {}

    void ChangeStateNo(int state) final { this->ChangeState(static_cast<State>(state)); }

    void Fields(auto& f) {
        ScreenOwner<T, State>::Fields(f);
        f("sceneCamera", sceneCamera);
    }
};
