#include "battle/flow/hud/battle_name_window_manager.h"

#include "core/audio/play_sound.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "panels/details/ui_info_enemy.h"
#include "rules/game.h"
#include "rules/m_chara_param.h"
#include "tables/Enemy.h"
#include "tables/EnemyCategory.h"

using enum eUIAnimationPlayType;

void BattleNameWindowManager::OnAwake() {
    uiAnimation.StartAnimation(START, false);
    leftButton->SetCallback(onArrow, -1);
    rightButton->SetCallback(onArrow, 1);
    infoButton->SetCallback({this, &BattleNameWindowManager::OnInfoButton});
}

void BattleNameWindowManager::SetParam(const CharacterInfo& target, bool infoButtonEnabled) {
    m_Enemy = target.enemyLabel;
    infoButton->SetActive(infoButtonEnabled && target.characterType == eCharacterType::Enemy);
    GlobalDefine::LabelSetText(nameText, std::string(MCharaParam::GetNameJp(target)),
                               std::string(MCharaParam::GetNameEn(target)));
    ShowKinds(target);
    m_States.Collect(target);
    m_States.Show(stateIcon, 0);
}

void BattleNameWindowManager::ShowKinds(const CharacterInfo& target) {
    for (const auto& icon : typeIcon) icon->SetEnabled(false);
    const auto& kinds = Rules::Row(target.enemyLabel).EnemyCategory;
    auto icon = typeIcon.begin();
    for (const EnemyCategoryLabel kind : {kinds[1], kinds[0]}) {
        if (kind == EnemyCategoryLabel::NONE) continue;
        (*icon)->sprite = GlobalParam::I()->GetSystemAtlas01(Rules::Row(kind).IconName);
        (*icon++)->SetEnabled(true);
    }
}

void BattleNameWindowManager::SetCursorEnable(bool flag) {
    for (UIButton* arrow : {leftButton.Get(), rightButton.Get()}) {
        arrow->SetActive(flag);
        if (flag) arrow->StartAnimation(IDLE);
    }
}

void BattleNameWindowManager::OnInfoButton() {
    PlaySound(Sound::confirm);
    OpenInfo(m_Enemy, false);
}

void BattleNameWindowManager::LibraryOpen(const CharacterInfo& enemy) {
    PlaySound(Sound::confirm);
    OpenInfo(enemy.enemyLabel, true);
}

// The back key closes the panel; otherwise it would take a command back behind it.
void BattleNameWindowManager::OpenInfo(EnemyLabel enemy, bool revealsAll) {
    if (!IsInfoOpen()) m_BackKey = GlobalParam::I()->escapeCallback;
    GameSystem::I()->SetEscapeCallback({this, &BattleNameWindowManager::OnEndInfoButton});
    enemyInfoBG->GetObject().SetActive(true);
    enemyInfo->Initialize(enemy, true, "UI", true, revealsAll);
}

void BattleNameWindowManager::OnEndInfoButton() {
    PlaySound(Sound::cancel);
    GameSystem::I()->SetEscapeCallback(std::exchange(m_BackKey, {}));
    enemyInfo->SetView(false);
    enemyInfoBG->GetObject().SetActive(false);
}
