/*
 * Runs a gathering point off a single saved number per point. Zero or more counts the searches
 * made so far, and a negative value marks the point as used up. Refresh and ShowSearches turn that
 * number into the model's look, the sparkle and the event state; GetParts advances it, then shows
 * the new state and throws out the finds as pick-ups.
 */
#include "field/events/gathering_point.h"

#include "core/audio/play_sound.h"
#include "core/game/global_param.h"
#include "core/packages/pool_resources.h"
#include "data/excel.h"
#include "engine/base/at.h"
#include "field/events/map_drop_item.h"
#include "field/game_access.h"
#include "field/hud/field_hud.h"
#include "field/player/map_player_controller.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "tables/PartsPoint.h"

// A `type` of 2 fires "Force02"; numbers outside 0 to 3 leave the look as it is.
void MapPartsPointObjectController::SetTrigger(int type) {
    if (type >= 0 && type <= 3) animator->SetTrigger(fmt::format("Force{:02}", type));
}

void MapPartsSearchPoint::LookUpRow() {
    effectObject->SetActive(false);
    m_PartsPoint = Expect(Excel::I()->GetDataPartsPoint(RowName(), true), "MapPartsSearchPoint", "PartsPoint");
}

int& MapPartsSearchPoint::Searches() const { return At(Field::Game().partsSearchNum, m_PartsPoint->PartsPointLabel); }

void MapPartsSearchPoint::Refresh() {
    if (!m_PartsPoint || (m_PartsPoint->HardFlag && !Field::IsHardMode())) {
        SetActive(false);
        return SetEnable(eMapEventState::DESTROY);
    }
    // The model is created once and kept, so later refreshes only reset its animator.
    if (!m_ObjectController)
        m_ObjectController = Pool_Resources::I().Load2Create<MapPartsPointObjectController>(
            "map_objects", m_PartsPoint->PartsTemplatePath, &GetObject());
    if (m_ObjectController) m_ObjectController->SetInit();
    if (Searches() >= 0) SetPresent(true);
    ShowSearches();
}

void MapPartsSearchPoint::ShowSearches() {
    const bool usedUp = Searches() < 0;
    if (m_ObjectController) {
        m_ObjectController->SetUsedUp(usedUp);
        if (!usedUp) m_ObjectController->SetTrigger(Searches());
    }
    effectObject->SetActive(!usedUp);
    if (usedUp) SetEnable(eMapEventState::DESTROY);
}

void MapPartsSearchPoint::OnPlayerTriggerEnter() {
    if (Searches() >= 0) MapEventBase::OnPlayerTriggerEnter();
}

void MapPartsSearchPoint::OnPlayerTriggerExit() {
    if (Searches() >= 0) MapEventBase::OnPlayerTriggerExit();
}

void MapPartsSearchPoint::OnButtonTap() {
    MapPlayerController& player = *MapPlayerController::I();
    player.SetDirect(GetObject());
    player.SetMiningTrigger(this);
    player.SetEscapeCallBack_to_Menu();
}

void MapPartsSearchPoint::GetParts() {
    int& searches = Searches();
    if (searches < 0) return;
    constexpr int mostSearches = 1000;  // a damaged save may hold any number
    // The cap comes before the addition, so that the sum cannot overflow.
    searches = std::min(searches, mostSearches) + 1;
    // The count is at least 1 here, so its negation is always below zero. With a maximum of 3, a
    // stored 2 becomes 3 and is saved as -3; with a larger maximum it stays 3 and the point
    // remains open.
    if (searches >= MItem::GetSearchMax()) searches = -searches;
    if (m_ObjectController) m_ObjectController->SetOpen();
    ShowSearches();
    PlaySound(SELabel::SE_SYSTEM_011);
    FieldMapUISetController::I()->uiFuncWindowManager->GetParts(m_PartsPoint->PartsPointLabel);
    ThrowFinds();
    MQuest::Quest_CheckEnd();
}

void MapPartsSearchPoint::ThrowFinds() {
    const auto& finds = Field::Game().searchPartsList;
    // Each kind of part gets one pick-up that carries the whole count: three of a kind make one
    // object, not three.
    for (int parts = 0; parts < PartsLabel::Num; ++parts) {
        const int count = At(finds, parts);
        if (MapDropItem* pickUp = count != 0 ? MapDropItem::Create("MapDropItem", GetObject()) : nullptr)
            pickUp->Initialize({ITEM_TYPE::PARTS, parts, count}, {speed, delay, addPlayerPosY});
    }
}
