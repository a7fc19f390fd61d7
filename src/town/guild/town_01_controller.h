#pragma once

#include "tables/EventListLabel.h"
#include "tables/SceneFileLabel.h"
#include "tables/SystemStringLabel.h"
#include "tables/TownLabel.h"
#include "town/frame/facility_controller.h"

enum class eTown01State { INIT, TOP, QUEST, SKILL, JOB, MAX };

// The adventurers' guild.
class Town_01_Controller final : public FacilityController<Town_01_Controller, eTown01State> {
public:
    Town_01_Controller()
        : FacilityController({SceneFileLabel::TOWN_01,
                              EventListLabel::EVENT_SYSTEM_02,
                              TownLabel::TOWN_01,
                              SystemStringLabel::SCENE_TITLE_GUILD,
                              {{SystemStringLabel::BUTTON_QUEST, eTown01State::QUEST},
                               {SystemStringLabel::BUTTON_TRAINING, eTown01State::SKILL},
                               {SystemStringLabel::BUTTON_JOBCHANGE, eTown01State::JOB}}}) {}
};
