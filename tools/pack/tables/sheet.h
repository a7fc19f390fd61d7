#pragma once

#include <fmt/core.h>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/text_values.h"
#include "pack.h"
#include "tables/all_rows.h"

// The rows of one table on their way into the package. A row that neither a rule nor the table's sheet mentions is
// unused: neutral but for its label.
template <class Row>
class Sheet {
public:
    using Label = typename Row::Label;

    Sheet() : rows(Label::Num), m_Lines(Label::Num, unused) {
        for (int i = 0; i < Label::Num; ++i)
            rows[Place(i)].SetLabel(static_cast<Label>(i), EnumNames(Label{})[Place(i)]);
    }

    const Row& operator[](int label) const { return rows[Place(label)]; }

    // The row to be filled, by a rule or from a line of the sheet.
    Row& Use(int label, int line = byRule) {
        if (line > 0 || !IsUsed(label)) m_Lines[Place(label)] = line;
        return rows[Place(label)];
    }
    bool IsUsed(int label) const { return m_Lines[Place(label)] != unused; }
    int Line(int label) const { return m_Lines[Place(label)]; }

    // work(row) for every row in use, in order.
    template <class Work>
    void ForEachUsed(Work work) {
        for (int i = 1; i < Label::Num; ++i)
            if (IsUsed(i)) work(rows[Place(i)]);
    }
    template <class Work>
    void ForEachUsed(Work work) const {
        for (int i = 1; i < Label::Num; ++i)
            if (IsUsed(i)) work(rows[Place(i)]);
    }

    static std::string File() { return fmt::format("tables/{}.csv", Row::table); }

    std::vector<Row> rows;

private:
    static constexpr int unused = -1, byRule = 0;
    static std::size_t Place(int label) { return static_cast<std::size_t>(label); }

    std::vector<int> m_Lines;  // of the sheet
};

// Wrong content, told with the row's place and name.
template <class Row>
void Fail(Pack& pack, const Sheet<Row>& sheet, const Row& row, std::string_view problem) {
    typename Row::Label label{};
    FromText(row.LabelName(), label);
    pack.Error(sheet.File(), sheet.Line(label), fmt::format("{}: {}", row.LabelName(), problem));
}

// All tables: tables.Item[ItemLabel::ITEM_ANTIDOTE].
struct Tables {
#define TABLE(Table) Sheet<db::Table> Table;
    FOR_EACH_TABLE(TABLE)
#undef TABLE

    // work(sheet) for each of them.
    template <class Work>
    void ForEach(Work work) {
#define TABLE(Table) work(Table);
        FOR_EACH_TABLE(TABLE)
#undef TABLE
    }
    template <class Work>
    void ForEach(Work work) const {
#define TABLE(Table) work(Table);
        FOR_EACH_TABLE(TABLE)
#undef TABLE
    }
};
