// The second and third step of a decision: how likely each category of action is.

#include "battle/rules/ai/options.h"
#include "battle/rules/skill_rules.h"
#include "tables/Enemy.h"
#include "tables/Job.h"

using namespace BattleRules;

namespace {

// Goes through both sides and leaves it to TargetCheck to decide who suits the skill, so callers
// need not know its aim.
template <class Visit>
void ForEachSuitableTarget(const db::Skill& skill, Visit visit) {
    for (const auto* side : {&CurrentBattle().enemyList, &CurrentBattle().playerList})
        for (const CharacterInfo* chara : *side)
            if (MBattleSkill::TargetCheck(skill, Actor(), *chara, true)) visit(*chara);
}

int HealWeight() {
    int mostMissing = 0;
    for (const SkillLabel label : CurrentBattle().aiSkillList_Heal) {
        // A skill without a healing weight has no say in how urgent healing is, though it stays in
        // the list for TryHeal.
        if (Row(label).AIType[healWeight] < 1) continue;
        ForEachSuitableTarget(Row(label),
                              [&](const auto& ally) { mostMissing = std::max(mostMissing, 100 - HpPercent(ally)); });
    }
    // An ally at 40 % HP misses 60 and gives 180. If the worst case misses less than 20, healing
    // gets no weight at all.
    return mostMissing >= 20 ? 3 * mostMissing : 0;
}

// 300 for the best of its side in that statistic.
int StrengthWeight(CharaParamType statistic) {
    int best = 0;
    for (const CharacterInfo* ally : CurrentBattle().aiPlayerList) best = std::max(best, GetParam(*ally, statistic));
    // With an Atk of 60 and a best of 80, the weight is 300 * 60 / 80 = 225. Negative statistics
    // count as 0.
    return Divide(300LL * std::max(GetParam(Actor(), statistic), 0), best);
}

// Enemies attack whether or not it hurts.
bool IsAttackWorthIt() {
    SystemStringLabel label{};
    return IsEnemy(Actor()) || std::ranges::any_of(CurrentBattle().aiEnemyList, [&](const CharacterInfo* enemy) {
               return MBattle::GetAIAttackDmg(Actor(), *enemy, label) > 0;
           });
}

// An empty list is never worth it, not even for an enemy, because the test inside then never runs.
bool IsAnyWorthIt(const std::vector<SkillLabel>& skills, Defences& defences) {
    return std::ranges::any_of(skills, [&](SkillLabel label) {
        if (IsEnemy(Actor())) return true;
        // For a member, a skill that costs no MP does not give its category a weight.
        if (MBattleSkill::GetUseMp(label, Actor()) < 1) return false;
        const SkillDamage damage(Actor(), Row(label));
        return std::ranges::any_of(CurrentBattle().aiEnemyList,
                                   [&](const CharacterInfo* enemy) { return defences.Estimate(damage, *enemy) > 0; });
    });
}

// The weight is 100 however many skills or targets suit; one skill with a positive weight and one
// suitable target are enough.
int SupportWeight(const std::vector<SkillLabel>& skills, SkillWeight weight) {
    bool suits = false;
    for (const SkillLabel label : skills)
        if (!suits && Row(label).AIType[weight] > 0)
            ForEachSuitableTarget(Row(label), [&](const auto&) { suits = true; });
    return suits ? 100 : 0;
}

// A member's percentage for a category: 70 % from its main job and 30 % from its sub job, if it has one.
int JobPercent(const CharacterSaveParam& member, std::size_t category) {
    const auto of = [&](JobLabel job) {
        return (CurrentBattle().bossBattle ? Row(job).BossAIParam : Row(job).AIParam)[category];
    };
    if (!member.subJob) return of(member.mainJob);
    // Each part is converted on its own before adding: 50 from the main job and 20 from the sub
    // job give 35 + 6 = 41.
    return ToInt(static_cast<float>(of(member.mainJob)) * 0.7f) + ToInt(static_cast<float>(of(member.subJob)) * 0.3f);
}

}  // namespace

// Reads the side and skill lists, so it must follow Initialize_AIData. It writes raw weights,
// which SetAIParam then scales.
void MBattleEnemy::SetAIFuncType() {
    using enum eAIFuncType;
    const BattleField& battle = CurrentBattle();
    CharacterInfo& actor = Actor();
    if (IsMember(actor) && DebugSwitch(eDebugType::BattleSkillAll)) MCharaParam::PlayerSkillSet(actor, true);

    // Only the party's list keeps the fallen, so this is 0 for an enemy actor.
    const int fallen = static_cast<int>(battle.aiPlayerList.size()) - battle.CountStanding(actor.characterType);
    const int strength = StrengthWeight(Atk);
    Defences defences;
    Weight(eAIFuncType::Heal) = HealWeight();
    // Two fallen members give 1000, far above the 300 that healing or strength can reach.
    Weight(Resurrection) = battle.aiSkillList_Resurrection.empty() ? 0 : 500 * fallen;
    Weight(Attack) = IsAttackWorthIt() ? strength : 0;
    Weight(AttackSkill) = IsAnyWorthIt(battle.aiSkillList_Attack, defences) ? strength : 0;
    Weight(MagicSkill) = IsAnyWorthIt(battle.aiSkillList_Magic, defences) ? StrengthWeight(Mat) : 0;
    Weight(Buff) = SupportWeight(battle.aiSkillList_Buff, buffWeight);
    Weight(DeBuff) = SupportWeight(battle.aiSkillList_DeBuff, debuffWeight);
    Weight(Summon) = battle.aiSkillList_Summon.empty() ? 0 : 150;
    // An escapeCount of 2 gives 600. SetAIParam does not scale this weight.
    Weight(Escape) = actor.suriParam >= 1 ? Saturate(500 + 50LL * actor.escapeCount) : 0;
}

void MBattleEnemy::SetAIParam() {
    const CharacterInfo& actor = Actor();
    const bool attacksOnly = IsMember(actor) && actor.battleFuncParam.Type == eBattleFuncType::AI_ATK;
    // Stops before Escape, which keeps its raw weight. The index also selects the table column, so
    // the order of eAIFuncType must match AIParam and BossAIParam.
    for (std::size_t i = 0; i < static_cast<std::size_t>(eAIFuncType::Escape); ++i) {
        const auto category = static_cast<eAIFuncType>(i);
        const int percent = IsEnemy(actor) ? Row(actor.enemyLabel).AIParam[i] : JobPercent(actor.saveParam, i);
        // Scales in place, so a second call would apply the percentage twice: 200 at 50 % would go
        // to 100 and then 50.
        Weight(category) = attacksOnly && category != eAIFuncType::Attack ? 0 : PercentOf(Weight(category), percent);
    }
}
