/*
 * Holds the effects that need more than a chain of plain steps: they read or change the user's
 * counters, the party's money or a character's HP, or choose between outcomes. Most are plain
 * functions that the skill table wraps with Do or DoHeal; BringNearDeath builds a whole step, as
 * it must be able to stop the effect. Such functions declare nothing about themselves, so what the
 * traits should know has to be listed in the table row.
 */
#include "battle/rules/effects/special.h"

#include "battle/rules/common/ailments.h"
#include "battle/rules/common/healing.h"
#include "battle/rules/common/notices.h"

namespace BattleRules::Effects {
namespace {

void ParalyseElseMiss(const Cast& cast, int turns, Chance chance) {
    if (!TryInflict(cast.user, cast.target, PARA, turns, chance.Against(cast, RegiPara)))
        MBattle::ShowMiss(cast.target);
}

}  // namespace

void HealShare(const Cast& cast) { HealPercent(cast.target, cast.valA); }

void ReviveTarget(const Cast& cast) { Revive(cast.target, cast.valA); }

void Drain(const Cast& cast) {
    if (const int amount = PercentOf(cast.damage, cast.valB); amount >= 1) RestoreHp(cast.user, amount);
}

void Charge(const Cast& cast) {
    // The raised count is both strength and duration: going from 2 to 3 grants strength 3 for 3
    // turns, up to POSING_MAX.
    cast.user.muscleCount = std::min(cast.user.muscleCount + 1, GlobalDefine::POSING_MAX);
    GrantNow(cast, BUFF_ATK_BOOST, cast.user.muscleCount, cast.user.muscleCount);
}

void RemoveWeaponElements(const Cast& cast) {
    for (const StateLabel element : {BUFF_WP_FIRE, BUFF_WP_WATER, BUFF_WP_WIND}) cast.target.StateClear(element);
}

void GrantRandomWeaponElement(const Cast& cast) {
    const int drawn = Draw(0, 100);
    const StateLabel element = drawn < 34 ? BUFF_WP_FIRE : drawn < 67 ? BUFF_WP_WATER : BUFF_WP_WIND;
    GrantNow(cast, element, cast.valA, GlobalDefine::BATTLE_BUFF_TURN);
}

void Startle(const Cast& cast) { ParalyseElseMiss(cast, 1, Magic(ValA)); }

void Tame(const Cast& cast) {
    const bool tameable = MCharaParam::IsCategory(cast.target, ENEMY_CATEGORY_01) ||
                          MCharaParam::IsCategory(cast.target, ENEMY_CATEGORY_03);
    // The halving is integer division, so a valA of 45 leaves 22 for other categories.
    ParalyseElseMiss(cast, AilmentTurns(cast.target, PARA), Fixed(tameable ? cast.valA : cast.valA / 2));
}

std::vector<Affliction> Curse() {
    return {{DARK, Magic(ValA)}, {SIRN, Magic(ValA)}, {POIZ, Magic(ValB)}, {PARA, Magic(ValB)}};
}

void CurseGas(const Cast& cast) {
    const bool shown = TryAfflictions(cast, Curse());
    // A second, separate roll. The miss appears only if this fails and no ailment showed anything
    // either.
    if (Roll(Fixed(ValC).Against(cast, RegiMind)))
        GrantNow(cast, DEBUFF_REGI_FIRE_DW, -50, GlobalDefine::BATTLE_BUFF_TURN);
    else if (!shown)
        MBattle::ShowMiss(cast.target);
}

bool ResistsDeath(CharacterInfo& target) {
    const bool resists =
        MCharaParam::SetTurnNum(target, DEAD, 1) < 1 || !MItem::GetMagicParam(target, ENCHANT_DEATH_FULLREGI).empty();
    if (resists) ShowBlocked(target, TEXT_BATTLE_DEATH_BLOCK);
    return resists;
}

void Collapse(CharacterInfo& chara) {
    chara.saveParam.hpNow = 0;
    MBattle::CharaAnimation(chara, eCharacterAnimationType::damage);
}

void SacrificeUser(const Cast& cast) { Collapse(cast.user); }

Step BringNearDeath(Chance chance) {
    return {[=](const Cast& cast) {
        // Immunity is checked first, so that an immune target shows the block text and not a miss.
        if (ResistsDeath(cast.target)) return false;
        if (!Roll(chance.Against(cast, RegiDead)) || MBattle::CheckDying(cast.target)) {
            MBattle::ShowMiss(cast.target);
            return false;
        }
        MBattle::SetDying(cast.target);
        MBattle::CharaAnimation(cast.target, eCharacterAnimationType::damage);
        return true;
    }};
}

void Pickpocket(const Cast& cast) {
    if (!Roll(cast.valA)) return MBattle::ShowMiss(cast.user);
    // Capped by the purse so that it can't go negative: a draw of 80 from 50 takes 50.
    const int amount = std::min(Draw(cast.valB, cast.valC + 1), Game().mony);
    if (amount <= 0) return MBattle::ShowMiss(cast.user);  // the purse is empty
    Game().mony -= amount;
    cast.user.suriParam += amount;
    NotifyMoney(amount, TEXT_FUNC_STOLEN_MONEY);
}

void MarkFinishingBlow(const Cast& cast) {
    if (IsStanding(cast.target)) return;
    cast.target.cutOffDead = true;
    cast.target.cutOffDeadVal = cast.valB;
}

void BideTime(const Cast& cast) { cast.user.escapeCount += cast.valA; }

}  // namespace BattleRules::Effects
