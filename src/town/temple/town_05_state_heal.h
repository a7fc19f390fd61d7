#pragma once

#include "town/frame/party_work_state.h"

// The temple's healing screen: pay to restore one member, or everybody.
class Town_05_State_Heal final : public PartyWorkState {
public:
    void Fields(auto& f) {
        PartyWorkState::Fields(f);
        f("downPrice", downPrice);
    }

private:
    void BuildPanels() override;
    void FillCard(UICharaCaed_vertical& card, int position) override;
    void FillPriceBar() override;

    void OnCharaSelect(int position);
    void OnFullHeal();
    void Heal(int position);
    void ShowPayment();
};
