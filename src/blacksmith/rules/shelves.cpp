/*
 * Moves pieces between the inventory and the shop's shelves and works out which moves are
 * possible. The questions look at the usable front part of the game's register list and at the
 * stacks that Stock reports. The changes, Put and TakeBack as well as the bulk actions, go through
 * Move, which alters shelf and inventory by the same count. A shelf without units has an empty
 * equipInfo, and Move restores that state when the last unit leaves.
 */
#include "blacksmith/rules/shelves.h"

#include <algorithm>

#include "blacksmith/rules/stock.h"
#include "rules/game.h"
#include "rules/m_compare.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "tables/Equip.h"
#include "tables/Item.h"

using namespace Rules;

namespace Shelves {

namespace {

bool IsOnSale(const EquipInfo& piece) {
    return std::ranges::any_of(
        Usable(), [&](const RegisterInfo& shelf) { return IsStocked(shelf) && shelf.equipInfo.Equals(piece); });
}

// What could go on any shelf.
std::vector<EquipInfo> UnshelvedStacks() {
    // Leaving out what is on a stocked shelf keeps the same piece from being offered for a second
    // one.
    auto stacks = Stock::SpareStacks();
    std::erase_if(stacks, IsOnSale);
    return stacks;
}

int RefillCount(const RegisterInfo& shelf) {
    if (!shelf.equipInfo.label) return 0;
    // Never negative, so a refill takes nothing off a shelf. With 3 spare units, a limit of 10 and
    // 8 on the shelf, min(3, 2) gives 2.
    return std::max(0, std::min(MItem::SubEquipHave(shelf.equipInfo), MItem::GetRegisterNumMax() - shelf.registNum));
}

// Positive: from the inventory to the shelf.
void Move(RegisterInfo& shelf, int count) {
    // The inventory comes first because clearing the shelf below forgets which piece it held. A
    // count of 0 leaves the inventory alone but still clears a shelf that has no units.
    Stock::Add(shelf.equipInfo, -count);
    shelf.registNum += count;
    if (shelf.registNum < 1) shelf.equipInfo = {};
}

}  // namespace

std::span<RegisterInfo> Usable() { return std::span(Game().registerList).first(MItem::GetRegisterMax()); }

bool IsStocked(const RegisterInfo& shelf) { return shelf.equipInfo.label && shelf.registNum > 0; }

int CountStocked() { return static_cast<int>(std::ranges::count_if(Usable(), IsStocked)); }

void CountChoices() {
    const auto unshelved = UnshelvedStacks();
    for (RegisterInfo& shelf : Usable()) {
        const EquipInfo& own = shelf.equipInfo;
        const auto others =
            std::ranges::count_if(unshelved, [&](const EquipInfo& stack) { return !stack.Equals(own); });
        // The shelf's own piece adds one if the inventory has some of it, or if there is nothing
        // else, so a filled shelf never shows 0. With every unit on the shelf and two other stacks
        // the result is 2; without other stacks it is 1.
        shelf.recipeNum = static_cast<int>(others) + (own.label && (Stock::Count(own) > 0 || others == 0));
    }
}

std::vector<EquipInfo> Choices(const RegisterInfo& shelf, const Catalog::Category& category) {
    EquipInfo own = shelf.equipInfo;
    own.have = Stock::Count(own);
    auto pieces = UnshelvedStacks();
    // The own piece is removed here and put back below, so that it appears once and is exempt from
    // the demand test at 100 percent.
    std::erase_if(pieces,
                  [&](const EquipInfo& piece) { return piece.Equals(own) || MItem::GetEquipDemand(piece, 100) < 1; });
    if (own.label) {
        const auto comesLater = [&](const EquipInfo& piece) { return MCompare::EquipInfo(piece, own) > 0; };
        // Goes in before the first piece that sorts after it, or at the end if there is none. This
        // relies on the inventory being in the order of MCompare::EquipInfo.
        pieces.insert(std::ranges::find_if(pieces, comesLater), own);
    }
    std::erase_if(pieces, [&](const EquipInfo& piece) { return !category.Admits(Row(piece.label).EquipCategory); });
    return pieces;
}

bool CanTakeBack(const RegisterInfo& shelf) { return shelf.registNum <= Stock::Room(shelf.equipInfo); }

// For the same piece only the count changes. For another one the old stock has to leave
// completely, so all of it must fit into the inventory.
bool CanHold(const RegisterInfo& shelf, const EquipInfo& piece) {
    return shelf.equipInfo.Equals(piece) || CanTakeBack(shelf);
}

Offer OfferFor(const RegisterInfo& shelf, const EquipInfo& piece) {
    const int have = Stock::Count(piece), spare = std::max(0, MItem::SubEquipHave(piece));
    // A piece that is new to the shelf starts with one unit at 100 percent. Without a spare unit
    // max and start are 0 and lie below min.
    if (!shelf.equipInfo.Equals(piece)) return {have, 1, spare, std::min(spare, 1), 100};

    // The lower bound counts worn pieces too: they take up room in the stack to which units go back.
    const int stock = shelf.registNum;
    // With 5 on the shelf, room for 3, 4 spare and a limit of 10, min is 2 and max is 9. The start
    // is the present stock, 5, kept within these bounds.
    const int min = std::max(0, stock - Stock::Room(piece)), max = std::min(spare + stock, MItem::GetRegisterNumMax());
    return {have + stock, min, max, std::min(max, std::max(stock, min)), shelf.pricePer};
}

PriceRange AllowedPrices() {
    const ItemLabel tags = MItem::GetBestUpgrade(ItemLabel::TOP_MENU_05_01);
    return tags ? PriceRange{Row(tags).ValA, Row(tags).ValB} : PriceRange{70, 130};
}

void Put(RegisterInfo& shelf, EquipInfo piece, int count, int pricePer) {
    // The old stock must go back while the shelf still names its piece. If the piece stays the
    // same, only the difference moves: from 5 to a count of 2, the last Move gets -3.
    if (!shelf.equipInfo.Equals(piece)) Move(shelf, -shelf.registNum);
    shelf.equipInfo = piece;
    shelf.pricePer = pricePer;
    Move(shelf, count - shelf.registNum);
}

// Whatever has no room stays on the shelf, which then keeps its piece and price.
void TakeBack(RegisterInfo& shelf) { Move(shelf, -std::min(shelf.registNum, Stock::Room(shelf.equipInfo))); }

bool CanRefillAny() {
    return std::ranges::any_of(Usable(), [](const RegisterInfo& shelf) { return RefillCount(shelf) > 0; });
}

// Room for a single unit is enough, unlike CanTakeBack, which asks about the whole stock.
bool CanTakeBackAny() {
    return std::ranges::any_of(
        Usable(), [](const RegisterInfo& shelf) { return shelf.equipInfo.label && Stock::Room(shelf.equipInfo) > 0; });
}

bool CanFillAutomatically() { return CanRefillAny() || !UnshelvedStacks().empty(); }

void RefillAll() {
    // RefillCount is 0 for an empty shelf, so nothing is put there.
    for (RegisterInfo& shelf : Usable()) Move(shelf, RefillCount(shelf));
}

void TakeBackAll() { std::ranges::for_each(Usable(), TakeBack); }

void FillAutomatically() {
    // Shelves that already have a piece get their units first. The candidates are collected
    // afterwards and therefore are stacks that no stocked shelf holds.
    RefillAll();
    auto candidates = UnshelvedStacks();
    std::erase_if(candidates, [](const EquipInfo& piece) {
        return MQuest::Quest_CheckNeed(ItemLabel::NONE, PartsLabel::NONE, piece.label) > 0;
    });
    Sort(candidates, MCompare::RecipeAutoSet);
    auto next = candidates.begin();
    for (RegisterInfo& shelf : Usable()) {
        // A stocked shelf is passed over without using up a candidate, so the next one in the
        // order goes to the next empty shelf.
        if (IsStocked(shelf) || next == candidates.end()) continue;
        Put(shelf, *next, std::min(MItem::SubEquipHave(*next), MItem::GetRegisterNumMax()), 100);
        ++next;
    }
}

}  // namespace Shelves
