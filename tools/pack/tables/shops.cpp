#include <algorithm>
#include <array>

#include "engine/base/text/text_values.h"
#include "rules/goods_kinds.h"
#include "tables/rules.h"

namespace {

void SetCondition(auto& row, FlagLabel flag, ComparisonOperationLabel operation, int value) {
    row.FlagLabel = flag;
    row.Operation = operation;
    row.OperationParam = value;
}

// First the shop's five upgrades, each to be had once, then things to use; then one row a locked rune.
void FillJewelShop(Tables& tables) {
    constexpr int upgrades = 5;
    struct Goods {
        ItemLabel item;
        int jewels;
    };
    // What a tool costs follows from what it adds to the first chapter's income.
    constexpr Goods goods[] = {{ItemLabel::TOP_MENU_01_03, 70},      {ItemLabel::TOP_MENU_02_03, 20},
                               {ItemLabel::TOP_MENU_03_03, 50},      {ItemLabel::TOP_MENU_04_03, 30},
                               {ItemLabel::TOP_MENU_05_03, 50},      {ItemLabel::ITEM_SKIP_CARD, 15},
                               {ItemLabel::ITEM_ELIXIR_BOTTLE_S, 1}, {ItemLabel::ITEM_ELIXIR_BOTTLE_M, 3},
                               {ItemLabel::ITEM_ELIXIR_BOTTLE_L, 6}, {ItemLabel::ITEM_TOME_HP, 6},
                               {ItemLabel::ITEM_TOME_MP, 6},         {ItemLabel::ITEM_TOME_ATK, 6},
                               {ItemLabel::ITEM_TOME_DEF, 6},        {ItemLabel::ITEM_TOME_MAT, 6},
                               {ItemLabel::ITEM_TOME_MDF, 6},        {ItemLabel::ITEM_TOME_HIT, 6},
                               {ItemLabel::ITEM_TOME_AVD, 6},        {ItemLabel::ITEM_TOME_SPD, 6},
                               {ItemLabel::ITEM_TOME_LUK, 6}};
    constexpr int firstRune = BillingShopLabel::BILLINGSHOP_RUNE_01;
    static_assert(std::size(goods) == firstRune - 1);
    for (int i = 1; i < BillingShopLabel::Num; ++i) {
        auto& offer = tables.BillingShop.Use(i);
        const bool isRune = i >= firstRune, isUpgrade = i <= upgrades;
        offer.EnumType = isRune ? Rules::runeOffer : Rules::itemOffer;
        offer.BillingID = isRune ? i - firstRune + 1 : goods[i - 1].item;
        offer.Jewel = isRune ? 3 : goods[i - 1].jewels;
        offer.OnceTimeOnly = isUpgrade;
        const auto flag = isUpgrade ? static_cast<FlagLabel>(FlagLabel::Billing_Turuhashi + i - 1) : FlagLabel::NONE;
        SetCondition(offer, flag, ComparisonOperationLabel::COMPL_01, 0);
    }
}

// The arena trades what monsters leave, better things as the smithy gets known.
void FillArenaShop(Tables& tables) {
    for (int i = 1; i < ArenaShopLabel::Num; ++i) {
        auto& offer = tables.ArenaShop.Use(i);
        offer.EnumType = Rules::partsOffer;
        offer.ExchangeID = PartsLabel::PARTS_101 + i - 1;
        offer.ArenaPoint = 3 + i / 3;
        SetCondition(offer, FlagLabel::ShopRank, ComparisonOperationLabel::COMPL_03, 1 + (i - 1) / 10);
    }
}

// Errand cards spare whole days, so only every fourth trophy brings one.
ItemLabel GiftOf(int trophy, std::size_t level) {
    constexpr std::array gifts{ItemLabel::ITEM_COIN_SILVER, ItemLabel::ITEM_COIN_SILVER, ItemLabel::ITEM_COIN_GOLD,
                               ItemLabel::ITEM_COIN_PLATINUM};
    if (level == 0 && trophy % 4 == 0) return ItemLabel::ITEM_SKIP_CARD;
    return gifts[std::min(level, gifts.size() - 1)];
}

void GiveRune(Tables& tables, int trophy, std::size_t level, int rune) {
    auto& present = tables.TrophyPresent.Use(tables.TrophyTable[trophy].TrophyPresent[level]);
    present.TrophyItem = ItemLabel::NONE;
    present.TrophyItemNum = 0;
    present.TrophyRune = static_cast<RuneLabel>(rune);
    present.TrophyRuneNum = 1;
}

// The goal of one step. Its text is the same for all of them but for the number at {A}, or has a part for each, with |
// between them.
std::string GoalOf(std::string goal, int step, int value) {
    for (; step > 0 && goal.find('|') != goal.npos; --step) goal.erase(0, goal.find('|') + 1);
    goal.resize(std::min(goal.find('|'), goal.size()));
    if (const auto mark = goal.find("{A}"); mark != goal.npos) goal.replace(mark, 3, std::to_string(value));
    return goal;
}

// "TROPHY_PRESENT_M7SHOP_01_03" is the third reward of TROPHY_TABLE_M7SHOP_01.
void FillTrophies(Pack& pack, Tables& tables) {
    const Csv trophies = RuleList(pack, "Trophy");
    ExpectRows(trophies, TrophyTableLabel::Num - 1);
    int reward = 1, label = 0;
    for (const auto& line : trophies.rows) {
        auto& trophy = tables.TrophyTable.Use(++label, trophies, line);
        const bool isOfShop = label <= TrophyTableLabel::TROPHY_TABLE_M7SHOP_25;
        trophy.IconName = isOfShop ? "trophy_shop" : "trophy_adventure";
        trophy.TrophyName = {Cell(trophies, line, "ja"), Cell(trophies, line, "en")};
        trophy.TrophyCategory = isOfShop ? 1 : 2;
        for (const int value : Numbers(trophies, line, "Steps", someNumbers)) {
            if (reward == TrophyPresentLabel::Num)
                throw RuleProblem{trophies.file, line.line, "there are more steps than rows in TrophyPresent"};
            auto& present = tables.TrophyPresent.Use(reward++, trophies, line);
            const int step = static_cast<int>(trophy.TrophyPresent.size());
            present.TrophyVal = value;
            present.TrophyText = {GoalOf(Cell(trophies, line, "Goal ja"), step, value),
                                  GoalOf(Cell(trophies, line, "Goal en"), step, value)};
            present.TrophyItem = GiftOf(label, trophy.TrophyPresent.size());
            present.TrophyItemNum = 1;
            trophy.TrophyPresent.push_back(present.TrophyPresentLabel);
            trophy.TrophyValMax = value;
        }
        trophy.TrophyMaxRank = static_cast<int>(trophy.TrophyPresent.size());
    }
    // Those for one kind of weapon or monster bring the rune for it.
    constexpr int weapons = 10, monsters = EnemyCategoryLabel::Num - 1;
    for (int i = 0; i < weapons; ++i)
        GiveRune(tables, TrophyTableLabel::TROPHY_TABLE_M7SHOP_06 + i, 1, RuneLabel::ENCHANT_WEAPON_KNIFE_001 + i);
    for (int i = 0; i < monsters; ++i)
        GiveRune(tables, TrophyTableLabel::TROPHY_TABLE_M7ADV_13 + i, 1, RuneLabel::ENCHANT_SP_BIRD_001 + 2 * i);
}

// Pieces of one material draw guests when they are on the shelves together: "Iron Helm" and "Iron Armour". Pairs of
// whole kinds come first, from Combo.csv.
void FillCombos(Tables& tables) {
    constexpr EquipLabel sets[][2] = {{EquipLabel::EQUIP_ONESWORD_01, EquipLabel::EQUIP_SHIELD_01},
                                      {EquipLabel::EQUIP_HELM_01, EquipLabel::EQUIP_ARMOR_01},
                                      {EquipLabel::EQUIP_ARMOR_01, EquipLabel::EQUIP_BOOTS_01},
                                      {EquipLabel::EQUIP_HAT_01, EquipLabel::EQUIP_CLOTH_01},
                                      {EquipLabel::EQUIP_CLOTH_01, EquipLabel::EQUIP_SHOES_01}};
    const auto isOfKind = [&](int label, int first) {
        return tables.Equip[label].EquipCategory == tables.Equip[first].EquipCategory;
    };
    const auto material = [&](int label) {
        const std::string_view name = tables.Equip[label].EquipName.en;
        return name.substr(0, name.rfind(' '));
    };
    int combo = ComboLabel::COMBO_021;
    for (const auto& [first, second] : sets)
        for (int one = first; isOfKind(one, first); ++one)
            for (int other = second; isOfKind(other, second); ++other)
                if (material(one) == material(other) && combo < ComboLabel::Num) {
                    auto& row = tables.Combo.Use(combo++);
                    row.ComboID = {one, other};
                    row.ComboNum = 2;
                }
}

}  // namespace

void FillShops(Pack& pack, Tables& tables) {
    FillJewelShop(tables);
    FillArenaShop(tables);
    FillTrophies(pack, tables);
    FillCombos(tables);
}
