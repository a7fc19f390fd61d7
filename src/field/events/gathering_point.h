#pragma once

#include "engine/stage/animation/animator.h"
#include "field/events/map_event_base.h"
#include "tables/all_tables.h"

// Switches the look of a gathering point's model.
class MapPartsPointObjectController final : public Component {
public:
    void SetTrigger(int type);  // the look after 0 to 3 searches
    void SetInit() { animator->SetTrigger("Initialize"); }
    void SetOpen() { animator->SetTrigger("Open"); }
    void SetUsedUp(bool flag) { animator->SetBool("UsedUp", flag); }

    void Fields(auto& f) { f("animator", animator); }

private:
    Ref<Animator> animator;
};

// A place where materials are gathered: once per trip, or more often with a tool.
class MapPartsSearchPoint final : public MapEventBase {
public:
    void OnButtonTap() override;  // starts the player's mining motion, which calls GetParts
    void GetParts();

    void Fields(auto& f) {
        MapEventBase::Fields(f);
        f("effectObject", effectObject);
        f("speed", speed);
        f("delay", delay);
        f("addPlayerPosY", addPlayerPosY);
    }

private:
    void LookUpRow() override;
    void Refresh() override;
    void OnPlayerTriggerEnter() override;
    void OnPlayerTriggerExit() override;

    int& Searches() const;  // negative once the point is used up
    void ShowSearches();
    void ThrowFinds();

    Ref<Object> effectObject;                             // sparkles while there is something to find
    float speed = 0.5f, delay = 1, addPlayerPosY = 0.5f;  // of the pick-ups' flight

    const db::PartsPoint* m_PartsPoint = nullptr;
    Ref<MapPartsPointObjectController> m_ObjectController;
};
