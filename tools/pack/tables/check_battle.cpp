#include <algorithm>
#include <optional>
#include <set>
#include <span>

#include "battle/rules/effects/steps.h"
#include "battle/rules/skill_rules.h"
#include "rules/action_kinds.h"
#include "rules/item_kinds.h"
#include "rules/m_battle_skill.h"
#include "tables/RangeLabel.h"
#include "tables/checks.h"
#include "tables/rules.h"

using namespace Rules;

namespace {

bool IsOneOf(int value, std::initializer_list<int> values) { return std::ranges::count(values, value) > 0; }

// The columns that skills and items share.
template <class Row>
void CheckAction(const Row& action, const auto& fail) {
    constexpr int down = 4, win = 10;
    const auto is = [&](std::initializer_list<int> types) { return IsOneOf(action.ActionType, types); };
    using enum ActionTypeLabel;
    if (is({ACTION_TYPE_01, ACTION_TYPE_02, ACTION_TYPE_06}) && action.Target != 0)
        fail("its ActionType harms, but its Target is the own side");
    if (is({ACTION_TYPE_03, ACTION_TYPE_04, ACTION_TYPE_05}) && action.Target == 0)
        fail("its ActionType helps, but its Target is the other side");
    if (action.Range == RangeLabel::NONE) fail("without a Range it can never be aimed");
    if (action.DamageTime[1] < 0 && action.DamageTime[2] < 0) fail("DamageTime never applies the result");
    if (action.DamageTime[1] >= 0 && action.DamageTime[2] >= 0) fail("DamageTime applies the result twice");
    if (action.WaitTime[1] == -1 && IsOneOf(action.Motion, {down, win})) fail("it waits for a Motion that never ends");
}

void CheckSkill(Pack& pack, Tables& tables, const db::Skill& skill, int label) {
    using enum SkillLabel;
    const auto fail = [&](std::string_view problem) { tables.Skill.Fail(pack, label, problem); };
    const auto isNothing = [](int value) { return value < 1; };
    if (MBattleSkill::IsOfParty(skill) && skill.SkillLvMax > 1 && std::ranges::any_of(skill.UpgradeCost, isNothing))
        fail("UpgradeCost must be above 0 at every level, or its training is free");
    if (IsPassive(skill)) return;
    if ((IsAttack(skill) || skill.ActionType == ActionTypeLabel::ACTION_TYPE_03) &&
        std::ranges::any_of(skill.ValA, isNothing))
        fail("with a ValA of 0 it does nothing");
    CheckAction(skill, fail);

    constexpr int noChoice = 4;
    const bool isOfParty = MBattleSkill::IsOfParty(skill);
    if (isOfParty && UseTypeOf(skill) != eSkillUseType::Battle &&
        (UseTypeOf(skill) == eSkillUseType::None || !MBattleSkill::FindFieldHeal(skill.SkillLabel)))
        fail("it does nothing outside a battle: SkillUseType must be 1");
    if (isOfParty && std::ranges::count(skill.UseLimit, true) == 0) fail("no weapon allows it");
    if ((skill.Target == noChoice) != (MBattleSkill::IsSummon(skill.SkillLabel) || label == SKILL_097_THIEF_ESCAPE))
        fail("Target is 4 for summons and the escape, and for nothing else");
    if (IsOneOf(label, {SKILL_091_THIEF_STEAL, SKILL_101_TAMER_LIBRARY}) && skill.Range != RangeLabel::RANGE_01)
        fail("it opens one window, so its Range is one cell");
    const auto isMonster = [&](int value) {
        return value > 0 && value < EnemyLabel::Num && tables.Enemy.IsUsed(value);
    };
    if (MBattleSkill::IsSummon(skill.SkillLabel) && !std::ranges::all_of(skill.ValA, isMonster))
        fail("ValA must be the monster that it summons");

    if (skill.SkillHitType == 5 || (skill.SkillHitType == 4 && !MBattleSkill::HasOwnRoll(skill.SkillLabel)))
        fail("with that SkillHitType it always misses");
    // The AI divides by the cost, even for monsters, who never pay it.
    if (IsAttack(skill) && std::ranges::any_of(skill.UseMp, isNothing)) fail("an attack must cost MP at every level");
}

// Returns the entry of AIType without which a monster would never use the skill.
std::optional<std::size_t> WeightNeeded(const db::Skill& skill) {
    if (skill.SkillLabel == SkillLabel::SKILL_224_ENEMY_PICKPOCKET) return 5;
    switch (skill.ActionType) {
        case ActionTypeLabel::ACTION_TYPE_01:
            return 2;
        case ActionTypeLabel::ACTION_TYPE_02:
            return 3;
        case ActionTypeLabel::ACTION_TYPE_03:
        case ActionTypeLabel::ACTION_TYPE_04:
            return 0;
        case ActionTypeLabel::ACTION_TYPE_05:
            return 4;
        case ActionTypeLabel::ACTION_TYPE_06:
            return 5;
        default:
            return std::nullopt;
    }
}

void CheckItem(Pack& pack, Tables& tables, const db::Item& item, int label) {
    if (item.ItemCategory != usableItem || IsPassive(item)) return;
    const auto fail = [&](std::string_view problem) { tables.Item.Fail(pack, label, problem); };
    CheckAction(item, fail);
    if (item.ValA < 1) fail("with a ValA of 0 it does nothing");
    if (IsTome(item.ItemLabel) != (UseTypeOf(item) == eSkillUseType::Field))
        fail("tomes work in the menu only (SkillUseType 2), and nothing else does");
    if (IsUsableHere(item, true) && !IsOneOf(item.SkillHitType, {0, 2, 3, 4, 6}))
        fail("with that SkillHitType it always misses");
}

const db::List<int>& ValuesOf(const db::Skill& skill, BattleRules::SkillValue value) {
    return value == BattleRules::SkillValue::A   ? skill.ValA
           : value == BattleRules::SkillValue::B ? skill.ValB
                                                 : skill.ValC;
}

// UIInfoSkill fills these marks in.
void CheckDescription(Pack& pack, Tables& tables, const db::SkillInfo& info, int label) {
    for (std::string text : {info.SkillText.ja, info.SkillText.en}) {
        for (const std::string_view mark : {"[ValA]", "[ValB]", "[ValC]", "$ValA$", "$ValB$", "$ValC$"})
            for (auto at = text.find(mark); at != text.npos; at = text.find(mark)) text.erase(at, mark.size());
        if (text.find_first_of("$[]") != text.npos)
            return tables.SkillInfo.Fail(pack, label, fmt::format("no value belongs to the mark in \"{}\"", text));
    }
}

// Only skills that have one count as the party's.
void CheckTeachers(Pack& pack, Tables& tables) {
    std::set<int> taught;
    const auto check = [&](auto& table, int label, SkillLabel skill) {
        taught.insert(skill);
        if (tables.Skill.IsUsed(skill) && !MBattleSkill::IsOfParty(tables.Skill[skill]))
            table.Fail(pack, label, fmt::format("{} has no description in SkillInfo", NameOf(skill)));
    };
    tables.Job.ForEachUsed([&](const db::Job& job, int label) {
        for (const SkillLabel skill : job.Skill) check(tables.Job, label, skill);
    });
    tables.Equip.ForEachUsed(
        [&](const db::Equip& piece, int label) { check(tables.Equip, label, piece.UpgradeSkill); });
    tables.Skill.ForEachUsed([&](const db::Skill& skill, int label) {
        if (MBattleSkill::IsOfParty(skill) && !taught.contains(label))
            tables.Skill.Fail(pack, label, "no job and no equipment teaches it");
    });
}

void CheckReductions(Pack& pack, Tables& tables) {
    tables.Skill.ForEachUsed([&](const db::Skill& skill, int label) {
        for (const auto& step : BattleRules::Effects::StepsOf(skill.SkillLabel))
            for (const auto& [state, strength] : step.gives)
                if (strength.value != BattleRules::SkillValue::None && BattleRules::Lowers(tables.State[state]) &&
                    std::ranges::any_of(ValuesOf(skill, strength.value), [](int value) { return value >= 0; }))
                    tables.Skill.Fail(pack, label, "the strength of what it lowers must be negative");
    });
    tables.Rune.ForEachUsed([&](const db::Rune& rune, int label) {
        if (rune.EnchantMagicCategory == EnchantMagicCategoryLabel::ENCHANT_TARGET_DOWN && rune.ValA >= 0)
            tables.Rune.Fail(pack, label, "the strength of what it lowers must be negative");
    });
}

void CheckMonster(Pack& pack, Tables& tables, const db::Enemy& monster, int label) {
    const auto fail = [&](std::string_view problem) { tables.Enemy.Fail(pack, label, problem); };
    if (monster.Skill.size() != monster.NormalLv.size() || monster.Skill.size() != monster.HardLv.size())
        return fail("Skill, NormalLv and HardLv differ in length");
    for (int i = 0; i < static_cast<int>(monster.Skill.size()); ++i) {
        const auto& skill = tables.Skill[monster.Skill[i]];
        if (std::max(monster.NormalLv[i], monster.HardLv[i]) > skill.SkillLvMax)
            fail(fmt::format("{} has {} levels", skill.SkillLabel_string, skill.SkillLvMax));
        const auto weight = WeightNeeded(skill);
        if (weight && skill.AIType[*weight] < 1)
            fail(fmt::format("it never uses {} without a weight in AIType[{}]", skill.SkillLabel_string, *weight));
        if (!weight && !IsPassive(skill) && !MBattleSkill::IsSummon(skill.SkillLabel))
            fail(fmt::format("no monster ever chooses {}", skill.SkillLabel_string));
    }
    for (const auto piece : monster.DropEquip)
        if (piece != EquipLabel::NONE && tables.Equip[piece].BookID == 0) fail("a drop that nobody can own");
    constexpr int immune = 200, elements = 4;  // the first one is for blows
    if (std::ranges::all_of(std::span(monster.Resist).first(elements), [](int value) { return value >= immune; }))
        fail("nothing can hurt it, so the battle would never end");
    if (!monster.EnemyCategory[0]) fail("without an EnemyCategory nothing counts it");
    if (!monster.EncountMap) fail("no map has it, so its page would name no habitat");
    for (std::size_t i = 0; i < monster.DropPar.size(); ++i)
        if (monster.DropPar[i] == 0 ||
            !(monster.DropParts[i] || monster.DropItem[i] || monster.DropEquip[i] || monster.DropRune[i]))
            fail(fmt::format("its page could never be filled: drop {} needs goods and a chance in DropPar", i + 1));
    if ((monster.StealDifficulty > 0) != (monster.StealParts || monster.StealItem || monster.StealRune))
        fail("something to steal and StealDifficulty do not go together");
}

// Whoever walks towards a monster expects to fight it.
void CheckPoint(Pack& pack, Tables& tables, const db::EnemyPoint& point, int label) {
    const auto monsters = MonstersInEachGroup(tables, point.Encount);
    if (point.Encount && monsters.empty())  // the same line for all of its points
        return pack.Error("tables/rules/EnemyGroup.csv", 0,
                          fmt::format("{}: its groups have no monster in common (without \"?\") that the map can show",
                                      NameOf(point.Encount)));
    const auto shows = [&](EnemyLabel monster) {
        return point.FieldTemplatePath == fmt::format("enemy_{:03}_figure", static_cast<int>(monster));
    };
    if (point.Encount && std::ranges::none_of(monsters, shows))
        tables.EnemyPoint.Fail(pack, label,
                               fmt::format("\"{}\" is not in every group of {}", point.FieldTemplatePath,
                                           tables.EnemyEncount[point.Encount].EnemyEncountLabel_string));
}

void CheckGroup(Pack& pack, Tables& tables, const db::EnemyUnit& group, int label) {
    const auto cells = group.Enemy.size();
    if (cells == 0 || cells > 9) return tables.EnemyUnit.Fail(pack, label, "a group has one to nine monsters");
    if (group.NormalLv.size() < cells || group.HardLv.size() < cells || group.SetPar.size() < cells)
        return tables.EnemyUnit.Fail(pack, label, "every monster needs NormalLv, HardLv and SetPar");
    for (int i = 0; i < static_cast<int>(cells); ++i)
        if (group.Enemy[i] && std::min(group.NormalLv[i], group.HardLv[i]) < 1)
            return tables.EnemyUnit.Fail(pack, label, "at level 0 a monster has fallen before the battle");
    for (int i = 0; i < static_cast<int>(cells); ++i)
        if (group.Enemy[i] != EnemyLabel::NONE && group.SetPar[i] == 100) return;
    tables.EnemyUnit.Fail(pack, label, "nobody comes for sure: the battle could begin without an enemy");
}

// The encyclopedia counts every drop and every theft, so each monster needs a fight that can be had again.
void CheckEncounters(Pack& pack, Tables& tables) {
    std::set<int> repeatable;
    const auto add = [&](EnemyUnitLabel group) {
        const auto& monsters = tables.EnemyUnit[group].Enemy;
        repeatable.insert(monsters.begin(), monsters.end());
    };
    tables.ArenaLeague.ForEachUsed([&](const db::ArenaLeague& match, int) { add(match.Unit); });
    tables.EnemyPoint.ForEachUsed(
        [&](const db::EnemyPoint& point, int) { std::ranges::for_each(tables.EnemyEncount[point.Encount].Unit, add); });
    tables.Enemy.ForEachUsed([&](const db::Enemy&, int label) {
        if (!repeatable.contains(label))
            tables.Enemy.Fail(pack, label, "no map and no arena has it: what it drops could be missed for ever");
    });
}

}  // namespace

void CheckBattle(Pack& pack, Tables& tables) {
    tables.Skill.ForEachUsed([&](const db::Skill& row, int label) { CheckSkill(pack, tables, row, label); });
    tables.SkillInfo.ForEachUsed(
        [&](const db::SkillInfo& row, int label) { CheckDescription(pack, tables, row, label); });
    CheckTeachers(pack, tables);
    CheckReductions(pack, tables);
    CheckEncounters(pack, tables);
    tables.Item.ForEachUsed([&](const db::Item& row, int label) { CheckItem(pack, tables, row, label); });
    tables.Enemy.ForEachUsed([&](const db::Enemy& row, int label) { CheckMonster(pack, tables, row, label); });
    tables.EnemyUnit.ForEachUsed([&](const db::EnemyUnit& row, int label) { CheckGroup(pack, tables, row, label); });
    tables.EnemyPoint.ForEachUsed([&](const db::EnemyPoint& row, int label) { CheckPoint(pack, tables, row, label); });
    tables.Arena.ForEachUsed([&](const db::Arena& row, int label) {
        if (row.ArenaLeagueLabel && tables.ArenaLeague[row.ArenaLeagueLabel].ArenaLabel >= label)
            tables.Arena.Fail(pack, label, "it waits for a match that is not in an earlier arena");
    });
    tables.EnemyEncount.ForEachUsed([&](const db::EnemyEncount& row, int label) {
        if (row.Unit.empty() || row.Unit.size() != row.Par.size())
            tables.EnemyEncount.Fail(pack, label, "every group needs a weight, and there must be one");
    });
}
