#include "battle/flow/hud/battle_status_window_manager.h"

#include "panels/members/ui_status_window.h"
#include "rules/game.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

void BattleStatusWindowManager::SetChara(int no, CharacterInfo* chara) { statusController[no]->SetChara(chara); }
void BattleStatusWindowManager::SetWindowActive(int no, bool flag) { statusController[no]->SetActive(flag); }
void BattleStatusWindowManager::SetStatePage(int no, int page) { statusController[no]->SetStatePage(page); }

void BattleStatusWindowManager::SetBalloon(int no, bool flag) {
    if (HasWindow(no)) statusController[no]->SetBalloon(flag);
}

void BattleStatusWindowManager::SetBalloon(int no, bool flag, const qLanguageText& text) {
    if (HasWindow(no)) statusController[no]->SetBalloon(flag, text.ja, text.en);
}

void BattleStatusWindowManager::SetBalloon(int no, bool flag, SystemStringLabel text) {
    if (text == SystemStringLabel::NONE) return SetBalloon(no, flag);
    SetBalloon(no, flag, Rules::Row(text).text);
}
