/*
 * Switches a party screen between its character cards and a page opened from them. m_IsOnPage
 * records which of the two is in use, and OnBack reads it to return to the cards or to close the
 * state. The cards appear in turn through a routine of their own, m_Showing, which hiding has to
 * stop and waiting has to include.
 */
#include "town/frame/party_work_state.h"

#include "core/audio/play_sound.h"
#include "ui/animation/clips.h"

void PartyWorkState::BuildCards(SystemStringLabel title, SystemStringLabel guide) {
    m_IsOnPage = false;
    m_CardsGuide = guide;
    Initialize_TopWindow(title, guide);
    Clips::Prepare(charaCard, downPrice);
    FillCards();
}

void PartyWorkState::FillCards() {
    for (int position = 0; position < Rules::partySize; ++position) FillCard(*charaCard[position], position);
    FillPriceBar();
}

void PartyWorkState::ShowCards() {
    m_IsOnPage = false;
    m_Showing = StartRoutine(Clips::ShowInTurn(charaCard));
}

void PartyWorkState::HideCards() {
    // Stopped first, or the routine would go on to show cards that have just been told to hide.
    m_Showing.Stop();
    Clips::Hide(charaCard, downPrice);
    for (const auto& card : charaCard) card->SetEffectHide();
}

WaitUntil PartyWorkState::CardsStill() const {
    // Clips alone are not enough: between two cards none may be playing although the routine has
    // more to show.
    return {[this] { return !m_Showing.IsRunning() && !Clips::IsPlaying(charaCard, downPrice); }};
}

Routine PartyWorkState::ShowPanels() {
    Clips::Show(downPrice);
    ShowCards();
    co_await CardsStill();
}

// The page is hidden by then: only back from the cards closes this state.
Routine PartyWorkState::HidePanels() {
    HideCards();
    co_await CardsStill();
    ReleasePage();
}

void PartyWorkState::OpenPage(SystemStringLabel guide) {
    m_IsOnPage = true;
    HideCards();
    SetGuide(guide);
}

void PartyWorkState::ReturnToCards() {
    HidePage();
    SetGuide(m_CardsGuide);
    // Filled again, since work on the page may have changed what the cards and the price bar show.
    FillCards();
    Clips::Show(downPrice);
    ShowCards();
}

void PartyWorkState::OnBack() {
    if (!m_IsOnPage) return FacilityWorkState::OnBack();
    PlaySound(Sound::cancel);
    ReturnToCards();
}
