/*
 * Offers pieces in a single list and breaks up the chosen one: a confirmed choice goes to
 * Dismantle, on to ShowResult if runes are gained, and back to the list through OnResultTapped.
 */
#pragma once

#include <vector>

#include "blacksmith/runes/rune_work_list.h"
#include "town/frame/facility_work_state.h"

// Breaks up a piece to get its runes back.
class Town_02_State_Dismantle final : public FacilityWorkState {
public:
    void Fields(auto& f) {
        FacilityWorkState::Fields(f);
        f("scrollParam", m_Pieces);
    }

private:
    void BuildPanels() override;
    Routine ShowPanels() override { return m_Pieces.list.ShowAndWait(); }
    Routine HidePanels() override { return m_Pieces.list.Close(); }

    void Dismantle(const EquipUpgradeInfo& piece);
    void ShowResult(const std::vector<RuneLabel>& received);
    void OnResultTapped();

    RuneWorkList m_Pieces;
};
