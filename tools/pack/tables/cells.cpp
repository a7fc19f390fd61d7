#include "tables/cells.h"

#include <algorithm>
#include <fmt/core.h>

#include "engine/base/text/text_values.h"
#include "rules/item_kinds.h"

namespace {

using Kind = db::Column::Kind;

std::string ReadEntry(std::string_view text, const db::Cell& cell, std::size_t i) {
    if (text == "-") return fmt::format("an empty entry is \"{}\", not \"-\"", noEntry);
    switch (cell.column.kind) {
        case Kind::Word:
            cell.As<std::string>(i) = text == noEntry ? "" : text;
            return {};
        case Kind::Whole:
            return FromText(text, cell.As<int>(i)) ? "" : fmt::format("\"{}\" is no whole number", text);
        case Kind::Number:
            return FromText(text, cell.As<float>(i)) ? "" : fmt::format("\"{}\" is no number", text);
        case Kind::YesNo:
            cell.As<bool>(i) = text == "1" || text == "TRUE" || text == "true";
            return cell.As<bool>(i) || text == "0" || text == "FALSE" || text == "false"
                       ? ""
                       : fmt::format("\"{}\" is neither 1 nor 0 (a list has blanks between them)", text);
        default:
            break;
    }
    const auto names = cell.column.labels();
    const auto found = text == noEntry ? names.begin() : std::find(names.begin(), names.end(), text);
    if (found == names.end()) return fmt::format("there is no \"{}\"", text);
    cell.SetWhole(i, static_cast<int>(found - names.begin()));
    return {};
}

// "20..60", in even steps.
bool ReadSteps(std::string_view text, const db::Cell& cell) {
    const auto dots = text.find("..");
    int first = 0, last = 0;
    if (dots == text.npos || !FromText(text.substr(0, dots), first) || !FromText(text.substr(dots + 2), last))
        return false;
    const std::size_t count = cell.Count();
    for (std::size_t i = 0; i < count; ++i)
        cell.As<int>(i) = first + (last - first) * static_cast<int>(i) / std::max(1, static_cast<int>(count) - 1);
    return true;
}

std::string ReadEntries(std::string_view text, const db::Cell& cell, std::size_t levels) {
    const auto words = SplitWords(text);
    if (cell.IsList()) cell.Resize(levels > 0 && words.size() == 1 ? levels : words.size());
    if (cell.column.kind == Kind::Whole && words.size() == 1 && ReadSteps(text, cell)) return {};
    const std::size_t count = cell.Count();
    const bool isLabel = cell.column.kind == Kind::Label, oneForAll = words.size() == 1 && !isLabel;
    if (words.size() > count || (words.size() < count && !oneForAll && !isLabel))
        return fmt::format("{} entries instead of {}", words.size(), count);
    // In French and some other languages spreadsheets take "600 300 100" for one number.
    if (int number = 0; oneForAll && count > 1 && cell.column.kind == Kind::Whole && FromText(text, number) &&
                        (number > 999 || number < -999))
        return fmt::format(
            "\"{0}\" instead of {1} numbers: did a spreadsheet that is not in English join them? If each is {0}, write "
            "it {1} times",
            text, count);
    for (std::size_t i = 0; i < count; ++i) {
        const auto word = oneForAll ? words[0] : i < words.size() ? words[i] : noEntry;
        if (auto problem = ReadEntry(word, cell, i); !problem.empty()) return problem;
    }
    return {};
}

// Each table numbers its kinds of goods in its own way.
bool FindGoods(std::string_view table, std::string_view name, int& kind, int& number) {
    const auto is = [&](auto label, int itsKind) {
        if (!FromText(name, label)) return false;
        kind = itsKind;
        number = label;
        return true;
    };
    if (table == db::Combo::table) return is(EquipLabel{}, 0) || is(EquipCategoryLabel{}, 1);
    if (is(ItemLabel{}, Rules::itemOffer)) return true;
    return table == db::BillingShop::table ? is(RuneFlagLabel{}, Rules::runeOffer)
                                           : is(PartsLabel{}, Rules::partsOffer) || is(RuneLabel{}, Rules::runeOffer);
}

}  // namespace

std::string ReadCell(const Csv& csv, const Csv::Row& line, const db::Cell& cell, std::size_t levels) {
    const std::string name(cell.column.name);
    if (cell.column.kind == Kind::Text) {
        if (const auto* ja = csv.Cell(line, name + " ja")) cell.As<qLanguageText>().ja = *ja;
        if (const auto* en = csv.Cell(line, name + " en")) cell.As<qLanguageText>().en = *en;
        return {};
    }
    const auto* text = csv.Cell(line, name);
    if (!text) return {};
    const bool single = !cell.IsList() && cell.Count() == 1;
    const auto problem = single ? ReadEntry(*text, cell, 0) : ReadEntries(*text, cell, levels);
    return problem.empty() ? "" : name + ": " + problem;
}

std::string ReadGoods(const Csv& csv, const Csv::Row& line, AnySheet& sheet, int label) {
    const auto columns = sheet.All().columns;
    const auto kind = std::ranges::find(columns, "EnumType", &db::Column::name);
    const auto* text = csv.Cell(line, "Goods");
    if (!text || kind == columns.end()) return {};
    const db::Cell kinds(sheet.Row(label), *kind), numbers(sheet.Row(label), *std::next(kind));
    const auto words = SplitWords(*text);
    if (words.size() != kinds.Count()) return fmt::format("Goods: {} names instead of {}", words.size(), kinds.Count());
    for (std::size_t i = 0; i < words.size(); ++i)
        if (!FindGoods(sheet.name, words[i], kinds.As<int>(i), numbers.As<int>(i)))
            return fmt::format("Goods: there is no \"{}\"", words[i]);
    return {};
}
