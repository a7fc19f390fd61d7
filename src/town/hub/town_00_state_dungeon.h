#pragma once

#include <array>
#include <string>
#include <vector>

#include "catalog/catalog_list.h"
#include "rules/list_rows.h"
#include "tables/DungeonLabel.h"
#include "town/frame/facility_work_state.h"

class UIInfoDungeon;

// The dungeon gate: lists the open dungeons, shows what they hold and sends the party into one.
class Town_00_State_Dungeon final : public FacilityWorkState {
public:
    void DungeonInfoButton(int id);  // a UIInfoDungeon::ButtonID

    void Fields(auto& f) {
        FacilityWorkState::Fields(f);
        f("scrollParam", scrollParam);
        f("dungeonInfoTemplate", dungeonInfoTemplate);
    }

private:
    void BuildPanels() override;
    Routine ShowPanels() override;
    Routine HidePanels() override;

    const std::vector<DungeonLabel>& Rows() const { return scrollParam.Tab() == 0 ? m_DungeonNList : m_DungeonHList; }
    DungeonLabel DungeonAt(int index) const;
    int ShowDetails(int index);
    void AskToSetOut(int index);
    void OnSetOutAnswer(int answer);
    void ShowContents(SystemStringLabel title, std::vector<DungeonDialogInfo> rows);
    void OnSearchSkipAnswer(int answer);
    void OnSearchSkipTaken();

    CatalogList scrollParam;
    std::string dungeonInfoTemplate;

    Ref<UIInfoDungeon> m_InfoDungeon;
    std::vector<DungeonLabel> m_DungeonNList, m_DungeonHList;  // the rows of the normal and of the hard tab
    std::vector<DungeonDialogInfo> m_List;                     // the rows of the materials or monsters dialog
    std::vector<DungeonSkipInfo> m_SkipList;                   // rolled, and granted when its dialog closes
};
