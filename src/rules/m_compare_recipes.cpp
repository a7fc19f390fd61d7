#include "rules/game.h"
#include "rules/m_compare.h"
#include "rules/m_item.h"
#include "tables/Equip.h"
#include "tables/Parts.h"

using Rules::Row;

namespace {

// Orders two recipes of equipment by a number, and by label where it is equal; other pairs compare equal.
template <class Value>
int Equipment(const RecipeInfo& r, const RecipeInfo& l, Value value) {
    if (!r.equip || !l.equip) return 0;
    const auto first = value(r.equip), second = value(l.equip);
    if (first != second) return first > second ? 1 : -1;
    return MCompare::RecipeInfoID(r, l);
}

// Orders two recipes of parts by how many are owned of something, and by place in the list where it is equal.
template <class Label>
int PartsOwned(const RecipeInfo& r, const RecipeInfo& l, Label counted) {
    if (!r.parts || !l.parts) return 0;
    const int first = MItem::GetInfo(counted(r.parts)).have, second = MItem::GetInfo(counted(l.parts)).have;
    return first != second ? first - second : MCompare::RecipeInfoID(r, l);
}

}  // namespace

namespace MCompare {

int RecipeInfoID(const RecipeInfo& r, const RecipeInfo& l) {
    if (r.equip && l.equip) return EquipInfoID({r.equip}, {l.equip});
    return r.parts && l.parts ? BookParts(r.parts, l.parts) : 0;
}

int RecipeInfoName(const RecipeInfo& r, const RecipeInfo& l) {
    if (r.equip && l.equip) return EquipInfoName({r.equip}, {l.equip});
    return r.parts && l.parts ? PartsName(r.parts, l.parts) : 0;
}

int RecipeInfoOwned(const RecipeInfo& r, const RecipeInfo& l) {
    return PartsOwned(r, l, [](PartsLabel parts) { return Row(parts).CraftParts; });
}
int RecipeInfoOwned2(const RecipeInfo& r, const RecipeInfo& l) {
    return PartsOwned(r, l, [](PartsLabel parts) { return parts; });
}

int RecipeInfoRea(const RecipeInfo& r, const RecipeInfo& l) {
    return Equipment(r, l, [](EquipLabel equip) { return Row(equip).Rarity; });
}
int RecipeInfoPrice(const RecipeInfo& r, const RecipeInfo& l) {
    return Equipment(r, l, [](EquipLabel equip) { return MItem::GetEquipPrice({equip}, 100); });
}
int RecipeInfoProficiency(const RecipeInfo& r, const RecipeInfo& l) {
    return Equipment(r, l, [](EquipLabel equip) { return MItem::GetProficiencyPar(equip); });
}

}  // namespace MCompare
