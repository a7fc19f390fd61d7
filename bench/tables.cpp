// All 69 tables. Aims: compiled in under 2 s, loaded in under 100 ms.

#include "tables/tables.h"

#include <benchmark/benchmark.h>
#include <filesystem>
#include <map>

#include "data/excel.h"
#include "tables/ItemLabel.h"

namespace {

void CompileAllTables(benchmark::State& state) {
    for (auto _ : state) {
        Pack pack("content", std::filesystem::temp_directory_path() / "bench-tables");
        Tables tables;
        ReadTables(pack, tables);
        CheckTables(pack, tables);
        AddTables(pack, tables);
        if (pack.Errors() > 0) state.SkipWithError("the tables have errors");
    }
}
BENCHMARK(CompileAllTables)->Unit(benchmark::kMillisecond);

void LoadAllTables(benchmark::State& state) {
    Pack pack("content", std::filesystem::temp_directory_path() / "bench-tables");
    Tables tables;
    ReadTables(pack, tables);
    std::map<std::string, std::string, std::less<>> assets;
    for (auto* sheet : tables.All()) assets[sheet->name + "_DB"] = stored_table::Write(sheet->All());
    for (auto _ : state) {
        ExcelDBController store([&](std::string_view name) { return std::optional(assets.find(name)->second); },
                                [] { return 0.0; });
#define LOAD(Table) store.Load##Table();
        FOR_EACH_TABLE(LOAD)
#undef LOAD
        benchmark::DoNotOptimize(&store.GetData(ItemLabel::ITEM_ANTIDOTE));
    }
}
BENCHMARK(LoadAllTables)->Unit(benchmark::kMillisecond);

}  // namespace
