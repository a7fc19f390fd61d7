#pragma once

#include <string>

#include "rules/list_names.h"
#include "state/save_slot.h"
#include "tables/ArenaLeagueLabel.h"
#include "tables/ArenaShopLabel.h"
#include "tables/BillingShopLabel.h"
#include "tables/GodLabel.h"
#include "tables/all_tables.h"

// The content of a list row. A part that keeps its default here is hidden.
struct ListRowContent {
    enum class Tone { Default, Red, Blue };

    ListName name;
    int pieces = 0;  // made at once; shown after the name if above 1

    int count = -1;
    Tone countTone = Tone::Default;
    SystemStringLabel countText{};  // instead of a number

    int worn = 0;                         // by the party, of this stack
    const std::string* wearer = nullptr;  // of a single worn piece
    int need = 0;                         // asked for by quests

    int price = -1;
    Tone priceTone = Tone::Default;
    bool isMoney = true;
    int demand = -1;  // frame of the arrow
    int jewel = -1;
    Tone jewelTone = Tone::Default;

    SystemStringLabel mark{};  // set, won
    bool isNew = false;
};

// The rows of all lists.
namespace ListRow {

enum ShopType { Buying, Selling };

ListRowContent Of(eAIType type, bool isSet);
ListRowContent Of(ArenaLeagueLabel label);
ListRowContent Of(ArenaShopLabel label);
ListRowContent Of(BillingShopLabel label);
ListRowContent Of(GodLabel label, bool isSet);

// What the bag holds.
ListRowContent Of(ItemLabel label);
ListRowContent Of(PartsLabel label);
ListRowContent Of(RuneLabel label);
ListRowContent Of(const EquipInfo& piece);

ListRowContent OfRecipe(EquipLabel label, bool isNew);
ListRowContent OfRecipe(PartsLabel label, bool isNew);
ListRowContent OfBattleItem(ItemLabel label, int chosen);  // chosen: uses of this turn
ListRowContent OfUpgrade(const EquipUpgradeInfo& piece);
ListRowContent OfMaterial(PartsLabel label);                                     // red when none is left
ListRowContent OfShelfStock(const EquipInfo& piece, int elsewhere, bool isNew);  // elsewhere: already on shelves

ListRowContent OfShop(ItemLabel label, int shop_type);
ListRowContent OfShop(PartsLabel label, int shop_type);
ListRowContent OfShop(RuneLabel label, int shop_type);
ListRowContent OfShop(BookLabel label, int shop_type);
ListRowContent OfShop(const EquipInfo& piece, int shop_type);

ListRowContent Of(SkillLabel label, const CharacterInfo& chara);  // with its cost
ListRowContent OfSlot(SkillLabel label);

}  // namespace ListRow
