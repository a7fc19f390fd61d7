#include "battle/flow/input/battle_state_player.h"

#include "battle/flow/battle_manager.h"
#include "battle/flow/hud/battle_command_buttons.h"
#include "battle/flow/hud/battle_status_window_manager.h"
#include "battle/flow/input/commands.h"
#include "battle/flow/input/target_choice.h"
#include "battle/rules/actions.h"
#include "battle/rules/m_battle.h"
#include "core/audio/play_sound.h"
#include "rules/game.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

namespace {

bool HasCommand(const CharacterInfo& member) { return member.battleFuncParam.Type != eBattleFuncType::NONE; }

// Returns the first member who can act and has no command yet. Those before it who cannot act are marked so.
CharacterInfo* ActiveCharaSearch() {
    for (CharacterInfo* member : Battle().playerList) {
        if (HasCommand(*member)) continue;
        if (MBattle::CheckFunc(member)) return member;
        member->battleFuncParam.SetNot();
    }
    return nullptr;
}

// While an automatic mode is on, nobody is left waiting for a command.
void AutoAttackCheck() {
    if (!Battle().IsAutomatic()) return;
    Battle().activeChara = nullptr;
    for (CharacterInfo* member : Battle().playerList)
        if (!HasCommand(*member)) GiveAutomaticCommand(*member);
}

void ShowAttackTarget() {
    BattleManager& battle = Battle();
    battle.targetPosEnemyX = battle.targetPosX;
    battle.targetPosEnemyY = battle.targetPosY;
    battle.MarkActor();
    for (const CharacterInfo* enemy : battle.targetList.charaList)
        battle.SetCursorTarget(eCharacterType::Enemy, enemy->BtlPosX, enemy->BtlPosY, false);
    ShowAim(RangeLabel::RANGE_01, battle.haveAnalize);
}

// Input stays on until the next update. With nobody waiting, a second tap or the back key in this frame does nothing.
void Reopen() {
    Battle().activeChara = nullptr;
    Battle().ReStartState();
}

void GoOnToNextMember(SystemStringLabel balloon) {
    PlaySound(Sound::confirm);
    CompleteCommand(Rules::Row(balloon).text);
    Reopen();
}

void OpenMenu(BattleState menu) {
    PlaySound(Sound::confirm);
    GameSystem::I()->SetEscapeCallback(nullptr);
    Battle().ChangeState(menu);
}

void StopListening() {
    Battle().setBlueCursorPosCallback = nullptr;
    BattleSubCommandButtonManager::I()->OfferTactics(nullptr);
    GameSystem::I()->SetEscapeCallback(nullptr);
}

}  // namespace

Routine Battle_State_Player::Open() {
    BattleManager& battle = Battle();
    battle.activeChara = ActiveCharaSearch();
    AutoAttackCheck();
    if (!battle.activeChara) co_return;

    const CharacterInfo& member = *battle.activeChara;
    BattleStatusWindowManager::I()->SetWindowActive(member.saveParam.fID, true);
    HideBalloon(member);

    MBattle::SetTargetList(member);
    const int first = MBattle::GetHpParMinTarget(battle.targetPosEnemyX, battle.targetPosEnemyY);
    battle.targetNo = -1;
    MoveAim(battle.targetList.charaList[first]->battleNo);
    ShowAttackTarget();
    battle.setBlueCursorPosCallback = {this, &Battle_State_Player::OnBlueCursorPosPlayer};

    OfferCommands();
    ShowControls();
}

void Battle_State_Player::OfferCommands() {
    using enum eBattleMainCommandButton;
    const BattleManager& battle = Battle();
    // The buttons can be on screen when nobody waits for a command: after a retry, or as the input closes.
    const auto whileWaiting = [this](auto handler) {
        return Callback<>(this, [handler] {
            if (Battle().GetState() == BattleState::PLAYER && Battle().activeChara) handler();
        });
    };
    auto& buttons = *BattleMainCommandButtonManager::I();
    buttons.SetCallback(ATTACK, whileWaiting([this] { OnAttackButton(); }));
    buttons.SetCallback(SKILL, whileWaiting([] { OpenMenu(BattleState::PLAYER_SKILL); }));
    buttons.SetCallback(ITEM, whileWaiting([] { OpenMenu(BattleState::PLAYER_ITEM); }));
    buttons.SetCallback(DEFEND, whileWaiting([this] { OnDefendButton(); }));
    buttons.SetCallback(ESCAPE, whileWaiting([this] { OnEscapeButton(); }));
    buttons.SetButtonInterractable(SKILL, !battle.activeChara->StateCheck(StateLabel::SIRN));
    buttons.SetButtonInterractable(ESCAPE, battle.GetEscapeEnable());
    buttons.ShowAttackIcons(*battle.activeChara);
    BattleSubCommandButtonManager::I()->OfferTactics(whileWaiting([] { OpenMenu(BattleState::PLAYER_AI); }));

    const bool canGoBack = !battle.backCharaList.empty();
    const Callback<> back = canGoBack ? whileWaiting([this] { OnBackButton(); }) : nullptr;
    buttons.OfferBack(canGoBack);
    buttons.SetCallback(BACK, back);
    GameSystem::I()->SetEscapeCallback(back);
}

Routine Battle_State_Player::Run() {
    while (Battle().activeChara) {
        AutoAttackCheck();
        co_await NextFrame();
    }
    StopListening();
    HideMemberControls();
    Battle().backCharaList.clear();
    co_await WaitUntil{[] { return !AreMemberControlsMoving(); }};
    co_await WaitFrames{2};
    Battle().ChangeState(BattleState::ACT_START);
}

Routine Battle_State_Player::Close() {
    StopListening();
    co_return;
}

void Battle_State_Player::OnAttackButton() {
    Battle().activeChara->battleFuncParam.SetAtk(Battle().targetPosX, Battle().targetPosY);
    GoOnToNextMember(SystemStringLabel::BUTTON_ATTACK);
}

void Battle_State_Player::OnDefendButton() {
    Battle().activeChara->battleFuncParam.SetGuard();
    GoOnToNextMember(SystemStringLabel::BUTTON_GUARD);
}

void Battle_State_Player::OnEscapeButton() {
    Battle().activeChara->battleFuncParam.SetEscape();
    GoOnToNextMember(SystemStringLabel::BUTTON_ESCAPE);
}

void Battle_State_Player::OnBackButton() {
    BattleManager& battle = Battle();
    PlaySound(Sound::cancel);
    CharacterInfo& previous = *battle.backCharaList.back();
    battle.backCharaList.pop_back();
    previous.battleFuncParam.Initialize();
    previous.guard = false;
    BattleStatusWindowManager::I()->SetWindowActive(battle.activeChara->saveParam.fID, false);
    Reopen();
}

void Battle_State_Player::OnBlueCursorPosPlayer(int pos) {
    if (!Battle().activeChara) return;
    if (!MoveAim(pos)) return OnAttackButton();
    PlaySound(Sound::confirm);
    ShowAttackTarget();
}
