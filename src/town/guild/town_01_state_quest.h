#pragma once

#include <string_view>

#include "catalog/quest_list.h"
#include "town/frame/facility_work_state.h"

// The quest board. Accepting, giving up and reporting each run the quest's script from an entry of their own.
class Town_01_State_Quest final : public FacilityWorkState {
public:
    void Fields(auto& f) {
        FacilityWorkState::Fields(f);
        f("scrollParam", m_Quests);
        f("questClearEffect", questClearEffect);
    }

private:
    void BuildPanels() override;
    Routine ShowPanels() override { return m_Quests.list.ShowAndWait(); }
    Routine HidePanels() override;

    void OnConfirm(EventListLabel quest);
    void Discuss(EventListLabel quest, bool isAccepted);
    void Report(EventListLabel quest);
    void RunScript(EventListLabel quest, std::string_view entry);
    void _ScpEnd();

    QuestList m_Quests;
    Ref<Object> questClearEffect;  // the report's script plays it
};
