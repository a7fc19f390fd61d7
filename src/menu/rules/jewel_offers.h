#pragma once

#include <vector>

#include "rules/item_kinds.h"
#include "tables/BillingShopLabel.h"
#include "tables/RuneLabel.h"

// What the jewel shop offers. An item goes into the bag; a rune is unlocked in the general store, in every save slot.
namespace MenuRules {

std::vector<BillingShopLabel> ListOffers(Rules::OfferKind kind);  // items or runes
bool IsRuneOffer(BillingShopLabel offer);
RuneLabel RuneOf(BillingShopLabel offer);

int MostUnits(BillingShopLabel offer);  // that the jewels pay for and the bag has room for
void HandOver(BillingShopLabel offer, int number);

}  // namespace MenuRules
