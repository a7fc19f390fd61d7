#include "battle/flow/round/action_states.h"

#include "battle/flow/battle_manager.h"
#include "battle/flow/input/commands.h"
#include "battle/rules/actions.h"
#include "battle/rules/ai/m_battle_enemy.h"
#include "battle/rules/battle_view.h"
#include "battle/rules/m_battle.h"
#include "rules/game.h"
#include "tables/Effect.h"
#include "tables/Equip.h"
#include "tables/SystemStringLabel.h"

using Text = SystemStringLabel;

namespace {

constexpr double pauseTime = 1;  // seconds after a blow, and before an escape is decided
constexpr float boostedSpeed = 3;

// One swing of activeChara at targetChara, until its pop-ups have ended and the falls are settled.
Routine Blow(Text notice) {
    BattleManager& battle = Battle();
    CharacterInfo &attacker = *battle.activeChara, &defender = *battle.targetChara;
    battle.MarkActor();
    battle.SetCursorPanel(defender, PanelColor::Blue);
    const float hitTime = MBattle::GetWeaponEquip(attacker).HitTiming;
    SwingWeapon(StageOf(attacker, &defender), hitTime);
    battle.ShowNotice(notice, &attacker);
    co_await WaitSeconds{hitTime};
    co_await NextFrame();

    MBattle::StrikeBlow(attacker, defender);
    co_await WaitSeconds{pauseTime};
    co_await battle.PopUpsEnd();
    co_await NextFrame();

    MBattle::DeadCheck(&attacker, defender, true);
    MBattle::DeadCheck(nullptr, attacker, true);
    co_await NextFrame();
    co_await battle.PopUpsEnd();
    for (CharacterInfo* chara : {&attacker, &defender}) {
        ReturnToWaiting(*chara);
        MBattle::UpdateHpMp(chara);
    }
}

Routine EnemyEscape(CharacterInfo& enemy) {
    Battle().ShowNotice(Text::TEXT_FUNC_ESCAPE_ENEMY, &enemy);
    co_await WaitSeconds{pauseTime};
    if (MBattle::EscCheck(0))
        MBattle::RemoveFledEnemy(enemy);
    else
        MBattle::ShowMiss(enemy);
}

// The enemy flies into a rage and goes on with exactly half of its HP.
Routine Boost(CharacterInfo& enemy) {
    constexpr EffectLabel effect = EffectLabel::EFFECT_BTTLE_001;
    const auto hasNoPopUps = [&enemy] { return Battle().battleDamagePoolManager->IsIdle(enemy); };
    Battle().AIFunc = AI_FUNC::BST_PWUP;
    MBattle::DmgView(enemy, Text::TEXT_BATTLE_BOOST, DamageColorType::Other, "red",
                     GlobalDefine::BATTLE_STATE_WAIT_TIME);
    MBattle::EffectView(effect, enemy.characterType, enemy);
    FigureOf(enemy).battleCharacterController->SetAnimatorSpeed(boostedSpeed);
    co_await WaitSeconds{Rules::Row(effect).MaxTime};
    co_await WaitUntil{hasNoPopUps};

    Battle().AIFunc = AI_FUNC::BST_HEAL;
    const int excess = enemy.saveParam.hpNow - MCharaParam::GetParam(enemy, CharaParamType::HpMax) / 2;
    MBattle::AddDamage(enemy, excess, DamageColorType::HpDmg, "blue", false, GlobalDefine::BATTLE_DMG_WAIT_TIME);
    co_await WaitUntil{hasNoPopUps};
    MBattle::UpdateHpMp(&enemy);
}

}  // namespace

ActionStage StageOf(const CharacterInfo& user, const CharacterInfo* target) {
    ActionStage stage;
    stage.user = FigureOf(user).battleCharacterController;
    stage.side = user.characterType;
    stage.weapon = MBattle::GetWeaponEquip(user).EquipLabel;
    if (target && target->characterType != user.characterType)
        stage.opponent = FigureOf(*target).battleCharacterController;
    return stage;
}

void ReturnToWaiting(CharacterInfo& chara) {
    if (chara.saveParam.hpNow > 0 && chara.characterType == eCharacterType::Player)
        Battle().view.PlayMotion(chara, eCharacterAnimationType::wait, false);
}

void LetPartyEscape() {
    BattleManager& battle = Battle();
    battle.activeChara = battle.targetChara = nullptr;
    battle.resultEscape = true;
    battle.ChangeState(BattleState::RESULT);
}

Routine Battle_State_ActAtk::Open() {
    BattleManager& battle = Battle();
    CharacterInfo& attacker = *battle.activeChara;
    battle.MarkActor();
    battle.CounterFlag = false;
    const auto [x, y] = attacker.battleFuncParam.Pos;
    battle.targetChara = MBattle::FindAttackTarget(attacker, x, y);
    if (battle.targetChara) attacker.doubleSkill = SkillLabel::NONE;
    co_return;
}

Routine Battle_State_ActAtk::Run() {
    BattleManager& battle = Battle();
    if (!battle.targetChara) co_return battle.ChangeState(BattleState::ACT_END);
    CharacterInfo &attacker = *battle.activeChara, &target = *battle.targetChara;

    co_await Blow(Text::TEXT_FUNC_ATTACK);
    HideBalloon(attacker);
    if (MBattle::RollPursuit(attacker, target)) {
        co_await NextFrame();
        co_await Blow(Text::TEXT_FUNC_ADDATTACK);
    }
    if (MBattle::RollCounter(attacker, target)) {
        battle.CounterFlag = true;
        std::swap(battle.activeChara, battle.targetChara);
        co_await NextFrame();
        co_await Blow(Text::TEXT_FUNC_COUNTER);
        std::swap(battle.activeChara, battle.targetChara);
        battle.CounterFlag = false;
    }
    for (CharacterInfo* chara : {&attacker, &target})
        if (chara->saveParam.hpNow > 0) chara->setGuats = false;
    battle.ChangeState(BattleState::ACT_END);
}

Routine Battle_State_ActEsc::Run() {
    BattleManager& battle = Battle();
    CharacterInfo& member = *battle.activeChara;
    battle.CounterFlag = false;
    battle.DelAllCursorPanel();
    battle.ShowNotice(Text::TEXT_FUNC_ESCAPE, &member);
    co_await WaitSeconds{pauseTime};
    if (MBattle::EscCheck(0)) co_return LetPartyEscape();
    MBattle::ShowMiss(member);
    MBattle::UpdateHpMp(&member);
    battle.ChangeState(BattleState::ACT_END);
}

Routine Battle_State_ActAI::Open() {
    Battle().CounterFlag = false;
    MBattle::SetTargetList(*Battle().activeChara);
    Battle().MarkActor();
    co_return;
}

Routine Battle_State_ActAI::Run() {
    BattleManager& battle = Battle();
    CharacterInfo& actor = *battle.activeChara;
    MBattleEnemy::SetFunc();
    co_await NextFrame();

    switch (battle.AIFunc) {
        case AI_FUNC::ATK:
            actor.battleFuncParam.SetAtk(battle.AITargetX, battle.AITargetY);
            co_return battle.ChangeState(BattleState::ACT_ATK);
        case AI_FUNC::SKL:
            actor.battleFuncParam.SetSkill(battle.AISkillLabel, battle.AITargetX, battle.AITargetY);
            co_return battle.ChangeState(BattleState::ACT_SKILL);
        case AI_FUNC::DEF:
            actor.guard = true;
            actor.battleFuncParam.SetGuard();
            break;
        case AI_FUNC::ESC:
            co_await EnemyEscape(actor);
            break;
        case AI_FUNC::BST:
            co_await Boost(actor);
            break;
        default:
            break;
    }
    battle.AIFunc = AI_FUNC::END;
    battle.ChangeState(BattleState::ACT_END);
}
