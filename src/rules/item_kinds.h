#pragma once

#include "tables/ItemLabel.h"

// What an item's label alone says about it.
namespace Rules {

// Elixirs do both.
constexpr bool RestoresHp(ItemLabel item) {
    return (item >= ItemLabel::ITEM_HEAL_BOTTLE_S && item <= ItemLabel::ITEM_HEAL_BOTTLE_L) ||
           (item >= ItemLabel::ITEM_ELIXIR_BOTTLE_S && item <= ItemLabel::ITEM_ELIXIR_BOTTLE_L);
}
constexpr bool RestoresMp(ItemLabel item) {
    return item >= ItemLabel::ITEM_MANA_BOTTLE_S && item <= ItemLabel::ITEM_ELIXIR_BOTTLE_L;
}

}  // namespace Rules
