// pack CONTENT OUT: compiles content/ into packages.

#include <fmt/core.h>

#include "maps/maps.h"
#include "media/art.h"
#include "media/library.h"
#include "pack.h"
#include "sounds/sound.h"
#include "tables/tables.h"
#include "templates/templates.h"

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: pack CONTENT OUT\n");
        return 2;
    }
    Pack pack(arguments[1], arguments[2]);
    if (!IsLibraryInstalled(pack)) return 1;
    // Each kind of content adds its assets; what they need of one another is checked when all have.
    CompileArt(pack);
    CompileSounds(pack);
    Tables tables;
    ReadTables(pack, tables);
    const CompiledMaps maps = CompileMaps(pack, tables);
    CompileTemplates(pack, maps.scenes);
    CompileTables(pack, tables, maps.marks);
    return pack.Write() ? 0 : 1;
}
