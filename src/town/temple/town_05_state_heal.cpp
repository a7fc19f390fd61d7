#include "town/temple/town_05_state_heal.h"

#include "core/audio/play_sound.h"
#include "rules/m_func.h"
#include "tables/SystemStringLabel.h"
#include "town/temple/temple_rules.h"
#include "ui/bars/top_window_controller.h"

using Rules::Member;
using Text = SystemStringLabel;

void Town_05_State_Heal::BuildPanels() { BuildCards(Text::SCENE_TITLE_HEAL, Text::ANNOUNCE_HOSPITAL01); }

void Town_05_State_Heal::FillCard(UICharaCaed_vertical& card, int position) {
    card.SetParamHeal(Member(position), {this, &Town_05_State_Heal::OnCharaSelect}, position,
                      MFunc::GetHealMoney(Member(position)));
}

void Town_05_State_Heal::FillPriceBar() {
    downPrice->Initialize(Text::TEXT_HEALPRICE, Text::BUTTON_ALLHEAL, Temple::PartyHealPrice(),
                          {this, &Town_05_State_Heal::OnFullHeal});
}

void Town_05_State_Heal::OnCharaSelect(int position) {
    PlaySound(Sound::confirm);
    Heal(position);
    ShowPayment();
}

void Town_05_State_Heal::OnFullHeal() {
    for (int position = 0; position < Rules::partySize; ++position) Heal(position);
    ShowPayment();
}

void Town_05_State_Heal::Heal(int position) {
    if (Temple::Heal(Member(position))) charaCard[position]->PlayHealEffect();
}

// All cards, because the money that is left may no longer pay for the others.
void Town_05_State_Heal::ShowPayment() {
    PlaySound(Sound::payment);
    TopWindow_Controller::I()->UpdateParam();
    FillCards();
}
