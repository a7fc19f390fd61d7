#pragma once

#include <array>

#include "creation/chara_create_page.h"
#include "panels/members/ui_chara_card.h"
#include "rules/party.h"
#include "ui/buttons/ui_button.h"

// The party as five cards: a companion is opened with two taps, or all four are dealt at random.
class CharaCreate_State_CharaList final : public CharaCreatePage {
public:
    void OnCharaSelect(int select_id);
    void OnNext();
    void OnRandom();

    void Fields(auto& f) {
        CharaCreatePage::Fields(f);
        f("windows", windows);
        f("nextButton", nextButton);
        f("randomButton", randomButton);
    }

private:
    Frame BuildPanels() override;
    Routine ShowPanels() override;
    Routine HidePanels() override;
    void ShowParty();
    void Mark(int card, bool selected);

    std::array<Ref<UICharaCaed_vertical>, Rules::partySize> windows;  // by party index
    Ref<UIButton> nextButton, randomButton;
};
