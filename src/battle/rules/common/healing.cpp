#include "battle/rules/common/healing.h"

#include "tables/SystemStringLabel.h"

namespace BattleRules {

void RestoreHp(CharacterInfo& target, int amount) {
    MBattle::AddDamage(target, -amount, DamageColorType::HpDmg, "blue", false, numberGap);
}

void Heal(CharacterInfo& target, int amount) {
    if (target.StateCheck(DEBUFF_HEAL_LOCK))
        MBattle::DmgView(target, TEXT_BATTLE_HEAL_BLOCK, DamageColorType::DeBuff, "state_dw", textGap);
    else
        RestoreHp(target, amount);
}

void HealPercent(CharacterInfo& target, int percent) { Heal(target, PercentOf(GetParam(target, HpMax), percent)); }

void Revive(CharacterInfo& target, int percent) {
    target.saveParam.hpNow = 0;
    RestoreHp(target, std::max(PercentOf(GetParam(target, HpMax), percent), 1));
    target.StateClearAll();
    MBattle::CharaAnimation(target, eCharacterAnimationType::wait);
    target.deadFlag = false;
    if (IsMember(target) && Contains(CurrentBattle().activeCharaList, &target)) View().SetBalloon(target, true);
}

}  // namespace BattleRules
