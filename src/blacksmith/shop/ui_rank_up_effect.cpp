#include "blacksmith/shop/ui_rank_up_effect.h"

#include "rules/game.h"

void UIRankUpEffect::StartView() {
    m_Enable = true;
    m_WaitTap = false;
    rankText->SetNumber(Rules::Game().shopRank);
    SetActive(true);
    StartRoutine(Play());
}

Routine UIRankUpEffect::Play() {
    uiTapWait->GetObject().SetActive(false);
    animator->Play();
    co_await WaitUntil{[this] { return animator->NormalizedTime() >= 1; }};
    m_WaitTap = true;
    uiTapWait->GetObject().SetActive(true);
    uiTapWait->StartAnimation(eUIAnimationPlayType::START);
}

void UIRankUpEffect::OnTouchScreen() {
    if (m_WaitTap) m_Enable = m_WaitTap = false;
}
