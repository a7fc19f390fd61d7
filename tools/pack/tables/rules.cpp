#include "tables/rules.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "engine/base/text/text_values.h"
#include "engine/stage/render/color.h"
#include "tables/all_labels.h"
#include "tables/growth.h"
#include "texts.h"

namespace {

// Files that are named like their row.
void NameFiles(Tables& tables) {
    for (int i = 1; i < BGMLabel::Num; ++i) {
        auto& row = tables.BGM.Use(i);
        row.FilePath = "Sound/BGM/" + row.BGMLabel_string;
        row.Volume = 1;
    }
    for (int i = 1; i < SELabel::Num; ++i) {
        auto& row = tables.SE.Use(i);
        row.FilePath = "Sound/SE/" + row.SELabel_string;
        row.Volume = 1;
    }
    for (int i = 1; i < BustupLabel::Num; ++i) tables.Bustup.Use(i).FilePath = tables.Bustup[i].BustupLabel_string;
    for (int i = 1; i < NpcLabel::Num; ++i)
        tables.Npc.Edit(i).FieldTemplatePath = fmt::format("FieldImage/Character/Npc/npc_{:02}", i);
    for (int i = 1; i < FigLabel::Num; ++i) {
        auto& row = tables.Fig.Use(i);
        row.FilePath_jp = row.FilePath_en = row.FigLabel_string;
    }
}

void FillStates(Tables& tables) {
    for (int i = 1; i < StateLabel::Num; ++i) {
        auto& row = tables.State.Use(i);
        const std::string_view name = row.StateLabel_string;
        row.StateType = name.starts_with("BUFF_")     ? StateTypeLabel::BUFF
                        : name.starts_with("DEBUFF_") ? StateTypeLabel::DEBUFF
                        : name.starts_with("MOMENT_") ? StateTypeLabel::MOMENT
                                                      : StateTypeLabel::STATE;
    }
}

void FillEquipCategories(Tables& tables) {
    for (int i = 1; i < EquipCategoryLabel::EQUIP_CATEGORY_MONSTER; ++i)
        tables.EquipCategory.Use(i).EquipCategoryName =
            static_cast<SystemStringLabel>(SystemStringLabel::BUTTON_CATEGORY_ALL + i);
}

void FillExperience(Tables& tables) {
    for (int level = 1; level < ExpTableLabel::Num; ++level) tables.ExpTable.Use(level).NextPoint = NextPoint(level);
}

// The colour is a word of the label: FONT_RD18_BLUE_OL.
void FillFontColors(Tables& tables, const Style& style) {
    constexpr std::pair<std::string_view, std::string_view> colors[] = {
        {"DEFAULT", "$text"},  {"LABEL", "$textLabel"}, {"GRAY", "$textGray"},    {"RED", "$textRed"},
        {"BLUE", "$textBlue"}, {"WHITE", "$textWhite"}, {"DAMAGE", "$textDamage"}};
    for (int i = 1; i < FontParamLabel::Num; ++i) {
        auto& row = tables.FontParam.Use(i);
        for (const auto& [word, value] : colors) {
            Color color;
            if (row.FontParamLabel_string.find(word) == std::string::npos || !FromText(style.Fill(value), color))
                continue;
            row.ColorR = static_cast<int>(std::lround(color.r * 255));
            row.ColorG = static_cast<int>(std::lround(color.g * 255));
            row.ColorB = static_cast<int>(std::lround(color.b * 255));
        }
        row.FontFileLabel = FontFileLabel::Rodin;
        row.size = std::stoi(row.FontParamLabel_string.substr(7, 2));  // FONT_RD18
    }
}

// Where numbers have a decimal comma, spreadsheets expect semicolons, and may put a whole line into one cell.
void CheckSeparator(const Csv& csv, const std::vector<std::string>& cells, int line) {
    if (cells.size() == 1 && cells[0].find_first_of(",;\t") != std::string::npos)
        throw RuleProblem{csv.file, line,
                          "the cells must be separated by commas: tell the spreadsheet when it opens the file"};
}

void CheckHeadings(const Csv& csv) {
    for (auto heading = csv.head.begin(); heading != csv.head.end(); ++heading)
        if (!heading->empty() && std::find(csv.head.begin(), heading, *heading) != heading)
            throw RuleProblem{csv.file, 1, fmt::format("two columns are called \"{}\"", *heading)};
}

void CheckTranslations(Pack& pack, const Csv& csv) {
    for (const std::string& heading : csv.head) {
        if (heading != "en" && !heading.ends_with(" en")) continue;
        const std::string japanese = heading.substr(0, heading.size() - 2) + "ja";
        for (const auto& row : csv.rows) {
            const auto *ja = csv.Cell(row, japanese), *en = csv.Cell(row, heading);
            if (const auto problem = ja && en ? TranslationProblem(*ja, *en) : ""; !problem.empty())
                pack.Error(csv.file, row.line, fmt::format("{}: {}", heading, problem));
        }
    }
}

}  // namespace

std::optional<Csv> OpenSheet(Pack& pack, const std::string& file, std::string_view key) {
    auto csv = Csv::Read(pack.content / file);
    if (!csv) return csv;
    csv->file = file;
    csv->CleanCells();
    CheckSeparator(*csv, csv->head, 1);
    CheckHeadings(*csv);
    if (csv->badQuote > 0)
        throw RuleProblem{file, csv->badQuote,
                          "a quote is not closed, or in the middle of a cell without quotes around it"};
    for (const auto& row : csv->rows) {
        CheckSeparator(*csv, row.cells, row.line);
        for (std::size_t i = 0; i < row.cells.size(); ++i)
            if (!row.cells[i].empty() && (i >= csv->head.size() || csv->head[i].empty()))
                pack.Error(file, row.line,
                           fmt::format("no heading is above \"{}\" (a text with commas needs quotes around it)",
                                       row.cells[i]));
        if (std::ranges::count(row.cells, "#NAME?") > 0)
            pack.Error(file, row.line, "the spreadsheet took a text for a formula, and lost it");
    }
    if (!csv->PutFirst(key)) throw RuleProblem{file, 1, fmt::format("there is no column \"{}\"", key)};
    CheckTranslations(pack, *csv);
    return csv;
}

Csv RuleList(Pack& pack, std::string_view name, std::string_view key) {
    const auto file = fmt::format("tables/rules/{}.csv", name);
    if (auto csv = OpenSheet(pack, file, key)) {
        std::map<std::string_view, int> lines;
        for (const auto& row : csv->rows)
            if (const auto [first, isNew] = lines.emplace(row.cells[0], row.line); !isNew && !row.cells[0].empty())
                throw RuleProblem{file, row.line, fmt::format("{} is in line {} too", row.cells[0], first->second)};
        return *std::move(csv);
    }
    throw RuleProblem{file, 0, "cannot be read"};
}

std::string Cell(const Csv& list, const Csv::Row& row, std::string_view heading) {
    if (std::ranges::find(list.head, heading) == list.head.end())
        throw RuleProblem{list.file, 1, fmt::format("there is no column \"{}\"", heading)};
    const auto* cell = list.Cell(row, heading);
    if (!cell) throw RuleProblem{list.file, row.line, fmt::format("{} is empty", heading)};
    return *cell;
}

const Csv::Row& RowOf(const Csv& list, std::string_view name) {
    const auto row = std::ranges::find(list.rows, name, [](const Csv::Row& each) { return each.cells[0]; });
    if (row == list.rows.end()) throw RuleProblem{list.file, 0, fmt::format("no row begins with {}", name)};
    return *row;
}

std::vector<int> Numbers(std::string_view words) {
    std::vector<int> numbers;
    for (const auto word : SplitWords(words))
        if (!FromText(word, numbers.emplace_back())) return {};
    return numbers;
}

std::vector<int> Numbers(const Csv& list, const Csv::Row& row, std::string_view heading, std::size_t count) {
    auto numbers = Numbers(Cell(list, row, heading));
    if (count == someNumbers ? numbers.size() < 2 : numbers.size() != count)
        throw RuleProblem{list.file, row.line,
                          fmt::format("{}: \"{}\" instead of {}", heading, Cell(list, row, heading),
                                      count == someNumbers ? "several whole numbers"
                                      : count == 1         ? "a whole number"
                                                           : fmt::format("{} whole numbers", count))};
    return numbers;
}

std::vector<bool> YesNos(const Csv& list, const Csv::Row& row, std::string_view heading, std::size_t count) {
    const auto numbers = Numbers(list, row, heading, count);
    for (const int number : numbers)
        if (number < 0 || number > 1)
            throw RuleProblem{list.file, row.line, fmt::format("{}: {} is neither 1 nor 0", heading, number)};
    return {numbers.begin(), numbers.end()};
}

int Between(double first, double last, double way) {
    return static_cast<int>(std::lround(first + (last - first) * way));
}

void FillLooks(Tables& tables) {
    for (const auto fill : {NameFiles, FillStates, FillEquipCategories, FillExperience}) fill(tables);
}

void FillByRule(Pack& pack, Tables& tables) {
    FillFontColors(tables, pack.style);
    FillLooks(tables);
    FillEquipment(pack, tables);
    FillRunes(pack, tables);
    FillWorld(pack, tables);
    FillMonsters(pack, tables);
    FillShops(pack, tables);
}

void FillFromOthers(Pack& pack, Tables& tables) {
    PriceEquipment(tables);
    SortNames(pack, tables);
    DescribeSkills(tables);
    ShowWearables(tables);
    ArmMonsters(pack, tables);
    FindSources(tables);
}
