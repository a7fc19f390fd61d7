#include "battle/rules/common/ailments.h"

#include "battle/rules/skill_rules.h"

using namespace BattleRules;

int MBattleSkill::GetStateTurn(const CharacterInfo& target, StateLabel state, int divisor) {
    if (IsAilment(state)) return Divide(200LL - GetParam(target, AilmentOf(state).resistance), divisor);
    return Divide(state == DEAD ? 200LL - GetParam(target, RegiDead) : 100, divisor);
}

int MBattleSkill::GetPoizonParam(const CharacterInfo& target) {
    const int resistance = GetParam(target, RegiPoiz);
    return resistance >= 200 ? 0 : 25 - 5 * (std::max(resistance, 0) / 50);
}

namespace BattleRules {

int CureScore(const CharacterInfo& target, int level) {
    int score = level >= debuffCureLevel ? CountStates(target, StateTypeLabel::DEBUFF) : 0;
    for (const Ailment& ailment : ailments)
        if (level >= CureLevelOf(ailment.state) && target.StateCheck(ailment.state))
            score += CureLevelOf(ailment.state);
    return score;
}

void Cure(CharacterInfo& target, int level) {
    for (const Ailment& ailment : ailments)
        if (level >= CureLevelOf(ailment.state)) target.StateClear(ailment.state);
    if (level >= debuffCureLevel) ClearStates(target, StateTypeLabel::DEBUFF);
}

int AilmentTurns(const CharacterInfo& target, StateLabel ailment) {
    return MBattleSkill::GetStateTurn(target, ailment, 25);
}

int AilmentStrength(const CharacterInfo& target, StateLabel ailment) {
    return ailment == POIZ ? MBattleSkill::GetPoizonParam(target) : 0;
}

void ShowBlocked(CharacterInfo& target, SystemStringLabel text) {
    MBattle::DmgView(target, text, DamageColorType::Other, "state_up", textGap);
}

void ShowAilment(CharacterInfo& target, StateLabel ailment) {
    MBattle::DmgView(target, AilmentOf(ailment).hitText, DamageColorType::Abnormal, "state_dw", textGap);
}

bool TryInflict(const CharacterInfo& user, CharacterInfo& target, StateLabel ailment, int turns, int chance) {
    if (MCharaParam::SetTurnNum(target, ailment, turns) < 1) {
        ShowBlocked(target, AilmentOf(ailment).blockedText);
        return true;
    }
    if (!Roll(chance)) return false;
    ShowAilment(target, ailment);
    MCharaParam::SetState(&user, target, ailment, AilmentStrength(target, ailment), turns);
    return true;
}

}  // namespace BattleRules
