#include <algorithm>
#include <cctype>
#include <set>

#include "engine/base/text/text_values.h"
#include "nearest.h"
#include "tables/tables.h"

namespace fs = std::filesystem;

namespace {

// All their rows follow from others, or there are none yet.
constexpr std::string_view withoutSheet =
    "ArenaLeague ArenaShop BGM Bustup ComboCategory ComparisonOperation EnchantMagicCategory EnemyEncount EnemyUnit "
    "EquipCategory ExpTable Fig Flag FontFile FontMaterial FontParam LogicalOperation Message2 Message3 Message4 "
    "PartsPoint RuneFlag SE Scp Treasure TrophyPresent TrophyTable";
constexpr std::string_view ruleLists = "Chest EnemyGroup EnemyNature EquipGrade EquipKind EquipNature RuneKind Trophy";

bool IsSheet(const fs::path& file) {
    std::string extension = file.extension();
    std::ranges::transform(extension, extension.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return extension == ".csv" && !file.filename().string().starts_with('.');
}

}  // namespace

bool AreSheetsInPlace(Pack& pack) {
    const int errors = pack.Errors();
    std::set<std::string> known, needed;
    const auto generated = SplitWords(withoutSheet);
    Tables tables;
    for (const AnySheet* sheet : tables.All()) {
        known.insert(sheet->File());
        if (!std::ranges::count(generated, sheet->name)) needed.insert(sheet->File());
    }
    for (const auto list : SplitWords(ruleLists)) needed.insert(fmt::format("tables/rules/{}.csv", list));
    known.insert(needed.begin(), needed.end());
    std::error_code error;  // a folder that is missing has no sheets
    for (const fs::path folder : {"tables", "tables/rules"})
        for (const auto& entry : fs::directory_iterator(pack.content / folder, error))
            if (const std::string file = folder / entry.path().filename(); IsSheet(file) && !known.contains(file))
                pack.Error(file, 0,
                           fmt::format("no table reads this sheet; the nearest is {}", NearestName(file, known)));
    for (const auto& file : needed)
        if (!fs::exists(pack.content / file)) pack.Error(file, 0, "this sheet is missing");
    return pack.Errors() == errors;
}
