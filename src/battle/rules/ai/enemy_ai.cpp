// Enemies draw a category of action by weight, and then an option of that category by weight.

#include "battle/rules/ai/options.h"
#include "battle/rules/effects/skill_traits.h"

using namespace BattleRules;

namespace {

// Boosts only an actor that is dying, not yet boosted and without the boss flag. The chance passed
// to Roll grows as HP falls: 12 percent HP gives 18, and 30 percent or more leaves nothing.
bool TryBoost() {
    CharacterInfo& actor = Actor();
    if (actor.boost != 0 || !MBattle::CheckDying(actor) || GetParam(actor, BossFlag) == 1) return false;
    if (!Roll(30 - HpPercent(actor))) return false;
    actor.boost = 1;
    CurrentBattle().AIFunc = AI_FUNC::BST;
    return true;
}

bool TryHeal() {
    for (const SkillLabel skill : CurrentBattle().aiSkillList_Heal) {
        const int cureLevel = CureLevel(Actor(), skill);
        AddWeightedOptions(Row(skill), CellsToTry(RangeLabel::RANGE_01), [&](const CharacterInfo& ally) {
            // A skill that restores no HP is scored by the ailments it cures alone, so it yields
            // no option where nobody needs a cure.
            return (TraitsOf(skill).healsHp ? MissingHpScore(ally) : 0) + CureNeedScore(ally, cureLevel);
        });
    }
    // The neediest target is taken without a draw, unlike in the other categories.
    return ChooseHeaviest();
}

bool TryAttack() {
    for (const CharacterInfo* target : CurrentBattle().aiEnemyList)
        if (const int appeal = AttackAppeal(*target); IsStanding(*target) && appeal >= 1)
            Options().emplace_back(SkillLabel::NONE, target->BtlPosX, target->BtlPosY, appeal);
    return ChooseByWeight();
}

// Enemies pay no MP. The cost only makes a skill rarer.
bool TryAttackSkills(const std::vector<SkillLabel>& skills, SkillWeight weight) {
    for (const SkillLabel label : skills) {
        const db::Skill& skill = Row(label);
        const int cost = AttackCost(label);
        // Remembers where this skill's options begin, so that the loop below does not divide those
        // of earlier skills again by another cost.
        const std::size_t first = Options().size();
        AddWeightedOptions(skill, CellsToTry(skill.Range), [&](const CharacterInfo& target) {
            return PercentOf(MBattleEnemy::GetHate(target), skill.AIType[weight]);
        });
        for (AITargetInfo& option : std::span(Options()).subspan(first))
            option.Par = std::max(Divide(100LL * option.Par, cost), 1);
    }
    return ChooseByWeight();
}

template <class WeightOf>
bool TrySupport(const std::vector<SkillLabel>& skills, WeightOf weightOf) {
    for (const SkillLabel label : skills) {
        const db::Skill& skill = Row(label);
        AddWeightedOptions(skill, CellsToTry(skill.Range), [&](const auto& target) { return weightOf(skill, target); });
    }
    return ChooseByWeight();
}

bool TrySummon() {
    for (const SkillLabel skill : CurrentBattle().aiSkillList_Summon)
        for (const auto [x, y] : CellsToTry(RangeLabel::RANGE_01))
            if (!MBattle::GetCharaToPosition(x, y, TARGET_TYPE::ENEMY, false)) Options().emplace_back(skill, x, y, 100);
    return ChooseByWeight();
}

bool TryCategory(eAIFuncType category) {
    BattleField& battle = CurrentBattle();
    switch (category) {
        case eAIFuncType::Heal:
            return TryHeal();
        case eAIFuncType::AttackSkill:
            return TryAttackSkills(battle.aiSkillList_Attack, attackWeight);
        case eAIFuncType::MagicSkill:
            return TryAttackSkills(battle.aiSkillList_Magic, magicWeight);
        case eAIFuncType::Buff:
            // The weight is the same for each target, so a buff that reaches three allies weighs
            // three times as much as one that reaches a single ally.
            return TrySupport(battle.aiSkillList_Buff,
                              [](const auto& skill, const auto&) { return skill.AIType[buffWeight]; });
        case eAIFuncType::DeBuff:
            return TrySupport(battle.aiSkillList_DeBuff, DebuffAppeal);
        case eAIFuncType::Summon:
            return TrySummon();
        case eAIFuncType::Escape:
            // Escaping needs neither a target nor an option.
            battle.AIFunc = AI_FUNC::ESC;
            return true;
        default:
            return false;
    }
}

}  // namespace

// The three preparation steps must come first, as they fill the skill lists and weights used here.
// The category is drawn before the boost is tried, so that draw is made even when the actor
// boosts. A category without any option falls back to a normal attack, and without a target for
// that the actor defends.
void MBattleAIEnemy::SetFunc() {
    MBattleEnemy::Initialize_AIData();
    MBattleEnemy::SetAIFuncType();
    MBattleEnemy::SetAIParam();
    const eAIFuncType category = DrawCategory();
    if (!TryBoost() && !TryCategory(category) && !TryAttack()) CurrentBattle().AIFunc = AI_FUNC::DEF;
}
