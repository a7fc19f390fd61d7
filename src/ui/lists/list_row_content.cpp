#include "ui/lists/list_row_content.h"

#include "core/game/global_define.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/item_kinds.h"
#include "rules/m_battle_skill.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "rules/prices.h"
#include "tables/ArenaLeague.h"
#include "tables/ArenaShop.h"
#include "tables/BillingShop.h"
#include "tables/Book.h"
#include "tables/Equip.h"
#include "tables/God.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"
#include "tables/RuneFlag.h"
#include "tables/Skill.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"

using Rules::Game, Rules::Row;
using Tone = ListRowContent::Tone;

namespace {

Tone RedIf(bool condition) { return condition ? Tone::Red : Tone::Default; }

ListRowContent Named(const qLanguageText& name, std::string_view icon) {
    ListRowContent row;
    row.name = {&name, icon};
    return row;
}

void SetOwned(ListRowContent& row, int have, ITEM_TYPE type) {
    row.count = have;
    row.countTone = RedIf(have >= MItem::GetItemHaveMax(type));
}

template <class Label>
ListRowContent Owned(Label label, ITEM_TYPE type) {
    ListRowContent row;
    row.name = MItem::GetListName(label, false);
    SetOwned(row, MItem::GetInfo(label).have, type);
    return row;
}
ListRowContent Owned(ItemLabel label) { return Owned(label, ITEM_TYPE::ITEM); }
ListRowContent Owned(PartsLabel label) { return Owned(label, ITEM_TYPE::PARTS); }
ListRowContent Owned(RuneLabel label) { return Owned(label, ITEM_TYPE::RUNE); }

// Kitchenware and tools cannot be worn.
int WornOf(const EquipInfo& piece) {
    const EquipCategoryLabel category = Row(piece.label).EquipCategory;
    const bool isWorn =
        category != EquipCategoryLabel::EQUIP_CATEGORY_COOK && category != EquipCategoryLabel::EQUIP_CATEGORY_TOOL;
    return isWorn ? MItem::GetEquipNum(piece) : 0;
}

ListRowContent Stack(const EquipInfo& piece) {
    ListRowContent row;
    row.name = MItem::GetListName(piece, false);
    SetOwned(row, piece.have, ITEM_TYPE::EQUIP);  // the whole stack counts against the cap
    row.count = MItem::SubEquipHave(piece);
    row.worn = WornOf(piece);
    row.isNew = MBook::GetNew(piece);
    return row;
}

int NeedOf(ItemLabel label) { return MQuest::Quest_CheckNeed(label, PartsLabel::NONE, EquipLabel::NONE); }
int NeedOf(PartsLabel label) { return MQuest::Quest_CheckNeed(ItemLabel::NONE, label, EquipLabel::NONE); }
int NeedOf(EquipLabel label) { return MQuest::Quest_CheckNeed(ItemLabel::NONE, PartsLabel::NONE, label); }

void SetPrice(ListRowContent& row, int price, int demand) {
    row.price = price;
    row.demand = demand;
}

template <class Label>
ListRowContent Goods(Label label, int shop_type) {
    ListRowContent row = Owned(label);
    row.isNew = !MBook::IsSeen(label);
    row.price = shop_type == ListRow::Selling ? Row(label).SellPrice : Row(label).BuyPrice;
    row.priceTone = RedIf(shop_type == ListRow::Buying && Game().mony < row.price);
    return row;
}

}  // namespace

ListRowContent ListRow::Of(eAIType type, bool isSet) {
    using enum values_of_SystemStringLabel::SystemStringLabel;
    constexpr std::array<SystemStringLabel, 4> names{TEXT_LIST_AI01, TEXT_LIST_AI03, TEXT_LIST_AI05, TEXT_LIST_AI07};
    ListRowContent row = Named(Row(At(names, static_cast<int>(type))).text, GlobalDefine::ARENA_ICON);
    if (isSet) row.mark = TEXT_FORMATION_SET;
    return row;
}

ListRowContent ListRow::Of(ArenaLeagueLabel label) {
    const db::ArenaLeague& league = Row(label);
    ListRowContent row = Named(league.ListNameText, GlobalDefine::ARENA_ICON);
    const bool isWon = At(Game().arenaClear, label) != 0;
    row.count = Rules::ArenaPrize(league.ArenaPoint, isWon);
    row.countTone = isWon ? Tone::Blue : Tone::Default;
    if (isWon) row.mark = SystemStringLabel::TEXT_ARENA_WIN;
    return row;
}

ListRowContent ListRow::Of(ArenaShopLabel label) {
    const db::ArenaShop& offer = Row(label);
    ListRowContent row;
    if (offer.EnumType == Rules::itemOffer) row = Owned(static_cast<ItemLabel>(offer.ExchangeID));
    if (offer.EnumType == Rules::partsOffer) row = Owned(static_cast<PartsLabel>(offer.ExchangeID));
    if (offer.EnumType == Rules::runeOffer) row = Owned(static_cast<RuneLabel>(offer.ExchangeID));
    if (offer.OnceTimeOnly) row.count = -1;
    row.price = offer.ArenaPoint;
    row.priceTone = RedIf(Game().arenaPoint < offer.ArenaPoint);
    row.isMoney = false;
    return row;
}

ListRowContent ListRow::Of(BillingShopLabel label) {
    const db::BillingShop& offer = Row(label);
    ListRowContent row;
    if (offer.EnumType == Rules::itemOffer) row = Owned(static_cast<ItemLabel>(offer.BillingID));
    if (offer.EnumType == Rules::runeOffer) {
        const db::RuneFlag& rune = Row(static_cast<RuneFlagLabel>(offer.BillingID));
        row = Owned(rune.RuneLabel);
        row.name = {&rune.RuneFlagName, rune.IconName};
    }
    if (offer.OnceTimeOnly) row.count = -1;
    row.jewel = offer.Jewel;
    row.jewelTone = RedIf(Game().jewel < offer.Jewel);
    return row;
}

ListRowContent ListRow::Of(GodLabel label, bool isSet) {
    ListRowContent row = Named(Row(label).GodName, Row(label).IconName);
    if (isSet) row.mark = SystemStringLabel::TEXT_FORMATION_SET;
    return row;
}

ListRowContent ListRow::Of(ItemLabel label) {
    ListRowContent row = Owned(label);
    row.need = NeedOf(label);
    row.isNew = MBook::GetNew(label);
    return row;
}

ListRowContent ListRow::Of(PartsLabel label) {
    ListRowContent row = Owned(label);
    row.need = NeedOf(label);
    row.isNew = MBook::GetNew(label);
    return row;
}

ListRowContent ListRow::Of(RuneLabel label) {
    ListRowContent row = Owned(label);
    row.isNew = MBook::GetNew(label);
    return row;
}

ListRowContent ListRow::Of(const EquipInfo& piece) {
    ListRowContent row = Stack(piece);
    row.need = NeedOf(piece.label);
    SetPrice(row, MItem::GetEquipPrice(piece, 100), MItem::GetEquipDemandSpriteNo(piece, 100));
    return row;
}

ListRowContent ListRow::OfRecipe(EquipLabel label, bool isNew) {
    const EquipInfo plain{label};
    ListRowContent row = Stack(MItem::GetInfo(label));
    row.name = MItem::GetRecipeName(plain, false);
    row.countTone = Tone::Default;
    row.need = NeedOf(label);
    SetPrice(row, MItem::GetEquipPrice(plain, 100), MItem::GetEquipDemandSpriteNo(plain, 100));
    row.isNew = isNew;
    return row;
}

ListRowContent ListRow::OfRecipe(PartsLabel label, bool isNew) {
    const db::Parts& recipe = Row(label);
    ListRowContent row;
    row.name = MItem::GetRecipeName(label, false);
    row.pieces = recipe.CraftNum;
    row.count = MItem::GetInfo(recipe.CraftParts).have;
    row.need = NeedOf(label);
    row.isNew = isNew;
    return row;
}

ListRowContent ListRow::OfBattleItem(ItemLabel label, int chosen) {
    ListRowContent row = Owned(label);
    SetOwned(row, row.count - chosen, ITEM_TYPE::ITEM);
    row.isNew = MBook::GetNew(label);
    return row;
}

ListRowContent ListRow::OfUpgrade(const EquipUpgradeInfo& piece) {
    ListRowContent row = Stack(piece.equip);
    if (!piece.chara) return row;
    row.count = -1;
    row.worn = 0;
    row.wearer = &piece.chara->saveParam.sName;
    return row;
}

ListRowContent ListRow::OfMaterial(PartsLabel label) {
    ListRowContent row = Of(label);
    row.countTone = RedIf(row.count < 1);
    return row;
}

ListRowContent ListRow::OfShelfStock(const EquipInfo& piece, int elsewhere, bool isNew) {
    ListRowContent row = Of(piece);
    row.count -= elsewhere;
    row.countTone = Tone::Default;
    row.isNew = isNew;
    return row;
}

ListRowContent ListRow::OfShop(ItemLabel label, int shop_type) {
    ListRowContent row = Goods(label, shop_type);
    row.need = NeedOf(label);
    return row;
}

ListRowContent ListRow::OfShop(PartsLabel label, int shop_type) {
    ListRowContent row = Goods(label, shop_type);
    row.need = NeedOf(label);
    return row;
}

ListRowContent ListRow::OfShop(RuneLabel label, int shop_type) { return Goods(label, shop_type); }

// Only bought.
ListRowContent ListRow::OfShop(BookLabel label, int shop_type) {
    ListRowContent row;
    row.name = MItem::GetListName(label, false);
    row.isNew = !MBook::IsSeen(label);
    row.price = Row(label).Price;
    row.priceTone = RedIf(Game().mony < row.price);
    return row;
}

// Only sold.
ListRowContent ListRow::OfShop(const EquipInfo& piece, int shop_type) {
    ListRowContent row = Stack(piece);
    row.countTone = Tone::Default;
    row.need = NeedOf(piece.label);
    row.price = Rules::SecondHandPrice(MItem::GetEquipPrice(piece, 100));
    row.isNew = !MBook::IsSeen(piece);
    return row;
}

ListRowContent ListRow::Of(SkillLabel label, const CharacterInfo& chara) {
    ListRowContent row = OfSlot(label);
    const int cost = MBattleSkill::GetUseMp(label, chara);
    if (cost < 1) {
        row.countText = SystemStringLabel::TEXT_HYPHEN1;
        return row;
    }
    row.count = cost;
    row.countTone = RedIf(chara.saveParam.mpNow < cost);
    return row;
}

ListRowContent ListRow::OfSlot(SkillLabel label) { return Named(Row(label).SkillName, Row(label).IconName); }
