// pack CONTENT OUT [JOBS]: compiles content/ into packages, with at most JOBS threads. Prints the folder that a game
// ships.

#include <cstdlib>
#include <exception>
#include <fcntl.h>
#include <filesystem>
#include <fmt/core.h>
#include <limits>
#include <sys/file.h>

#include "maps/maps.h"
#include "media/art.h"
#include "media/library.h"
#include "pack.h"
#include "sounds/sound.h"
#include "tables/tables.h"
#include "templates/templates.h"
#include "texts.h"

namespace {

// Two compilers that write into one folder at once would mix their files. The lock ends with the process.
void WaitForOtherCompilers(const std::filesystem::path& folder) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    const int file = open((folder / "lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
    if (file < 0 || flock(file, LOCK_EX) != 0) fmt::print(stderr, "pack: cannot lock {}\n", folder.string());
}

bool Compile(Pack& pack) {
    if (pack.Errors() > 0) return false;  // without the style sheet every recipe would fail
    if (!IsLibraryInstalled(pack) || !AreTextsWhole(pack) || !AreSheetsInPlace(pack)) return false;
    // Each kind of content adds its assets; what they need of one another is checked when all have.
    CompileArt(pack);
    CompileSounds(pack);
    Tables tables;
    if (!ReadTables(pack, tables)) return false;
    const int errors = pack.Errors();
    const CompiledMaps maps = CompileMaps(pack, tables);
    if (pack.Errors() > errors) return false;  // scripts and scenes would miss the marks and pictures of a refused map
    CompileTemplates(pack, maps.scenes);
    CompileTables(pack, tables, maps.marks);
    return pack.Write();
}

}  // namespace

int main(int count, char** arguments) {
    const int jobs = count == 4 ? std::atoi(arguments[3]) : std::numeric_limits<int>::max();
    if (count < 3 || count > 4 || jobs < 1) {
        fmt::print(stderr, "usage: pack CONTENT OUT [JOBS]\n");
        return 2;
    }
    try {
        WaitForOtherCompilers(arguments[2]);
        Pack pack(arguments[1], arguments[2]);
        pack.mostJobs = static_cast<std::size_t>(jobs);
        if (!Compile(pack)) return 1;
        fmt::print("{}\n", pack.shipped.string());
    } catch (const std::exception& problem) {
        fmt::print(stderr, "pack: {}\n", problem.what());
        return 1;
    }
}
