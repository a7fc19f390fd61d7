#include <algorithm>

#include "rules/game.h"
#include "rules/m_item.h"
#include "rules/prices.h"
#include "tables/Equip.h"
#include "tables/Rune.h"

using namespace Rules;

namespace MItem {

bool IsMagicEquip(const EquipInfo& piece) { return piece.label && (piece.magic1 || piece.magic2); }

int GetMagicNum(const EquipInfo& piece) {
    return piece.label
               ? GetMagicNum(piece.label) + (piece.magic1 != RuneLabel::NONE) + (piece.magic2 != RuneLabel::NONE)
               : 0;
}
int GetMagicNum(EquipLabel label) {
    const auto& fixed = Row(label).EnchantMagicAbility;
    return static_cast<int>(fixed.size() -
                            static_cast<std::size_t>(std::count(fixed.begin(), fixed.end(), RuneLabel::NONE)));
}

int GetEquipPrice(const EquipInfo& piece, int price_per) {
    if (!piece.label) return 0;
    const int base = Row(piece.label).Price[static_cast<std::size_t>(GetProficiencyNo(piece.label))];
    return EquipPrice(base, Row(piece.magic1).PriceBonus + Row(piece.magic2).PriceBonus, price_per);
}

int GetEquipDemand(const EquipInfo& piece, int price_per) {
    if (!piece.label) return 0;
    const int base = Row(piece.label).Demand[static_cast<std::size_t>(GetProficiencyNo(piece.label))];
    return EquipDemand(base, Row(piece.magic1).DemandBonus + Row(piece.magic2).DemandBonus, price_per);
}

int GetEquipDemandSpriteNo(const EquipInfo& piece, int price_per) {
    return DemandArrow(GetEquipDemand(piece, price_per));
}

}  // namespace MItem
