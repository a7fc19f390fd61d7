#pragma once

#include "state/constants.h"
#include "tables/ElementTypeLabel.h"
#include "tables/ItemLabel.h"
#include "tables/RuneLabel.h"

// What some numbers in the tables mean, and what the label of an item or a rune alone says about it.
namespace Rules {

// Item.ItemCategory
enum { usableItem, toolItem, eventItem };

// EnumType of ArenaShop and BillingShop. It counts differently from ITEM_TYPE.
enum OfferKind { itemOffer, partsOffer, runeOffer = 3 };

// Elixirs do both.
constexpr bool RestoresHp(ItemLabel item) {
    return (item >= ItemLabel::ITEM_HEAL_BOTTLE_S && item <= ItemLabel::ITEM_HEAL_BOTTLE_L) ||
           (item >= ItemLabel::ITEM_ELIXIR_BOTTLE_S && item <= ItemLabel::ITEM_ELIXIR_BOTTLE_L);
}
constexpr bool RestoresMp(ItemLabel item) {
    return item >= ItemLabel::ITEM_MANA_BOTTLE_S && item <= ItemLabel::ITEM_ELIXIR_BOTTLE_L;
}

// A tome raises a statistic for good.
constexpr bool IsTome(ItemLabel item) { return item >= ItemLabel::ITEM_TOME_HP && item <= ItemLabel::ITEM_TOME_LUK; }
constexpr int TomeIndex(ItemLabel tome) { return tome - ItemLabel::ITEM_TOME_HP; }  // into boostItemNum
// How many of them a member may read.
constexpr int TomeLimit(ItemLabel tome) {
    if (tome == ItemLabel::ITEM_TOME_HP) return GlobalDefine::BOOST_ITEM_54_USE_MAX;
    return tome == ItemLabel::ITEM_TOME_MP ? GlobalDefine::BOOST_ITEM_55_USE_MAX : GlobalDefine::BOOST_ITEM_USE_MAX;
}

// The element that a rune gives to a weapon; NONE for most runes.
constexpr ElementTypeLabel ElementOf(RuneLabel rune) {
    switch (rune) {
        case RuneLabel::ENCHANT_WEAPON_ATTR_001:
            return ElementTypeLabel::ELEMENT_FIRE;
        case RuneLabel::ENCHANT_WEAPON_ATTR_002:
            return ElementTypeLabel::ELEMENT_WATER;
        case RuneLabel::ENCHANT_WEAPON_ATTR_003:
            return ElementTypeLabel::ELEMENT_LIGHTNING;
        default:
            return ElementTypeLabel::NONE;
    }
}

}  // namespace Rules
