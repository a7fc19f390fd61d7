/*
 * Computes hit chances, applies changes of HP and MP and passes pop-ups, motions and effects on to
 * the battle's view. The chance functions only return a number and leave the roll to the caller.
 * AddDamage is where both halves meet: it shows the amount, changes the points and plays the
 * motion if asked.
 */
#include "battle/rules/m_battle.h"

#include <cstdlib>

#include "battle/rules/common/damage.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

using namespace BattleRules;

namespace MBattle {

int GetHitType0(const CharacterInfo& attacker, const CharacterInfo& defender) {
    // Paralysis outranks everything below: neither blindness nor evasion alters this 100.
    if (defender.StateCheck(PARA)) return 100;
    // Blindness on both sides cancels out and leaves 100.
    const int sight = 100 + (defender.StateCheck(DARK) ? 50 : 0) - (attacker.StateCheck(DARK) ? 50 : 0);
    const long long luck = 0LL + GetParam(attacker, Luk) - GetParam(defender, Luk);
    const long long aim = 0LL + GetParam(attacker, Hit) - GetParam(defender, Avd);
    // A lead of 30 in Luk and 20 in aim gives 10 + 10 + 100 = 120, which a blinded attacker's
    // sight of 50 cuts to 60.
    return PercentOf(luck / 3 + aim / 2 + 100, sight);
}

int GetStateHit(int chance, const CharacterInfo& defender) {
    // A resistance of 100 leaves the chance as it is, 0 doubles it and 200 removes it: 20 against
    // 50 gives 30.
    return PercentOf(200LL - GetParam(defender, RegiMind), chance);
}

int GetHitType2(const CharacterInfo& user, const CharacterInfo& target, CharaParamType resistance, int value) {
    // A value of 40 with 90 Mat against 60 Mdf becomes 60. A negative Mat counts as 0.
    const int scaled = Divide(1LL * value * std::max(GetParam(user, Mat), 0), GetParam(target, Mdf));
    return GetHitType3(user, target, resistance, scaled);
}

// The user has no influence here. GetHitType2 scales the value first and then relies on this for
// the resistance.
int GetHitType3(const CharacterInfo&, const CharacterInfo& target, CharaParamType resistance, int value) {
    return PercentOf(200LL - GetParam(target, resistance), value);
}

int GetAIAttackDmg(const CharacterInfo& attacker, const CharacterInfo& defender, SystemStringLabel& label) {
    label = SystemStringLabel::NONE;
    // The chance is a gate and not a weight: at 1 percent the full damage is still returned.
    return GetHitType0(attacker, defender) < 1 ? 0 : NormalAttackDamage(attacker, defender, 0, Spread::None, label);
}

void AddDamage(CharacterInfo& chara, int dmg, DamageColorType color, std::string_view animation, bool playDamage,
               float delay, bool critical, SystemStringLabel add_label) {
    // Widened before the sign is dropped, because the smallest int has no positive counterpart.
    DmgView(chara, Saturate(std::llabs(dmg)), GetDmgColor(dmg, color), animation, delay, critical, add_label);
    // The colour as passed decides what changes, so healing must be asked for with HpDmg or MpDmg
    // and a negative amount. Passing a heal colour would change nothing.
    if (color == DamageColorType::MpDmg) ChangeMp(chara, 0LL - dmg);
    if (color == DamageColorType::HpDmg) {
        ChangeHp(chara, 0LL - dmg);
        if (IsEnemy(chara) && chara.saveParam.hpNow < dmg) chara.hpOver = dmg - chara.saveParam.hpNow;
    }
    if (playDamage) CharaAnimation(chara, eCharacterAnimationType::damage);
}

DamageColorType GetDmgColor(int dmg, DamageColorType base) {
    if (dmg < 0 && base == DamageColorType::HpDmg) return DamageColorType::HpHeal;
    if (dmg < 0 && base == DamageColorType::MpDmg) return DamageColorType::MpHeal;
    return base;
}

void SetDying(CharacterInfo& chara) { chara.saveParam.hpNow = PercentOf(GetParam(chara, HpMax), 25); }

void UpdateHpMp(CharacterInfo* chara) {
    if (chara) View().UpdateGauges(*chara);
}

void DmgView(CharacterInfo& chara, int amount, DamageColorType color, std::string_view animation, float delay,
             bool critical, SystemStringLabel add_label) {
    View().ShowPopUp(chara, {std::to_string(amount), color, std::string(animation), critical, delay, add_label});
}

void DmgView(CharacterInfo& chara, SystemStringLabel text, DamageColorType color, std::string_view animation,
             float delay, bool critical, SystemStringLabel add_label) {
    View().ShowPopUp(chara, {Row(text).text.Text(), color, std::string(animation), critical, delay, add_label});
}

void ShowMiss(CharacterInfo& chara) { DmgView(chara, TEXT_BATTLE_MISS, DamageColorType::Miss, "state_up", textGap); }

int GetDmgViewCount(const CharacterInfo* chara) { return View().CountPopUps(chara); }

void CharaAnimation(CharacterInfo& chara, eCharacterAnimationType motion) { View().PlayMotion(chara, motion, true); }

void EffectView(EffectLabel effect, eCharacterType side, const CharacterInfo& target, bool isHeard) {
    View().ShowEffect(effect, side, target, isHeard);
}

}  // namespace MBattle
