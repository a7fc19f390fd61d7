#include "player/plans/work.h"

#include <algorithm>
#include <ranges>

#include "blacksmith/rules/business_day.h"
#include "blacksmith/rules/shelves.h"
#include "engine/base/at.h"
#include "player/plans/party.h"
#include "player/plans/story.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/Parts.h"

using namespace Rules;

namespace Plans {
namespace {

int Count(const auto& counts, auto label) { return counts.contains(label) ? counts.at(label) : 0; }

EquipLabel Predecessor(EquipLabel piece) {
    const auto before = static_cast<EquipLabel>(piece - 1);
    return Row(before).UpgradeEquip[0] == piece ? before : EquipLabel::NONE;
}

// The work planned so far, with the materials and the money that it leaves.
class Bench {
public:
    explicit Bench(int budget) : m_Money(budget) {}

    bool Knows(EquipLabel piece) const {
        return MBook::GetRecipe(piece) ||
               (Predecessor(piece) && Planned(Predecessor(piece)) && Masters(Predecessor(piece)));
    }
    bool Masters(EquipLabel piece) const { return MItem::GetProficiencyCraftPar(piece, Planned(piece)) >= 100; }
    int Planned(EquipLabel piece) const { return Count(work.pieces, piece); }

    // Each changes nothing if it fails.
    bool Make(EquipLabel piece) {
        const db::Equip& row = Row(piece);
        if (!Knows(piece) || !row.PartsRecipe[0] || MItem::OverCheck(piece, Planned(piece) + 1)) return false;
        Bench next = *this;
        if (!next.TakeAll(row, 1)) return false;
        ++next.work.pieces[piece];
        *this = std::move(next);
        return true;
    }
    void Reserve(PartsLabel parts, int count) {
        if (Bench next = *this; next.Take(parts, count))
            *this = std::move(next);
        else
            m_Used[parts] = std::max(m_Used[parts], MItem::GetInfo(parts).have);
    }

    Work work;

private:
    bool TakeAll(const auto& recipe, int times) {
        for (std::size_t i = 0; i < recipe.PartsRecipe.size(); ++i)
            if (recipe.PartsRecipe[i] && !Take(recipe.PartsRecipe[i], recipe.PartsNum[i] * times)) return false;
        return true;
    }

    bool Take(PartsLabel parts, int count) {
        const db::Parts& row = Row(parts);
        const int used = m_Used[parts] += count;
        const int missing =
            used - MItem::GetInfo(parts).have - Count(work.purchases, parts) - Count(work.parts, parts) * row.CraftNum;
        if (missing <= 0) return true;
        if (used + row.CraftNum > MItem::GetItemHaveMax(ITEM_TYPE::PARTS)) return false;
        if (row.CraftParts == parts && MBook::GetRecipe(parts)) {
            const int times = (missing + row.CraftNum - 1) / row.CraftNum;
            work.parts[parts] += times;
            return TakeAll(row, times);
        }
        if (row.BuyPrice == 0 || !MFunc::IfFlagParam(row)) return false;
        work.purchases[parts] += missing;
        return (m_Money -= missing * row.BuyPrice) >= 0;
    }

    std::map<PartsLabel, int> m_Used;
    int m_Money;
};

// The pieces of the same kind, the best first.
std::vector<EquipLabel> KindOf(EquipLabel piece) {
    std::vector<EquipLabel> pieces;
    ForEachLabel<EquipLabel>([&](EquipLabel label) {
        if (Row(label).BookID > 0 && Row(label).EquipCategory == Row(piece).EquipCategory) pieces.push_back(label);
    });
    std::ranges::reverse(pieces);
    return pieces;
}

// Makes one piece on the way to a recipe: the piece itself, or the one that must be mastered next.
bool WorkTowards(Bench& bench, EquipLabel piece) {
    while (piece && !bench.Knows(piece)) piece = Predecessor(piece);
    return piece && bench.Make(piece);
}

void ServeWants(Bench& bench) {
    for (const Want& want : Wants()) {
        if (want.parts) bench.Reserve(want.parts, want.count);
        if (!want.equip) continue;
        while (MItem::SubEquipHave({want.equip}) + bench.Planned(want.equip) < want.count)
            if (!WorkTowards(bench, want.equip)) break;
    }
}

// How many members wear each kind, by its first piece.
std::map<EquipLabel, int> Wearers() {
    std::map<EquipLabel, int> wearers;
    for (const CharacterInfo& member : Game().playerInfo)
        for (int slot = 0; slot < static_cast<int>(EquipParts::Max); ++slot)
            if (const EquipLabel piece = StartingPiece(member, static_cast<EquipParts>(slot))) ++wearers[piece];
    return wearers;
}

// Makes one more piece of a kind: the best one that somebody lacks, or one that leads to a better recipe.
bool ImproveKind(Bench& bench, const std::vector<EquipLabel>& kind, int wearers) {
    bool isBestKnown = true;
    for (const EquipLabel piece : kind) {
        for (const EquipInfo& stack : Game().equipList) wearers -= stack.label == piece ? stack.have : 0;
        wearers -= bench.Planned(piece);
        if (!bench.Knows(piece)) continue;
        const bool leadsOn = std::exchange(isBestKnown, false) && !bench.Masters(piece);
        if ((wearers > 0 || leadsOn) && bench.Make(piece)) return true;
    }
    return false;
}

void ImproveGear(Bench& bench) {
    const auto wearers = Wearers();
    for (bool hasMadeOne = true; std::exchange(hasMadeOne, false);)
        for (const auto& [first, count] : wearers) hasMadeOne |= ImproveKind(bench, KindOf(first), count);
}

// Fills the shelves with the dearest goods that can be made.
void MakeGoods(Bench& bench) {
    std::vector<EquipLabel> goods;
    ForEachLabel<EquipLabel>([&](EquipLabel label) {
        if (bench.Knows(label)) goods.push_back(label);
    });
    std::ranges::stable_sort(goods, std::greater(), [](EquipLabel label) { return Row(label).Price[0]; });
    int shelves = MItem::GetRegisterMax();
    const int perShelf = BusinessDay::GuestLimit() / shelves;
    for (const EquipLabel piece : goods) {
        int stock = MItem::SubEquipHave({piece}) + bench.Planned(piece);
        for (const RegisterInfo& shelf : Shelves::Usable())
            stock += shelf.equipInfo.label == piece ? shelf.registNum : 0;
        while (stock < perShelf && bench.Make(piece)) ++stock;
        if (stock >= perShelf / 2 && --shelves == 0) return;
    }
}

}  // namespace

Work PlanWork(int budget) {
    Bench bench(budget);
    ServeWants(bench);
    ImproveGear(bench);
    MakeGoods(bench);
    return bench.work;
}

}  // namespace Plans
