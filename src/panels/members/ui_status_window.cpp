#include "panels/members/ui_status_window.h"

#include "panels/members/member_fill.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "tables/State.h"

using enum eUIAnimationPlayType;

void UIStatusWindowIcon::SetParam(const UIStatusIconParam& param) {
    const bool isShown = MBattle::GetStateIconCheck(param.label, param.num);
    SetView(isShown);
    if (!isShown) return;
    Panel::SetIcon(iconImage, Rules::Row(param.label).IconName);
    numText->SetNumber(param.num);
}

void UIStatusWindowIcon::SetView(bool flag) {
    iconImage->GetObject().SetActive(flag);
    numText->GetObject().SetActive(flag);
}

void StatusIconPages::Collect(const CharacterInfo& chara) {
    m_StatusList.clear();
    Rules::ForEachLabel<StateLabel>([&](StateLabel state) {
        const int turns = chara.StateGetTurn(state);
        if (MBattle::GetStateIconCheck(state, turns)) m_StatusList.push_back({state, turns});
    });
}

void StatusIconPages::Show(std::span<const Ref<UIStatusWindowIcon>> slots, int page) {
    const int perPage = static_cast<int>(slots.size()), count = static_cast<int>(m_StatusList.size());
    if (perPage == 0) return;
    const int pages = (count + perPage - 1) / perPage;
    m_Page = pages > 0 && page > 0 ? page % pages : 0;
    for (int i = 0; i < perPage; ++i) {
        const int entry = m_Page * perPage + i;
        slots[i]->SetParam(entry < count ? m_StatusList[entry] : UIStatusIconParam{});
    }
}

void UIStatusWindow::SetChara(const CharacterInfo* pCharaInfo) {
    m_pCharaInfo = pCharaInfo;
    GetObject().SetActive(pCharaInfo != nullptr);
    if (!pCharaInfo) return;
    ShowFace();
    nameText->SetText(pCharaInfo->saveParam.sName);
    Panel::SetHp(hpNowText, nullptr, *hpGuage, *pCharaInfo);
    Panel::SetMp(mpNowText, nullptr, *mpGuage, *pCharaInfo);
    m_States.Collect(*pCharaInfo);
    SetStatePage(m_States.Page());
    SetDead(pCharaInfo->saveParam.hpNow < 1);
}

void UIStatusWindow::SetActive(bool flag) {
    if (flag == m_Active) return;
    m_Active = flag;
    uiAnimation.StartAnimation(flag ? START : END);
    SetSelect(flag);
}

void UIStatusWindow::SetSelect(bool flag) { flag ? selectAnimation->Play() : selectAnimation->Stop(); }

void UIStatusWindow::SetUIActive() {
    uiAnimation.SkipAnimation(START);
    SetSelect(false);
    SetDead(false);
    SetBalloon(false);
}

void UIStatusWindow::SetBalloon(bool flag) {
    balloonUIAnimation.SetActive(flag);
    if (flag) balloonUIAnimation.StartAnimation(START, true, true);
    ShowFace();
}

void UIStatusWindow::SetBalloon(bool flag, std::string jp, std::string en) {
    if (!jp.empty() || !en.empty()) balloonText->SetTexts(std::move(jp), std::move(en));
    SetBalloon(flag);
}

void UIStatusWindow::ShowFace() {
    if (m_pCharaInfo) Panel::SetFace(faceImage, *m_pCharaInfo, balloonUIAnimation.GetActive() ? 1 : 0);
}
