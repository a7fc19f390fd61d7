#pragma once

#include "state/inventory.h"

// The second bag, which holds entries only for what was gained. No screen offers it yet; it is saved with the game.
namespace MKoKoItem {

const ItemInfo* GetInfo(ItemLabel label);  // null: nothing held
const EquipInfo* GetInfo(EquipLabel label);
const PartsInfo* GetInfo(PartsLabel label);
const RuneInfo* GetInfo(RuneLabel label);

int AddItem(ITEM_TYPE type, int id, int num);  // returns the new count

}  // namespace MKoKoItem
