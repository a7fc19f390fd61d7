/*
 * Simulates the ordinary fights of each dungeon without HardFlag and prints what they cost on
 * average, how many rounds they last and how hard the hardest blow is. Groups with a monster that
 * punishes blows are measured apart from the plain ones, so each dungeon can have two lines. Each
 * group is fought in three manners by the party of every run, restored at a level just above the
 * dungeon's. The hardest blow is calculated from the damage rules, without a fight, and it alone
 * decides whether the result is true.
 */
#include <array>
#include <set>

#include "balance_choices.h"
#include "engine/base/text/text_values.h"
#include "rig/auto_battle.h"
#include "rig/game_tables.h"
#include "rules/m_chara_param.h"
#include "tables/all_rows.h"
#include "thinking_player.h"

using namespace Rules;

namespace {

constexpr int hardestFairBlow = 60;  // percent of a member's HP

struct Manner {
    AutoBattle::Party party;
    AutoBattle::Decide& decide;
};
// The order is that of the columns in the table: thinks, Auto, strikes.
constexpr std::array manners{Manner{AutoBattle::Party::UsesSkills, DecideByThinking},
                             Manner{AutoBattle::Party::UsesSkills, MBattleEnemy::SetFunc},
                             Manner{AutoBattle::Party::AttacksOnly, MBattleEnemy::SetFunc}};

// The shares of its HP and MP that the party has left.
double Reserves() {
    // From 0 to 2, as HP and MP count as one share each. A rested party has 2.
    double hp = 0, hpMax = 0, mp = 0, mpMax = 0;
    for (const CharacterInfo& member : Game().playerInfo) {
        hp += member.saveParam.hpNow;
        mp += member.saveParam.mpNow;
        hpMax += MCharaParam::GetParam(member, CharaParamType::HpMax);
        mpMax += MCharaParam::GetParam(member, CharaParamType::MpMax);
    }
    return hp / hpMax + mp / mpMax;
}

// Sums over all fights, which are divided by their number when they are printed.
struct Cost {
    double points = 0, rounds = 0;  // the points are HP and MP in percent
    int fights = 0;
};

// Adds a rested party's fights with that group.
void Fight(Cost& cost, EnemyUnitLabel unit, const Manner& manner) {
    constexpr int tries = 100;
    for (int i = 0; i < tries; ++i) {
        Rest();
        cost.rounds += AutoBattle(unit, manner.decide).Fight(manner.party);
        // Half of the HP and a fifth of the MP gone make 100 * (2 - 1.3) = 70 points.
        cost.points += 100 * (2 - Reserves());
    }
    cost.fights += tries;
}

// Shells, thorns and sorcerers: see content/README.md.
bool PunishesBlows(EnemyLabel label) {
    // One of the three signs is enough. Groups can have empty entries, and the test of the label
    // keeps these from counting.
    constexpr auto magic = static_cast<std::size_t>(eAIFuncType::MagicSkill);
    const db::Enemy& monster = Row(label);
    return label && (monster.Resist[0] >= 140 || monster.AIParam[magic] >= 400 ||
                     Row(monster.EquipRight).EnchantMagicAbilityUnique != RuneLabel::NONE);
}

std::set<EnemyUnitLabel> GroupsOf(DungeonLabel dungeon) {
    // A set, as several points can lead to the same group, which is then fought as often as any
    // other.
    std::set<EnemyUnitLabel> groups;
    for (const db::EnemyPoint& point : GameTables().EnemyPointDataObject.ListArray)
        if (point.SetMap == dungeon && !point.HardFlag)
            groups.insert(Row(point.Encount).Unit.begin(), Row(point.Encount).Unit.end());
    return groups;
}

// The most that one action of a monster takes from the average member whom it hits, in percent of the member's HP.
double HardestBlow(EnemyUnitLabel unit) {
    // This battle is not fought. It sets the group up on the BattleField and has to exist as long
    // as the monsters are read from there.
    const AutoBattle battle(unit);
    double hardest = 0;
    for (const CharacterInfo* monster : BattleField::I()->enemyList) {
        // NONE stands for the ordinary attack, which every monster gets in addition to its skills.
        std::vector<SkillLabel> actions{SkillLabel::NONE};
        for (const auto& skill : monster->battleActiveSkillList) actions.push_back(skill->label);
        for (const SkillLabel action : actions) {
            double sum = 0;
            for (const CharacterInfo& member : Game().playerInfo) {
                SystemStringLabel text{};
                const int damage = action ? MBattleSkill::GetDamage(*monster, member, action, true, text)
                                          : MBattle::GetAIAttackDmg(*monster, member, text);
                // Percentages are averaged, not points: 30 damage to members with 100 and 60 HP is
                // 30 and 50 percent, so 40.
                sum += 100.0 * damage / MCharaParam::GetParam(member, CharaParamType::HpMax);
            }
            hardest = std::max(hardest, sum / static_cast<double>(Game().playerInfo.size()));
        }
    }
    return hardest;
}

// Returns whether a healthy member survives every single action.
bool MeasureGroups(DungeonLabel dungeon, bool punishesBlows, const std::vector<Run>& runs) {
    std::array<Cost, manners.size()> costs;
    // Pairs compare the blow first, so the group's label goes along with the highest figure and
    // matters only for equal blows.
    std::pair<double, EnemyUnitLabel> hardest{};
    for (const Run& run : runs) {
        RestoreAtLevel(run, Row(dungeon).EnemyLv + 1);
        // Must follow the restoration, which sets the type to Heal.
        Game().battleAiType = eAIType::Normal;
        for (const EnemyUnitLabel unit : GroupsOf(dungeon))
            if (std::ranges::any_of(Row(unit).Enemy, PunishesBlows) == punishesBlows) {
                hardest = std::max(hardest, std::pair(HardestBlow(unit), unit));
                for (std::size_t i = 0; i < manners.size(); ++i) Fight(costs[i], unit, manners[i]);
            }
    }
    // The dungeon has no groups of this sort, so there is nothing to print, and the averages below
    // would divide by zero.
    if (costs[0].fights == 0) return true;
    fmt::print("{:26} {:7}", NameOf(dungeon), punishesBlows ? "special" : "plain");
    for (const Cost& cost : costs) fmt::print(" {:7.1f} {:6.1f}", cost.points / cost.fights, cost.rounds / cost.fights);
    const auto [blow, unit] = hardest;
    const bool isFair = blow <= hardestFairBlow;
    fmt::print(" {:13.1f} by {}{}\n", blow, NameOf(unit), isFair ? "" : "  OUT OF BALANCE");
    return isFair;
}

}  // namespace

bool MeasureFights(const std::vector<Run>& runs) {
    // The &= below does not stop at the first unfair group, so the table is always complete.
    bool isFair = true;
    fmt::print(
        "\nWhat an ordinary fight takes, HP and MP in percent, and its rounds\n"
        "{:26} groups   thinks rounds    Auto rounds strikes rounds  hardest blow\n",
        "dungeon");
    ForEachLabel<DungeonLabel>([&](DungeonLabel dungeon) {
        if (!Row(dungeon).HardFlag)
            for (const bool punishesBlows : {false, true}) isFair &= MeasureGroups(dungeon, punishesBlows, runs);
    });
    return isFair;
}
