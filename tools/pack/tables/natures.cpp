#include <algorithm>
#include <array>

#include "engine/base/text/text_values.h"
#include "tables/ElementTypeLabel.h"
#include "tables/EnemyCategoryLabel.h"
#include "tables/EnemyLabel.h"
#include "tables/EquipCategoryLabel.h"
#include "tables/EquipLabel.h"
#include "tables/rules.h"

// What monsters have in common with their kind: EnemyNature.csv says how each kind strikes, what it resists and how it
// moves on maps.
namespace {

struct Nature {
    EffectLabel effect{};
    std::vector<int> resist = std::vector<int>(10);  // against 100, in the order of the column
    float pace = 1;                                  // its speed, as a factor of what its SPD suggests
    float senses = 5, chase = 10, patrol = 4, pause = 2;
};

using Natures = std::array<Nature, EnemyCategoryLabel::Num>;

Natures ReadNatures(Pack& pack) {
    Natures natures;
    const Csv list = RuleList(pack, "EnemyNature", "EnemyCategoryLabel");
    for (int category = 1; category < EnemyCategoryLabel::Num; ++category) {
        const auto& line = RowOf(list, NameOf(static_cast<EnemyCategoryLabel>(category)));
        Nature& nature = natures[static_cast<std::size_t>(category)];
        const auto number = [&](std::string_view heading) {
            float value = 0;
            if (!FromText(Cell(list, line, heading), value) || value < 0)
                throw RuleProblem{list.file, line.line, fmt::format("{} needs a number of 0 or more", heading)};
            return value;
        };
        nature.effect = RowIn<EffectLabel>(list, line, "HitEffect");
        nature.resist = Numbers(list, line, "Resist", nature.resist.size());
        nature.pace = number("Pace") / 100;
        nature.senses = number("Senses");
        nature.chase = number("Chase");
        nature.patrol = number("Patrol");
        nature.pause = number("Pause");
    }
    return natures;
}

// Natural weapons, one a monster: they decide the effect of its plain attack.
void Arm(Tables& tables, db::Enemy& monster, const Natures& natures) {
    auto& weapon = tables.Equip.Use(EquipLabel::EQUIP_MONSTER_001 + static_cast<int>(monster.EnemyLabel) - 1);
    weapon.EquipCategory = EquipCategoryLabel::EQUIP_CATEGORY_MONSTER;
    weapon.ElmentType = ElementTypeLabel::ELEMENT_PHYSICAL;
    weapon.HitEffect = natures[monster.EnemyCategory[0]].effect;
    weapon.HitTiming = 0.35f;
    if (monster.EquipRight == 0) monster.EquipRight = weapon.EquipLabel;
    if (monster.Resist[0] != 0) return;  // its sheet decides
    for (std::size_t k = 0; k < monster.Resist.size(); ++k)
        monster.Resist[k] = std::clamp(
            100 + natures[monster.EnemyCategory[0]].resist[k] + natures[monster.EnemyCategory[1]].resist[k], 20, 200);
}

// The party walks at 5, so it can run away from everything, but not past everything.
void SetMovement(db::EnemyPoint& point, const db::Enemy& monster, const Natures& natures) {
    constexpr float usualSpd = 300, usualChase = 3.4f, fastest = 4.8f;
    const Nature& nature = natures[monster.EnemyCategory[1] ? monster.EnemyCategory[1] : monster.EnemyCategory[0]];
    const float chase = std::min(fastest, usualChase * nature.pace * static_cast<float>(monster.LimitSPD) / usualSpd);
    point.MoveSpeed = {chase / 2, chase};
    point.HomingStart = nature.senses;
    point.HomingMax = nature.chase;
    point.MoveArea = nature.patrol;
    point.StopTime = nature.pause;
    point.RepopTime = 60;
}

}  // namespace

std::vector<EnemyLabel> MonstersInEachGroup(const Tables& tables, EnemyEncountLabel encounter) {
    std::vector<EnemyLabel> monsters;
    const auto& groups = tables.EnemyEncount[encounter].Unit;
    const auto isInEach = [&](EnemyLabel monster) {
        return std::ranges::all_of(groups, [&](int group) {
            const db::EnemyUnit& unit = tables.EnemyUnit[group];
            for (std::size_t i = 0; i < unit.Enemy.size(); ++i)
                if (unit.Enemy[i] == monster && unit.SetPar[i] == 100) return true;
            return false;
        });
    };
    if (groups.empty()) return monsters;
    for (const EnemyLabel monster : tables.EnemyUnit[groups[0]].Enemy)
        if (monster && !std::ranges::count(monsters, monster) && isInEach(monster)) monsters.push_back(monster);
    return monsters;
}

void ArmMonsters(Pack& pack, Tables& tables) {
    const Natures natures = ReadNatures(pack);
    for (int i = 1; i < EnemyLabel::Num; ++i)
        if (tables.Enemy.IsUsed(i)) Arm(tables, tables.Enemy.Edit(i), natures);
    for (auto& point : tables.EnemyPoint.rows) {
        const auto monsters = MonstersInEachGroup(tables, point.Encount);
        if (monsters.empty()) continue;
        const int monster = monsters[static_cast<std::size_t>(point.EnemyPointLabel) % monsters.size()];
        if (point.FieldTemplatePath.empty()) point.FieldTemplatePath = fmt::format("enemy_{:03}_figure", monster);
        SetMovement(point, tables.Enemy[monster], natures);
    }
}
