#include "tables/growth.h"

#include <algorithm>
#include <cmath>

#include "engine/base/text/text_values.h"
#include "tables/rules.h"

namespace {

struct Curve {
    std::string_view name;
    int first, last;  // at levels 1 and 99
    double bend = 1;  // above 1, most of the growth comes late
};

constexpr Curve member[] = {{"HP", 130, 950}, {"MP", 30, 320},  {"ATK", 30, 330}, {"DEF", 28, 310}, {"MAT", 30, 330},
                            {"MDF", 28, 310}, {"HIT", 30, 330}, {"AVD", 26, 300}, {"SPD", 30, 320}, {"LUK", 20, 220}};
// A hit deals about the statistics to the power of 0.75, times the square of a skill's power. HP keep up with both.
constexpr Curve monster[] = {{"HP", 195, 2200, 1.25}, {"MP", 50, 400},  {"ATK", 23, 400}, {"DEF", 28, 400},
                             {"MAT", 23, 400},        {"MDF", 28, 400}, {"HIT", 30, 330}, {"AVD", 28, 310},
                             {"SPD", 26, 300},        {"LUK", 20, 220}};

void Set(AnySheet& sheet, int label, std::string_view name, std::string_view statistic, double value) {
    const auto columns = sheet.All().columns;
    const auto column = std::find_if(columns.begin(), columns.end(), [&](const db::Column& each) {
        return each.name.size() == name.size() + statistic.size() && each.name.starts_with(name) &&
               each.name.ends_with(statistic);
    });
    if (column == columns.end()) return;
    const db::Cell cell(sheet.Row(label), *column);
    for (std::size_t i = 0; i < cell.Count(); ++i) {  // one each for man and woman, or one
        if (column->kind == db::Column::Kind::Number)
            cell.As<float>(i) = static_cast<float>(value);
        else
            cell.As<int>(i) = std::max(1, static_cast<int>(std::lround(value)));
    }
}

// What a level takes in the long run.
int UsualPoint(int level) { return 20 + static_cast<int>(std::lround(6.2 * std::pow(level - 1, 1.95))); }

// A level takes about six fights, so that a dungeon takes two or three trips. A boss counts as ten monsters, about
// three groups.
int ExperienceOf(int level, int hpShare) {
    return static_cast<int>(UsualPoint(level + 1) / (5.2 - 0.01 * level)) * (hpShare > 300 ? 10 : 1);
}

}  // namespace

// The first fight brings level 2, and the next levels follow quickly: new players fight only what is in their way.
int NextPoint(int level) {
    return static_cast<int>(std::min<double>(UsualPoint(level), 6 * std::pow(1.65, level - 2)));
}

std::string ReadBuild(const Csv& csv, const Csv::Row& line, AnySheet& sheet, int label) {
    const auto* build = csv.Cell(line, "Build");
    if (!build) return {};
    const auto shares = Numbers(*build);
    if (shares.size() != std::size(member) || std::ranges::min(shares) < 1) return "Build has ten numbers above 0";
    const bool isMonster = sheet.name == db::Enemy::table;
    for (std::size_t i = 0; i < shares.size(); ++i) {
        const auto& curve = (isMonster ? monster : member)[i];
        const double share = shares[i] / 100.0;
        Set(sheet, label, "Init", curve.name, curve.first * share);
        Set(sheet, label, "Limit", curve.name, curve.last * share);
        Set(sheet, label, "Type", curve.name, curve.bend);
        Set(sheet, label, "Sub", curve.name, 1 + (share - 1) / 4);
    }
    int level = 0;
    if (const auto* text = csv.Cell(line, "Level"); isMonster && (!text || !FromText(*text, level)))
        return "at what Level?";
    if (isMonster) static_cast<db::Enemy*>(sheet.Row(label))->Exp = ExperienceOf(level, shares[0]);
    return {};
}
