// The party's automatic modes draw a category of action by weight, and then take its best option.

#include "battle/rules/ai/options.h"
#include "battle/rules/effects/skill_traits.h"
#include "battle/rules/skill_rules.h"
#include "rules/m_compare.h"

using namespace BattleRules;

namespace {

eAIType Mode() { return Game().battleAiType; }

// SetAIFuncType fills the base weights from the skill lists, so Initialize_AIData must have run.
// The mode changes act on those weights, and SetAIParam then scales the result by the job
// percentages.
void WeighCategories() {
    using enum eAIFuncType;
    MBattleEnemy::SetAIFuncType();
    // TryBuff and TryDebuff stop at a weight of zero, so outside Buff mode this also closes them
    // as follow-ups to other categories.
    if (Mode() != eAIType::Buff) Weight(Buff) = Weight(DeBuff) = 0;
    if (Mode() == eAIType::Heal) {
        Weight(eAIFuncType::Heal) *= 2;
        Weight(Resurrection) *= 2;
    }
    if (Mode() == eAIType::Eco) {
        Weight(AttackSkill) /= 2;
        Weight(MagicSkill) /= 2;
    } else {
        // Skills are preferred here: a normal attack weight of 300 drops to 60. Eco leaves it at
        // 300 and halves both skill weights to 150.
        Weight(Attack) /= 5;
    }
    MBattleEnemy::SetAIParam();
    // Attack skills and magic compete in one category.
    Weight(AttackSkill) = std::max(Weight(AttackSkill), Weight(MagicSkill));
    // TryCategory has no case for MagicSkill. Its list is still used, because TryAttackSkills goes
    // through both lists under the AttackSkill weight.
    Weight(MagicSkill) = 0;
}

// Adds an option whose third score is `gain` for each MP.
void AddScored(SkillLabel skill, GridCell cell, int score1, int score2, int gain, int cost) {
    // A cost of 0 counts as 1, which avoids a division by zero. A gain of 120 scores 15 at 8 MP
    // and 120 when free.
    const float ratio = static_cast<float>(gain) / static_cast<float>(std::max(cost, 1));
    Options().emplace_back(skill, cell.x, cell.y, score1, score2, ratio, cost);
}

void AddNormalAttack(const CharacterInfo& target, int score1, int score2) {
    AddScored(SkillLabel::NONE, {target.BtlPosX, target.BtlPosY}, score1, score2, score2, 0);
}

// There must be at least one option, since the result of the search is dereferenced. Of equals,
// the one added first wins.
const AITargetInfo& BestOption() {
    return *std::ranges::min_element(Options(),
                                     [](const auto& a, const auto& b) { return MCompare::AITargetInfoCost(a, b) < 0; });
}

// Takes one draw, whether or not several options tie for the best.
bool ChooseAmongBest() {
    if (Options().empty()) return false;
    // This has to be a copy. Erasing moves the elements of the same list, so a reference could
    // change in the middle of the comparison.
    const AITargetInfo best = BestOption();
    std::erase_if(Options(), [&](const AITargetInfo& option) {
        return MCompare::AITargetInfoCost(option, best) != 0 || option.Score2 != best.Score2;
    });
    // The result is used as an index, so this relies on Draw never returning its upper bound.
    Choose(Options()[static_cast<std::size_t>(Draw(0, static_cast<int>(Options().size())))]);
    return true;
}

// Adds the skill's heaviest cell, the first of equals.
template <class WeightOf>
void AddHeaviestCell(SkillLabel label, WeightOf weightOf) {
    auto& options = Options();
    // Options of earlier skills stay in front and are not compared. A count is kept instead of an
    // iterator, because adding options can move the list in memory.
    const auto before = std::ssize(options);
    AddWeightedOptions(Row(label), CellsToTry(Row(label).Range), weightOf);
    const auto first = options.begin() + before;
    if (first == options.end()) return;
    *first = *std::ranges::max_element(first, options.end(), {}, &AITargetInfo::Par);
    // With four options from before and new cells of weight 2, 5 and 4, the 5 moves to the fifth
    // place and the list ends with five options.
    options.erase(first + 1, options.end());
}

// Below half is strict and uses integer division: with a maximum of 101 the limit is 50, so an
// ally at 49 HP qualifies and one at 50 does not.
bool NeedsHealing(const CharacterInfo& ally) {
    return Mode() == eAIType::Heal || ally.saveParam.hpNow < GetParam(ally, HpMax) / 2;
}

// Scores every cell by the HP it restores, then by the ailments it cures, then by HP for each MP.
// No draw is taken, so the order of skills and cells settles a tie.
bool TryHeal() {
    for (const SkillLabel label : CurrentBattle().aiSkillList_Heal) {
        const int cost = MBattleSkill::GetUseMp(label, Actor());
        const int cureLevel = CureLevel(Actor(), label);
        ForEachAim(Row(label), CellsToTry(Row(label).Range), [&](GridCell cell, const auto& allies) {
            int healing = 0, curing = 0;
            for (const CharacterInfo* ally : allies) {
                if (TraitsOf(label).healsHp && NeedsHealing(*ally)) healing += MissingHpScore(*ally);
                curing += CureNeedScore(*ally, cureLevel);
            }
            if (healing + curing > 0) AddScored(label, cell, healing, curing, healing, cost);
        });
    }
    if (Options().empty()) return false;
    Choose(BestOption());
    return true;
}

// Every target weighs 1, so no fallen ally is preferred to another.
bool TryRevive() {
    for (const SkillLabel label : CurrentBattle().aiSkillList_Resurrection)
        AddHeaviestCell(label, [](const CharacterInfo&) { return 1; });
    return ChooseHeaviest();
}

// The call requires a label to write to, but only the damage matters here.
int ExpectedBlow(const CharacterInfo& target) {
    SystemStringLabel label{};
    return MBattle::GetAIAttackDmg(Actor(), target, label);
}

// Prefers the healthiest enemy that one blow would defeat, then the most damage. Hate decides when no blow would hurt.
bool TryAttack() {
    for (const CharacterInfo* enemy : CurrentBattle().aiEnemyList) {
        const int hp = enemy->saveParam.hpNow;
        // Damage is capped at the HP left. A blow of 40 scores 30 and 30 against an enemy with 30
        // HP, but 0 and 40 against one with 90 HP.
        if (const int damage = ExpectedBlow(*enemy); damage >= 1)
            AddNormalAttack(*enemy, damage >= hp ? hp : 0, std::min(damage, hp));
    }
    // False means that the list was empty, so the options by hate below are never mixed with
    // options by damage.
    if (ChooseAmongBest()) return true;
    for (const CharacterInfo* enemy : CurrentBattle().aiEnemyList)
        if (const int appeal = AttackAppeal(*enemy); appeal >= 1) AddNormalAttack(*enemy, 0, appeal);
    return ChooseAmongBest();
}

// The thrifty mode spends less than 15 to 30 % of the MP that is left, and keeps the last quarter.
bool FitsBudget(int cost) {
    if (Mode() != eAIType::Eco) return true;
    const int percent = MpPercent(Actor());
    // With 200 MP left at 40 % of the maximum, the limit is 40 / 5 + 10 = 18 %, so the cost must
    // be below 36 MP.
    return percent >= 25 && cost < PercentOf(Actor().saveParam.mpNow, percent / 5 + 10);
}

void AddAttackSkill(const db::Skill& skill, Defences& defences) {
    const int cost = AttackCost(skill.SkillLabel);
    if (!FitsBudget(cost)) return;
    const SkillDamage damage(Actor(), skill);
    ForEachAim(skill, CellsToTry(skill.Range), [&](GridCell cell, const auto& targets) {
        int defeated = 0, dealt = 0;
        for (const CharacterInfo* target : targets) {
            // A defeated target adds to the count, but not to the damage. Estimates of 50 against
            // targets with 30 and 80 HP give one defeat and 50 dealt, which at 10 MP scores 5 for
            // each MP.
            if (const int estimate = defences.Estimate(damage, *target); estimate >= target->saveParam.hpNow)
                ++defeated;
            else
                dealt = Saturate(0LL + dealt + estimate);
        }
        // This skill becomes an option only on cells where it would defeat somebody.
        if (skill.SkillLabel == SKILL_094_THIEF_FINISHBLOW && defeated == 0) return;
        // The sum is made in 64 bits, because the saturated damage may already be at the limit of
        // int.
        if (0LL + defeated + dealt >= 1) AddScored(skill.SkillLabel, cell, defeated, dealt, dealt, cost);
    });
}

// Prefers the most defeats, then the most damage for each MP. A normal attack competes when it would defeat somebody.
bool TryAttackSkills() {
    // Added before the weight is checked, so a finishing blow can still be chosen when the
    // AttackSkill weight is zero.
    for (const CharacterInfo* enemy : CurrentBattle().aiEnemyList)
        if (ExpectedBlow(*enemy) >= enemy->saveParam.hpNow) AddNormalAttack(*enemy, 1, enemy->saveParam.hpNow);
    if (Weight(eAIFuncType::AttackSkill) > 0) {
        Defences defences;
        for (const SkillLabel label : CurrentBattle().aiSkillList_Attack) AddAttackSkill(Row(label), defences);
        for (const SkillLabel label : CurrentBattle().aiSkillList_Magic) AddAttackSkill(Row(label), defences);
    }
    return ChooseAmongBest();
}

bool TryBuff() {
    if (Weight(eAIFuncType::Buff) <= 0) return false;
    for (const SkillLabel label : CurrentBattle().aiSkillList_Buff)
        AddHeaviestCell(label, [&](const CharacterInfo&) { return Row(label).AIType[buffWeight]; });
    return ChooseByWeight();
}

// Asks how many turns the skill's first affliction would last if given for one turn; zero or less
// means immune. Skills that pass the first test must therefore have at least one affliction.
bool IsImmune(const CharacterInfo& target, SkillLabel skill) {
    const SkillTraits& traits = TraitsOf(skill);
    return (traits.mindsImmunity || skill == SKILL_136_NINJA_ASSASSINARTS) &&
           MCharaParam::SetTurnNum(target, traits.afflictions.front(), 1) <= 0;
}

bool TryDebuff() {
    if (Weight(eAIFuncType::DeBuff) <= 0) return false;
    for (const SkillLabel label : CurrentBattle().aiSkillList_DeBuff) {
        AddHeaviestCell(label, [&](const CharacterInfo& target) {
            return IsImmune(target, label) ? 0 : DebuffAppeal(Row(label), target);
        });
    }
    return ChooseByWeight();
}

// A category without an option hands over to the next ones.
bool TryCategory(eAIFuncType category) {
    // The order is fixed: a buff is tried only when no attack option exists, and a debuff only
    // after that.
    const auto offensive = [] { return TryAttackSkills() || TryBuff() || TryDebuff(); };
    switch (category) {
        case eAIFuncType::Heal:
            // In Eco mode a failed heal spends no MP on other skills. SetFunc goes straight on to
            // the normal attack.
            return TryHeal() || (Mode() != eAIType::Eco && offensive());
        case eAIFuncType::Resurrection:
            return TryRevive() || (Mode() != eAIType::Eco && offensive());
        case eAIFuncType::AttackSkill:
            return offensive();
        case eAIFuncType::Buff:
            return TryBuff() || TryDebuff();
        case eAIFuncType::DeBuff:
            return TryDebuff();
        case eAIFuncType::Escape:
            CurrentBattle().AIFunc = AI_FUNC::ESC;
            return true;
        // A drawn Attack ends here on purpose of the flow: false makes SetFunc call TryAttack.
        default:
            return false;
    }
}

}  // namespace

// The order matters: the skill lists feed the weights, and the weights feed the draw. Defending
// remains for when neither the category nor a normal attack yields an option.
void MBattleAIPlayer::SetFunc() {
    MBattleEnemy::Initialize_AIData();
    WeighCategories();
    if (!TryCategory(DrawCategory()) && !TryAttack()) CurrentBattle().AIFunc = AI_FUNC::DEF;
}
