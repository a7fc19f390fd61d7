#include "town/tavern/town_03_controller.h"

#include "rules/m_func.h"

void Town_03_Controller::Update() {
    FacilityController::Update();
    // The nail is taken down for the finale (event 58), and a new one put up afterwards (event 123).
    constexpr int nailIsTaken = 59;
    const bool isBare =
        MFunc::GetFlagParam(FlagLabel::Flag_002) >= nailIsTaken && MFunc::GetFlagParam(FlagLabel::Flag_223N) < 1;
    if (background->GetSpriteNo() != isBare) background->ChangeSprite(isBare);
}
