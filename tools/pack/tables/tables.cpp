#include "tables/tables.h"

#include "data/stored_table.h"
#include "tables/cells.h"
#include "tables/conditions.h"
#include "tables/icons.h"
#include "tables/keyboard.h"
#include "tables/rules.h"

namespace {

// Conditions have a column of their own; a row that a sheet mentions and that has no condition is always open.
template <class Row>
std::string ReadConditions(const Csv& csv, const Csv::Row& line, Row& row) {
    const auto text = [&](std::string_view heading, std::string_view missing) -> std::string_view {
        const auto* cell = csv.Cell(line, heading);
        return cell ? std::string_view(*cell) : missing;
    };
    std::string problem;
    if constexpr (std::is_same_v<Row, db::EventList>) {
        problem = conditions::ReadStart(text("When", "always"), row);
        if (problem.empty()) problem = conditions::ReadEnd(text("Done", "always"), row);
    } else if constexpr (requires { row.OperationParam; }) {
        const bool isNew = row.Operation == ComparisonOperationLabel::NONE;
        if (isNew || csv.Cell(line, "When"))
            problem = conditions::Read(text("When", "always"), row.FlagLabel, row.Operation, row.OperationParam);
    }
    if constexpr (requires { row.SkipOperationParam; })
        if (problem.empty())
            problem = conditions::Read(text("SkipWhen", "never"), row.SkipFlagLabel, row.SkipOperation,
                                       row.SkipOperationParam);
    return problem;
}

template <class Row>
void ReadLine(Pack& pack, const Csv& csv, const Csv::Row& line, Sheet<Row>& sheet) {
    typename Row::Label label{};
    const auto& name = line.cells[0];
    if (!FromText(name, label) || label == 0)
        return pack.Error(sheet.File(), line.line, fmt::format("the table has no row \"{}\"", name));
    if (sheet.Line(label) > 0)
        return pack.Error(sheet.File(), line.line, fmt::format("{} stands in line {} too", name, sheet.Line(label)));
    Row& row = sheet.Use(label, line.line);
    const auto tell = [&](const std::string& problem) { pack.Error(sheet.File(), line.line, problem); };
    CellReader reader(csv, line, tell);
    row.Fields(reader);
    row.SetLabel(label, name);
    if (const auto problem = ReadConditions(csv, line, row); !problem.empty()) tell(problem);
}

template <class Row>
void ReadSheet(Pack& pack, Sheet<Row>& sheet) {
    const auto csv = Csv::Read(pack.content / sheet.File());
    if (!csv) return;  // rows by rule only, or none yet
    const std::string key = std::string(Row::table) + "Label";
    if (csv->head.empty() || csv->head[0] != key)
        return pack.Error(sheet.File(), 1, fmt::format("the first column must be {}", key));
    for (const auto& heading : UnknownHeadings<Row>(*csv, {"When", "Done", "SkipWhen"}))
        pack.Error(sheet.File(), 1, fmt::format("the table has no column \"{}\"", heading));
    for (const auto& line : csv->rows) ReadLine(pack, *csv, line, sheet);
}

}  // namespace

Tables ReadTables(Pack& pack) {
    Tables tables;
    FillByRule(tables);
    ReadKeyboard(pack, tables);
    tables.ForEach([&](auto& sheet) { ReadSheet(pack, sheet); });
    FillFromOthers(tables);
    return tables;
}

void AddTables(Pack& pack, Tables& tables) {
    tables.ForEach([&]<class Row>(Sheet<Row>& sheet) {
        pack.Add("exceldb", std::string(Row::table) + "_DB", stored_table::Write(sheet.rows));
    });
}

void CompileTables(Pack& pack) {
    Tables tables = ReadTables(pack);
    CheckTables(pack, tables);
    AddTables(pack, tables);
}
