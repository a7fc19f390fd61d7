#include "tables/sheet.h"

#include <algorithm>

void AnySheet::NumberRows() {
    m_Lines.assign(m_Labels.size(), unused);
    for (int i = 0; i < Count(); ++i) {
        Cell(i, 0).SetWhole(0, i);
        Cell(i, 1).As<std::string>() = m_Labels[static_cast<std::size_t>(i)];
    }
}

bool AnySheet::IsEmpty() const {
    return std::ranges::all_of(m_Lines, [](int line) { return line == unused; });
}

void AnySheet::MarkUsed(int label, int line) {
    if (line > 0 || !IsUsed(label)) m_Lines[static_cast<std::size_t>(label)] = line;
}

std::pair<std::string, int> AnySheet::Place(int label) const {
    const auto rule = m_Rules.find(label);
    return Line(label) <= 0 && rule != m_Rules.end() ? rule->second : std::pair{File(), std::max(0, Line(label))};
}

void AnySheet::Fail(Pack& pack, int label, std::string_view problem) const {
    const auto [file, line] = Place(label);
    pack.Error(file, line, fmt::format("{}: {}", m_Labels[static_cast<std::size_t>(label)], problem));
}

Tables::Tables() = default;
Tables::~Tables() = default;

std::vector<AnySheet*> Tables::All() {
#define TABLE(Table) &Table,
    return {FOR_EACH_TABLE(TABLE)};
#undef TABLE
}
