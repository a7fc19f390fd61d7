#pragma once

#include <array>
#include <limits>

#include "catalog/tab.h"
#include "rules/item_kinds.h"
#include "tables/EquipCategoryLabel.h"
#include "tables/SystemStringLabel.h"

// The tabs and category buttons of every list of items, parts, equipment, runes and recipes.
namespace Catalog {

using Text = SystemStringLabel;

inline constexpr Category everything{Text::BUTTON_CATEGORY_ALL, std::numeric_limits<int>::min(),
                                     std::numeric_limits<int>::max()};

// By Item.ItemCategory.
inline constexpr std::array items{everything, Category{Text::BUTTON_CATEGORY_USEITEM, Rules::usableItem},
                                  Category{Text::BUTTON_CATEGORY_TOOLITEM, Rules::toolItem},
                                  Category{Text::BUTTON_CATEGORY_EVENTITEM, Rules::eventItem}};

// By Parts.PartsCategoryLabel.
inline constexpr std::array parts{everything, Category{Text::BUTTON_CATEGORY_METAL, 1},
                                  Category{Text::BUTTON_CATEGORY_WOOD, 2}, Category{Text::BUTTON_CATEGORY_CLOTH, 3},
                                  Category{Text::BUTTON_CATEGORY_MONSTER, 4}};

// By Rune.RuneCategory.
inline constexpr std::array runes{everything,
                                  Category{Text::BUTTON_CATEGORY_STAR01, 1},
                                  Category{Text::BUTTON_CATEGORY_STAR02, 2},
                                  Category{Text::BUTTON_CATEGORY_STAR03, 3},
                                  Category{Text::BUTTON_CATEGORY_STAR04, 4},
                                  Category{Text::BUTTON_CATEGORY_STAR05, 5},
                                  Category{Text::BUTTON_CATEGORY_STAR06, 6},
                                  Category{Text::BUTTON_CATEGORY_STAR07, 7}};

// By Equip.EquipCategory. What monsters carry is in none of the three.
inline constexpr std::array weapons{
    Category{Text::BUTTON_CATEGORY_ALL, EquipCategoryLabel::NONE, EquipCategoryLabel::EQUIP_CATEGORY_BOW},
    Category{Text::BUTTON_CATEGORY_KNIFE, EquipCategoryLabel::EQUIP_CATEGORY_KNIFE},
    Category{Text::BUTTON_CATEGORY_ONESWORD, EquipCategoryLabel::EQUIP_CATEGORY_ONESWORD},
    Category{Text::BUTTON_CATEGORY_TWOSWORD, EquipCategoryLabel::EQUIP_CATEGORY_TWOSWORD},
    Category{Text::BUTTON_CATEGORY_KATANA, EquipCategoryLabel::EQUIP_CATEGORY_KATANA},
    Category{Text::BUTTON_CATEGORY_GLOVE, EquipCategoryLabel::EQUIP_CATEGORY_GLOVE},
    Category{Text::BUTTON_CATEGORY_HAMMER, EquipCategoryLabel::EQUIP_CATEGORY_CLUB},
    Category{Text::BUTTON_CATEGORY_ROD, EquipCategoryLabel::EQUIP_CATEGORY_ROD},
    Category{Text::BUTTON_CATEGORY_SPEAR, EquipCategoryLabel::EQUIP_CATEGORY_SPEAR},
    Category{Text::BUTTON_CATEGORY_WHIP, EquipCategoryLabel::EQUIP_CATEGORY_WIPE},
    Category{Text::BUTTON_CATEGORY_BOW, EquipCategoryLabel::EQUIP_CATEGORY_BOW}};
inline constexpr std::array armour{
    Category{Text::BUTTON_CATEGORY_ALL, EquipCategoryLabel::EQUIP_CATEGORY_SHIELD,
             EquipCategoryLabel::EQUIP_CATEGORY_ACCESSORY},
    Category{Text::BUTTON_CATEGORY_SHIELD, EquipCategoryLabel::EQUIP_CATEGORY_SHIELD},
    Category{Text::BUTTON_CATEGORY_CAP, EquipCategoryLabel::EQUIP_CATEGORY_HAT},
    Category{Text::BUTTON_CATEGORY_HELM, EquipCategoryLabel::EQUIP_CATEGORY_HELM},
    Category{Text::BUTTON_CATEGORY_CLOTHES, EquipCategoryLabel::EQUIP_CATEGORY_CLOTH},
    Category{Text::BUTTON_CATEGORY_ARMOR, EquipCategoryLabel::EQUIP_CATEGORY_ARMOR},
    Category{Text::BUTTON_CATEGORY_SHOES, EquipCategoryLabel::EQUIP_CATEGORY_SHOES},
    Category{Text::BUTTON_CATEGORY_BOOTS, EquipCategoryLabel::EQUIP_CATEGORY_BOOTS},
    Category{Text::BUTTON_CATEGORY_ACCESSORY, EquipCategoryLabel::EQUIP_CATEGORY_ACCESSORY}};
inline constexpr std::array goods{Category{Text::BUTTON_CATEGORY_ALL, EquipCategoryLabel::EQUIP_CATEGORY_COOK,
                                           EquipCategoryLabel::EQUIP_CATEGORY_TOOL},
                                  Category{Text::BUTTON_CATEGORY_KITCHENWARE, EquipCategoryLabel::EQUIP_CATEGORY_COOK},
                                  Category{Text::BUTTON_CATEGORY_TOOL, EquipCategoryLabel::EQUIP_CATEGORY_TOOL}};

// By the product's Equip.EquipCategory, or `partsRecipe` where the product is parts.
inline constexpr int partsRecipe = -1;
inline constexpr std::array recipes{everything, Category{Text::LIST_TAB_PARTS, partsRecipe},
                                    Category{Text::LIST_TAB_WEAPON, weapons[0].first, weapons[0].last},
                                    Category{Text::LIST_TAB_ARMOR, armour[0].first, armour[0].last},
                                    Category{Text::LIST_TAB_NOTEQUIP, goods[0].first, goods[0].last}};

inline constexpr Tab itemTab{Text::LIST_TAB_ITEM, Text::LABEL_LIST_ITEM, Text::LABEL_LIST_OWNED_MINI, false, items};
inline constexpr Tab partsTab{Text::LIST_TAB_PARTS, Text::LABEL_LIST_PARTS, Text::LABEL_LIST_OWNED_MINI, false, parts};
inline constexpr Tab runeTab{Text::LIST_TAB_RUNE, Text::LABEL_LIST_RUNE, Text::LABEL_LIST_OWNED_MINI, false, runes};
inline constexpr Tab weaponTab{Text::LIST_TAB_WEAPON, Text::LABEL_LIST_WEAPON, Text::LABEL_LIST_OWNED_EQUIP, true,
                               weapons};
inline constexpr Tab armourTab{Text::LIST_TAB_ARMOR, Text::LABEL_LIST_ARMOR, Text::LABEL_LIST_OWNED_EQUIP, true,
                               armour};
inline constexpr Tab goodsTab{Text::LIST_TAB_NOTEQUIP, Text::LABEL_LIST_NOEQUIP, Text::LABEL_LIST_OWNED_MINI, true,
                              goods};
inline constexpr std::array equipTabs{weaponTab, armourTab, goodsTab};

}  // namespace Catalog
