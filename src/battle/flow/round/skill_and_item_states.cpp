/*
 * Carries out a skill or an item on a range of cells, from finding the targets to paying. Open()
 * has the subclass Prepare() the action, aims it and leaves the outcome in m_TargetChara and
 * m_IsUsed. Run() then performs it, settles the falls and calls Finish(); an action that cannot be
 * used goes straight to Finish(). During Perform() the presentation calls back into Strike() and
 * waits for the routines collected in m_Strikes.
 */
#include "battle/flow/round/skill_and_item_states.h"

#include <algorithm>

#include "battle/flow/battle_manager.h"
#include "battle/flow/input/commands.h"
#include "battle/flow/input/target_choice.h"
#include "battle/flow/round/action_states.h"
#include "battle/rules/actions.h"
#include "battle/rules/item_rules.h"
#include "battle/rules/m_battle.h"
#include "battle/rules/skill_rules.h"
#include "rules/game.h"
#include "tables/Item.h"
#include "tables/Skill.h"

Routine Battle_State_ActRanged::Open() {
    BattleManager& battle = Battle();
    m_User = battle.activeChara;
    m_IsUsed = true;
    m_HasLeft = false;
    battle.MarkActor();
    m_Action = Prepare();
    battle.uiFuncWindowManager->SetParam(*m_Action.name, m_Action.icon, -1);
    HideMemberControls();

    // The cell stored with the command may hold nobody. Then one of the reachable combatants is
    // drawn at random and the range is laid around its cell instead. Prepare() has to come first,
    // since it supplies both the range and the target list.
    Aim({m_User->battleFuncParam.Pos[0], m_User->battleFuncParam.Pos[1]});
    // Such an action counts as used even with nobody in range, because m_IsUsed keeps the true set
    // above.
    if (!m_Action.needsTarget)
        co_return battle.SetCursorPanel(m_User->characterType, m_Aim.x, m_Aim.y, PanelColor::Blue);

    const auto& reachable = battle.targetList.charaList;
    if (m_TargetChara.empty() && !reachable.empty()) {
        const CharacterInfo* other =
            reachable[RandomTableManager::I()->GetRange(0, static_cast<int>(reachable.size()))];
        Aim({other->BtlPosX, other->BtlPosY});
    }
    m_IsUsed = !m_TargetChara.empty();
    if (m_IsUsed)
        ShowRange(m_Action.range, m_Aim);
    else
        battle.ShowNotice(m_Action.withoutTarget);
}

void Battle_State_ActRanged::Aim(GridCell cell) {
    m_Aim = cell;
    m_TargetChara.clear();
    for (const auto [x, y] : RangeCells(m_Action.range, cell.x, cell.y))
        if (CharacterInfo* target = MBattle::GetTargetCharaToPosition(x, y)) m_TargetChara.push_back(target);
}

Routine Battle_State_ActRanged::Run() {
    if (m_IsUsed) co_await Perform();
    // An enemy that flees only drops out: its action is settled and the battle goes on to ACT_END.
    // If the user is a party member, settling is skipped, but Finish() still takes the cost.
    const bool partyEscapes = m_HasLeft && m_User->characterType == eCharacterType::Player;
    if (m_IsUsed && !partyEscapes) co_await Settle();

    Finish(m_IsUsed);
    MBattle::UpdateHpMp(m_User);
    if (partyEscapes) co_return LetPartyEscape();
    Battle().ChangeState(BattleState::ACT_END);
}

Routine Battle_State_ActRanged::Perform() {
    Begin();
    ActionStage stage = StageOf(*m_User, m_TargetChara.empty() ? nullptr : m_TargetChara.front());
    stage.showEffect = [this](EffectLabel effect, EffectPlace place) { ShowEffect(effect, place); };
    // Runs once for each damage phase, so possibly twice in one action. The old handles are
    // dropped first, so that isStriking looks only at the current step. An escape returns false,
    // which ends the presentation.
    stage.strike = [this] {
        m_Strikes.clear();
        m_HasLeft = !Strike();
        if (!m_HasLeft) MBattle::UpdateHpMp(m_User);
        return !m_HasLeft;
    };
    stage.isStriking = [this] { return std::ranges::any_of(m_Strikes, &RoutineHandle::IsRunning); };
    co_await PresentAction(m_Action.script, std::move(stage));
}

Routine Battle_State_ActRanged::Settle() {
    co_await Battle().PopUpsEnd();
    if (!m_HasLeft) {
        co_await NextFrame();
        MBattle::DeadCheck(nullptr, *m_User, true);
        for (CharacterInfo* target : m_TargetChara) MBattle::DeadCheck(m_User, *target, true);
    }
    co_await NextFrame();
    co_await Battle().PopUpsEnd();
    // The user goes back to waiting too. One who was also a target is handled twice; the next
    // Aim() empties the list.
    m_TargetChara.push_back(m_User);
    for (CharacterInfo* chara : m_TargetChara) {
        ReturnToWaiting(*chara);
        if (chara->saveParam.hpNow > 0) chara->setGuats = false;
    }
    co_await NextFrame();
}

void Battle_State_ActRanged::ShowEffect(EffectLabel effect, EffectPlace place) const {
    const eCharacterType side = m_User->characterType;
    if (place == EffectPlace::EveryTarget) {
        for (const CharacterInfo* target : m_TargetChara) MBattle::EffectView(effect, side, *target);
        return;
    }
    const GridCell centre = RangeCentre(m_Action.range, m_Aim.x, m_Aim.y);
    // A negative coordinate means there is no centre cell to show the effect on, so the user gets
    // it.
    if (place == EffectPlace::User || centre.x < 0 || centre.y < 0) return MBattle::EffectView(effect, side, *m_User);
    const bool isOwnSide = m_Action.target == TARGET_TYPE::NONE || m_TargetChara.empty();
    const eCharacterType targetSide = isOwnSide ? side : m_TargetChara.front()->characterType;
    Object* shown = Battle().CreateEffect(effect, side, targetSide, centre.x, centre.y);
    if (!shown || m_Action.range == RangeLabel::RANGE_01) return;
    // Effects are made as large as one figure; this one covers the whole range.
    shown->place.position.y -= shown->Size().y / 2;
    shown->place.scale *= 2;
}

Battle_State_ActRanged::Action Battle_State_ActSkill::Prepare() {
    m_Skill = static_cast<SkillLabel>(m_User->battleFuncParam.ID);
    const db::Skill& row = Rules::Row(m_Skill);
    MBattleSkill::SetTargetList(*m_User, m_Skill, true);
    // The silence and MP checks below only choose the notice; the targets that Open() finds decide
    // whether the skill is used. A silenced user who also lacks MP gets the silence notice.
    Action action{ActionScript::OfSkill(m_Skill), &row.SkillName, row.IconName, row.Range,
                  static_cast<TARGET_TYPE>(row.Target)};
    // Either may have happened after the command was given.
    if (m_User->StateCheck(StateLabel::SIRN))
        action.withoutTarget = SystemStringLabel::TEXT_BATTLE_SILENCE_HIT;
    else if (m_User->saveParam.mpNow < MBattleSkill::GetUseMp(m_Skill, *m_User))
        action.withoutTarget = SystemStringLabel::TEXT_FUNC_NONEMP;
    action.needsTarget = m_Skill != SkillLabel::SKILL_097_THIEF_ESCAPE && !MBattleSkill::IsSummon(m_Skill);
    return action;
}

void Battle_State_ActSkill::Begin() {
    if (m_User->characterType == eCharacterType::Enemy) m_User->doubleSkill = m_Skill;
    MBattleSkill::MomentStart(Rules::Row(m_Skill), m_User);
}

// The handle of each target's routine makes the presentation wait for it; a summon's handle is not
// kept, so nothing here waits for that. TryEscape() is reached only for the escape skill, and its
// success is returned as false.
bool Battle_State_ActSkill::Strike() {
    const db::Skill& row = Rules::Row(m_Skill);
    for (CharacterInfo* target : m_TargetChara)
        m_Strikes.push_back(Battle().StartRoutine(MBattle::SkillFuncOne(row, *m_User, *target)));
    if (MBattleSkill::IsSummon(m_Skill)) Battle().StartRoutine(MBattleSkill::TargetFunc(row, *m_User, nullptr, 0));
    return m_Skill != SkillLabel::SKILL_097_THIEF_ESCAPE || !TryEscape();
}

bool Battle_State_ActSkill::TryEscape() {
    const bool escapes = MBattle::EscCheck(MCharaParam::GetSkill_ValA(*m_User, m_Skill));
    if (!escapes) MBattle::ShowMiss(*m_User);
    if (escapes && m_User->characterType == eCharacterType::Enemy) MBattle::RemoveFledEnemy(*m_User);
    return escapes;
}

// MomentEnd runs even if the skill was not used. Only the party pays: 5 MP less a cost of 8 gives
// -3, which is raised to 0, and 40 less 4 under a maximum of 30 is cut to 30.
void Battle_State_ActSkill::Finish(bool wasUsed) {
    MBattleSkill::MomentEnd(m_User);
    if (!wasUsed || m_User->characterType != eCharacterType::Player) return;
    int& mp = m_User->saveParam.mpNow;
    mp = std::min(mp - MBattleSkill::GetUseMp(m_Skill, *m_User), MCharaParam::GetParam(*m_User, CharaParamType::MpMax));
    mp = std::max(mp, 0);
}

Battle_State_ActRanged::Action Battle_State_ActItem::Prepare() {
    m_Item = static_cast<ItemLabel>(m_User->battleFuncParam.ID);
    const db::Item& row = Rules::Row(m_Item);
    MBattleItem::SetTargetList(*m_User, m_Item);
    return {ActionScript::Of(row), &row.ItemName, row.IconName, row.Range, static_cast<TARGET_TYPE>(row.Target)};
}

// m_Strikes stays empty, so the presentation has no routine to wait for after this step.
bool Battle_State_ActItem::Strike() {
    for (CharacterInfo* target : m_TargetChara) MBattle::ItemFuncOne(Rules::Row(m_Item), *m_User, *target);
    return true;
}

// One piece is taken, however many targets were in range.
void Battle_State_ActItem::Finish(bool wasUsed) {
    if (wasUsed && m_User->characterType == eCharacterType::Player) MItem::AddItem(ITEM_TYPE::ITEM, m_Item, -1);
}
