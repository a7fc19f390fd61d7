#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/stored_table.h"
#include "engine/base/objects/callback.h"
#include "engine/base/objects/clock.h"
#include "engine/base/objects/routine.h"
#include "tables/all_tables.h"

// The numbers of a table's rows by their names.
class RowNames {
public:
    // The first row of exactly that name, or -1.
    int Find(const stored_table::Rows& rows, std::string_view name) const;

private:
    mutable std::unordered_map<std::string_view, int> m_Numbers;  // built at the first lookup
};

// The rows of one table, each at the index of its label.
template <class Row>
struct DataObject {
    std::vector<Row> ListArray;

    // Always returns a row, valid as long as the store. For a number that is no label it logs and returns the NONE row.
    template <class Label>
    const Row& GetData(Label label) const;
    // The first row of exactly that name, or null.
    const Row* GetData(std::string_view name, bool logUnknown) const;

private:
    bool IsEmpty() const;

    RowNames m_Names;
};

using ExcelDBLoadDelegate = Callback<>;

// All data tables. Read as Excel::I()->GetData(ItemLabel::ITEM_ELIXIR_BOTTLE_S); the row's columns need
// "tables/Item.h".
class ExcelDBController {
public:
    // readAsset gives the bytes of an asset in package "exceldb", or nothing; clock: seconds since the scene was
    // loaded.
    ExcelDBController(std::function<std::optional<std::string>(std::string_view)> readAsset,
                      std::function<double()> clock);
    ~ExcelDBController();
    ExcelDBController(const ExcelDBController&) = delete;
    ExcelDBController& operator=(const ExcelDBController&) = delete;

    // Loads all tables, in slices of about 0.3 s, and calls back after each of them.
    Routine LoadExcelData(ExcelDBLoadDelegate loadDelegate);
    bool IEnumerator_FrameWaitCheck();  // is the frame's share of time used up?

#define ONE(Table) +1
    static constexpr int loadMax = FOR_EACH_TABLE(ONE);
#undef ONE

#define TABLE(Table)                                                             \
    void Load##Table();                                                          \
    const db::Table& GetData(Table##Label id) const;                             \
    const db::Table* GetData##Table(std::string_view name, bool load_log) const; \
    DataObject<db::Table> Table##DataObject;
    FOR_EACH_TABLE(TABLE)
#undef TABLE

private:
    template <class Row>
    void Load(DataObject<Row>& table) const;

    std::function<std::optional<std::string>(std::string_view)> m_ReadAsset;
    WorkSlice m_Slice;
};

struct Excel {
    // The one store; null before the game system exists and after it is gone.
    static ExcelDBController* I();
};
