/*
 * Carries out one normal attack and decides whether a pursuit or a counter follows. StrikeBlow
 * rolls the hit, then block and parry, lets Land deal the damage and applies side effects only if
 * some got through. RollPursuit and RollCounter are asked after a blow and refuse while the
 * battle's CounterFlag is set, which Land also reads to weaken the blow. Nothing here settles a
 * fall, so the caller has to do that.
 */
#include <cstdlib>

#include "battle/rules/actions.h"
#include "battle/rules/common/ailments.h"
#include "battle/rules/common/damage.h"
#include "tables/Equip.h"

using namespace BattleRules;

namespace {

// One passive skill with three uses: PassiveA adds to the counter chance, PassiveB to the parry
// chance and ValC to the pursuit chance.
constexpr auto support = SKILL_284_ENEMY_BATTLESUPPORT;

bool RollBlock(CharacterInfo& defender) {
    // A paralysed defender never blocks, and no roll is made for one.
    if (defender.StateCheck(PARA) || !Roll(GetParam(defender, Grd))) return false;
    if (IsMember(defender)) MBattle::CharaAnimation(defender, eCharacterAnimationType::shield);
    MBattle::DmgView(defender, TEXT_BATTLE_GUARD, DamageColorType::Guard, "red", textGap);
    return true;
}

bool RollParry(CharacterInfo& defender) {
    // The samurai skill counts only with a two-handed grip, while the support skill adds its share
    // with any weapon.
    const int twoHanded = MCharaParam::GetArmsToTwoHand(defender) ? PassiveA(defender, SKILL_049_SAMURAI_PARRY) : 0;
    if (defender.StateCheck(PARA) || !Roll(twoHanded + PassiveB(defender, support))) return false;
    MBattle::DmgView(defender, TEXT_BATTLE_PARRY, DamageColorType::Guard, "red", 0);
    return true;
}

// Deals a blow that was neither blocked nor parried, and returns its damage.
int Land(const CharacterInfo& attacker, CharacterInfo& defender, int damage, SystemStringLabel label) {
    const bool counter = CurrentBattle().CounterFlag;
    // A counter is never critical.
    const bool critical = damage >= 1 && !counter && Roll(GetParam(attacker, Crt));
    if (critical) damage = Saturate(2LL * damage);
    // Each halving drops its fraction: 75 as a counter against a guard becomes 37 and then 18,
    // while a critical 75 against a guard ends at 75 again.
    if (defender.guard) damage /= 2;
    if (counter) damage /= 2;
    if (critical) View().Shake();
    // A blow of 0 still shows its number but plays no damage motion.
    MBattle::AddDamage(defender, damage, DamageColorType::HpDmg, "red", damage >= 1, numberGap, critical, label);
    // Tested after the HP has changed, so the last stand is denied only when this very blow felled
    // the defender.
    if (critical && !IsStanding(defender)) defender.gatsNG = true;
    RecordDamage(attacker, defender, damage);
    return damage;
}

// Nobody makes a last stand against added or reflected damage.
void DealExtra(CharacterInfo& victim, int damage) {
    // Shows and subtracts the damage without AddDamage, so the victim plays no damage motion.
    MBattle::DmgView(victim, damage, DamageColorType::HpDmg, "red", numberGap);
    ChangeHp(victim, 0LL - damage);
    if (!IsStanding(victim)) victim.gatsNG = true;
}

void Reflect(CharacterInfo& attacker, int damage, int percent) {
    // At least 1 comes back however small the share: 10 percent of 3 still hurts for 1.
    DealExtra(attacker, std::clamp(PercentOf(damage, percent), 1, 9999999));
}

void Absorb(CharacterInfo& attacker, int damage, EnchantMagicCategoryLabel runes, DamageColorType points) {
    // Without matching runes the amount is 0 and no pop-up appears. The negative sign turns the
    // damage into recovery.
    if (const int amount = PercentOf(damage, RuneSum(attacker, runes)); amount >= 1)
        MBattle::AddDamage(attacker, -amount, points, "blue", false, numberGap);
}

void AddAilments(const CharacterInfo& attacker, CharacterInfo& defender) {
    constexpr std::pair<EnchantMagicCategoryLabel, StateLabel> added[] = {
        {ENCHANT_ADD_POISON, POIZ}, {ENCHANT_ADD_BLIND, DARK}, {ENCHANT_ADD_SILENCE, SIRN}, {ENCHANT_ADD_PARA, PARA}};
    for (const auto& [runes, ailment] : added) {
        // Each ailment has its own roll, so one blow can add several. A failed roll shows nothing,
        // unlike an ailment that is blocked after the roll succeeds.
        if (!Roll(MBattle::GetStateHit(RuneSum(attacker, runes), defender))) continue;
        const int turns = MCharaParam::SetState(nullptr, defender, ailment, AilmentStrength(defender, ailment),
                                                AilmentTurns(defender, ailment));
        // SetState's result tells the outcome: a positive number of turns means that the ailment
        // took hold.
        turns > 0 ? ShowAilment(defender, ailment) : ShowBlocked(defender, AilmentOf(ailment).blockedText);
    }
}

void ApplySideEffects(CharacterInfo& attacker, CharacterInfo& defender, int damage) {
    // Buff and runes reflect separately: 100 damage with 20 percent from the buff and 10 from the
    // runes costs the attacker 20 and then 10.
    if (defender.StateCheck(BUFF_REF_PYH)) Reflect(attacker, damage, defender.StateGetParam(BUFF_REF_PYH));
    if (attacker.StateCheck(BUFF_ADD_DMG)) DealExtra(defender, attacker.StateGetParam(BUFF_ADD_DMG));
    Absorb(attacker, damage, ENCHANT_ABSORB_HP, DamageColorType::HpDmg);
    Absorb(attacker, damage, ENCHANT_ABSORB_MP, DamageColorType::MpDmg);
    // The test for a positive percent is needed because Reflect would raise 0 to 1.
    if (const int percent = RuneSum(defender, ENCHANT_DMG_REFLECTION); percent > 0) Reflect(attacker, damage, percent);
    // The runes add a fixed amount here, not a share of the damage.
    if (const int added = RuneSum(attacker, ENCHANT_ADD_DMG); added > 0) DealExtra(defender, added);
    AddAilments(attacker, defender);
}

// Refusing during a counter keeps counters and pursuits from answering each other without end.
bool CanFollowUp(const CharacterInfo& attacker, const CharacterInfo& defender) {
    return !CurrentBattle().CounterFlag && IsStanding(attacker) && IsStanding(defender);
}

}  // namespace

namespace MBattle {

CharacterInfo* FindAttackTarget(const CharacterInfo& attacker, int x, int y) {
    // Pairs compare the total distance first and the rows apart second. Around (1, 1), a combatant
    // on (0, 1) beats one on (1, 0), as both are one step away but the first is in the same row.
    const auto distance = [&](const CharacterInfo* chara) {
        const int rows = std::abs(chara->BtlPosY - y);
        return std::pair(std::abs(chara->BtlPosX - x) + rows, rows);
    };
    CharacterInfo* nearest = nullptr;
    for (CharacterInfo* chara : CurrentBattle().Side(Opposite(attacker.characterType)))
        if (IsStanding(*chara) && (!nearest || distance(chara) < distance(nearest))) nearest = chara;
    // Null if no opponent stands. With equal distances the one listed first wins.
    return nearest;
}

void StrikeBlow(CharacterInfo& attacker, CharacterInfo& defender) {
    const EffectLabel hitEffect = GetWeaponEquip(attacker).HitEffect;
    if (!Roll(WithDebugHit(attacker, defender, GetHitType0(attacker, defender)))) {
        // A miss shows the weapon's effect unheard and ends before any HP can change.
        EffectView(hitEffect, attacker.characterType, defender, false);
        ShowMiss(defender);
        return;
    }
    SystemStringLabel label{};
    int damage = NormalAttackDamage(attacker, defender, attacker.StateGetParam(BUFF_REF_VAL_UP), Spread::Drawn, label);
    damage = WithDebugDamage(attacker, defender, damage);
    // A blow without damage cannot be blocked, so no guard message appears for it.
    const bool blocked = damage > 0 && RollBlock(defender);
    const bool parried = RollParry(defender);
    const bool hits = !blocked && !parried;
    damage = hits ? Land(attacker, defender, damage, label) : 0;
    EffectView(hitEffect, attacker.characterType, defender, hits);
    if (damage >= 1) ApplySideEffects(attacker, defender, damage);
    // Both gauges are refreshed last because reflection and absorption can also change the
    // attacker.
    UpdateHpMp(&attacker);
    UpdateHpMp(&defender);
}

bool RollPursuit(const CharacterInfo& attacker, CharacterInfo& defender) {
    if (!CanFollowUp(attacker, defender) || !CheckDying(defender)) return false;
    // ValC is read directly from the skill, so whether it is equipped has to be tested here.
    const int supported =
        MCharaParam::isPassiveSkillEquip(attacker, support) ? MCharaParam::GetSkill_ValC(attacker, support) : 0;
    if (!Roll(PassiveA(attacker, SKILL_138_NINJA_PURSUIT) + supported)) return false;
    DmgView(defender, TEXT_FUNC_ADDATTACK, DamageColorType::Guts, "state_up", textGap);
    return true;
}

bool RollCounter(const CharacterInfo& attacker, const CharacterInfo& defender) {
    // Attacker means the one who struck and would suffer the counter, so it is that one's bow or
    // block which keeps the defender from answering.
    const bool outOfReach = GetWeaponEquip(attacker).EquipCategory == EquipCategoryLabel::EQUIP_CATEGORY_BOW ||
                            attacker.StateCheck(MOMENT_REF_BLOCK);
    if (!CanFollowUp(attacker, defender) || outOfReach || defender.setGuats || defender.StateCheck(PARA)) return false;
    // The four sources add up: 10 from the buff, 5 from runes and 20 from the monk skill make 35
    // percent.
    return Roll(defender.StateGetParam(BUFF_REF_UP) + RuneSum(defender, ENCHANT_COUNTER_UP) +
                PassiveA(defender, SKILL_029_MONK_COUNTER) + PassiveA(defender, support));
}

}  // namespace MBattle
