#include "battle/flow/round/round_states.h"

#include "battle/flow/battle_manager.h"
#include "battle/flow/hud/battle_command_buttons.h"
#include "battle/flow/hud/battle_name_window_manager.h"
#include "battle/flow/hud/battle_status_window_manager.h"
#include "battle/flow/input/commands.h"
#include "battle/rules/actions.h"
#include "core/game/global_param.h"
#include "core/packages/pool_resources.h"
#include "core/scenes/scene_change_manager.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"

using enum eUIAnimationPlayType;

namespace {

void SetBackground(const std::string& name) {
    if (name.empty()) return;
    if (SpritePtr picture = Pool_Resources::I().Load2Data<Sprite>("battle_bg", name))
        Battle().backGroundImage->sprite = std::move(picture);
}

bool IsRoundRunning() {
    const BattleState state = Battle().GetState();
    const bool isActing = state >= BattleState::ACT_START && state <= BattleState::ACT_END;
    return (isActing || state == BattleState::TURN) && SceneChangeManager::I()->isIdle();
}

void PrepareControls() {
    BattleManager* battle = &Battle();
    BattleSubCommandButtonManager::I()->Initialize({battle, &BattleManager::OnAllAtk},
                                                   {battle, &BattleManager::OnAutoAtk}, IsRoundRunning);
    BattleDebugCommandButtonManager::I()->Initialize();
    BattleMainCommandButtonManager::I()->Initialize();
    BattleNameWindowManager::I()->uiAnimation.SkipAnimation(END);
}

bool HasFallen(eCharacterType side) { return Battle().CountStanding(side) == 0; }

BattleState StateOfAction(const CharacterInfo& actor) {
    if (!MBattle::CheckFunc(&actor)) return BattleState::ACT_END;
    if (actor.characterType == eCharacterType::Enemy) return BattleState::ACT_AI;
    const BattleFuncParam& command = actor.battleFuncParam;
    switch (command.Type) {
        case eBattleFuncType::AI:
        case eBattleFuncType::AI_ATK:
            return BattleState::ACT_AI;
        case eBattleFuncType::ATK:
            return BattleState::ACT_ATK;
        case eBattleFuncType::SKILL:
            return command.ID > 0 ? BattleState::ACT_SKILL : BattleState::ACT_END;
        case eBattleFuncType::ITEM:
            return command.ID > 0 ? BattleState::ACT_ITEM : BattleState::ACT_END;
        case eBattleFuncType::ESC:
            return BattleState::ACT_ESC;
        default:
            return BattleState::ACT_END;
    }
}

}  // namespace

Routine Battle_State_Init::Open() {
    uiAnime.StartAnimation(START, false);
    SetBackground(GlobalParam::I()->enemyUnitBGName);
    MBattle::SetUpBattle(Battle().GetEnemyUnitLabel());
    PrepareControls();
    co_await NextFrame();

    Battle().PlayBGM();
    SceneChangeManager::I()->StartFadeIn();
    GameSystem::I()->SetEscapeCallback(nullptr);
    const UIAnimationController& statusBar = BattleStatusWindowManager::I()->uiAnimation;
    Clips::Show(statusBar);
    co_await ShowFirstStrike();
    co_await Clips::Still(statusBar);
    co_await SceneChangeManager::FadeEnd();
}

Routine Battle_State_Init::ShowFirstStrike() {
    const eCharacterType first = Battle().firstAttackType;
    if (first != eCharacterType::Player && first != eCharacterType::Enemy) co_return;
    GlobalDefine::LabelSetText(textEffectText, first == eCharacterType::Player
                                                   ? SystemStringLabel::TEXT_BATTLE_PLAYER_FIRST
                                                   : SystemStringLabel::TEXT_BATTLE_ENEMY_FIRST);
    if (first == eCharacterType::Enemy) textEffectText->gradient = ambushGradient;
    co_await WaitSeconds{0.1};
    Clips::Show(uiAnime);
    co_await Clips::Still(uiAnime);
    co_await WaitSeconds{1};
    Clips::Hide(uiAnime);
    co_await Clips::Still(uiAnime);
}

Routine Battle_State_Init::Run() {
    World::Current().clock.timeScale = GlobalDefine::BATTLE_TIME_SCALE;
    Battle().ChangeState(BattleState::TURN);
    co_return;
}

Routine Battle_State_Turn::Open() {
    Battle().DelAllCursorPanel();
    MBattle::RoundUpkeep();
    co_await Battle().PopUpsEnd();
}

Routine Battle_State_Turn::Run() {
    BattleManager& battle = Battle();
    if (battle.firstAttackType == eCharacterType::Enemy) {
        BattleSubCommandButtonManager::I()->StartAnimation(START);
        battle.ChangeState(BattleState::ACT_START);
    } else if (HasFallen(eCharacterType::Player) || HasFallen(eCharacterType::Enemy)) {
        battle.ChangeState(BattleState::ACT_END);
    } else if (battle.IsAutomatic()) {
        for (CharacterInfo* member : battle.playerList) GiveAutomaticCommand(*member);
        battle.ChangeState(BattleState::ACT_START);
    } else {
        ForgetAim();
        battle.ChangeState(BattleState::PLAYER);
    }
    co_return;
}

Routine Battle_State_ActStart::Open() {
    Battle().DelAllCursorPanel();
    MBattle::GatherActors();
    co_return;
}

Routine Battle_State_ActStart::Run() {
    BattleManager& battle = Battle();
    if (battle.activeCharaList.empty()) {
        battle.firstAttackType = eCharacterType::Max;
        battle.ChangeState(BattleState::TURN);
        co_return;
    }
    battle.activeChara = battle.activeCharaList.front();
    battle.activeCharaList.erase(battle.activeCharaList.begin());
    battle.activeChara->turnFunc = true;
    battle.ChangeState(StateOfAction(*battle.activeChara));
}

Routine Battle_State_ActEnd::Run() {
    BattleManager& battle = Battle();
    if (battle.activeChara) HideBalloon(*battle.activeChara);
    battle.activeChara = battle.targetChara = nullptr;
    battle.targetList.charaList.clear();
    if (HasFallen(eCharacterType::Player))
        battle.ChangeState(BattleState::LOSE);
    else
        battle.ChangeState(HasFallen(eCharacterType::Enemy) ? BattleState::RESULT : BattleState::ACT_START);
    co_return;
}
