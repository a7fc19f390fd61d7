#include "menu/rules/bag.h"

#include "rules/game.h"
#include "rules/m_compare.h"
#include "tables/Equip.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"

using Rules::Game;
using Rules::Row;

std::vector<ItemListInfo> MenuRules::ListBag(BagTab tab, const Catalog::Category& category) {
    std::vector<ItemListInfo> rows;
    const auto add = [&](const auto& owned, int categoryNumber, const ItemListInfo& row) {
        if (owned.label && owned.have > 0 && category.Admits(categoryNumber)) rows.push_back(row);
    };
    switch (tab) {
        case BagTab::ITEM:
            for (const auto& item : Game().itemList) add(item, Row(item.label).ItemCategory, {.item = item.label});
            return rows;
        case BagTab::RUNE:
            for (const auto& rune : Game().runeList) add(rune, Row(rune.label).RuneCategory, {.rune = rune.label});
            return rows;
        case BagTab::PARTS:
            for (const auto& parts : Game().partsList)
                add(parts, Row(parts.label).PartsCategoryLabel, {.parts = parts.label});
            break;
        default:
            for (const auto& stack : Game().equipList) add(stack, Row(stack.label).EquipCategory, {.equip = stack});
    }
    Rules::Sort(rows, MCompare::ItemListInfoID);
    return rows;
}
