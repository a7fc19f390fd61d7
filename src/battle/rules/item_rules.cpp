/*
 * Decides whether an item can be used and on whom, then works out its power, hit chance, damage
 * and other effects. Two tests of a target exist side by side: TargetCheck asks whether the target
 * needs the item, while the cursor and the target list share CanAimAt, which does not. GetPower
 * feeds the hit chance, the damage and the effects, so a bonus to it reaches all three. TargetFunc
 * changes the target directly and leaves the damage from GetDamage to its caller.
 */
#include "battle/rules/item_rules.h"

#include "battle/rules/common/ailments.h"
#include "battle/rules/common/aiming.h"
#include "battle/rules/common/damage.h"
#include "battle/rules/common/healing.h"
#include "engine/base/at.h"
#include "rules/item_kinds.h"
#include "tables/Item.h"

using namespace BattleRules;

namespace {

// The kinds are tested in order and each branch settles its own. An item that restores both HP and
// MP is needed as soon as one of them is lacking. An item of no listed kind reaches the last line
// and counts as needed, even by a fallen target.
bool TargetNeeds(ItemLabel item, const CharacterInfo& target) {
    const bool standing = IsStanding(target);
    if (RestoresHp(item) || RestoresMp(item))
        return standing && ((RestoresHp(item) && LacksHp(target)) || (RestoresMp(item) && LacksMp(target)));
    if (item == ITEM_REVIVAL_POTION) return !standing;
    if (item == ITEM_CUREALL) return standing && CureScore(target, ailmentCureLevel) > 0;
    for (const Ailment& ailment : ailments)
        if (item == ailment.remedy) return standing && target.StateCheck(ailment.state);
    return !IsTome(item) || (standing && At(target.saveParam.boostItemNum, TomeIndex(item)) < TomeLimit(item));
}

// In battle the player may aim an item at a target who does not need it.
bool CanAimAt(ItemLabel item, const CharacterInfo& user, const CharacterInfo& target) {
    // The null test comes first, so no row is looked up for an empty label. The last comparison
    // demands a standing target for ordinary items and a fallen one for the revival potion.
    return item && IsUsableHere(Row(item), true) && IsOnAimedSide(Row(item), user, target) &&
           IsStanding(target) != (item == ITEM_REVIVAL_POTION);
}

void ThrowPowder(const Ailment& ailment, int power, const CharacterInfo& user, CharacterInfo& target) {
    // With a power of 50 against a resistance of 40 the chance is 50 percent of 160, which is 80.
    const int chance = MBattle::GetHitType3(user, target, ailment.resistance, power);
    if (!TryInflict(user, target, ailment.state, AilmentTurns(target, ailment.state), chance))
        MBattle::ShowMiss(target);
}

}  // namespace

namespace MBattleItem {

bool TargetCheck(ItemLabel item, const CharacterInfo* user, const CharacterInfo* target, bool BattleFlag) {
    if (!item || !IsUsableHere(Row(item), BattleFlag)) return false;
    // Without a target only the item itself is judged.
    if (!target) return true;
    // Without a user there is no side to compare, so only the need counts.
    return (!user || IsOnAimedSide(Row(item), *user, *target)) && TargetNeeds(item, *target);
}

int GetPower(ItemLabel item, const CharacterInfo* user) {
    const db::Item& row = Row(item);
    if (!user) return row.ValA;
    // The leading 0LL makes the whole sum 64 bits wide, so large bonuses cannot overflow before
    // Saturate. Runes count only for rows marked ItemPowUp.
    return Saturate(0LL + row.ValA + PassiveA(*user, SKILL_069_WIZARD_ITEMMASTERY) +
                    (row.ItemPowUp ? RuneSum(*user, ENCHANT_ITEM_UP) : 0));
}

TARGET_TYPE GetTargetType(const CharacterInfo& user, ItemLabel item) { return AimedGrid(Row(item), user); }

bool CursorTargetCheck(ItemLabel item, const CharacterInfo& user, int posX, int posY) {
    return CursorReaches(Row(item), user, posX, posY, item == ITEM_REVIVAL_POTION,
                         [&](const CharacterInfo& target) { return CanAimAt(item, user, target); });
}

void SetTargetList(const CharacterInfo& user, ItemLabel item) {
    ListTargets([&](const CharacterInfo& target) { return CanAimAt(item, user, target); });
}

int GetHit(const CharacterInfo& user, const CharacterInfo& target, ItemLabel item) {
    switch (Row(item).SkillHitType) {
        case 0:
            return MBattle::GetHitType0(user, target);
        case 2:
        case 3:
        case 6:
            return 100;
        // The item's power serves as the chance and is then weighed against the target's RegiMind.
        case 4:
            return MBattle::GetStateHit(GetPower(item, &user), target);
        default:
            return 0;
    }
}

int GetDamage(const CharacterInfo& user, const CharacterInfo& target, ItemLabel item, SystemStringLabel& add_label) {
    // Reset first, so the caller gets no stale label when the item deals no physical damage.
    add_label = SystemStringLabel::NONE;
    int damage = 0;
    if (const db::Item& row = Row(item); row.ActionType == physicalAction) {
        const Offence offence(user, Atk, GetPower(item, &user), ResolveElement(user, row.ElmentType));
        damage = Damage(offence, Defence(target), Spread::Drawn, 100, add_label);
    }
    // Guarding halves the damage and drops the fraction, so 25 becomes 12.
    return WithDebugDamage(user, target, target.guard ? damage / 2 : damage);
}

// The tests are independent, so one item can have several effects, such as restoring both HP and
// MP.
void TargetFunc(const db::Item& item, const CharacterInfo& user, CharacterInfo& target) {
    const ItemLabel label = item.ItemLabel;
    const int power = GetPower(label, &user);
    if (RestoresHp(label)) HealPercent(target, power);
    if (RestoresMp(label)) {
        const int amount = PercentOf(GetParam(target, MpMax), power);
        // A negative amount restores: with 80 MpMax and a power of 25, -20 is passed and 20 MP
        // come back.
        MBattle::AddDamage(target, -amount, DamageColorType::MpDmg, "blue", false, numberGap);
    }
    if (label == ITEM_REVIVAL_POTION) Revive(target, power);
    if (label == ITEM_CUREALL || label == ITEM_HOLY_WATER) Cure(target, ailmentCureLevel);
    for (const Ailment& ailment : ailments) {
        // A remedy works without a roll, whereas a powder has to beat the resistance.
        if (label == ailment.remedy) target.StateClear(ailment.state);
        if (label == ailment.powder) ThrowPowder(ailment, power, user, target);
    }
}

}  // namespace MBattleItem
