#pragma once

#include "town/frame/facility_controller.h"

enum class eTown02State {
    INIT,
    TOP,
    CREATE,
    STORE,  // reserved, never entered
    STORE_LIST,
    OPEN,
    REPORT,
    DAY_CHANGE,
    UP_GRADE,
    DISMANTLE,
    TREE,
    TRANSFER,
    CREATE_REVERSE,
    MAX
};

// The owner of the workshop's scene.
class Town_02_Controller final : public FacilityController<Town_02_Controller, eTown02State> {
public:
    Town_02_Controller();

    bool topBgmCheck = true;  // false while the music that follows the new day's jingle is still to come
};

// Holds the place of STORE in the scene's list of states.
class Town_02_State_Store final : public StateBehaviour {};
