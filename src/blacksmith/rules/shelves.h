#pragma once

#include <span>
#include <vector>

#include "catalog/tab.h"
#include "state/inventory.h"

// The shop's shelves. Units on a shelf are out of the inventory, and no move here creates or loses one.
namespace Shelves {

std::span<RegisterInfo> Usable();
bool IsStocked(const RegisterInfo& shelf);
int CountStocked();

// Sets every usable shelf's recipeNum: how many stacks could go on it.
void CountChoices();
// The pieces that the player may choose from for a shelf, in inventory order. The shelf's own is always among them.
std::vector<EquipInfo> Choices(const RegisterInfo& shelf, const Catalog::Category& category);

bool CanTakeBack(const RegisterInfo& shelf);  // its whole stock fits into the inventory
bool CanHold(const RegisterInfo& shelf, const EquipInfo& piece);

// What the quantity window offers for a piece on a shelf.
struct Offer {
    int have;  // in the inventory and on this shelf together
    int min, max, start;
    int pricePer;

    bool operator==(const Offer&) const = default;
};
Offer OfferFor(const RegisterInfo& shelf, const EquipInfo& piece);

struct PriceRange {
    int min, max;  // percent of the list price
};
PriceRange AllowedPrices();

// Makes the shelf hold `count` units, which must be within OfferFor. What it held before goes back.
void Put(RegisterInfo& shelf, EquipInfo piece, int count, int pricePer);
void TakeBack(RegisterInfo& shelf);  // as many as fit into the inventory

bool CanRefillAny();
bool CanTakeBackAny();
bool CanFillAutomatically();  // may be true where filling then finds no free shelf
void RefillAll();
void TakeBackAll();
// Refills, then puts the most promising pieces on the empty shelves, except those that an accepted quest asks for.
void FillAutomatically();

}  // namespace Shelves
