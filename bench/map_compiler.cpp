// What compiling maps costs. Aims: all of them from nothing in 90 s on 8 cores, one changed map in 5 s.

#include <benchmark/benchmark.h>

#include "engine/base/storage/whole_file.h"
#include "maps/maps.h"
#include "tables/tables.h"

namespace fs = std::filesystem;

namespace {

const fs::path folder = fs::temp_directory_path() / "bench-map-compiler";

void Compile(benchmark::State& state) {
    Pack pack(folder / "content", folder / "out");
    Tables tables;
    ReadTables(pack, tables);
    CompileMaps(pack, tables);
    if (!pack.Write()) state.SkipWithError("the maps do not compile");
}

void AllMapsAndStages(benchmark::State& state) {
    fs::remove_all(folder);
    fs::create_directories(folder);
    fs::copy("content", folder / "content", fs::copy_options::recursive | fs::copy_options::skip_symlinks);
    for (auto _ : state) Compile(state);
}
BENCHMARK(AllMapsAndStages)->Iterations(1)->Unit(benchmark::kSecond)->MeasureProcessCPUTime();

// Goes on in the folder that the measurement above has left.
void OneChangedMap(benchmark::State& state) {
    const fs::path changed = folder / "content/maps/GRASSLAND_A03.map";
    WriteFile(changed, ReadWhole(changed) + "walls height=2.5\n");
    for (auto _ : state) Compile(state);
    fs::remove_all(folder);
}
BENCHMARK(OneChangedMap)->Iterations(1)->Unit(benchmark::kSecond)->MeasureProcessCPUTime();

}  // namespace
