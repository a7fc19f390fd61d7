#include <algorithm>

#include "tables/checks.h"

namespace {

// Skills that lower something: the value that says by how much is added to a percentage, so it must be negative.
struct Lowering {
    int skill;
    db::List<int> db::Skill::*strength;
};
constexpr auto A = &db::Skill::ValA, B = &db::Skill::ValB, C = &db::Skill::ValC;
constexpr Lowering lowerings[] = {
    {13, C},  {14, C},  {15, C},  {34, B},  {36, C},  {42, A},  {111, C}, {113, A}, {115, C}, {126, B}, {126, C},
    {132, C}, {133, C}, {134, C}, {141, B}, {144, C}, {147, B}, {148, B}, {156, C}, {169, B}, {171, A}, {185, C},
    {187, C}, {192, B}, {192, C}, {194, C}, {198, C}, {200, C}, {202, C}, {206, C}, {207, C}, {208, C}, {209, C},
    {220, C}, {221, B}, {229, C}, {230, C}, {231, C}, {242, B}, {243, B}, {246, C}, {256, C}, {262, C}, {270, C}};

bool IsPassive(const db::Skill& skill) { return skill.ActionType == ActionTypeLabel::ACTION_TYPE_08; }

void CheckSkill(Pack& pack, Tables& tables, const db::Skill& skill, int label) {
    if (!IsPassive(skill) && skill.Range == RangeLabel::NONE)
        tables.Skill.Fail(pack, label, "without a Range it can never be aimed");
    if (!IsPassive(skill) && skill.DamageTime[1] < 0 && skill.DamageTime[2] < 0)
        tables.Skill.Fail(pack, label, "DamageTime never applies the result");
    if (!IsPassive(skill) && skill.DamageTime[1] >= 0 && skill.DamageTime[2] >= 0)
        tables.Skill.Fail(pack, label, "DamageTime applies the result twice");
}

void CheckLowerings(Pack& pack, Tables& tables) {
    for (const auto& lowering : lowerings) {
        if (!tables.Skill.IsUsed(lowering.skill)) continue;
        const auto& strength = tables.Skill[lowering.skill].*lowering.strength;
        if (std::ranges::any_of(strength, [](int value) { return value >= 0; }))
            tables.Skill.Fail(pack, lowering.skill, "the strength of what it lowers must be negative");
    }
}

void CheckMonster(Pack& pack, Tables& tables, const db::Enemy& monster, int label) {
    const auto fail = [&](std::string_view problem) { tables.Enemy.Fail(pack, label, problem); };
    if (monster.Skill.size() != monster.NormalLv.size() || monster.Skill.size() != monster.HardLv.size())
        return fail("Skill, NormalLv and HardLv differ in length");
    for (int i = 0; i < static_cast<int>(monster.Skill.size()); ++i) {
        const auto& skill = tables.Skill[monster.Skill[i]];
        if (std::max(monster.NormalLv[i], monster.HardLv[i]) > skill.SkillLvMax)
            fail(fmt::format("{} has {} levels", skill.SkillLabel_string, skill.SkillLvMax));
        // How monsters choose divides by the cost of what harms and helps, though they never pay it.
        const bool isWeighed = skill.AIType[2] + skill.AIType[3] + skill.AIType[4] + skill.AIType[5] > 0;
        if (isWeighed && std::ranges::any_of(skill.UseMp, [](int cost) { return cost < 1; }))
            fail(fmt::format("{} must cost MP", skill.SkillLabel_string));
    }
    for (const auto piece : monster.DropEquip)
        if (piece != EquipLabel::NONE && tables.Equip[piece].BookID == 0) fail("a drop that nobody can own");
}

void CheckGroup(Pack& pack, Tables& tables, const db::EnemyUnit& group, int label) {
    const auto cells = group.Enemy.size();
    if (cells == 0 || cells > 9) return tables.EnemyUnit.Fail(pack, label, "a group has one to nine monsters");
    if (group.NormalLv.size() < cells || group.HardLv.size() < cells || group.SetPar.size() < cells)
        return tables.EnemyUnit.Fail(pack, label, "every monster needs NormalLv, HardLv and SetPar");
    for (int i = 0; i < static_cast<int>(cells); ++i)
        if (group.Enemy[i] != EnemyLabel::NONE && group.SetPar[i] == 100) return;
    tables.EnemyUnit.Fail(pack, label, "nobody comes for sure: the battle could begin without an enemy");
}

}  // namespace

void CheckBattle(Pack& pack, Tables& tables) {
    tables.Skill.ForEachUsed([&](const db::Skill& row, int label) { CheckSkill(pack, tables, row, label); });
    CheckLowerings(pack, tables);
    tables.Enemy.ForEachUsed([&](const db::Enemy& row, int label) { CheckMonster(pack, tables, row, label); });
    tables.EnemyUnit.ForEachUsed([&](const db::EnemyUnit& row, int label) { CheckGroup(pack, tables, row, label); });
    tables.EnemyEncount.ForEachUsed([&](const db::EnemyEncount& row, int label) {
        if (row.Unit.empty() || row.Unit.size() != row.Par.size())
            tables.EnemyEncount.Fail(pack, label, "every group needs a weight, and there must be one");
    });
}
