#include "town/shop/shop_rules.h"

#include <algorithm>

#include "catalog/deals.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_compare.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "rules/prices.h"
#include "state/current_options.h"
#include "tables/Book.h"
#include "tables/Equip.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"
#include "tables/RuneFlag.h"

using namespace Rules;

namespace Shop {
namespace {

using Rows = std::vector<ShopInfo>;

template <class Label>
bool IsTraded(Label label, Mode mode) {
    const auto& row = Row(label);
    if (mode == Selling) return row.SellPrice > 0 && MItem::GetInfo(label).have > 0;
    return row.BuyPrice > 0 && MFunc::IfFlagParam(row);
}

template <class Label>
Rows RowsWhere(const auto& isListed) {
    Rows rows;
    ForEachLabel<Label>([&](Label label) {
        if (isListed(label)) rows.emplace_back(label);
    });
    return rows;
}

Rows Parts(Mode mode, const Catalog::Category& category) {
    Rows rows = RowsWhere<PartsLabel>(
        [&](PartsLabel parts) { return IsTraded(parts, mode) && category.Admits(Row(parts).PartsCategoryLabel); });
    Sort(rows, MCompare::ShopParts);
    return rows;
}

Rows Books() {
    return RowsWhere<BookLabel>(
        [](BookLabel book) { return Row(book).Price > 0 && MFunc::IfFlagParam(Row(book)) && !MBook::IsRead(book); });
}

// A rune that was unlocked in the jewel shop is listed whatever its condition and its price.
Rows Runes(Mode mode, const Catalog::Category& category) {
    std::vector<RuneLabel> unlocked;
    ForEachLabel<RuneFlagLabel>([&](RuneFlagLabel flag) {
        if (mode == Buying && GlobalStaticParam::OptionData().runeShopFlag[flag] != 0)
            unlocked.push_back(Row(flag).RuneLabel);
    });
    return RowsWhere<RuneLabel>([&](RuneLabel rune) {
        return category.Admits(Row(rune).RuneCategory) &&
               (IsTraded(rune, mode) || std::ranges::count(unlocked, rune) > 0);
    });
}

Rows SparePieces(const Catalog::Category& category) {
    Rows rows;
    for (const EquipInfo& stack : Game().equipList)
        if (stack.label > EquipLabel::EQUIP_NOWEAPON && category.Admits(Row(stack.label).EquipCategory) &&
            MItem::SubEquipHave(stack) > 0)
            rows.emplace_back(stack);
    Sort(rows, MCompare::ShopEquipID);
    return rows;
}

template <class Label>
Goods Counted(ITEM_TYPE kind, Label label, Mode mode) {
    const int price = mode == Selling ? Row(label).SellPrice : Row(label).BuyPrice;
    return {kind, label, MItem::GetListName(label, false), price, MItem::GetInfo(label).have};
}

}  // namespace

std::vector<ShopInfo> List(ITEM_TYPE kind, Mode mode, const Catalog::Category& category) {
    switch (kind) {
        case ITEM_TYPE::ITEM:
            return RowsWhere<ItemLabel>([mode](ItemLabel item) { return IsTraded(item, mode); });
        case ITEM_TYPE::PARTS:
            return Parts(mode, category);
        case ITEM_TYPE::BOOK:
            return Books();
        case ITEM_TYPE::RUNE:
            return Runes(mode, category);
        case ITEM_TYPE::EQUIP:
            return SparePieces(category);
        default:
            return {};
    }
}

Goods GoodsOf(const ShopInfo& row, Mode mode) {
    if (row.item) return Counted(ITEM_TYPE::ITEM, row.item, mode);
    if (row.parts) return Counted(ITEM_TYPE::PARTS, row.parts, mode);
    if (row.rune) return Counted(ITEM_TYPE::RUNE, row.rune, mode);
    if (row.book)
        return {ITEM_TYPE::BOOK, row.book, MItem::GetListName(row.book, false), Row(row.book).Price,
                MBook::IsRead(row.book)};
    return {ITEM_TYPE::EQUIP, row.equip.label, MItem::GetListName(row.equip, false),
            SecondHandPrice(MItem::GetEquipPrice(row.equip, 100)), MItem::SubEquipHave(row.equip)};
}

int MostUnits(const ShopInfo& row, Mode mode) {
    const Goods goods = GoodsOf(row, mode);
    if (mode == Selling) return goods.owned;
    return Catalog::MostAffordable(Game().mony, goods.price, goods.owned,
                                   row.book ? 1 : MItem::GetItemHaveMax(goods.kind));
}

int MoneyAfter(const ShopInfo& row, Mode mode, int number) {
    const long long total = static_cast<long long>(GoodsOf(row, mode).price) * number;
    const long long money = mode == Selling ? Game().mony + total : Game().mony - total;
    return static_cast<int>(std::clamp<long long>(money, 0, GlobalDefine::MONY_MAX));
}

void Trade(const ShopInfo& row, Mode mode, int number) {
    const Goods goods = GoodsOf(row, mode);
    Game().mony = MoneyAfter(row, mode, number);
    MItem::AddItem(goods.kind, goods.id, mode == Selling ? -number : number, &row.equip);
    if (mode == Buying) MQuest::Quest_CheckEnd();
}

}  // namespace Shop
