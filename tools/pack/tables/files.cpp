#include "tables/files.h"

#include <algorithm>

#include "core/packages/package_places.h"
#include "schema/schema.h"
#include "tables/icons.h"

namespace {

constexpr std::string_view icons = "atlas_image";

// work(name, package, sheet, label) for every file that a used row names.
template <class Work>
void ForEachFile(Pack& pack, Tables& tables, Work work) {
    std::vector<std::string> problems;  // reported by the check of the columns
    for (const auto& table : schema::Read(pack.content / "schema", problems)) {
        const auto sheets = tables.All();
        const auto sheet = std::ranges::find_if(sheets, [&](const AnySheet* each) { return each->name == table.name; });
        if (sheet == sheets.end() || (*sheet)->All().columns.size() != table.columns.size() + 2) continue;
        for (std::size_t column = 0; column < table.columns.size(); ++column) {
            if (table.columns[column].package.empty()) continue;
            for (int label = 1; label < (*sheet)->Count(); ++label) {
                const db::Cell cell = (*sheet)->Cell(label, column + 2);
                for (std::size_t i = 0; i < cell.Count(); ++i)
                    if (auto& name = cell.As<std::string>(i); !name.empty())
                        work(name, table.columns[column].package, **sheet, label);
            }
        }
    }
}

// "BattleImage/Enemy/enemy_001" names enemy_001.
std::string_view FileName(std::string_view path) { return path.substr(path.rfind('/') + 1); }

}  // namespace

void NameSprites(Pack& pack, Tables& tables) {
    const auto sprites = ReadIcons(pack);
    for (const auto& [name, sprite] : sprites) pack.ProvideForTables(fmt::format("{}/{}", icons, name));
    ForEachFile(pack, tables, [&](std::string& name, std::string_view package, AnySheet&, int) {
        if (const auto sprite = sprites.find(name); package == icons && sprite != sprites.end()) name = sprite->second;
    });
}

void NeedFiles(Pack& pack, Tables& tables) {
    const bool areScenesMade = pack.Errors() == 0;  // a refused map makes none
    tables.SceneFile.ForEachUsed([&](const db::SceneFile& scene, int label) {
        if (!areScenesMade) return;
        pack.Need(PackagePlaces::PackageOfScene(scene.SceneName) + "/" + scene.SceneName, tables.SceneFile.File(),
                  tables.SceneFile.Line(label));
    });
    ForEachFile(pack, tables, [&](const std::string& name, const std::string& package, AnySheet& sheet, int label) {
        const auto [file, line] = sheet.Place(label);
        pack.Need(package + "/" + std::string(FileName(name)), file, line);
    });
}
