// pack CONTENT OUT: compiles content/ into packages. Prints the folder that a game ships.

#include <fcntl.h>
#include <filesystem>
#include <fmt/core.h>
#include <sys/file.h>

#include "maps/maps.h"
#include "media/art.h"
#include "media/library.h"
#include "pack.h"
#include "sounds/sound.h"
#include "tables/tables.h"
#include "templates/templates.h"

namespace {

// Two compilers that write into one folder at once would mix their files. The lock ends with the process.
void WaitForOtherCompilers(const std::filesystem::path& folder) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    const int file = open((folder / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
    if (file < 0 || flock(file, LOCK_EX) != 0) fmt::print(stderr, "pack: cannot lock {}\n", folder.string());
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        fmt::print(stderr, "usage: pack CONTENT OUT\n");
        return 2;
    }
    WaitForOtherCompilers(arguments[2]);
    Pack pack(arguments[1], arguments[2]);
    if (!IsLibraryInstalled(pack)) return 1;
    // Each kind of content adds its assets; what they need of one another is checked when all have.
    CompileArt(pack);
    CompileSounds(pack);
    Tables tables;
    if (!ReadTables(pack, tables)) return 1;
    const int errors = pack.Errors();
    const CompiledMaps maps = CompileMaps(pack, tables);
    if (pack.Errors() > errors) return 1;  // scripts and scenes would miss the marks and pictures of a refused map
    CompileTemplates(pack, maps.scenes);
    CompileTables(pack, tables, maps.marks);
    if (!pack.Write()) return 1;
    fmt::print("{}\n", pack.shipped.string());
}
