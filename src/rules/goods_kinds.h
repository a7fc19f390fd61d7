#pragma once

// What the numbers in some columns of the tables mean.
namespace Rules {

// Item.ItemCategory
enum { usableItem, toolItem, eventItem };

// EnumType of ArenaShop and BillingShop. It counts differently from ITEM_TYPE.
enum OfferKind { itemOffer, partsOffer, runeOffer = 3 };

}  // namespace Rules
