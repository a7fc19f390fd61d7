/*
 * Simulates business days for each saved meeting and prints what four manners of running the shop
 * earn, by shop rank. A manner first puts goods on the shelves and then sets their rates. After
 * that, the average of many days gives the gold, the happiness and the time to the next rank.
 * Shelves are part of the global game state, so the meeting is restored and the shelves are
 * emptied before each manner.
 */
#include <algorithm>
#include <array>
#include <map>

#include "balance_choices.h"
#include "blacksmith/rules/business_day.h"
#include "blacksmith/rules/shelves.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/all_rows.h"

using namespace Rules;

namespace {

constexpr int days = 200;

// Everything that the player knows how to make, the most promising first.
std::vector<EquipLabel> Goods(auto worth) {
    std::vector<EquipLabel> goods;
    ForEachLabel<EquipLabel>([&](EquipLabel label) {
        if (Row(label).BookID > 0 && MBook::GetRecipe(label)) goods.push_back(label);
    });
    // Sorted downwards, and goods of equal worth keep the order of their labels.
    std::ranges::stable_sort(goods, std::greater(), worth);
    return goods;
}

int PriceOf(EquipLabel piece) { return MItem::GetEquipPrice({piece}, 100); }
int DemandFor(EquipLabel piece) { return MItem::GetEquipDemand({piece}, 100); }

void Place(RegisterInfo& shelf, EquipLabel piece) {
    // Clears what was there, including the number of pieces, which AverageDay fills in.
    shelf = {};
    shelf.equipInfo.label = piece;
    shelf.pricePer = 100;
}

void OfferDearest() {
    const auto goods = Goods(PriceOf);
    // If there are fewer goods than shelves, the remaining shelves stay as they are, which is
    // empty after MeasureShop has cleared them.
    for (std::size_t i = 0; RegisterInfo & shelf : Shelves::Usable())
        if (i < goods.size()) Place(shelf, goods[i++]);
}

// Dear goods in demand, and those that go together with what is on the shelves already.
void OfferConsidered() {
    constexpr int extraForCombo = 20;  // percent
    // The 1LL makes the products long long, as price times demand times a percentage could
    // overflow an int.
    auto goods = Goods([](EquipLabel piece) { return 1LL * PriceOf(piece) * DemandFor(piece); });
    for (RegisterInfo& shelf : Shelves::Usable()) {
        // Puts the piece on the shelf for a trial, because CheckCombo judges a shelf. With equal
        // demand of 100, a piece for 500 that makes a combo (500 * 100 * 120) beats one for 580
        // that does not (580 * 100 * 100).
        const auto worth = [&](EquipLabel piece) {
            Place(shelf, piece);
            return 1LL * PriceOf(piece) * DemandFor(piece) * (100 + (MFunc::CheckCombo(shelf) ? extraForCombo : 0));
        };
        const auto best = std::ranges::max_element(goods, {}, worth);
        // Removes the last piece tried, which need not be the best and would remain if no goods
        // were left.
        shelf = {};
        if (best == goods.end()) continue;
        Place(shelf, *best);
        // Each kind of goods goes on one shelf at most. The choice is made shelf by shelf, so
        // earlier ones are not reconsidered.
        goods.erase(best);
    }
}

void AskTheHighest() {
    for (RegisterInfo& shelf : Shelves::Usable()) shelf.pricePer = Shelves::AllowedPrices().max;
}

// Each rate is where the arrow of the demand is level.
void FollowTheArrows() {
    // A demand of 130 becomes a rate of 130 percent, or the nearest allowed one.
    const auto [least, most] = Shelves::AllowedPrices();
    for (RegisterInfo& shelf : Shelves::Usable())
        if (shelf.equipInfo.label) shelf.pricePer = std::clamp(DemandFor(shelf.equipInfo.label), least, most);
}

struct Day {
    double gold = 0, happiness = 0;
};

// With more goods than the guests want.
Day AverageDay() {
    const auto shelves = Shelves::Usable();
    // With 30 guests and 4 shelves, each gets 15 pieces, twice as many as guests in all. Empty
    // shelves are counted too but get none, so a shop with few goods offers less.
    const int perShelf = 2 * BusinessDay::GuestLimit() / static_cast<int>(shelves.size());
    Day sum;
    for (int i = 0; i < days; ++i) {
        // Filled up again each day, so that no day begins with what the last one left over.
        for (RegisterInfo& shelf : shelves) shelf.registNum = shelf.equipInfo.label ? perShelf : 0;
        BusinessDay day;
        while (day.CountOne()) continue;
        sum.gold += day.Takings();
        sum.happiness += day.Happiness();
    }
    return {sum.gold / days, sum.happiness / days};
}

// Both the sales and the happiness must be reached, so the slower one decides: 90000 gold at 3000
// a day takes 30 days, 200 points at 5 a day take 40, and the result is 40. The highest rank has
// no next row and gives 0.
double DaysToNextRank(const Day& day) {
    if (Game().shopRank == ShopRankLabel::RANK_10) return 0;
    const db::ShopRank& next = Row(static_cast<ShopRankLabel>(Game().shopRank + 1));
    return std::max(next.Sales / day.gold, next.HappyPoint / day.happiness);
}

}  // namespace

void MeasureShop(const std::vector<Run>& runs) {
    struct Manner {
        void (*offer)();
        void (*price)();
    };
    // In the order of the table's columns. The last manner leaves the rates at the 100 percent
    // that Place sets.
    constexpr std::array manners{Manner{OfferConsidered, FollowTheArrows}, Manner{OfferConsidered, AskTheHighest},
                                 Manner{OfferDearest, AskTheHighest}, Manner{OfferDearest, [] {}}};
    std::map<int, std::array<std::array<Span, 3>, manners.size()>> byRank;
    for (const Run& run : runs)
        for (const Meeting& meeting : run)
            for (std::size_t i = 0; i < manners.size(); ++i) {
                Restore(meeting.game);
                // Must come before the offer, as goods from the save would otherwise take part in
                // the combos.
                Game().registerList = {};
                manners[i].offer();
                // Must follow the offer, because placing a piece sets its rate back to 100.
                manners[i].price();
                const Day day = AverageDay();
                // Meetings of all runs with the same shop rank share a line, so its ranges also
                // cover different stages of the game.
                auto& [gold, happiness, wait] = byRank[meeting.game.shopRank][i];
                gold.Add(day.gold / 1000);
                happiness.Add(day.happiness);
                wait.Add(DaysToNextRank(day));
            }
    fmt::print(
        "\nA day in the shop: gold in thousands, happiness, days to the next rank\n"
        "rank {:>26} {:>26} {:>26} {:>26}\n",
        "considered goods and rates", "considered, highest rate", "dearest, highest rate", "dearest at 100 %");
    for (const auto& [rank, days] : byRank) {
        fmt::print("{:4}", rank);
        for (const auto& [gold, happiness, wait] : days)
            fmt::print(" {:>9} {:>9} {:>6}", gold.Text(), happiness.Text(), wait.Text(1));
        fmt::print("\n");
    }
}
