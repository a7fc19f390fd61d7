#pragma once

#include "tables/SceneFileLabel.h"
#include "tables/SystemStringLabel.h"
#include "town/frame/facility_controller.h"
#include "town/frame/facility_top_state.h"
#include "town/shop/shop_rules.h"

enum class eTown04State { INIT, TOP, BUY, MAX };

// The item shop. One state serves for buying and for selling.
class Town_04_Controller final : public FacilityController<Town_04_Controller, eTown04State> {
public:
    Town_04_Controller()
        : FacilityController({SceneFileLabel::TOWN_04,
                              EventListLabel::EVENT_SYSTEM_05,
                              TownLabel::TOWN_04,
                              SystemStringLabel::SCENE_TITLE_ITEMSHOP,
                              {{SystemStringLabel::BUTTON_BUY, eTown04State::BUY},
                               {SystemStringLabel::BUTTON_SELL, eTown04State::BUY}}}) {}

    Shop::Mode shopType = Shop::Buying;
};

class Town_04_State_Top final : public FacilityTopState {
public:
    void OnButton(int id) override {
        Town_04_Controller::I()->shopType = id == 1 ? Shop::Selling : Shop::Buying;
        FacilityTopState::OnButton(id);
    }
};
