#pragma once

#include <vector>

#include "state/inventory.h"
#include "tables/BillingShopLabel.h"

// What the jewel shop offers. An item goes into the bag; a rune is unlocked in the general store, in every save slot.
namespace MenuRules {

std::vector<BillingShopLabel> ListOffers(ITEM_TYPE type);  // ITEM or RUNE
bool IsRuneOffer(BillingShopLabel offer);
RuneLabel RuneOf(BillingShopLabel offer);

int MostUnits(BillingShopLabel offer);  // that the jewels pay for and the bag has room for
void HandOver(BillingShopLabel offer, int number);

}  // namespace MenuRules
