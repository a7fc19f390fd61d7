#pragma once

#include <string>

#include "engine/stage/animation/animator.h"
#include "field/events/map_event_base.h"
#include "tables/all_tables.h"

// Sets a parameter of its object's animator when that leaves a state.
class MapTreasureAnimationStateController final : public Component {
public:
    void OnAwake() override;

    void Fields(auto& f) {
        f("ExitStateName", ExitStateName);
        f("SetBoolParametersName", SetBoolParametersName);
    }

private:
    std::string ExitStateName, SetBoolParametersName;
};

// A chest, opened once per game. If the bag has no room for all of its contents, the player may leave it closed.
class MapTreasurePoint final : public MapEventBase {
public:
    void OnButtonTap() override;

    void Fields(auto& f) {
        MapEventBase::Fields(f);
        f("treasureBoxAnimator", treasureBoxAnimator, Optional);
    }

private:
    void LookUpRow() override;
    void Refresh() override;
    void OnPlayerTriggerEnter() override;
    void OnPlayerTriggerExit() override;

    bool& Opened() const;
    Routine Open();
    void ShowContents();
    void OnAnswer(int take);
    Routine Decline();
    Routine Finish();

    Ref<Animator> treasureBoxAnimator;
    const db::Treasure* m_Treasure = nullptr;
};
