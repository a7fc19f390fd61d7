#include "blacksmith/frame/town_02_controller.h"

#include "tables/EventListLabel.h"
#include "tables/SceneFileLabel.h"
#include "tables/SystemStringLabel.h"
#include "tables/TownLabel.h"

using Text = SystemStringLabel;

Town_02_Controller::Town_02_Controller()
    : FacilityController({SceneFileLabel::TOWN_02,
                          EventListLabel::EVENT_SYSTEM_03,
                          TownLabel::TOWN_02,
                          Text::SCENE_TITLE_BLACKSMITH,
                          {{Text::BUTTON_CREATE, eTown02State::CREATE},
                           {Text::BUTTON_CUSTOM, eTown02State::TOP},
                           {Text::BUTTON_SHELF, eTown02State::STORE_LIST},
                           {Text::BUTTON_EQUIP_TREE, eTown02State::TREE},
                           {Text::BUTTON_CREATE_REVERSE, eTown02State::CREATE_REVERSE}}}) {}
