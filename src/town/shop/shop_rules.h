#pragma once

#include <vector>

#include "catalog/tab.h"
#include "rules/list_names.h"
#include "rules/list_rows.h"

// What the item shop sells and buys, and at which prices.
namespace Shop {

enum Mode { Buying, Selling };  // what the player does

// The rows of one kind of goods, in their order. Books are only bought, and equipment is only sold.
std::vector<ShopInfo> List(ITEM_TYPE kind, Mode mode, const Catalog::Category& category);

// What a row offers right now.
struct Goods {
    ITEM_TYPE kind;
    int id;
    ListName name;
    int price;  // of one unit
    int owned;  // equipment: the pieces that nobody wears; a book: 1 once it is bought
};
Goods GoodsOf(const ShopInfo& row, Mode mode);

int MostUnits(const ShopInfo& row, Mode mode);
int MoneyAfter(const ShopInfo& row, Mode mode, int number);  // what goes beyond the purse's cap is lost
void Trade(const ShopInfo& row, Mode mode, int number);

}  // namespace Shop
