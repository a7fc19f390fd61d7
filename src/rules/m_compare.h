#pragma once

#include "rules/list_rows.h"
#include "rules/sort.h"
#include "tables/ArenaShopLabel.h"
#include "tables/Rune.h"

// Comparators for the game's lists: negative when r comes before l, positive when after, 0 for a tie. Use them only
// with Rules::Sort: some are not the strict weak order that the standard sorts require.
namespace MCompare {

// Things.
int BookParts(const PartsLabel& r, const PartsLabel& l);
int PartsName(const PartsLabel& r, const PartsLabel& l);
int ItemInfo(const ::ItemInfo& r, const ::ItemInfo& l);
int PartsInfo(const ::PartsInfo& r, const ::PartsInfo& l);
int RuneInfo(const ::RuneInfo& r, const ::RuneInfo& l);
int RuneInfoRea(const db::Rune& r, const db::Rune& l);
int ShopCook(const CookLabel& r, const CookLabel& l);  // dearest first
int EnemyLabel(const ::EnemyLabel& r, const ::EnemyLabel& l);
int EnemyDropInfo(const ::EnemyDropInfo& r, const ::EnemyDropInfo& l);
int ItemListInfoID(const ItemListInfo& r, const ItemListInfo& l);

// Stacks of equipment. EquipInfo is the bag's own order.
int EquipInfo(const ::EquipInfo& r, const ::EquipInfo& l);
int EquipInfoID(const ::EquipInfo& r, const ::EquipInfo& l);
int EquipInfoName(const ::EquipInfo& r, const ::EquipInfo& l);
int EquipInfoOwned(const ::EquipInfo& r, const ::EquipInfo& l);
int EquipInfoNeed(const ::EquipInfo& r, const ::EquipInfo& l);
int EquipInfoPrice(const ::EquipInfo& r, const ::EquipInfo& l);
int RecipeAutoSet(const ::EquipInfo& r, const ::EquipInfo& l);  // best for the shelves first
int GetRecipeAutoSetPoint(const ::EquipInfo& piece);

// The workshop's rows: spare pieces before worn ones.
int EquipUpgradeInfoID(const EquipUpgradeInfo& r, const EquipUpgradeInfo& l);
int EquipUpgradeInfoName(const EquipUpgradeInfo& r, const EquipUpgradeInfo& l);
int EquipUpgradeInfoOwned(const EquipUpgradeInfo& r, const EquipUpgradeInfo& l);

int RecipeInfoID(const RecipeInfo& r, const RecipeInfo& l);
int RecipeInfoName(const RecipeInfo& r, const RecipeInfo& l);
int RecipeInfoOwned(const RecipeInfo& r, const RecipeInfo& l);   // parts: of what is made
int RecipeInfoOwned2(const RecipeInfo& r, const RecipeInfo& l);  // parts: of the row itself
int RecipeInfoRea(const RecipeInfo& r, const RecipeInfo& l);
int RecipeInfoPrice(const RecipeInfo& r, const RecipeInfo& l);
int RecipeInfoProficiency(const RecipeInfo& r, const RecipeInfo& l);

// Town, dungeon gate, arena.
int DungeonParts(const DungeonDialogInfo& r, const DungeonDialogInfo& l);
int DungeonEnemy(const DungeonDialogInfo& r, const DungeonDialogInfo& l);
int DungeonSkip(const DungeonSkipInfo& r, const DungeonSkipInfo& l);
int Quest(const QuestInfo& r, const QuestInfo& l);
int ShopRune(const ShopInfo& r, const ShopInfo& l);
int ShopParts(const ShopInfo& r, const ShopInfo& l);
int ShopEquipID(const ShopInfo& r, const ShopInfo& l);
int ArenaShopParts(const ArenaShopLabel& r, const ArenaShopLabel& l);

// Skills and decisions: the best option first.
int SkillInfoID(const SkillLvInfo& r, const SkillLvInfo& l);
int AITargetInfo(const ::AITargetInfo& r, const ::AITargetInfo& l);
int AITargetInfoScore(const ::AITargetInfo& r, const ::AITargetInfo& l);
int AITargetInfoCost(const ::AITargetInfo& r, const ::AITargetInfo& l);
int AITargetInfoKill(const ::AITargetInfo& r, const ::AITargetInfo& l);
int CharaSortPointMin(const CharacterHealInfo& r, const CharacterHealInfo& l);
int CharaSortPointMax(const CharacterHealInfo& r, const CharacterHealInfo& l);

// The orders that the player chooses from in the workshop, for Rules::SortByKey with the keys that the game remembers.
inline constexpr std::array<Rules::Comparator<RecipeInfo>, 5> ordersCreateEquip{
    RecipeInfoID, RecipeInfoRea, RecipeInfoName, RecipeInfoPrice, RecipeInfoProficiency};
inline constexpr std::array<Rules::Comparator<RecipeInfo>, 3> ordersCreateParts{RecipeInfoID, RecipeInfoName,
                                                                                RecipeInfoOwned};
inline constexpr std::array<Rules::Comparator<RecipeInfo>, 3> ordersCreateReverseParts{RecipeInfoID, RecipeInfoName,
                                                                                       RecipeInfoOwned2};
inline constexpr std::array<Rules::Comparator<::EquipInfo>, 5> ordersStoreEquip{
    EquipInfoID, EquipInfoName, EquipInfoNeed, EquipInfoPrice, EquipInfoOwned};
// Transfer, upgrade and dismantling.
inline constexpr std::array<Rules::Comparator<EquipUpgradeInfo>, 3> ordersUpgradeEquip{
    EquipUpgradeInfoID, EquipUpgradeInfoName, EquipUpgradeInfoOwned};

}  // namespace MCompare
