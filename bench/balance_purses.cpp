/*
 * Compares three uses of a chapter's money by the strength of the boss that the party can just
 * stand up to. For each run, the party of the chapter's first meeting is tried without runes and
 * then with as many as the purse buys, and both are set against the gear of the last meeting. The
 * shopper picks runes by their calculated gain, while the strength itself is found by simulated
 * fights against a boss whose table row is changed for a while. All of it happens in the global
 * game state, so the order of restoring, shopping and fighting matters.
 */
#include <array>
#include <cmath>
#include <ranges>

#include "balance_choices.h"
#include "blacksmith/rules/rune_work.h"
#include "engine/base/text/text_values.h"
#include "player/plans/runes.h"
#include "rig/auto_battle.h"
#include "rig/game_tables.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "rules/party.h"
#include "tables/all_rows.h"

using namespace Rules;

namespace {

EnemyLabel MainMonster(EnemyUnitLabel unit) {
    // The group must have at least one monster, as the result of the search is used unchecked.
    return *std::ranges::find_if(Row(unit).Enemy, [](EnemyLabel monster) { return monster != EnemyLabel::NONE; });
}

// Makes the boss that many times as strong while it exists.
class Strengthened {
public:
    Strengthened(EnemyUnitLabel unit, double factor)
        : m_Row(GameTables().EnemyDataObject.ListArray[MainMonster(unit)]), m_Before(m_Row) {
        // Init and Limit get the same factor, so it holds at any level. Only HP and the two attack
        // values change.
        for (int* value :
             {&m_Row.InitHP, &m_Row.LimitHP, &m_Row.InitATK, &m_Row.LimitATK, &m_Row.InitMAT, &m_Row.LimitMAT})
            *value = static_cast<int>(std::lround(*value * factor));
    }
    // Puts the whole row back. Otherwise the factors of successive tries would multiply, and later
    // measurements would meet a changed boss.
    ~Strengthened() { m_Row = m_Before; }
    Strengthened(Strengthened&&) = delete;

private:
    // Must stay declared before m_Before, which is copied from it.
    db::Enemy& m_Row;
    const db::Enemy m_Before;
};

struct Fights {
    int wins = 0;
    double rounds = 0;  // of a victory, on average
};

Fights FightOften(EnemyUnitLabel boss) {
    constexpr int fights = 40;
    Fights sum;
    for (int fight = 0; fight < fights; ++fight) {
        Rest();
        const int rounds = AutoBattle(boss).Fight(AutoBattle::Party::UsesSkills);
        sum.wins += rounds > 0;
        sum.rounds += rounds;
    }
    // The victories become a whole percentage, rounded down: 13 of 40 are 32. The maximum avoids a
    // division by zero if the party never wins.
    return {100 * sum.wins / fights, sum.rounds / std::max(sum.wins, 1)};
}

// The strength of the boss against which the party wins every other fight.
double StrengthAgainst(EnemyUnitLabel boss) {
    // Halves the range by factors, not by differences, so that 0.5 and 2 are equally far from 1.
    // After seven steps the limits are about 3 percent apart, and the result always lies between
    // 0.2 and 6.
    constexpr int steps = 7;
    double weak = 0.2, strong = 6;
    for (int step = 0; step < steps; ++step) {
        const double middle = std::sqrt(weak * strong);
        // Changes the table for this step alone, so each factor starts from the boss's own values.
        const Strengthened stronger(boss, middle);
        (FightOften(boss).wins >= 50 ? weak : strong) = middle;
    }
    return std::sqrt(weak * strong);
}

// Spends the purse on runes, one step after the other: the new or better rune that helps most for its price.
class RuneShopper {
public:
    // All the shopping happens here. The runes that the party wears are taken off first, without a
    // refund, so a purse of 0 gives a party without runes.
    RuneShopper(int purse, EnemyUnitLabel boss) : m_Boss(boss), m_Purse(purse) {
        for (CharacterInfo& member : Game().playerInfo)
            for (EquipInfo& piece : member.saveParam.equip) piece.magic1 = piece.magic2 = RuneLabel::NONE;
        // The best step is sought anew after each purchase, because the rune just placed changes
        // the party and the purse. It ends when no affordable rune brings a gain.
        for (Step step = BestStep(); step.place; step = BestStep()) {
            *step.place = step.rune;
            m_Purse -= step.price;
        }
    }

private:
    struct Step {
        double gain = 0;  // for each coin
        RuneLabel* place = nullptr;
        RuneLabel rune{};
        int price = 0;
    };

    Step BestStep() const {
        const Plans::PartyStrength strength(MainMonster(m_Boss), Row(m_Boss).NormalLv[0]);
        // Starts with a gain of 0, so a rune that does not help is never bought. What counts is
        // the gain per coin: 6 for 200 coins beats 10 for 500.
        Step best;
        for (int no = 0; no < partySize; ++no)
            for (int slot = 0; slot < static_cast<int>(EquipParts::Max); ++slot)
                for (const auto place : {&EquipInfo::magic1, &EquipInfo::magic2}) {
                    EquipInfo& piece = Member(no).saveParam.equip[slot];
                    ForEachLabel<RuneLabel>([&](RuneLabel rune) {
                        // The old rune is credited in full, so going from 300 to 800 costs 500.
                        // Steps that cost nothing are skipped below, which keeps the division by
                        // the price valid and lets the shopping come to an end, as each step makes
                        // the purse smaller.
                        const int price = Row(rune).BuyPrice - Row(piece.*place).BuyPrice;
                        if (price <= 0 || !IsForSale(rune, price) || !CanReplace(piece, place, rune)) return;
                        const double gain = strength.Gain(no, static_cast<EquipParts>(slot), place, rune) / price;
                        if (gain > best.gain) best = {gain, &(piece.*place), rune, price};
                    });
                }
        return best;
    }

    bool IsForSale(RuneLabel rune, int price) const {
        return Row(rune).BuyPrice > 0 && price <= m_Purse && MFunc::IfFlagParam(Row(rune));
    }

    // The piece is passed by value, so emptying the place changes a copy. Runes::Fits then judges
    // the piece as if the old rune were already gone.
    static bool CanReplace(EquipInfo piece, RuneLabel EquipInfo::* place, RuneLabel rune) {
        piece.*place = RuneLabel::NONE;
        return Row(piece.label).BookID > 0 && Runes::Fits(rune, piece);
    }

    EnemyUnitLabel m_Boss;
    int m_Purse;
};

}  // namespace

void MeasurePurses(const std::vector<Run>& runs) {
    fmt::print(
        "\nStrength for the same money, with gear and lessons as 1\nchapter  purse  neither  all runes  its rounds\n");
    constexpr std::array<std::pair<int, int>, 3> purses{{{3, 38'000}, {4, 130'000}, {5, 300'000}}};
    for (const auto& [chapter, purse] : purses) {
        Span neither, all, rounds;
        for (const Run& run : runs) {
            const auto isIn = [&](const Meeting& meeting) { return meeting.Chapter() == chapter; };
            const auto first = std::ranges::find_if(run, isIn);
            const auto last = std::ranges::find_if(run | std::views::reverse, isIn);
            // Leaves out runs that have no boss in this chapter or begin in it. It also ensures
            // that last points to a meeting before it is used.
            if (first == run.end() || first == run.begin()) continue;
            // At the level and with the store of the last meeting.
            const auto strength = [&](const Meeting& gear, int money) {
                Restore(gear.game);
                for (std::size_t i = 0; i < Game().playerInfo.size(); ++i)
                    Game().playerInfo[i].saveParam.lv = last->game.playerSaveParam[i].lv;
                Game().shopRank = last->game.shopRank;
                RuneShopper(money, last->boss);
                return StrengthAgainst(last->boss);
            };
            // Here the party wears the last meeting's gear but no runes, as the shopper removes
            // them even with an empty purse.
            const double usual = strength(*last, 0);
            neither.Add(strength(*first, 0) / usual);
            all.Add(strength(*first, purse) / usual);
            // Must follow the line above: the party still wears the runes that it bought there,
            // and the boss has his normal strength again. So these are the rounds of the party
            // with all runes.
            rounds.Add(FightOften(last->boss).rounds);
        }
        fmt::print("{:7} {:6} {:>8} {:>10} {:>11}\n", chapter, purse, neither.Text(2), all.Text(2), rounds.Text(1));
    }
}
