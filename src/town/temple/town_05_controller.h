#pragma once

#include "tables/EventListLabel.h"
#include "tables/SceneFileLabel.h"
#include "tables/SystemStringLabel.h"
#include "tables/TownLabel.h"
#include "town/frame/facility_controller.h"

enum class eTown05State { INIT, TOP, HEAL, FAITH, MAX };

// The temple.
class Town_05_Controller final : public FacilityController<Town_05_Controller, eTown05State> {
public:
    Town_05_Controller()
        : FacilityController({SceneFileLabel::TOWN_05,
                              EventListLabel::EVENT_SYSTEM_06,
                              TownLabel::TOWN_05,
                              SystemStringLabel::SCENE_TITLE_HOSPITAL,
                              {{SystemStringLabel::BUTTON_HEAL, eTown05State::HEAL},
                               {SystemStringLabel::BUTTON_FAITH, eTown05State::FAITH}}}) {}
};
