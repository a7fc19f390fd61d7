/*
 * Resolves one skill or one item against one target. Both paths first roll to hit, and a miss ends
 * the action before any damage or effect. A skill's damage goes through DealSkillDamage, whose
 * return value is handed on to the skill's effect, while an item deals its damage directly.
 * UpdateHpMp comes last, once damage and effect have both been applied.
 */
#include "battle/rules/actions.h"
#include "battle/rules/common/aiming.h"
#include "battle/rules/common/damage.h"
#include "battle/rules/item_rules.h"
#include "battle/rules/skill_rules.h"
#include "tables/Item.h"
#include "tables/Skill.h"
#include "tables/SystemStringLabel.h"

using namespace BattleRules;

namespace {

bool RollHit(const CharacterInfo& user, CharacterInfo& target, int chance) {
    if (Roll(WithDebugHit(user, target, chance))) return true;
    MBattle::ShowMiss(target);
    return false;
}

// Returns the damage that the target took.
int DealSkillDamage(const db::Skill& skill, CharacterInfo& user, CharacterInfo& target) {
    SystemStringLabel label{};
    int damage = MBattleSkill::GetDamage(user, target, skill.SkillLabel, false, label);
    // Other skills neither record nor apply the amount here; it only travels on to TargetFunc as
    // its `dmg`.
    if (!IsAttack(skill)) return damage;

    // The test for at least 1 point keeps healing, which is negative, from being doubled, and no
    // critical is rolled for it.
    const bool critical = skill.ActionType == physicalAction && damage >= 1 && Roll(GetParam(user, Crt));
    // The product is formed in 64 bits: 1,500,000,000 doubles to 3,000,000,000, which an int
    // cannot hold before Saturate.
    if (critical) damage = Saturate(2LL * damage);
    RecordDamage(user, target, damage);
    const bool takesMp = IsOneOf(skill.SkillLabel, {SKILL_249_ENEMY_MANALEAK, SKILL_266_ENEMY_MANASLASH});
    const auto points = takesMp ? DamageColorType::MpDmg : DamageColorType::HpDmg;

    // A reflected hit lands on the user instead. The 0 returned tells the effect that the target
    // took nothing.
    if (skill.ActionType == magicAction && damage > 0 && Roll(target.StateGetParam(BUFF_REF_MAGIC))) {
        MBattle::DmgView(target, TEXT_BATTLE_MAGIC_REFLECTION, DamageColorType::Buff, "state_up", textGap);
        // The last argument grows by 0.5 for each damage view that the user already has, so two of
        // them give 1.0.
        MBattle::AddDamage(user, damage, points, "red", true,
                           0.5f * static_cast<float>(MBattle::GetDmgViewCount(&user)));
        user.gatsNG = true;
        return 0;
    }
    if (critical) {
        View().Shake();
        target.gatsNG = true;
    }
    MBattle::AddDamage(target, damage, points, "red", true, numberGap, critical, label);
    return damage;
}

}  // namespace

Routine MBattle::SkillFuncOne(const db::Skill& skill, CharacterInfo& user, CharacterInfo& target) {
    if (!RollHit(user, target, MBattleSkill::GetHit(user, target, skill.SkillLabel))) co_return;
    const int damage = DealSkillDamage(skill, user, target);
    co_await MBattleSkill::TargetFunc(skill, user, &target, damage);
    UpdateHpMp(&target);
}

void MBattle::ItemFuncOne(const db::Item& item, CharacterInfo& user, CharacterInfo& target) {
    if (!RollHit(user, target, MBattleItem::GetHit(user, target, item.ItemLabel))) return;
    if (item.ActionType == physicalAction) {
        SystemStringLabel label{};
        const int damage = MBattleItem::GetDamage(user, target, item.ItemLabel, label);
        AddDamage(target, damage, DamageColorType::HpDmg, "red", true, numberGap, false, label);
        RecordDamage(user, target, damage);
    }
    MBattleItem::TargetFunc(item, user, target);
    UpdateHpMp(&target);
}
