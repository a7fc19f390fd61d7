#include "rig/neutral_tables.h"

#include "tables/all_labels.h"
#include "tables/all_rows.h"

namespace {

template <class Row>
void Fill(std::vector<Row>& rows) {
    rows.resize(Row::Label::Num);
    for (int i = 0; i < Row::Label::Num; ++i) {
        const auto label = static_cast<typename Row::Label>(i);
        rows[static_cast<std::size_t>(i)].SetLabel(label, EnumNames(label)[static_cast<std::size_t>(i)]);
    }
}

}  // namespace

void FillNeutral(ExcelDBController& tables) {
#define FILL(Table) Fill(tables.Table##DataObject.ListArray);
    FOR_EACH_TABLE(FILL);
#undef FILL
}

ExcelDBController& NeutralTables() {
    static std::optional<ExcelDBController> tables;
    if (!tables || !Excel::I()) {  // a test of the whole program replaces the store and leaves none behind
        tables.emplace([](std::string_view) { return std::nullopt; }, [] { return 0.0; });
        FillNeutral(*tables);
    }
    return *tables;
}
