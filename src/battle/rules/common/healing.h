#pragma once

#include "battle/rules/common/terms.h"

// Healing and revival, by skill or by item.
namespace BattleRules {

void RestoreHp(CharacterInfo& target, int amount);  // even under a heal lock
void Heal(CharacterInfo& target, int amount);
void HealPercent(CharacterInfo& target, int percent);
void Revive(CharacterInfo& target, int percent);

}  // namespace BattleRules
