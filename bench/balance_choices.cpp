/*
 * Plays simulated fights with the parties of the saved runs and prints what a player's choices
 * change. One part compares striking with using skills in the dungeons without HardFlag. The other
 * takes three chapters and finds how strong the chapter's last boss may become before the party
 * wins less than half of its fights, with different gear and runes. Both parts work on the one
 * global game state: a party is restored into it first, then changed, and then it fights. Figures
 * from several runs are gathered in a Span and printed as a range.
 */
#include "balance_choices.h"

#include <array>
#include <cmath>
#include <ranges>

#include "engine/base/at.h"
#include "engine/base/text/text_values.h"
#include "rig/auto_battle.h"
#include "rig/game_tables.h"
#include "rules/m_chara_param.h"
#include "rules/m_func.h"
#include "tables/all_rows.h"

using namespace Rules;

namespace {

constexpr int fightsPerGroup = 30;

// The shares of its HP and MP that the party has left.
double Reserves() {
    // The members' points are added up before dividing, so a member with many HP weighs more than
    // one with few. The result lies between 0 and 2, as HP and MP count as one share each: 150 of
    // 300 HP and 40 of 50 MP give 0.5 + 0.8 = 1.3.
    double hp = 0, hpMax = 0, mp = 0, mpMax = 0;
    for (const CharacterInfo& member : Game().playerInfo) {
        hp += member.saveParam.hpNow;
        mp += member.saveParam.mpNow;
        hpMax += MCharaParam::GetParam(member, CharaParamType::HpMax);
        mpMax += MCharaParam::GetParam(member, CharaParamType::MpMax);
    }
    return hp / hpMax + mp / mpMax;
}

// What an average fight on that way takes from a rested party, in percent of its HP and MP together.
double CostOfFights(DungeonLabel dungeon, AutoBattle::Party party) {
    // An average weighted with Par, as every fight adds its weight to both sums. Groups with Par
    // 75 and 25 that cost 20 and 60 percent give 0.75 * 20 + 0.25 * 60 = 30. Since HP and MP are
    // added, the highest possible cost is 200.
    double cost = 0, weights = 0;
    ForEachLabel<EnemyEncountLabel>([&](EnemyEncountLabel encounter) {
        const auto isThere = [&](const db::EnemyPoint& point) {
            return point.Encount == encounter && point.SetMap == dungeon && !point.HardFlag;
        };
        // An encounter counts once, however many points of the dungeon lead to it.
        if (std::ranges::none_of(GameTables().EnemyPointDataObject.ListArray, isThere)) return;
        for (int group = 0; group < static_cast<int>(Row(encounter).Unit.size()); ++group)
            for (int fight = 0; fight < fightsPerGroup; ++fight) {
                // Without this, each fight would begin with the losses of the one before, and
                // these would be counted again.
                Rest();
                AutoBattle(Row(encounter).Unit[group]).Fight(party);
                cost += (2 - Reserves()) * Row(encounter).Par[group];
                weights += Row(encounter).Par[group];
            }
    });
    return 100 * cost / weights;
}

void MeasureFights(const std::vector<Run>& runs) {
    fmt::print("\nWhat an ordinary fight takes, HP and MP in percent\n{:26} only strikes    Auto\n", "dungeon");
    ForEachLabel<DungeonLabel>([&](DungeonLabel dungeon) {
        if (Row(dungeon).HardFlag) return;
        Span strikes, automatic;
        for (const Run& run : runs) {
            // Both manners fight with the same restored party. One restoration is enough, because
            // CostOfFights rests the party before each fight.
            RestoreAtLevel(run, Row(dungeon).EnemyLv + 1);
            strikes.Add(CostOfFights(dungeon, AutoBattle::Party::AttacksOnly));
            automatic.Add(CostOfFights(dungeon, AutoBattle::Party::UsesSkills));
        }
        fmt::print("{:26} {:>12} {:>7}\n", NameOf(dungeon), strikes.Text(), automatic.Text());
    });
}

// Makes the boss that many times as strong while it exists.
class Strengthened {
public:
    // Takes the first entry of the group that is not NONE, so the group must have one. Other
    // monsters in the group keep their strength.
    Strengthened(EnemyUnitLabel unit, double factor)
        : m_Row(GameTables().EnemyDataObject.ListArray[*std::ranges::find_if(
              Row(unit).Enemy, [](EnemyLabel monster) { return monster != EnemyLabel::NONE; })]),
          m_Before(m_Row) {
        // The values at both ends, Init and Limit, get the same factor, so the boss is stronger by
        // that factor whatever his level. Defence and the other values stay as they are. Halves
        // are rounded away from zero: 5 * 0.5 becomes 3.
        for (int* value :
             {&m_Row.InitHP, &m_Row.LimitHP, &m_Row.InitATK, &m_Row.LimitATK, &m_Row.InitMAT, &m_Row.LimitMAT})
            *value = static_cast<int>(std::lround(*value * factor));
    }
    // The tables are shared by the whole program. If the row were not put back, the next factor
    // would multiply the values that this one has already changed.
    ~Strengthened() { m_Row = m_Before; }
    Strengthened(Strengthened&&) = delete;

private:
    // This must stay declared before m_Before, which is copied from it: members are initialized in
    // the order of their declaration.
    db::Enemy& m_Row;
    const db::Enemy m_Before;
};

// The strength of the boss against which the party wins every other fight.
double StrengthAgainst(EnemyUnitLabel boss) {
    // Halves the range on a scale of factors: the middle of 0.2 and 6 is the square root of 1.2,
    // about 1.1. If the party wins at least 15 of 30 there, the next try is at about 2.56. Seven
    // steps shrink the ratio of the limits from 30 to about 1.03. The result cannot leave the
    // range from 0.2 to 6, even if the party wins or loses everything.
    constexpr int fights = 30, steps = 7;
    double weak = 0.2, strong = 6;
    for (int step = 0; step < steps; ++step) {
        const double middle = std::sqrt(weak * strong);
        // Lives for one step, so that the next factor again applies to the boss's own values.
        const Strengthened stronger(boss, middle);
        int wins = 0;
        for (int fight = 0; fight < fights; ++fight) {
            Rest();
            wins += AutoBattle(boss).Fight(AutoBattle::Party::UsesSkills) > 0;
        }
        (wins * 2 >= fights ? weak : strong) = middle;
    }
    return std::sqrt(weak * strong);
}

// One rune of each kind that helps a member, better and better ones as long as the money lasts.
class RuneShopper {
public:
    // The constructor does all the work. It first takes off the runes that the party wears,
    // without paying for them, so that parties with different purses start alike. The loop ends
    // because each purchase puts a higher label in its place.
    explicit RuneShopper(int purse) {
        for (CharacterInfo& member : Game().playerInfo)
            for (EquipInfo& piece : member.saveParam.equip) piece.magic1 = piece.magic2 = RuneLabel::NONE;
        while (BuyCheapestStep(purse)) continue;
    }

private:
    static constexpr std::array kinds{
        EnchantMagicCategoryLabel::ENCHANT_ATK_UP,      EnchantMagicCategoryLabel::ENCHANT_MAT_UP,
        EnchantMagicCategoryLabel::ENCHANT_HP_UP,       EnchantMagicCategoryLabel::ENCHANT_DEF_UP,
        EnchantMagicCategoryLabel::ENCHANT_MDF_UP,      EnchantMagicCategoryLabel::ENCHANT_GUTS,
        EnchantMagicCategoryLabel::ENCHANT_PYH_REGI_UP, EnchantMagicCategoryLabel::ENCHANT_TURN_HP};

    // Rules out one of the two attack kinds and lets all others pass. A job with equal limits
    // counts as no caster.
    static bool Suits(const db::Job& job, EnchantMagicCategoryLabel kind) {
        const bool isCaster = job.LimitMAT[0] > job.LimitATK[0];
        return kind !=
               (isCaster ? EnchantMagicCategoryLabel::ENCHANT_ATK_UP : EnchantMagicCategoryLabel::ENCHANT_MAT_UP);
    }

    // The place of that kind's rune on the member, or a free one.
    static RuneLabel* PlaceFor(CharacterInfo& member, EnchantMagicCategoryLabel kind, const db::Rune& rune) {
        // A place that already holds this kind wins over a free one, even if the free one comes
        // first. So a member never gets two runes of a kind, and a better one replaces the old.
        // Null means that nothing fits.
        RuneLabel* free = nullptr;
        for (EquipInfo& piece : member.saveParam.equip) {
            const int category = Row(piece.label).EquipCategory;
            if (category == 0 || Row(piece.label).BookID == 0) continue;
            for (RuneLabel* place : {&piece.magic1, &piece.magic2}) {
                if (*place && Row(*place).EnchantMagicCategory == kind) return place;
                // EquipCategory counts from 1 here and EnchantParts from 0, so category 3 reads
                // entry 2.
                if (!*place && !free && At(rune.EnchantParts, category - 1)) free = place;
            }
        }
        return free;
    }

    static bool BuyCheapestStep(int& purse) {
        // One more than the purse, as a step must be cheaper than this: with 100 coins, a step for
        // exactly 100 is still bought.
        int price = purse + 1;
        RuneLabel* place = nullptr;
        RuneLabel best{};
        for (CharacterInfo& member : Game().playerInfo)
            for (const auto kind : kinds)
                ForEachLabel<RuneLabel>([&](RuneLabel label) {
                    const db::Rune& rune = Row(label);
                    if (rune.EnchantMagicCategory != kind || rune.BuyPrice == 0 || !MFunc::IfFlagParam(rune) ||
                        !Suits(Row(member.saveParam.mainJob), kind))
                        return;
                    RuneLabel* candidate = PlaceFor(member, kind, rune);
                    // A higher label counts as the better rune. The old rune is credited in full:
                    // going from one for 300 to one for 800 costs 500. Among steps of equal price
                    // the first one found stays.
                    if (!candidate || *candidate >= label || rune.BuyPrice - Row(*candidate).BuyPrice >= price) return;
                    price = rune.BuyPrice - Row(*candidate).BuyPrice;
                    place = candidate;
                    best = label;
                });
        if (!place) return false;
        *place = best;
        purse -= price;
        return true;
    }
};

// A chapter's takings for gear and lessons, or all of them for runes, against the last boss of the chapter.
void MeasurePurses(const std::vector<Run>& runs) {
    fmt::print("\nStrength for the same money, with gear and lessons as 1\nchapter  purse  neither  all runes\n");
    constexpr std::array<std::pair<int, int>, 3> purses{{{3, 38'000}, {4, 130'000}, {5, 300'000}}};
    for (const auto& [chapter, purse] : purses) {
        Span neither, all;
        for (const Run& run : runs) {
            const auto isIn = [&](const Meeting& meeting) { return meeting.Chapter() == chapter; };
            const auto first = std::ranges::find_if(run, isIn);
            const auto last = std::ranges::find_if(run | std::views::reverse, isIn);
            // Leaves out runs without a boss in this chapter and those that begin in it. The first
            // test must come before last is used, which would then point to nothing as well.
            if (first == run.end() || first == run.begin()) continue;
            // Gear comes from one meeting, but level and shop rank from the last one, so that
            // differences in level do not blur the comparison. Restore has to come first, as it
            // overwrites all of this.
            const auto strength = [&](const Meeting& gear, int money) {
                Restore(gear.game);
                for (std::size_t i = 0; i < Game().playerInfo.size(); ++i)
                    Game().playerInfo[i].saveParam.lv = last->game.playerSaveParam[i].lv;
                Game().shopRank = last->game.shopRank;
                // The braces matter: with parentheses, this would declare a variable named money
                // instead of shopping with it.
                RuneShopper{money};
                return StrengthAgainst(last->boss);
            };
            // The measure for the other two, with the gear of the last meeting but without runes.
            // If the party then stands up to a boss of strength 2.0, and with the first meeting's
            // gear to 1.8, the table shows 0.9.
            const double usual = strength(*last, 0);
            neither.Add(strength(*first, 0) / usual);
            all.Add(strength(*first, purse) / usual);
        }
        fmt::print("{:7} {:6} {:>8} {:>10}\n", chapter, purse, neither.Text(1), all.Text(1));
    }
}

}  // namespace

void MeasureChoices(const std::vector<Run>& runs) {
    MeasureFights(runs);
    MeasurePurses(runs);
}
