#pragma once

#include <fmt/core.h>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "data/stored_table.h"
#include "pack.h"
#include "tables/all_rows.h"
#include "tables/csv.h"

// The rows of one table on their way into the package. A row that neither a rule nor the table's sheet mentions is
// unused: neutral but for its label.
class AnySheet {
public:
    virtual stored_table::Rows All() = 0;
    void* Row(int label) {
        const auto rows = All();
        return static_cast<std::byte*>(rows.first) + static_cast<std::size_t>(label) * rows.size;
    }
    db::Cell Cell(int label, std::size_t column) { return {Row(label), All().columns[column]}; }

    bool IsUsed(int label) const { return m_Lines[static_cast<std::size_t>(label)] != unused; }
    int Line(int label) const { return m_Lines[static_cast<std::size_t>(label)]; }  // of the sheet; 0: by rule
    std::pair<std::string, int> Place(int label) const;  // the file and line to correct, which may be a rule's
    bool IsEmpty() const;                                // no row in use
    int Count() const { return static_cast<int>(m_Lines.size()); }
    std::string File() const { return "tables/" + name + ".csv"; }

    // Marks the row as filled, by a rule or from a line of the sheet.
    void MarkUsed(int label, int line);
    void NameRule(int label, const Csv& list, const Csv::Row& rule) { m_Rules[label] = {list.file, rule.line}; }

    // Reports wrong content with the row's place and name.
    void Fail(Pack& pack, int label, std::string_view problem) const;

    const std::string name;

protected:
    AnySheet(std::string_view name, std::span<const std::string_view> labels) : name(name), m_Labels(labels) {}
    ~AnySheet() = default;
    void NumberRows();

private:
    static constexpr int unused = -1;

    std::span<const std::string_view> m_Labels;
    std::vector<int> m_Lines;
    std::map<int, std::pair<std::string, int>> m_Rules;
};

template <class RowType>
class Sheet final : public AnySheet {
public:
    using Label = typename RowType::Label;

    Sheet() : AnySheet(RowType::table, EnumNames(Label{})), rows(EnumNames(Label{}).size()) { NumberRows(); }

    stored_table::Rows All() override { return stored_table::RowsOf(rows); }

    const RowType& operator[](int label) const { return rows[static_cast<std::size_t>(label)]; }
    RowType& Edit(int label) { return rows[static_cast<std::size_t>(label)]; }  // without counting it as used
    RowType& Use(int label, int line = 0) {
        MarkUsed(label, line);
        return rows[static_cast<std::size_t>(label)];
    }
    RowType& Use(int label, const Csv& list, const Csv::Row& rule) {
        NameRule(label, list, rule);
        return Use(label);
    }

    // work(row, label) for every row in use, in order.
    template <class Work>
    void ForEachUsed(Work work) const {
        for (int i = 1; i < std::ssize(rows); ++i)
            if (IsUsed(i)) work((*this)[i], i);
    }

    std::vector<RowType> rows;
};

// All tables: tables.Item[ItemLabel::ITEM_ANTIDOTE].
struct Tables {
#define TABLE(Table) Sheet<db::Table> Table;
    FOR_EACH_TABLE(TABLE)
#undef TABLE

    Tables();
    ~Tables();
    Tables(Tables&&) = delete;
    std::vector<AnySheet*> All();
};
