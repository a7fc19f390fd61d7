#pragma once

#include <optional>
#include <span>

#include "battle/rules/ai/m_battle_enemy.h"
#include "battle/rules/common/damage.h"
#include "battle/rules/range.h"
#include "tables/Skill.h"

// How both AIs list, score and choose their options. They work in the battle's own lists, which keep their memory from
// one decision to the next.
namespace BattleRules {

// Indices of a skill's AIType column.
enum SkillWeight : std::size_t { healWeight = 0, attackWeight = 2, magicWeight, buffWeight, debuffWeight };

inline CharacterInfo& Actor() { return *CurrentBattle().activeChara; }
inline std::vector<AITargetInfo>& Options() { return CurrentBattle().aiTargetList.list; }
inline int& Weight(eAIFuncType category) { return CurrentBattle().aiFuncPar[static_cast<std::size_t>(category)]; }

// Draws a category by the weights; Max when they are all 0.
eAIFuncType DrawCategory();

// The cells worth aiming a range at.
std::span<const GridCell> CellsToTry(RangeLabel range);

// Calls visit(cell, targets) for each cell from which the actor's skill would affect somebody.
template <class Visit>
void ForEachAim(const db::Skill& skill, std::span<const GridCell> cells, Visit visit) {
    for (const GridCell cell : cells) {
        MBattleEnemy::CreateTargetList(Actor().characterType, skill, cell.x, cell.y);
        if (const auto& targets = CurrentBattle().targetList.charaList; !targets.empty()) visit(cell, targets);
    }
}

// Adds a weighted option for each cell whose targets add up to a positive weight(target).
template <class WeightOf>
void AddWeightedOptions(const db::Skill& skill, std::span<const GridCell> cells, WeightOf weightOf) {
    ForEachAim(skill, cells, [&](GridCell cell, const auto& targets) {
        long long sum = 0;
        for (const CharacterInfo* target : targets) sum += weightOf(*target);
        if (sum > 0) Options().emplace_back(skill.SkillLabel, cell.x, cell.y, Saturate(sum));
    });
}

int MissingHpScore(const CharacterInfo& target);  // percent
int CureNeedScore(const CharacterInfo& target, int level);
int AttackAppeal(const CharacterInfo& target);  // hate, and more for the wounded
int DebuffAppeal(const db::Skill& skill, const CharacterInfo& target);
int AttackCost(SkillLabel skill);  // MP; logs an error for a free skill

// The defences of a side's combatants, each worked out when it is first needed.
class Defences {
public:
    int Estimate(const SkillDamage& damage, const CharacterInfo& target);

private:
    struct Entry {
        const CharacterInfo* target;
        Defence defence;
    };
    std::array<std::optional<Entry>, 9> m_ByCell;
};

// Each writes the decision and returns true, or returns false when there is no option.
bool ChooseByWeight();  // one draw
bool ChooseHeaviest();  // the first of equals, without a draw
void Choose(const AITargetInfo& option);

}  // namespace BattleRules
