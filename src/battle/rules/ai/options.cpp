/*
 * Holds the scoring and choosing that both AIs share. A decision first draws a category, then
 * lists options as a cell, a skill label and a weight, and finally one of the choosers hands an
 * option to Choose, which writes it into the battle. Options and target lists live in the battle,
 * so each call works on what earlier calls left there.
 */
#include "battle/rules/ai/options.h"

#include <numeric>

#include "battle/rules/common/ailments.h"
#include "battle/rules/common/aiming.h"
#include "battle/rules/skill_rules.h"
#include "engine/base/text/text_values.h"
#include "rules/m_func.h"

using namespace BattleRules;

namespace MBattleEnemy {

void SetFunc() { IsEnemy(Actor()) ? MBattleAIEnemy::SetFunc() : MBattleAIPlayer::SetFunc(); }

int GetHate(const CharacterInfo& chara) {
    // Row 1 is neutral: row 0 adds 80 and row 2 takes 80 away, so without other effects hate is
    // 380, 300 or 220. A member's row comes from the formation, three positions to a row.
    int row = IsEnemy(chara) ? chara.BtlPosY : 0;
    if (IsMember(chara)) row = MFunc::GetFormationMapPos(Game().selectFormation, chara.saveParam.fID + 1) / 3;
    const RunesInEffect runes(chara);
    const long long hate = 300LL + 80 * (1 - row) + chara.StateGetParam(BUFF_TAR_UP) +
                           chara.StateGetParam(BUFF_TAR_DW) + runes.ValueA(ENCHANT_TARGET_DOWN) +
                           runes.ValueA(ENCHANT_TARGET_UP);
    return std::max(Saturate(hate), 10);
}

void CreateTargetList(eCharacterType userType, const db::Skill& skill, int x, int y) {
    // The skill's aim is relative to its user, so an enemy's skill aimed at ENEMY looks for
    // targets on the player side.
    const eCharacterType aimedAt = AimOf(skill) == TARGET_TYPE::ENEMY ? Opposite(userType) : userType;
    const TARGET_TYPE side = aimedAt == eCharacterType::Player ? TARGET_TYPE::PLAYER : TARGET_TYPE::ENEMY;
    BattleTargetList& list = CurrentBattle().targetList;
    // The list is shared, so the targets of the cell tried before must go first.
    list.charaList.clear();
    list.x = x;
    list.y = y;
    for (const GridCell cell : RangeCells(skill.Range, x, y))
        MBattle::SetSkillTargetCharaList(skill, Actor(), cell.x, cell.y, side);
}

eCharacterType GetTargetType(SkillLabel skill) {
    return AimOf(Row(skill)) == TARGET_TYPE::ENEMY ? Opposite(Actor().characterType) : Actor().characterType;
}

}  // namespace MBattleEnemy

namespace BattleRules {

eAIFuncType DrawCategory() {
    const auto& weights = CurrentBattle().aiFuncPar;
    // With weights 50, 30 and 20, a draw of 60 passes the first, leaves 10 and picks the second. A
    // category of weight 0 cannot be picked.
    int drawn = Draw(0, Saturate(std::accumulate(weights.begin(), weights.end(), 0LL)));
    for (std::size_t i = 0; i < weights.size(); ++i) {
        if (drawn < weights[i]) return static_cast<eAIFuncType>(i);
        drawn -= weights[i];
    }
    return eAIFuncType::Max;
}

std::span<const GridCell> CellsToTry(RangeLabel range) {
    static constexpr GridCell all[] = {{0, 0}, {1, 0}, {2, 0}, {0, 1}, {1, 1}, {2, 1}, {0, 2}, {1, 2}, {2, 2}};
    static constexpr GridCell middleRow[] = {{0, 1}, {1, 1}, {2, 1}};
    static constexpr GridCell middleColumn[] = {{1, 0}, {1, 1}, {1, 2}};
    // Five equal options make a skill on the whole side about as likely as one with a cell for each target.
    static constexpr GridCell cross[] = {{1, 0}, {0, 1}, {1, 1}, {2, 1}, {1, 2}};
    switch (range) {
        case RangeLabel::RANGE_02:
            return middleRow;
        case RangeLabel::RANGE_03:
            return middleColumn;
        case RangeLabel::RANGE_05:
            return cross;
        default:
            return all;
    }
}

int MissingHpScore(const CharacterInfo& target) {
    // The lower limit of 1 avoids a division by zero. For 30 of 120 HP the score is 75.
    const auto hpMax = static_cast<float>(std::max(GetParam(target, HpMax), 1));
    return ToInt(100 - static_cast<float>(target.saveParam.hpNow) / hpMax * 100);
}

int CureNeedScore(const CharacterInfo& target, int level) { return 10 * CureScore(target, level); }

int AttackAppeal(const CharacterInfo& target) {
    // With a hate of 300, a target at 40 percent HP scores 360 and an unhurt one 300.
    return Saturate(100LL + MBattleEnemy::GetHate(target) - HpPercent(target));
}

int DebuffAppeal(const db::Skill& skill, const CharacterInfo& target) {
    return PercentOf(MBattleEnemy::GetHate(target), skill.AIType[debuffWeight]);
}

int AttackCost(SkillLabel skill) {
    const int cost = MBattleSkill::GetUseMp(skill, Actor());
    if (cost < 1) Log::Error("[MBattleAIEnemy] 消費MPが0のスキルがあります[{}]", NameOf(skill));
    // The cost is returned unchanged even after the error, so a caller can receive a value below
    // 1.
    return cost;
}

int Defences::Estimate(const SkillDamage& damage, const CharacterInfo& target) {
    // Slots are shared by battle numbers that are equal modulo 9, so the stored pointer tells
    // whether the entry belongs to this target. A defence is kept until another target takes its
    // slot, so later changes to the target do not show in it.
    auto& entry = m_ByCell[static_cast<std::size_t>(target.battleNo) % m_ByCell.size()];
    if (!entry || entry->target != &target) entry = Entry{&target, Defence(target)};
    SystemStringLabel label{};
    return damage.Against(target, entry->defence, Spread::None, label);
}

void Choose(const AITargetInfo& option) {
    BattleField& battle = CurrentBattle();
    battle.AIFunc = option.label ? AI_FUNC::SKL : AI_FUNC::ATK;
    battle.AITargetX = option.Position[0];
    battle.AITargetY = option.Position[1];
    // For a normal attack AISkillLabel keeps its former value, so read it only when AIFunc is SKL.
    if (option.label) battle.AISkillLabel = option.label;
}

bool ChooseByWeight() {
    auto& options = Options();
    if (options.empty()) return false;
    // An insertion sort, heaviest first: it is stable and, unlike std::stable_sort, allocates nothing.
    long long sum = 0;
    for (auto next = options.begin(); next != options.end(); ++next) {
        sum += next->Par;
        // Searching with greater finds the place behind equal weights, which keeps their order.
        // The rotation then moves the option there: 100, 300, 200 ends as 300, 200, 100.
        const auto place =
            std::ranges::upper_bound(options.begin(), next, next->Par, std::greater(), &AITargetInfo::Par);
        std::rotate(place, next, next + 1);
    }
    int drawn = Draw(0, Saturate(sum));
    auto chosen = options.begin();
    // There is no check for the end of the list: the loop relies on the draw being below the sum
    // of the weights. With 300 and 100, a draw of 320 leaves 20 and picks the second option.
    for (; drawn >= chosen->Par; ++chosen) drawn -= chosen->Par;
    Choose(*chosen);
    return true;
}

bool ChooseHeaviest() {
    if (Options().empty()) return false;
    Choose(*std::ranges::max_element(Options(), {}, &AITargetInfo::Par));
    return true;
}

}  // namespace BattleRules
