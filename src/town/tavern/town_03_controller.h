#pragma once

#include "core/packages/sprite_changer.h"
#include "tables/EventListLabel.h"
#include "tables/SceneFileLabel.h"
#include "tables/SystemStringLabel.h"
#include "tables/TownLabel.h"
#include "town/frame/facility_controller.h"

enum class eTown03State { INIT, TOP, COOK, MAX };

// The tavern.
class Town_03_Controller final : public FacilityController<Town_03_Controller, eTown03State> {
public:
    Town_03_Controller()
        : FacilityController({SceneFileLabel::TOWN_03,
                              EventListLabel::EVENT_SYSTEM_04,
                              TownLabel::TOWN_03,
                              SystemStringLabel::SCENE_TITLE_BAR,
                              {{SystemStringLabel::BUTTON_MEAL, eTown03State::COOK}}}) {}

    void Update() override;

    void Fields(auto& f) {
        FacilityController::Fields(f);
        f("background", background);
    }

private:
    Ref<SpriteChanger> background;  // the room, and the room without the nail on its sign
};
