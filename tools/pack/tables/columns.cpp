#include "tables/columns.h"

#include <algorithm>

#include "schema/schema.h"

namespace {

using Kind = db::Column::Kind;

std::string Problem(const schema::Column& column, const db::Cell& cell) {
    for (std::size_t i = 0; i < cell.Count(); ++i) {
        if (cell.column.kind == Kind::Text) {
            const auto& text = cell.As<qLanguageText>(i);
            if (text.ja.empty() != text.en.empty()) return column.name + " is given in one language only";
        } else if (cell.column.kind == Kind::Whole || cell.column.kind == Kind::Number) {
            const double value =
                cell.column.kind == Kind::Whole ? cell.As<int>(i) : static_cast<double>(cell.As<float>(i));
            if (value < column.least.value_or(value) || value > column.most.value_or(value))
                return fmt::format("{} is {}, out of range", column.name, value);
        }
    }
    return {};
}

void CheckRow(Pack& pack, AnySheet& sheet, int label, const schema::Table& table) {
    std::size_t levels = 0;
    for (std::size_t i = 0; i < table.columns.size(); ++i) {
        const auto& column = table.columns[i];
        const auto cell = sheet.Cell(label, i + 2);  // the label and its name come first
        if (column.name == "SkillLvMax") levels = static_cast<std::size_t>(cell.As<int>());
        auto problem = Problem(column, cell);
        if (problem.empty() && column.length == schema::Column::perLevel && cell.Count() != levels)
            problem = fmt::format("{} has {} entries for {} levels", column.name, cell.Count(), levels);
        if (!problem.empty()) sheet.Fail(pack, label, problem);
    }
}

}  // namespace

void CheckColumns(Pack& pack, Tables& tables) {
    std::vector<std::string> problems;
    const auto schemas = schema::Read(pack.content / "schema", problems);
    for (const auto& problem : problems) pack.Error("schema", 0, problem);

    for (auto* sheet : tables.All()) {
        const auto table = std::find_if(schemas.begin(), schemas.end(),
                                        [&](const schema::Table& each) { return each.name == sheet->name; });
        if (table == schemas.end() || table->columns.size() + 2 != sheet->All().columns.size()) {
            pack.Error("schema/" + sheet->name + ".txt", 0, "this compiler was built for another one: build it again");
            continue;
        }
        for (int label = 1; label < sheet->Count(); ++label)
            if (sheet->IsUsed(label)) CheckRow(pack, *sheet, label, *table);
    }
}
