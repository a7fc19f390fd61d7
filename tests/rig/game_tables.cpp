#include "rig/game_tables.h"

#include <filesystem>

#include "tables/tables.h"

ExcelDBController& GameTables() {
    static ExcelDBController store([](std::string_view) { return std::nullopt; }, [] { return 0.0; });
    if (store.ItemDataObject.ListArray.empty()) {
        Pack pack("content", std::filesystem::temp_directory_path());
        Tables tables;
        ReadTables(pack, tables);
#define TAKE(Table) store.Table##DataObject.ListArray = std::move(tables.Table.rows);
        FOR_EACH_TABLE(TAKE)
#undef TAKE
    }
    return store;
}
