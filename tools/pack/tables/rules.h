#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/text/text_values.h"
#include "tables/csv.h"
#include "tables/sheet.h"

// Rows and columns that follow from a rule and a short list in content/tables/rules, so that nobody types them. The
// sheets may change single cells afterwards.
void FillByRule(Pack& pack, Tables& tables);

// After the sheets: what one table takes from another.
void FillFromOthers(Pack& pack, Tables& tables);

// What the above consist of.
void FillLooks(Tables& tables);  // files, colours, categories
void FillEquipment(Pack& pack, Tables& tables);
void FillRunes(Pack& pack, Tables& tables);
void FillWorld(Pack& pack, Tables& tables);     // points on maps, from the names of their scenes
void FillMonsters(Pack& pack, Tables& tables);  // groups, encounters, arena
void FillShops(Pack& pack, Tables& tables);     // jewel shop, arena, trophies
void PriceEquipment(Tables& tables);
void SortNames(Pack& pack, Tables& tables);
void DescribeSkills(Tables& tables);
void ShowWearables(Tables& tables);
void ArmMonsters(Pack& pack, Tables& tables);  // also how they look and move on maps
void FindSources(Tables& tables);

// Those that come with every group that the encounter can draw, in the first group's order.
std::vector<EnemyLabel> MonstersInEachGroup(const Tables& tables, EnemyEncountLabel encounter);

// Reads a list of content/tables/rules.
Csv RuleList(Pack& pack, std::string_view name, std::string_view key);
// Reads any sheet, and refuses what spreadsheets and editors do to one. Null if there is none. The column with the
// names of its rows, called `key`, becomes the first.
std::optional<Csv> OpenSheet(Pack& pack, const std::string& file, std::string_view key);
std::string Cell(const Csv& list, const Csv::Row& row, std::string_view heading);  // never empty
const Csv::Row& RowOf(const Csv& list, std::string_view name);                     // by its first cell
std::vector<int> Numbers(std::string_view words);                                  // empty if one of them is no number

// Thrown where a list cannot be used: nothing could be made of the tables.
struct RuleProblem {
    std::string file;
    int line;
    std::string text;
};
constexpr std::size_t someNumbers = 0;  // two or more
std::vector<int> Numbers(const Csv& list, const Csv::Row& row, std::string_view heading, std::size_t count);
std::vector<bool> YesNos(const Csv& list, const Csv::Row& row, std::string_view heading, std::size_t count);

// A row of a table, or NONE for noEntry.
template <class Label>
Label RowIn(const Csv& list, const Csv::Row& row, std::string_view heading) {
    Label label{};
    const std::string name = Cell(list, row, heading);
    if (name != noEntry && !FromText(name, label))
        throw RuleProblem{list.file, row.line, fmt::format("{}: there is no \"{}\"", heading, name)};
    return label;
}

// Labels of one table, with noEntry for none; null if one of them is unknown.
template <class Label>
std::optional<std::vector<Label>> Labels(std::string_view words) {
    std::vector<Label> labels;
    for (const auto word : SplitWords(words))
        if (Label& label = labels.emplace_back(); word != noEntry && !FromText(word, label)) return std::nullopt;
    return labels;
}

// Interpolates from `first` at 0 to `last` at 1.
int Between(double first, double last, double way);
