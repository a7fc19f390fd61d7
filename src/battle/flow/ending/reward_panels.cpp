#include "battle/flow/ending/reward_panels.h"

#include "battle/flow/battle_manager.h"
#include "panels/members/ui_chara_card.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"
#include "ui/lists/ui_scroll_list_child_one.h"

void BattleDropItemInfoManager::StartAnimation() {
    hideObject->SetActive(true);
    const auto bind = [](int index, Object& row) {
        row.GetComponent<UIScrollListChild_One>()->UpdateParam(Battle().dropItemList[index]);
    };
    scrollParam.scrollList->Initialize(static_cast<int>(Battle().dropItemList.size()), scrollParam,
                                       SystemStringLabel::LABEL_DIALOG_BOOTY_TITLE, {this, bind}, nullptr);
    Clips::Show(filterAnimation, uiTapWait);
}

Routine BattleDropItemInfoManager::EndAnimation() {
    Clips::Hide(filterAnimation, uiTapWait);
    scrollParam.scrollList->EndAnimation();
    co_await scrollParam.scrollList->EndAnimationWait();
    co_await Clips::Still(filterAnimation, uiTapWait);
    hideObject->SetActive(false);
}

void BattleDropExpinfoManager::SetParam(int id, const CharacterInfo& member, int gain) {
    charaCaed[id]->SetParamBattleResult(member, gain);
}

void BattleDropExpinfoManager::StartLvUpEffect(int id) {
    charaCaed[id]->lvupEffect->SetActive(false);
    charaCaed[id]->lvupEffect->SetActive(true);
}

Routine BattleDropExpinfoManager::StartAnimation() {
    hideObject->SetActive(true);
    Clips::Prepare(charaCaed);
    co_await Clips::ShowInTurn(charaCaed, 2);
    co_await Clips::Still(charaCaed);
}

Routine BattleDropExpinfoManager::EndAnimation() {
    Clips::Hide(charaCaed);
    co_await Clips::Still(charaCaed);
    hideObject->SetActive(false);
}
