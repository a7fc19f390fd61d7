#include "tables/columns.h"

#include <algorithm>

#include "schema/schema.h"

namespace {

// Looks at the columns of one row.
class ColumnCheck {
public:
    ColumnCheck(const schema::Table& table, int levels) : m_Table(table), m_Levels(levels) {}

    std::string problem;  // the first one

    template <class T>
    void operator()(std::string_view name, const T& value) {
        const auto column = std::find_if(m_Table.columns.begin(), m_Table.columns.end(),
                                         [&](const schema::Column& each) { return each.name == name; });
        if (column == m_Table.columns.end() || !problem.empty()) return;  // the label and its name
        Look(*column, value);
    }

private:
    template <class T>
    void Look(const schema::Column& column, const T& value) {
        if constexpr (std::is_same_v<T, qLanguageText>) {
            if (value.ja.empty() != value.en.empty()) problem = column.name + " stands in one language only";
        } else if constexpr (std::is_same_v<T, int> || std::is_same_v<T, float>) {
            if (value < column.least.value_or(value) || value > column.most.value_or(value))
                problem = fmt::format("{} is {}, out of range", column.name, value);
        } else if constexpr (requires { value.begin(); } && !std::is_same_v<T, std::string>) {
            if (column.length == schema::Column::perLevel && static_cast<int>(value.size()) != m_Levels)
                problem = fmt::format("{} has {} entries for {} levels", column.name, value.size(), m_Levels);
            for (const auto& entry : value) Look(column, entry);
        }
    }

    const schema::Table& m_Table;
    const int m_Levels;
};

}  // namespace

void CheckColumns(Pack& pack, const Tables& tables) {
    std::vector<std::string> problems;
    const auto schemas = schema::Read(pack.content / "schema", problems);
    for (const auto& problem : problems) pack.Error("schema", 0, problem);

    tables.ForEach([&]<class Row>(const Sheet<Row>& sheet) {
        const auto table = std::find_if(schemas.begin(), schemas.end(),
                                        [](const schema::Table& each) { return each.name == Row::table; });
        if (table == schemas.end()) return;
        sheet.ForEachUsed([&](const Row& row) {
            int levels = 0;
            if constexpr (requires { row.SkillLvMax; }) levels = row.SkillLvMax;
            ColumnCheck check(*table, levels);
            const_cast<Row&>(row).Fields(check);
            if (!check.problem.empty()) Fail(pack, sheet, row, check.problem);
        });
    });
}
