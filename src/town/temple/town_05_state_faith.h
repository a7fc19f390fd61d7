#pragma once

#include "catalog/catalog_list.h"
#include "town/frame/party_work_state.h"

// The change of faith: first a member, then one of the gods.
class Town_05_State_Faith final : public PartyWorkState {
public:
    void Fields(auto& f) {
        PartyWorkState::Fields(f);
        f("scrollParam", m_List);
    }

private:
    void BuildPanels() override;
    void FillCard(UICharaCaed_vertical& card, int position) override;
    void HidePage() override { m_List.Hide(); }
    void ReleasePage() override { m_List.Release(); }

    void OnCharaSelect(int position);
    void BindRow(const CatalogList::RowView& row);
    int ShowGod(int index);
    void ChooseGod(int index);

    CatalogList m_List;
    int m_SelectCard = 0;  // party position
};
