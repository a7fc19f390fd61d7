#include <algorithm>

#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/item_kinds.h"
#include "rules/m_book.h"
#include "rules/m_compare.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "rules/m_trophy.h"
#include "rules/sort.h"
#include "tables/BillingShop.h"
#include "tables/BillingShopLabel.h"
#include "tables/Book.h"
#include "tables/Equip.h"
#include "tables/Item.h"

using namespace Rules;

namespace {

constexpr int haveMax = 99;    // of an item or a rune
constexpr int stackMax = 100;  // of equal pieces of equipment

int Upgrade(ItemLabel first, int without) {
    const ItemLabel best = MItem::GetBestUpgrade(first);
    return best ? Row(best).ValA : without;
}

// The new count of an entry of the bag.
template <class Info>
int Change(Info& info, int num, int most) {
    info.have = static_cast<int>(std::clamp<long long>(0LL + info.have + num, 0, most));
    return info.have;
}

// An offer of the jewel shop that can be taken once counts as taken when the item came another way.
void CloseJewelOffers(ItemLabel item) {
    ForEachLabel<BillingShopLabel>([&](BillingShopLabel label) {
        const auto& offer = Row(label);
        if (offer.EnumType == itemOffer && offer.OnceTimeOnly && offer.BillingID == item)
            MFunc::SetFlagParam(offer.FlagLabel, 1);
    });
}

int AddItems(ItemLabel label, int num) {
    auto& item = At(Game().itemList, label);
    if (!item.label) return 0;
    Change(item, num, haveMax);
    if (num > 0) {
        MBook::SetNew(label);
        CloseJewelOffers(label);
    }
    return item.have;
}

int AddParts(PartsLabel label, int num) {
    auto& parts = At(Game().partsList, label);
    if (!parts.label) return 0;
    Change(parts, num, MItem::GetItemHaveMax(ITEM_TYPE::PARTS));
    if (num > 0) {
        MBook::SetNew(label);
        MBook::SetNewRecipe(label);
        MTrophy::FoodTrophyUpdate();
    }
    return parts.have;
}

int AddRunes(RuneLabel label, int num) {
    auto& rune = At(Game().runeList, label);
    if (!rune.label) return 0;
    Change(rune, num, haveMax);
    if (num > 0) {
        MBook::SetNew(label);
        MTrophy::RuneTrophyUpdate();
    }
    return rune.have;
}

int ChangeStack(const EquipInfo& kind, int num) {
    auto& list = Game().equipList;
    const auto stack = std::find_if(list.begin(), list.end(), [&](const EquipInfo& held) { return held.Equals(kind); });
    if (stack != list.end()) {
        const int have = Change(*stack, num, stackMax);
        if (have == 0) list.erase(stack);
        return have;
    }
    if (num < 1) return 0;
    list.push_back({kind.label, std::min(num, stackMax), kind.magic1, kind.magic2});
    Sort(list, MCompare::EquipInfo);
    MBook::SetNew(kind.label);
    return std::min(num, stackMax);
}

int AddEquipment(EquipLabel label, int num, const EquipInfo* piece) {
    if (!label || Row(label).BookID == 0) return 0;  // bare hands are no piece
    EquipInfo kind{label};
    if (piece) kind = {label, 0, piece->magic1, piece->magic2};
    const int have = ChangeStack(kind, num);
    if (num > 0) MBook::SetNewRecipe(label);
    MTrophy::EquipTrophyUpdate();
    return have;
}

void LearnBook(BookLabel label) {
    const auto& book = Row(label);
    for (const EquipLabel equip : book.Equip) MBook::SetNewRecipe(equip);
    for (const PartsLabel parts : book.Parts) MBook::SetNewRecipe(parts);
    MBook::SetRead(label);
    MTrophy::EquipTrophyUpdate();
    MTrophy::FoodTrophyUpdate();
}

// What is known, not counted.
void Learn(ITEM_TYPE type, int id) {
    switch (type) {
        case ITEM_TYPE::BOOK:
            return LearnBook(static_cast<BookLabel>(id));
        case ITEM_TYPE::RECIPE_EQUIP:
            MBook::SetNewRecipe(static_cast<EquipLabel>(id));
            return MTrophy::EquipTrophyUpdate();
        case ITEM_TYPE::RECIPE_PARTS:
            MBook::SetNewRecipe(static_cast<PartsLabel>(id));
            return MTrophy::FoodTrophyUpdate();
        case ITEM_TYPE::FORMATION:
            return MBook::SetNew(static_cast<FormationLabel>(id));
        default:
            return;
    }
}

}  // namespace

namespace MItem {

const ItemInfo& GetInfo(ItemLabel label) { return At(Game().itemList, label); }
const PartsInfo& GetInfo(PartsLabel label) { return At(Game().partsList, label); }
const RuneInfo& GetInfo(RuneLabel label) { return At(Game().runeList, label); }
const EquipInfo& GetInfo(EquipLabel label) { return GetInfo(EquipInfo{label}); }
const EquipInfo& GetInfo(const EquipInfo& piece) {
    for (const EquipInfo& held : Game().equipList)
        if (held.Equals(piece)) return held;
    return m_NoneEquip;
}

ItemLabel GetBestUpgrade(ItemLabel first) {
    for (const int level : {2, 1, 0})
        if (const auto item = static_cast<ItemLabel>(first + level); GetInfo(item).have > 0) return item;
    return ItemLabel::NONE;
}

int GetItemHaveMax(ITEM_TYPE type) {
    switch (type) {
        case ITEM_TYPE::ITEM:
        case ITEM_TYPE::RUNE:
            return haveMax;
        case ITEM_TYPE::EQUIP:
            return stackMax;
        case ITEM_TYPE::PARTS:
            return Upgrade(ItemLabel::TOP_MENU_02_01, 100);
        default:
            return 0;
    }
}
int GetRegisterMax() {
    const int shelves = Upgrade(ItemLabel::TOP_MENU_04_01, 7);
    return std::clamp(shelves, 0, static_cast<int>(Game().registerList.size()));
}
int GetRegisterNumMax() { return 100; }
int GetSearchMax() { return Upgrade(ItemLabel::TOP_MENU_01_01, 1); }

void AddMoney(long long amount) {
    Game().mony = static_cast<int>(std::clamp<long long>(Game().mony + amount, 0, GlobalDefine::MONY_MAX));
}

bool OverCheck(ItemLabel label, int count) { return GetInfo(label).have > haveMax - count; }
bool OverCheck(PartsLabel label, int count) { return GetInfo(label).have > GetItemHaveMax(ITEM_TYPE::PARTS) - count; }
bool OverCheck(RuneLabel label, int count) { return GetInfo(label).have > haveMax - count; }
bool OverCheck(EquipLabel label, int count) { return GetInfo(label).have > stackMax - count; }

int AddItem(ITEM_TYPE type, int id, int num, const EquipInfo* piece) {
    switch (type) {
        case ITEM_TYPE::ITEM:
            return AddItems(static_cast<ItemLabel>(id), num);
        case ITEM_TYPE::EQUIP:
            return AddEquipment(static_cast<EquipLabel>(id), num, piece);
        case ITEM_TYPE::PARTS:
            return AddParts(static_cast<PartsLabel>(id), num);
        case ITEM_TYPE::RUNE:
            return AddRunes(static_cast<RuneLabel>(id), num);
        default:
            if (num > 0 && id != 0) Learn(type, id);
            return 0;
    }
}

}  // namespace MItem
