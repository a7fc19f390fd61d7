#include "tables/columns.h"

#include <algorithm>
#include <array>
#include <set>

#include "schema/schema.h"

namespace {

using Kind = db::Column::Kind;

// What a column's range is about: a number, the length of a text, the place of a label.
double Measure(const db::Cell& cell, std::size_t i) {
    switch (cell.column.kind) {
        case Kind::Text:
            return static_cast<double>(cell.As<qLanguageText>(i).ja.size());
        case Kind::Word:
            return static_cast<double>(cell.As<std::string>(i).size());
        case Kind::Number:
            return static_cast<double>(cell.As<float>(i));
        default:
            return cell.Whole(i);
    }
}

std::string Problem(const schema::Column& column, const db::Cell& cell) {
    const bool isLabel = cell.column.kind == Kind::Label;
    if (cell.Count() == 0 && column.least.value_or(0) > 0) return column.name + " is empty";
    for (std::size_t i = 0; i < cell.Count(); ++i) {
        if (cell.column.kind == Kind::Text) {
            const auto& text = cell.As<qLanguageText>(i);
            if (text.ja.empty() != text.en.empty()) return column.name + " is given in one language only";
            for (const auto& part : {text.ja, text.en})
                if (part.find_first_of("{}") != part.npos)
                    return fmt::format("nothing fills in the mark in \"{}\"", part);
        }
        const double value = Measure(cell, i);
        const double most = isLabel ? static_cast<double>(cell.column.labels().size() - 1) : value;
        if (value < column.least.value_or(isLabel ? 0 : value) || value > column.most.value_or(most))
            return value == 0 && cell.column.kind != Kind::Whole && cell.column.kind != Kind::Number
                       ? column.name + " is empty"
                       : fmt::format("{} is {}, out of range", column.name, value);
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

using Missing = std::set<std::string_view>;  // rows that are reported already

void CheckReferences(Pack& pack, Tables& tables, AnySheet& sheet, int label, Missing& missing) {
    // Placeholders for the weapon's own effect and for what monsters fight with.
    constexpr std::array<std::string_view, 2> needNone{"EFFECT_BATTLE_WEAPON", "EQUIP_CATEGORY_MONSTER"};
    const auto sheets = tables.All();
    for (const db::Column& column : sheet.All().columns.subspan(2)) {
        if (column.kind != Kind::Label) continue;
        const auto names = column.labels();
        const auto named = std::ranges::find_if(
            sheets, [&](AnySheet* each) { return each->Cell(0, 0).column.labels().data() == names.data(); });
        if (named == sheets.end() || (*named)->IsEmpty()) continue;
        const db::Cell cell(sheet.Row(label), column);
        for (std::size_t i = 0; i < cell.Count(); ++i)
            if (const int row = cell.Whole(i); row != 0 && !(*named)->IsUsed(row))
                if (const auto name = names[static_cast<std::size_t>(row)];
                    !std::ranges::count(needNone, name) && missing.insert(name).second)
                    sheet.Fail(pack, label,
                               fmt::format("{} names {}, but {} has no such row", column.name, name, (*named)->name));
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

void CheckReferences(Pack& pack, Tables& tables) {
    // The game lists or shows these whole.
    for (AnySheet* sheet : std::initializer_list<AnySheet*>{&tables.Job, &tables.God, &tables.Town, &tables.KeyText,
                                                            &tables.ManualCategory, &tables.SystemString})
        for (int label = 1; label < sheet->Count(); ++label)
            if (!sheet->IsUsed(label)) sheet->Fail(pack, label, "it has no row (\"-\" is for what is never shown)");
    Missing missing;
    for (auto* sheet : tables.All())
        for (int label = 1; label < sheet->Count(); ++label)
            if (sheet->IsUsed(label)) CheckReferences(pack, tables, *sheet, label, missing);
}
