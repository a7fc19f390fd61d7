#include <algorithm>
#include <array>

#include "engine/base/text/text_values.h"
#include "rules/item_kinds.h"
#include "tables/all_labels.h"
#include "tables/rules.h"

namespace {

void SetCondition(auto& row, FlagLabel flag, ComparisonOperationLabel operation, int value) {
    row.FlagLabel = flag;
    row.Operation = operation;
    row.OperationParam = value;
}

// BillingShop.csv has the things; the locked runes follow from their table.
void SellRunes(Tables& tables) {
    for (int i = 1; i < RuneFlagLabel::Num; ++i) {
        const std::string name = fmt::format("BILLINGSHOP_RUNE_{:02}", i);
        BillingShopLabel label{};
        if (!FromText(name, label)) throw RuleProblem{"schema/BillingShop.txt", 0, "there is no label " + name};
        auto& offer = tables.BillingShop.Use(label);
        offer.EnumType = Rules::runeOffer;
        offer.BillingID = i;
        offer.Jewel = 3;
        SetCondition(offer, FlagLabel::NONE, ComparisonOperationLabel::COMPL_01, 0);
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
    const auto& levels = tables.TrophyTable[trophy].TrophyPresent;
    auto& present = tables.TrophyPresent.Use(levels[std::min(level, levels.size() - 1)]);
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
db::TrophyPresent& RewardOf(Tables& tables, const Csv& trophies, const Csv::Row& line, std::size_t step) {
    std::string name = fmt::format("{}_{:02}", Cell(trophies, line, "TrophyTableLabel"), step + 1);
    if (const auto at = name.find("TABLE"); at != name.npos) name.replace(at, 5, "PRESENT");
    TrophyPresentLabel label{};
    if (!FromText(name, label)) throw RuleProblem{trophies.file, line.line, "Steps: there is no reward " + name};
    return tables.TrophyPresent.Use(label, trophies, line);
}

void FillTrophy(Tables& tables, const Csv& trophies, const Csv::Row& line) {
    const auto label = RowIn<TrophyTableLabel>(trophies, line, "TrophyTableLabel");
    auto& trophy = tables.TrophyTable.Use(label, trophies, line);
    const bool isOfShop = label <= TrophyTableLabel::TROPHY_TABLE_M7SHOP_25;
    trophy.IconName = isOfShop ? "trophy_shop" : "trophy_adventure";
    trophy.TrophyName = {Cell(trophies, line, "ja"), Cell(trophies, line, "en")};
    trophy.TrophyCategory = isOfShop ? 1 : 2;
    for (const int value : Numbers(trophies, line, "Steps", someNumbers)) {
        const std::size_t step = trophy.TrophyPresent.size();
        auto& present = RewardOf(tables, trophies, line, step);
        present.TrophyVal = value;
        present.TrophyText = {GoalOf(Cell(trophies, line, "Goal ja"), static_cast<int>(step), value),
                              GoalOf(Cell(trophies, line, "Goal en"), static_cast<int>(step), value)};
        present.TrophyItem = GiftOf(label, step);
        present.TrophyItemNum = 1;
        trophy.TrophyPresent.push_back(present.TrophyPresentLabel);
        trophy.TrophyValMax = value;
    }
    trophy.TrophyMaxRank = static_cast<int>(trophy.TrophyPresent.size());
}

void FillTrophies(Pack& pack, Tables& tables) {
    const Csv trophies = RuleList(pack, "Trophy", "TrophyTableLabel");
    for (const auto& line : trophies.rows) FillTrophy(tables, trophies, line);
    for (int i = 1; i < TrophyTableLabel::Num; ++i) RowOf(trophies, NameOf(static_cast<TrophyTableLabel>(i)));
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
    SellRunes(tables);
    FillArenaShop(tables);
    FillTrophies(pack, tables);
    FillCombos(tables);
}
