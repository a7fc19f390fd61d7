#pragma once

#include <array>

#include "panels/members/ui_chara_card.h"
#include "rules/party.h"
#include "town/frame/facility_work_state.h"
#include "town/frame/ui_cook_down_price.h"

// A work state that opens on the party's five cards, with or without a price bar below them. A subclass may put a page
// about one member in their place; back then leads from that page to the cards.
class PartyWorkState : public FacilityWorkState {
public:
    void OnBack() override;

    void Fields(auto& f) {
        FacilityWorkState::Fields(f);
        f("charaCard", charaCard);
    }

protected:
    // For BuildPanels: sets up the header and fills the cards. `guide` is the key guide's text while they show.
    void BuildCards(SystemStringLabel title, SystemStringLabel guide);
    virtual void FillCard(UICharaCaed_vertical& card, int position) = 0;
    virtual void FillPriceBar() {}
    void FillCards();  // and the price bar
    void ShowCards();  // one a frame, without the price bar
    WaitUntil CardsStill() const;

    void OpenPage(SystemStringLabel guide);  // the cards make way; the subclass shows the page
    void ReturnToCards();
    bool IsOnPage() const { return m_IsOnPage; }
    virtual void HidePage() {}
    virtual void ReleasePage() {}  // returns what the page has borrowed

    std::array<Ref<UICharaCaed_vertical>, Rules::partySize> charaCard;  // by party position
    Ref<UICookDownPrice> downPrice;                                     // bound by the subclasses that fill it

private:
    Routine ShowPanels() final;
    Routine HidePanels() final;
    void HideCards();

    SystemStringLabel m_CardsGuide{};
    RoutineHandle m_Showing;
    bool m_IsOnPage = false;
};
