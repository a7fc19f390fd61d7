// bench_balance FOLDER...: the chances of the parties that tests/playthrough left in FOLDER/bosses, against their
// bosses, in the arena and on the hard ways, and what they gain by their choices. With several folders, each figure is
// a range. It uses the current tables, so a change can be tried without playing again. The exit code is 1 if a fight is
// out of balance.

#include <algorithm>
#include <fmt/core.h>
#include <map>
#include <ranges>
#include <set>

#include "balance_choices.h"
#include "engine/base/text/text_values.h"
#include "rig/auto_battle.h"
#include "rig/game_tables.h"
#include "rules/m_chara_param.h"
#include "tables/ArenaLabel.h"
#include "tables/all_rows.h"
#include "thinking_player.h"

using namespace Rules;

namespace {

constexpr int tries = 100;
constexpr int leastWins = 80, leastWinsElsewhere = 50;
constexpr int mostWinsInStartingGear = 20;  // on average, as a party far above the boss's level needs little gear
constexpr auto lastBoss = EnemyUnitLabel::ENEMY_UNIT_BOSS_13;
constexpr int leastWinsAgainstLast = 50;  // on Auto, because he is the examination
constexpr int arenaEntriesPerDay = GlobalDefine::ARENA_NUM_MAX;

struct Outcome {
    int wins = 0;
    double rounds = 0, lowPoint = 0, fallen = 0;  // averages over the victories
};

// Fights the groups one after the other without a rest. Each try begins with the party as it is now.
Outcome Fight(const std::vector<EnemyUnitLabel>& units, AutoBattle::Decide& decide = MBattleEnemy::SetFunc) {
    const auto bag = Game().itemList;
    std::vector<CharacterSaveParam> party;
    for (const CharacterInfo& member : Game().playerInfo) party.push_back(member.saveParam);
    Outcome sum;
    for (int attempt = 0; attempt < tries; ++attempt) {
        Outcome one{.lowPoint = 1};
        one.wins = std::ranges::all_of(units, [&](EnemyUnitLabel unit) {
            AutoBattle battle(unit, decide);
            const int rounds = battle.Fight(AutoBattle::Party::UsesSkills);
            one.rounds += rounds;
            one.lowPoint = std::min(one.lowPoint, battle.LowPoint());
            return rounds > 0;
        });
        Game().itemList = bag;
        for (std::size_t i = 0; i < party.size(); ++i)
            one.fallen += std::exchange(Game().playerInfo[i].saveParam, party[i]).hpNow == 0;
        if (one.wins)
            sum = {sum.wins + 1, sum.rounds + one.rounds, sum.lowPoint + one.lowPoint, sum.fallen + one.fallen};
    }
    const int wins = std::max(sum.wins, 1);
    return {sum.wins, sum.rounds / wins, sum.lowPoint / wins, sum.fallen / wins};
}

const char* Mark(bool holds, bool& allHold) {
    allHold &= holds;
    return holds ? "" : "  OUT OF BALANCE";
}

void MeasureBoss(const Meeting& first, const std::vector<Run>& runs, bool& allHold) {
    Span level, asItCame, withBottles, rested, rounds, lowPoint, fallen, bare;
    for (const Meeting& meeting : runs | std::views::join) {
        if (meeting.boss != first.boss) continue;
        Restore(meeting.game);
        const Outcome outcome = Fight({meeting.boss});
        level.Add(meeting.Level());
        asItCame.Add(outcome.wins);
        rounds.Add(outcome.rounds);
        lowPoint.Add(100 * outcome.lowPoint);
        fallen.Add(outcome.fallen);
        withBottles.Add(Fight({meeting.boss}, DecideWithBottles).wins);
        Rest();
        rested.Add(Fight({meeting.boss}).wins);
        WearStartingGear();
        Rest();
        bare.Add(Fight({meeting.boss}).wins);
    }
    const int enoughOnAuto = first.boss == lastBoss ? leastWinsAgainstLast : leastWins;
    const bool holds = std::min(asItCame.least, rested.least) >= enoughOnAuto && withBottles.least >= leastWins &&
                       (first.Chapter() == 1 || bare.Average() <= mostWinsInStartingGear);
    fmt::print("{:20} {:7} {:>7} {:>10} {:>7} {:>11} {:>7} {:>12} {:>7} {:>13}{}\n", NameOf(first.boss),
               first.Chapter(), level.Text(), asItCame.Text(), rounds.Text(), lowPoint.Text(), fallen.Text(1),
               withBottles.Text(), rested.Text(), bare.Text(), Mark(holds, allHold));
}

void MeasureBosses(const std::vector<Run>& runs, bool& allHold) {
    fmt::print(
        "Victories in {} tries\n{:20} chapter   level as it came  rounds lowest HP %  fallen with bottles  rested "
        "starting gear\n",
        tries, "boss");
    std::set<EnemyUnitLabel> measured;
    for (const Meeting& meeting : runs | std::views::join)
        if (measured.insert(meeting.boss).second) MeasureBoss(meeting, runs, allHold);
}

// Groups that a party of that level should beat in a row.
struct Trial {
    std::vector<EnemyUnitLabel> units;
    int level;
};

void MeasureHardest(std::string_view place, const std::vector<Trial>& trials, MAP_MODE mode,
                    const std::vector<Run>& runs, bool& allHold) {
    const Trial* hardest = nullptr;
    Span hardestWins;
    for (const Trial& trial : trials) {
        Span wins;
        for (const Run& run : runs) {
            RestoreAtLevel(run, trial.level);
            Game().mapMode = mode;
            wins.Add(Fight(trial.units).wins);
        }
        if (wins.least <= hardestWins.least) std::tie(hardest, hardestWins) = std::pair(&trial, wins);
    }
    fmt::print("{:26} {:>7} at level {:2} against {} in a row, up to {}{}\n", place, hardestWins.Text(), hardest->level,
               hardest->units.size(), NameOf(hardest->units.back()),
               Mark(hardestWins.least >= leastWinsElsewhere, allHold));
}

// Each match at its own level, and each day's matches without a visit to the temple between them.
std::vector<Trial> TrialsOf(ArenaLabel arena) {
    std::vector<Trial> trials;
    std::vector<EnemyUnitLabel> day;
    ForEachLabel<ArenaLeagueLabel>([&](ArenaLeagueLabel label) {
        const db::ArenaLeague& match = Row(label);
        if (match.ArenaLabel != arena) return;
        trials.push_back({{match.Unit}, match.EnemyLv});
        day.push_back(match.Unit);
        if (day.size() == arenaEntriesPerDay) trials.push_back({std::exchange(day, {}), match.EnemyLv});
    });
    return trials;
}

// Each group at the level that the gate names. Between fights on a map the party can recover.
std::vector<Trial> TrialsOf(DungeonLabel hardWay) {
    std::set<EnemyUnitLabel> units;
    ForEachLabel<EnemyPointLabel>([&](EnemyPointLabel point) {
        const auto& groups = Row(Row(point).Encount).Unit;
        if (Row(point).SetMap == hardWay - 1) units.insert(groups.begin(), groups.end());
    });
    std::vector<Trial> trials;
    for (const EnemyUnitLabel unit : units) trials.push_back({{unit}, Row(hardWay).EnemyLv});
    return trials;
}

}  // namespace

int main(int count, char** values) {
    if (count < 2) return fmt::print(stderr, "bench_balance FOLDER... (that tests/playthrough has filled)\n"), 2;
    GameTables();
    World world;
    GameState game;
    MCharaParam::InitPlayerList(false);
    game.random.Initialize(7);
    std::vector<Run> runs;
    for (int i = 1; i < count; ++i)
        if (runs.emplace_back(ReadMeetings(values[i])).empty())
            return fmt::print(stderr, "No party has met a boss in {}.\n", values[i]), 2;

    bool allHold = true;
    MeasureBosses(runs, allHold);
    fmt::print("\nVictories in the hardest trial of each place\n");
    constexpr auto optionalBoss = EnemyUnitLabel::ENEMY_UNIT_BOSS_12;  // waits after the credits
    MeasureHardest("Aura Unbound", {{{optionalBoss}, Row(optionalBoss).NormalLv[0]}}, MAP_MODE::NORMAL, runs, allHold);
    ForEachLabel<ArenaLabel>(
        [&](ArenaLabel arena) { MeasureHardest(NameOf(arena), TrialsOf(arena), MAP_MODE::HARD, runs, allHold); });
    ForEachLabel<DungeonLabel>([&](DungeonLabel way) {
        if (Row(way).HardFlag) MeasureHardest(NameOf(way), TrialsOf(way), MAP_MODE::HARD, runs, allHold);
    });
    allHold &= MeasureFights(runs);
    MeasureShop(runs);
    MeasurePurses(runs);
    return allHold ? 0 : 1;
}
