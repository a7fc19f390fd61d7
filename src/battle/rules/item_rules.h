#pragma once

#include "battle/rules/battle_field.h"

namespace db {
struct Item;
}

// When an item may be used, whom it reaches and what it does in battle.
namespace MBattleItem {

// Whether the item can be used and, unless it is null, on that target. Also works outside a battle and without a user.
bool TargetCheck(ItemLabel item, const CharacterInfo* user, const CharacterInfo* target, bool BattleFlag);
// The item's ValA with the bonuses of its user, who may be null.
int GetPower(ItemLabel item, const CharacterInfo* user);

TARGET_TYPE GetTargetType(const CharacterInfo& user, ItemLabel item);
bool CursorTargetCheck(ItemLabel item, const CharacterInfo& user, int posX, int posY);
void SetTargetList(const CharacterInfo& user, ItemLabel item);

int GetHit(const CharacterInfo& user, const CharacterInfo& target, ItemLabel item);
int GetDamage(const CharacterInfo& user, const CharacterInfo& target, ItemLabel item, SystemStringLabel& add_label);

// What the item does to one target beyond its damage. No item takes time.
void TargetFunc(const db::Item& item, const CharacterInfo& user, CharacterInfo& target);

}  // namespace MBattleItem
