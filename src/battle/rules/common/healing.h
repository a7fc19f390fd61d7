#pragma once

#include "battle/rules/common/terms.h"

// Healing and revival, by skill or by item.
namespace BattleRules {

// Elixirs do both.
constexpr bool RestoresHp(ItemLabel item) {
    return (item >= ITEM_HEAL_BOTTLE_S && item <= ITEM_HEAL_BOTTLE_L) ||
           (item >= ITEM_ELIXIR_BOTTLE_S && item <= ITEM_ELIXIR_BOTTLE_L);
}
constexpr bool RestoresMp(ItemLabel item) { return item >= ITEM_MANA_BOTTLE_S && item <= ITEM_ELIXIR_BOTTLE_L; }

void RestoreHp(CharacterInfo& target, int amount);  // even under a heal lock
void Heal(CharacterInfo& target, int amount);
void HealPercent(CharacterInfo& target, int percent);
void Revive(CharacterInfo& target, int percent);

}  // namespace BattleRules
