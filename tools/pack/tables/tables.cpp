#include "tables/tables.h"

#include <algorithm>

#include "engine/base/text/text_values.h"
#include "nearest.h"
#include "progress/dead_ends.h"
#include "scripts/scripts.h"
#include "tables/cells.h"
#include "tables/columns.h"
#include "tables/conditions.h"
#include "tables/equip_trees.h"
#include "tables/files.h"
#include "tables/growth.h"
#include "tables/keyboard.h"
#include "tables/rules.h"

namespace {

// The three columns of an unlock condition; their headings have one column of the sheet in common.
std::string ReadCondition(const Csv& csv, const Csv::Row& line, AnySheet& sheet, int label, const std::string& prefix,
                          std::string_view missing) {
    const auto columns = sheet.All().columns;
    const auto first = std::find_if(columns.begin(), columns.end(),
                                    [&](const db::Column& each) { return each.name == prefix + "OperationParam"; });
    if (first == columns.end()) return {};
    const auto place = static_cast<std::size_t>(first - columns.begin());
    const auto flagCell = sheet.Cell(label, place - 2), operationCell = sheet.Cell(label, place - 1);
    const auto* text = csv.Cell(line, prefix + "When");
    if (!text && operationCell.Whole() != 0) return {};  // a rule gave one
    FlagLabel flag{};
    ComparisonOperationLabel operation{};
    auto problem = conditions::Read(text ? *text : missing, flag, operation, sheet.Cell(label, place).As<int>());
    flagCell.SetWhole(0, flag);
    operationCell.SetWhole(0, operation);
    return problem;
}

// A row that a sheet mentions and that has no condition is always open.
std::string ReadConditions(const Csv& csv, const Csv::Row& line, AnySheet& sheet, int label) {
    if (sheet.name != db::EventList::table) {
        auto problem = ReadCondition(csv, line, sheet, label, "", "always");
        return problem.empty() ? ReadCondition(csv, line, sheet, label, "Skip", "never") : problem;
    }
    auto& event = *static_cast<db::EventList*>(sheet.Row(label));
    const auto *start = csv.Cell(line, "When"), *end = csv.Cell(line, "Done");
    auto problem = start ? conditions::ReadStart(*start, event) : "";
    return problem.empty() && end ? conditions::ReadEnd(*end, event) : problem;
}

void ReadLine(Pack& pack, const Csv& csv, const Csv::Row& line, AnySheet& sheet) {
    const auto tell = [&](const std::string& problem) {
        if (!problem.empty()) pack.Error(sheet.File(), line.line, problem);
    };
    const auto names = sheet.Cell(0, 0).column.labels();
    const int label = static_cast<int>(std::find(names.begin(), names.end(), line.cells[0]) - names.begin());
    if (line.cells[0].empty()) return tell(fmt::format("{}Label is empty", sheet.name));
    if (label == 0 || label == sheet.Count())
        return tell(fmt::format("schema/{}.txt has no label \"{}\"; the nearest is {}", sheet.name, line.cells[0],
                                NearestName(line.cells[0], names)));
    if (sheet.Line(label) > 0) return tell(fmt::format("{} is in line {} too", line.cells[0], sheet.Line(label)));
    sheet.MarkUsed(label, line.line);
    const auto columns = sheet.All().columns;
    std::size_t levels = 0;
    for (std::size_t i = 2; i < columns.size(); ++i) {
        tell(ReadCell(csv, line, sheet.Cell(label, i), levels));
        if (columns[i].name == "SkillLvMax")
            levels = static_cast<std::size_t>(std::clamp(sheet.Cell(label, i).As<int>(), 0, 99));
    }
    tell(ReadGoods(csv, line, sheet, label));
    tell(ReadBuild(csv, line, sheet, label));
    tell(ReadConditions(csv, line, sheet, label));
}

bool IsHeading(std::string_view heading, AnySheet& sheet) {
    // Each of these headings fills several columns. The table must have the one named here.
    constexpr std::pair<std::string_view, std::string_view> further[] = {
        {"When", "OperationParam"}, {"When", "FlagVal"}, {"SkipWhen", "SkipOperationParam"},
        {"Done", "EndFlagVal"},     {"Build", "InitHP"}, {"Level", "InitHP"},
        {"Goods", "EnumType"}};
    return heading.empty() || std::ranges::any_of(sheet.All().columns, [&](const db::Column& column) {
               const std::string name(column.name);
               return std::ranges::count(further, std::pair{heading, column.name}) > 0 ||
                      (column.kind == db::Column::Kind::Text ? heading == name + " ja" || heading == name + " en"
                                                             : heading == name);
           });
}

void ReadSheet(Pack& pack, AnySheet& sheet) {
    const auto csv = OpenSheet(pack, sheet.File(), sheet.name + "Label");
    if (!csv) return;  // rows by rule only, or none yet
    for (const auto& heading : csv->head)
        if (!IsHeading(heading, sheet))
            pack.Error(sheet.File(), 1, fmt::format("the table has no column \"{}\"", heading));
    for (const auto& line : csv->rows) ReadLine(pack, *csv, line, sheet);
}

}  // namespace

bool ReadTables(Pack& pack, Tables& tables) {
    const int errors = pack.Errors();
    try {
        FillByRule(pack, tables);
        ReadKeyboard(pack, tables);
        for (auto* sheet : tables.All()) ReadSheet(pack, *sheet);
        FillFromOthers(pack, tables);
    } catch (const RuleProblem& problem) {
        pack.Error(problem.file, problem.line, problem.text);
        return false;
    }
    NameSprites(pack, tables);
    return pack.Errors() == errors;  // one line that cannot be read would cause many errors elsewhere
}

void AddTables(Pack& pack, Tables& tables) {
    for (auto* sheet : tables.All()) pack.Add("exceldb", sheet->name + "_DB", stored_table::Write(sheet->All()));
}

void CompileTables(Pack& pack, Tables& tables, const MapMarks& marks) {
    const std::vector<Script> scripts = CompileScripts(pack, tables, marks);
    CheckTables(pack, tables);
    if (pack.Errors() == 0) CheckReferences(pack, tables);
    if (pack.Errors() == 0) CheckDeadEnds(pack, tables, scripts);  // one refused script would cause hundreds
    NeedFiles(pack, tables);
    AddEquipTrees(pack, tables);
    AddTables(pack, tables);
}
