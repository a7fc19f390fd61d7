#include "battle/flow/input/commands.h"

#include "battle/flow/battle_manager.h"
#include "battle/flow/hud/battle_command_buttons.h"
#include "battle/flow/hud/battle_name_window_manager.h"
#include "battle/flow/hud/battle_status_window_manager.h"
#include "battle/rules/actions.h"
#include "rules/game.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

using enum eUIAnimationPlayType;

namespace {

void Announce(const CharacterInfo& member, const qLanguageText& balloon) {
    BattleStatusWindowManager::I()->SetWindowActive(member.saveParam.fID, false);
    BattleStatusWindowManager::I()->SetBalloon(member.saveParam.fID, true, balloon);
}

}  // namespace

void CompleteCommand(const qLanguageText& balloon) {
    CharacterInfo& member = *Battle().activeChara;
    member.guard = member.battleFuncParam.Type == eBattleFuncType::GARD;
    Announce(member, balloon);
    Battle().backCharaList.push_back(&member);
    GameSystem::I()->SetEscapeCallback(nullptr);
}

void GiveAutomaticCommand(CharacterInfo& member) {
    member.guard = false;
    if (!MBattle::CheckFunc(&member)) return member.battleFuncParam.SetNot();
    const bool attacks = Battle().allAtkFlag;
    attacks ? member.battleFuncParam.SetAIAtk() : member.battleFuncParam.SetAI();
    const SystemStringLabel balloon =
        attacks ? SystemStringLabel::TEXT_FUNC_ATTACK : SystemStringLabel::TEXT_FUNC_AIACTION;
    Announce(member, Rules::Row(balloon).text);
}

void HideBalloon(const CharacterInfo& chara) {
    if (chara.characterType == eCharacterType::Player)
        BattleStatusWindowManager::I()->SetBalloon(chara.saveParam.fID, false);
}

void ForgetAim() {
    BattleManager& battle = Battle();
    battle.targetPosX = battle.targetPosY = battle.targetPosEnemyX = battle.targetPosEnemyY = -1;
}

void ShowControls() {
    BattleNameWindowManager::I()->uiAnimation.StartAnimation(START);
    BattleMainCommandButtonManager::I()->StartAnimation(START);
    BattleSubCommandButtonManager::I()->StartAnimation(START);
}

void HideControls() {
    HideMemberControls();
    BattleSubCommandButtonManager::I()->StartAnimation(END);
}

void HideMemberControls() {
    BattleNameWindowManager::I()->uiAnimation.StartAnimation(END);
    BattleMainCommandButtonManager::I()->StartAnimation(END);
}

bool AreMemberControlsMoving() {
    return BattleMainCommandButtonManager::I()->isAnimation() ||
           BattleNameWindowManager::I()->uiAnimation.isAnimation();
}
