#include <algorithm>
#include <fmt/format.h>
#include <functional>
#include <map>

#include "rules/item_kinds.h"
#include "tables/all_labels.h"
#include "tables/checks.h"

namespace {

// No two rows share the number that lists and books show.
template <class Row>
void CheckNumbers(Pack& pack, Sheet<Row>& sheet, int Row::* number, std::string_view name) {
    std::map<int, int> seen;
    sheet.ForEachUsed([&](const Row& row, int label) {
        const auto [place, isNew] = seen.emplace(row.*number, label);
        if (!isNew && row.*number != 0)
            sheet.Fail(pack, label,
                       fmt::format("{} {} is that of {} too", name, row.*number, sheet[place->second].LabelName()));
    });
}

// A row that its condition offers must have a price, and nobody may live on buying and selling.
template <class Row>
void CheckPrices(Pack& pack, Sheet<Row>& sheet) {
    sheet.ForEachUsed([&](const Row& row, int label) {
        if (row.BuyPrice == 0 && row.Operation) sheet.Fail(pack, label, "no shop offers it without a BuyPrice");
        if (row.BuyPrice > 0 && row.SellPrice >= row.BuyPrice)
            sheet.Fail(pack, label, "SellPrice must be below BuyPrice, or trading makes money without end");
    });
}

void CheckBook(Pack& pack, Tables& tables, const db::Book& book, int label) {
    if (book.Price == 0 && book.Operation) tables.Book.Fail(pack, label, "no shop offers it without a Price");
    const auto teaches = [](const auto& recipes) { return std::ranges::any_of(recipes, std::identity()); };
    if (!teaches(book.Equip) && !teaches(book.Parts)) tables.Book.Fail(pack, label, "it teaches nothing");
}

void CheckRecipe(Pack& pack, AnySheet& sheet, int label, const auto& parts, const auto& counts) {
    for (std::size_t i = 0; i < parts.size(); ++i)
        if ((parts[i] != PartsLabel::NONE) != (counts[i] > 0))
            return sheet.Fail(pack, label,
                              fmt::format("PartsRecipe and PartsNum ({}) differ in length", fmt::join(counts, " ")));
}

void CheckPiece(Pack& pack, Tables& tables, const db::Equip& piece, int label) {
    const auto fail = [&](std::string_view problem) { tables.Equip.Fail(pack, label, problem); };
    const bool isOwnable = label > EquipLabel::EQUIP_NOWEAPON && !piece.EquipLabel_string.starts_with("EQUIP_MONSTER_");
    if (isOwnable != (piece.BookID > 0)) fail(isOwnable ? "without a BookID nobody can own it" : "BookID must be 0");
    if (isOwnable && piece.ProficiencyMax < 1) fail("with a ProficiencyMax of 0 it is mastered from the start");
    if (isOwnable && piece.PartsRecipe[0] == PartsLabel::NONE) fail("without materials nobody can make it");
    if (piece.PartsRecipe[0] != PartsLabel::NONE && piece.ProficiencyCreate < 1)
        fail("crafting it must teach something");
    if (piece.UpgradeEquip[1] != EquipLabel::NONE && piece.UpgradeEquip[0] == EquipLabel::NONE)
        fail("a second recipe in UpgradeEquip without the first");
    if (piece.EquipCategory >= EquipCategoryLabel::EQUIP_CATEGORY_KNIFE &&
        piece.EquipCategory <= EquipCategoryLabel::EQUIP_CATEGORY_BOW && piece.HitEffect == EffectLabel::NONE)
        fail("a weapon needs a HitEffect");
    const std::string_view category = tables.EquipCategory[piece.EquipCategory].EquipCategoryLabel_string;
    constexpr std::string_view prefix = "EQUIP_CATEGORY_";
    if (label != EquipLabel::EQUIP_NOWEAPON &&
        piece.EquipLabel_string.find(
            "EQUIP_" + std::string(category.substr(std::min(prefix.size(), category.size())))) == std::string::npos)
        fail(fmt::format("{} is not its category", category));
    CheckRecipe(pack, tables.Equip, label, piece.PartsRecipe, piece.PartsNum);
}

// What the material's page names as its sources.
void CheckSources(Pack& pack, Tables& tables, const db::Parts& part, int label) {
    const auto gives = [&](const db::PartsPoint& point) {
        return (point.SetMap == part.GetMap || (point.HardFlag && point.SetMap == part.GetMap - 1)) &&
               std::ranges::count(point.Parts, part.PartsLabel) > 0;
    };
    if (part.GetMap && std::ranges::none_of(tables.PartsPoint.rows, gives))
        tables.Parts.Fail(pack, label, "nobody finds it in the dungeon that GetMap names");
    for (const EnemyLabel monster : part.GetEnemy)
        if (monster && !std::ranges::count(tables.Enemy[monster].DropParts, part.PartsLabel))
            tables.Parts.Fail(pack, label, fmt::format("{} does not drop it", tables.Enemy[monster].EnemyLabel_string));
}

// Nobody may live on what the store sells and takes back in another form.
void CheckProfit(Pack& pack, Tables& tables, const db::Parts& part, int label) {
    int cost = 0;
    for (std::size_t i = 0; i < part.PartsRecipe.size(); ++i) {
        const db::Parts& material = tables.Parts[part.PartsRecipe[i]];
        if (material.PartsLabel && material.BuyPrice == 0) return;
        cost += part.PartsNum[i] * material.BuyPrice;
    }
    if (cost > 0 && part.CraftNum * tables.Parts[part.CraftParts].SellPrice >= cost)
        tables.Parts.Fail(pack, label, "it sells for more than its materials cost, which makes money without end");
}

void CheckPart(Pack& pack, Tables& tables, const db::Parts& part, int label) {
    if (part.PartsCategoryLabel == PartsCategoryLabel::NONE)
        tables.Parts.Fail(pack, label, "without a category no list shows it");
    if (part.CraftParts != PartsLabel::NONE && part.CraftNum < 1)
        tables.Parts.Fail(pack, label, "CraftNum must be 1 or more where something is made");
    CheckRecipe(pack, tables.Parts, label, part.PartsRecipe, part.PartsNum);
    CheckProfit(pack, tables, part, label);
    CheckSources(pack, tables, part, label);
}

void CheckThing(Pack& pack, Tables& tables, const db::Item& item, int label) {
    const bool isUpgrade = label >= ItemLabel::TOP_MENU_01_01 && label <= ItemLabel::TOP_MENU_05_03;
    const bool isKept = isUpgrade || item.ItemCategory == Rules::eventItem;
    if (isKept && item.SellPrice > 0) tables.Item.Fail(pack, label, "nobody should sell that by mistake");
}

// The first visit to the tavern finds something of each course.
void CheckMenu(Pack& pack, Tables& tables) {
    if (tables.Cook.IsEmpty()) return;
    for (int course = 1; course < CookCategoryLabel::Num; ++course)
        if (std::ranges::none_of(tables.Cook.rows, [&](const db::Cook& dish) {
                return dish.Category == course && dish.FlagLabel == FlagLabel::NONE &&
                       dish.Operation == ComparisonOperationLabel::COMPL_01 && dish.OperationParam == 0;
            }))
            pack.Error(tables.Cook.File(), 0, fmt::format("no dish of course {} is always there", course));
}

void CheckTrophy(Pack& pack, Tables& tables, const db::TrophyTable& trophy, int label) {
    int reached = 0;
    for (const auto present : trophy.TrophyPresent) {
        const int value = tables.TrophyPresent[present].TrophyVal;
        if (value <= reached) tables.TrophyTable.Fail(pack, label, "its levels must rise");
        reached = value;
    }
    if (trophy.TrophyMaxRank != static_cast<int>(trophy.TrophyPresent.size()) || reached > trophy.TrophyValMax)
        tables.TrophyTable.Fail(pack, label, "TrophyMaxRank or TrophyValMax does not fit its levels");
}

}  // namespace

void CheckGoods(Pack& pack, Tables& tables) {
    tables.Equip.ForEachUsed([&](const db::Equip& row, int label) { CheckPiece(pack, tables, row, label); });
    tables.Parts.ForEachUsed([&](const db::Parts& row, int label) { CheckPart(pack, tables, row, label); });
    tables.Item.ForEachUsed([&](const db::Item& row, int label) { CheckThing(pack, tables, row, label); });
    tables.TrophyTable.ForEachUsed(
        [&](const db::TrophyTable& row, int label) { CheckTrophy(pack, tables, row, label); });
    CheckNumbers(pack, tables.Equip, &db::Equip::BookID, "BookID");
    CheckNumbers(pack, tables.Parts, &db::Parts::ListID, "ListID");
    CheckNumbers(pack, tables.Parts, &db::Parts::PartsID, "PartsID");
    CheckNumbers(pack, tables.Rune, &db::Rune::BookID, "BookID");
    CheckNumbers(pack, tables.EventList, &db::EventList::QuestNo, "QuestNo");
    CheckNumbers(pack, tables.EventNote, &db::EventNote::EventNoteID, "EventNoteID");
    CheckPrices(pack, tables.Item);
    CheckPrices(pack, tables.Parts);
    tables.Book.ForEachUsed([&](const db::Book& row, int label) { CheckBook(pack, tables, row, label); });
    CheckMenu(pack, tables);
    tables.BillingShop.ForEachUsed([&](const db::BillingShop& row, int label) {
        if (row.OnceTimeOnly && row.FlagLabel == FlagLabel::NONE)
            tables.BillingShop.Fail(pack, label, "an offer for once needs a flag of its own");
        if (row.EnumType == Rules::itemOffer && tables.Item[row.BillingID].SellPrice > 0)
            tables.BillingShop.Fail(pack, label,
                                    fmt::format("the store buys {}: SellPrice must be 0, or jewels become gold",
                                                tables.Item[row.BillingID].ItemLabel_string));
    });
}
