#pragma once

#include <array>
#include <vector>

#include "catalog/catalog_list.h"
#include "tables/ArenaLabel.h"
#include "town/arena/arena_panels.h"
#include "town/frame/facility_work_state.h"

// The entry for a fight: first an arena, then one of its leagues. The battle opens over this scene and returns to it.
class Town_06_State_Arena final : public FacilityWorkState {
public:
    void OnBack() override;

    void Fields(auto& f) {
        FacilityWorkState::Fields(f);
        f("uiArenaLagueAnimation", uiArenaLagueAnimation);
        f("uiArenaLagueButton", uiArenaLagueButton);
        f("scrollParam", m_List);
        f("m_InfoArena", m_InfoArena);
    }

private:
    void BuildPanels() override;
    Routine ShowPanels() override;
    Routine HidePanels() override;

    void Initialize_Arena();
    void OnCommandButton(int id);
    void ReturnToArenas();
    void BindRow(const CatalogList::RowView& row);
    int ShowLeague(int index);
    void AskToFight(int index);
    void OnAnswer(int answer);

    Routine _BattleStartEnumerator();
    Routine _BattleDestroyEnumerator();

    Ref<UIAnimation> uiArenaLagueAnimation;
    std::array<Ref<UIButton>, ArenaLabel::Num - 1> uiArenaLagueButton;  // sprite 0 while open, 1 while locked
    CatalogList m_List;
    Ref<UIInfoArena> m_InfoArena;

    std::vector<ArenaLeagueLabel> m_Leagues;
};
