#pragma once

// The events that connect a map to the story and to other maps. Each is present while its row's flag condition holds.

#include "engine/stage/animation/animator.h"
#include "field/events/map_event_base.h"
#include "field/figures/map_character_controller.h"
#include "tables/all_tables.h"

// A spot that starts a script: at a tap, or as soon as the player steps on it.
class MapEventPoint final : public MapEventBase {
public:
    void Update() override;
    void OnButtonTap() override;

    void Fields(auto& f) {
        MapEventBase::Fields(f);
        f("sign", m_Sign, Optional);
    }

private:
    void LookUpRow() override;
    void Refresh() override;
    void OnPlayerTriggerEnter() override;
    void OnPlayerTriggerStay() override;
    void OnPlayerTriggerExit() override;

    Ref<Object> m_Sign;  // shown while the point waits for a tap, and hidden during scripts
    const db::EventPoint* m_EventPoint = nullptr;
    bool m_Touched = false;  // the player has entered, and the script has not started yet
};

// A person whom scripts can move, turn, show and hide.
class MapNpcPoint final : public MapEventBase {
public:
    void SetCharaView(bool flag);
    void SetDirectFreezeFlag(bool flag);

    void Fields(auto& f) {
        MapEventBase::Fields(f);
        f("initDirect", initDirect);
        f("figureScale", figureScale);
        f("charaController", charaController, Optional);
        f("colliderObject", colliderObject);
    }

    Ref<MapCharacterController> charaController;  // created from the row unless the scene has one

private:
    void LookUpRow() override;
    void Refresh() override;
    // It has no action, and must not take the OK button from an event that has one.
    void OnPlayerTriggerEnter() override {}
    void OnPlayerTriggerExit() override {}

    eDirect initDirect = eDirect::Up;
    float figureScale = 1;
    Ref<Object> colliderObject;
    const db::Npc* m_Npc = nullptr;
};

// A thing that starts a script at a tap, and that scripts can show, hide and animate.
class MapEventObject final : public MapEventBase {
public:
    void SetObjectView(bool flag);
    void StartAnimation(std::string_view name);
    void OnButtonTap() override;

    void Fields(auto& f) {
        MapEventBase::Fields(f);
        f("animator", animator, Optional);
        f("colliderObject", colliderObject, Optional);
        f("viewObject", viewObject, Optional);
    }

private:
    void LookUpRow() override;
    void Refresh() override;

    Ref<Animator> animator;
    Ref<Object> colliderObject, viewObject;
    const db::EventObject* m_EventObject = nullptr;
};

// An exit, and the place where links to it arrive.
class MapJumpPoint final : public MapEventBase {
public:
    const db::MapPointLink* GetMapPointLink() const { return m_MapPointLink; }
    glm::vec3 ArrivalPosition() const { return pointPosition->WorldPosition(); }
    void OnButtonTap() override;

    void Fields(auto& f) {
        MapEventBase::Fields(f);
        f("pointPosition", pointPosition);
        f("arrow", m_Arrow, Optional);
    }

private:
    void LookUpRow() override;
    void Refresh() override;
    void OnPlayerTriggerEnter() override;
    void OnPlayerTriggerExit() override;

    Ref<Object> pointPosition;
    Ref<Object> m_Arrow;  // drawn pointing right; turned away from the arrival
    const db::MapPointLink* m_MapPointLink = nullptr;
};
