#include "data/excel.h"

#include "engine/base/text/log.h"
#include "tables/all_labels.h"
#include "tables/all_rows.h"

namespace {

ExcelDBController* g_Store = nullptr;

}  // namespace

ExcelDBController* Excel::I() { return g_Store; }

int RowNames::Find(const stored_table::Rows& rows, std::string_view name) const {
    if (m_Numbers.empty())
        for (std::size_t i = 0; i < rows.count; ++i) {
            const db::Cell cell(static_cast<std::byte*>(rows.first) + i * rows.size, rows.columns[1]);
            m_Numbers.emplace(cell.As<std::string>(), static_cast<int>(i));
        }
    const auto found = m_Numbers.find(name);
    return found == m_Numbers.end() ? -1 : found->second;
}

template <class Row>
bool DataObject<Row>::IsEmpty() const {
    if (ListArray.empty()) Log::Error("{}_DB Length is 0", Row::table);
    return ListArray.empty();
}

template <class Row>
template <class Label>
const Row& DataObject<Row>::GetData(Label label) const {
    static const Row nothing;
    if (IsEmpty()) return nothing;
    const auto number = static_cast<std::size_t>(label);
    if (number < ListArray.size()) return ListArray[number];
    Log::Error("{}_DB has no row {}", Row::table, static_cast<int>(label));
    return ListArray[0];
}

template <class Row>
const Row* DataObject<Row>::GetData(std::string_view name, bool logUnknown) const {
    if (IsEmpty()) return nullptr;
    const int number = m_Names.Find(stored_table::RowsOf(const_cast<std::vector<Row>&>(ListArray)), name);
    if (number >= 0) return &ListArray[static_cast<std::size_t>(number)];
    if (logUnknown) Log::Error("{}_DB[{}] is Unknown", Row::table, name);
    return nullptr;
}

ExcelDBController::ExcelDBController(std::function<std::optional<std::string>(std::string_view)> readAsset,
                                     std::function<double()> clock)
    : m_ReadAsset(std::move(readAsset)), m_Slice(std::move(clock), 0) {
    g_Store = this;
}

ExcelDBController::~ExcelDBController() {
    if (g_Store == this) g_Store = nullptr;
}

bool ExcelDBController::IEnumerator_FrameWaitCheck() { return m_Slice.IsOver(); }

template <class Row>
void ExcelDBController::Load(DataObject<Row>& table) const {
    if (!table.ListArray.empty()) return;
    if (const auto bytes = m_ReadAsset(std::string(Row::table) + "_DB")) stored_table::Read(*bytes, table.ListArray);
}

#define TABLE(Table)                                                                                             \
    void ExcelDBController::Load##Table() { Load(Table##DataObject); }                                           \
    const db::Table& ExcelDBController::GetData(Table##Label id) const { return Table##DataObject.GetData(id); } \
    const db::Table* ExcelDBController::GetData##Table(std::string_view name, bool load_log) const {             \
        return Table##DataObject.GetData(name, load_log);                                                        \
    }
FOR_EACH_TABLE(TABLE)
#undef TABLE

Routine ExcelDBController::LoadExcelData(ExcelDBLoadDelegate loadDelegate) {
#define LOAD(Table) &ExcelDBController::Load##Table,
    static constexpr void (ExcelDBController::* loads[])() = {FOR_EACH_TABLE(LOAD)};
#undef LOAD
    for (const auto load : loads) {
        (this->*load)();
        loadDelegate();
        if (IEnumerator_FrameWaitCheck()) co_await NextFrame();
    }
}
