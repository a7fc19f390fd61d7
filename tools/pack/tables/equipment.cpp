#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>

#include "engine/base/text/text_values.h"
#include "tables/EffectLabel.h"
#include "tables/ElementTypeLabel.h"
#include "tables/EquipCategoryLabel.h"
#include "tables/EquipLabel.h"
#include "tables/PartsLabel.h"
#include "tables/SkillLabel.h"
#include "tables/readings.h"
#include "tables/rules.h"

// Equipment by kind and grade: "EQUIP_KNIFE_01" to its last one get better step by step. The kinds and the materials of
// the grades are in content/tables/rules; accessories and household goods have names of their own in Equip.csv.
namespace {

constexpr int lastPiece = EquipLabel::NOEQUIP_TOOL_22;  // of those that were there before the natural weapons

// Whatever somebody can own, in the order of the labels.
std::vector<int> PiecesIn(const Tables& tables) {
    std::vector<int> pieces;
    for (int label = EquipLabel::EQUIP_NOWEAPON + 1; label < EquipLabel::Num; ++label)
        if (!tables.Equip[label].EquipLabel_string.starts_with("EQUIP_MONSTER_")) pieces.push_back(label);
    return pieces;
}

// Crafting parts are in pairs, raw and worked, from coarse to fine; monsters leave the others.
struct PartsRun {
    int first, grades;
};
constexpr PartsRun metals{PartsLabel::PARTS_001, 20}, woods{PartsLabel::PARTS_041, 15},
    leftovers{PartsLabel::PARTS_101, 100};

PartsLabel Worked(const PartsRun& run, double way) {
    return static_cast<PartsLabel>(run.first + 2 * Between(0, run.grades - 1, way) + 1);
}

struct Lists {
    const Csv grades, natures;
};

struct Kind {
    const Csv& list;
    const Csv::Row& row;
    int category = 0, count = 0;  // of its grades

    std::string Text(std::string_view heading) const { return Cell(list, row, heading); }
    std::vector<int> Numbers(std::string_view heading, std::size_t count) const {
        return ::Numbers(list, row, heading, count);
    }
};

// What pieces of that kind are made of at that point of the way: a line of EquipGrade.csv.
const Csv::Row& GradeOf(const Kind& kind, const Csv& grades, double way) {
    const auto material = kind.Text("Material");
    const auto isGiven = [&](const Csv::Row& grade) { return grades.Cell(grade, material) != nullptr; };
    const auto count = std::ranges::find_if_not(grades.rows, isGiven) - grades.rows.begin();
    if (count == 0 || count != std::ranges::count_if(grades.rows, isGiven))
        throw RuleProblem{grades.file, 0, fmt::format("the column \"{}\" must have no gap", material)};
    return grades.rows[static_cast<std::size_t>(Between(0, static_cast<double>(count - 1), way))];
}

void NamePiece(db::Equip& piece, const Kind& kind, const Csv& grades, const Csv::Row& grade) {
    const auto material = kind.Text("Material");
    const auto ja = Cell(grades, grade, material + " ja");
    piece.EquipName.ja = ja + (ja.ends_with("の") ? "" : "の") + kind.Text("ja");
    piece.EquipName.en = Cell(grades, grade, material + " en") + " " + kind.Text("en");
    piece.EquipInfo = {kind.Text("Info ja") + "\n" + Cell(grades, grade, material + " info ja"),
                       kind.Text("Info en") + "\n" + Cell(grades, grade, material + " info en")};
}

void SetStrength(db::Equip& piece, const Kind& kind, double way) {
    const double power = 12 + 190 * std::pow(way, 1.15);
    const auto shares = kind.Numbers("Strength", 10);
    std::array<int, 2>* const columns[] = {&piece.EquipATK, &piece.EquipDEF, &piece.EquipMAT, &piece.EquipMDF,
                                           &piece.EquipHIT, &piece.EquipAVD, &piece.EquipSPD, &piece.EquipLUK};
    for (std::size_t i = 0; i < std::size(columns); ++i) {
        const double share = shares[i] / 100.0;
        const double mastered = std::ceil(power * 1.15 * share);  // rounded, it would add nothing to the first pieces
        *columns[i] = {Between(0, power, share), static_cast<int>(mastered)};
    }
    piece.EquipCRT = {shares[8], shares[8] + shares[8] / 2};
    piece.EquipGRD = {Between(0, shares[9], 1 + way), Between(0, shares[9], 1.2 + way)};
}

// Most of what its name says, something to hold it together and what a monster left.
void SetRecipe(db::Equip& piece, const Kind& kind, PartsLabel material, double way) {
    const auto counts = kind.Numbers("Parts", 3);
    const int monster = std::min(leftovers.grades - 1, Between(0, 94, way) + kind.category % 6);
    const auto further = Worked(kind.Text("Material") == "metal" ? woods : metals, way);
    const PartsLabel parts[] = {material, further, static_cast<PartsLabel>(leftovers.first + monster)};
    for (std::size_t i = 0, place = 0; i < counts.size(); ++i) {
        if (counts[i] == 0) continue;
        piece.PartsRecipe[place] = parts[i];
        piece.PartsNum[place++] = counts[i];
    }
}

// Four to eight pieces master a recipe, so a few days at the anvil keep up with a new dungeon.
void SetMastery(db::Equip& piece, const Kind& kind, int number, double way) {
    piece.ProficiencyMax = Between(100, 200, way);
    piece.ProficiencyCreate = 25;
    piece.ProficiencyBattle = 2;
    if (number + 1 < kind.count) piece.UpgradeEquip[0] = static_cast<EquipLabel>(piece.EquipLabel + 1);
    if (number == 3) piece.UpgradeEquip[1] = RowIn<EquipLabel>(kind.list, kind.row, "Opens");
    const int skill = kind.Numbers("FirstSkill", 1)[0], step = kind.count / 4;
    if (skill < 0 || skill + 3 >= SkillLabel::Num)
        throw RuleProblem{kind.list.file, kind.row.line,
                          fmt::format("FirstSkill: there are no skills from {} on", skill)};
    if (skill > 0 && number % step == step - 1 && number / step < 4)
        piece.UpgradeSkill = static_cast<SkillLabel>(skill + number / step);
}

// What a material gives to the pieces that are made of it: a few lines of EquipNature.csv.
void SetNature(db::Equip& piece, const Csv& natures, std::string_view material) {
    const bool isWeapon = piece.EquipCategory <= EquipCategoryLabel::EQUIP_CATEGORY_BOW;
    const auto nature = std::ranges::find(natures.rows, material, [](const Csv::Row& row) { return row.cells[0]; });
    if (nature == natures.rows.end()) return;
    piece.EnchantMagicAbilityUnique = RowIn<RuneLabel>(natures, *nature, isWeapon ? "Weapon" : "Armour");
    if (!isWeapon)
        std::ranges::copy(Numbers(natures, *nature, "Resist", piece.Resist.size()), piece.Resist.begin());
    else if (const auto element = RowIn<ElementTypeLabel>(natures, *nature, "Element"))
        piece.ElmentType = element;
}

// It goes up and down from one grade to the next, so that each new recipe changes what sells best.
int DemandFor(int category, int number) {
    constexpr std::array byGrade{100, 150, 130, 70, 50};
    return byGrade[static_cast<std::size_t>(number + 2 * category) % byGrade.size()];
}

void FillPiece(db::Equip& piece, const Kind& kind, const Lists& lists, int number) {
    const Csv& grades = lists.grades;
    const double way = double(number) / (kind.count - 1);
    const int look = 1 + number * 5 / kind.count;
    if (kind.category <= EquipCategoryLabel::EQUIP_CATEGORY_SHIELD)
        piece.WeaponName = fmt::format("{}_{}", kind.Text("Icon"), look);
    piece.EquipCategory = static_cast<EquipCategoryLabel>(kind.category);
    piece.ComboCategory = static_cast<ComboCategoryLabel>(kind.category);
    piece.TwoHand = YesNos(kind.list, kind.row, "TwoHand", 1)[0];
    piece.Rarity = 1 + number * 10 / kind.count;
    piece.ElmentType = ElementTypeLabel::ELEMENT_PHYSICAL;
    piece.Demand = {DemandFor(kind.category, number), DemandFor(kind.category, number) + 10};
    const auto wearers = YesNos(kind.list, kind.row, "Wearers", piece.EquipLimit.size());
    std::ranges::copy(wearers, piece.EquipLimit.begin());
    piece.HitEffect = RowIn<EffectLabel>(kind.list, kind.row, "HitEffect");
    piece.HitTiming = 0.35f;
    const auto& grade = GradeOf(kind, grades, way);
    const auto material = RowIn<PartsLabel>(grades, grade, kind.Text("Material"));
    NamePiece(piece, kind, grades, grade);
    const bool hasOwnIcon = kind.category >= EquipCategoryLabel::EQUIP_CATEGORY_ACCESSORY;
    piece.IconName = piece.RecipeIconName =
        fmt::format("{}_{:02}", kind.Text("Icon"), 1 + (hasOwnIcon ? number : &grade - grades.rows.data()));
    if (!hasOwnIcon) SetNature(piece, lists.natures, Cell(grades, grade, kind.Text("Material") + " en"));
    SetStrength(piece, kind, way);
    SetRecipe(piece, kind, material, way);
    SetMastery(piece, kind, number, way);
}

// "EQUIP_KNIFE_{}" has the pieces of EQUIP_CATEGORY_KNIFE. Those that were appended to the table are like the finest
// one, as far as their row does not say otherwise.
void FillKind(Tables& tables, Kind kind, const Lists& lists, std::span<const int> pieces) {
    const std::string label = kind.Text("Label"), prefix = label.substr(0, label.find('{'));
    std::vector<int> own;
    std::ranges::copy_if(pieces, std::back_inserter(own),
                         [&](int piece) { return tables.Equip[piece].LabelName().starts_with(prefix); });
    kind.count = static_cast<int>(std::ranges::count_if(own, [](int piece) { return piece <= lastPiece; }));
    EquipCategoryLabel category{};
    const auto name = prefix.substr(std::min(prefix.size(), prefix.find('_') + 1));
    if (kind.count == 0 || !FromText("EQUIP_CATEGORY_" + name.substr(0, name.size() - 1), category))
        throw RuleProblem{kind.list.file, kind.row.line, fmt::format("Label: no equipment is called {}", label)};
    kind.category = category;
    for (int i = 0; i < std::ssize(own); ++i) {
        db::Equip& piece = tables.Equip.Use(own[static_cast<std::size_t>(i)], kind.list, kind.row);
        FillPiece(piece, kind, lists, std::min(i, kind.count - 1));
        if (i >= kind.count) piece.UpgradeSkill = SkillLabel::NONE;
    }
}

Csv ReadGrades(Pack& pack) {
    Csv grades = RuleList(pack, "EquipGrade", "Grade");
    std::ranges::stable_sort(grades.rows, {}, [&](const Csv::Row& row) { return Numbers(grades, row, "Grade", 1)[0]; });
    return grades;
}

void CheckNatures(const Lists& lists) {
    for (const auto& nature : lists.natures.rows)
        if (std::ranges::none_of(lists.grades.rows, [&](const Csv::Row& grade) {
                return std::ranges::count(grade.cells, nature.cells[0]) > 0;
            }))
            throw RuleProblem{lists.natures.file, nature.line,
                              fmt::format("EquipGrade.csv has no material \"{}\"", nature.cells[0])};
}

void FillBareHands(db::Equip& hands) {
    hands.EquipCategory = EquipCategoryLabel::EQUIP_CATEGORY_GLOVE;
    hands.ElmentType = ElementTypeLabel::ELEMENT_PHYSICAL;
    hands.HitEffect = EffectLabel::EFFECT_BTTLE_061;
    hands.HitTiming = 0.3f;
    hands.EquipLimit.fill(true);
}

// What the store asks for the raw materials of a recipe.
int CostOf(const Tables& tables, const auto& recipe, int steps = 0) {
    int cost = 0;
    for (std::size_t i = 0; i < recipe.PartsRecipe.size(); ++i) {
        if (!recipe.PartsRecipe[i]) continue;
        const db::Parts& part = tables.Parts[recipe.PartsRecipe[i]];
        if (steps > PartsLabel::Num)
            throw RuleProblem{tables.Parts.File(), tables.Parts.Line(part.PartsLabel),
                              fmt::format("{} is needed to make itself", part.PartsLabel_string)};
        const int price = part.CraftNum > 0 ? CostOf(tables, part, steps + 1) / part.CraftNum : part.BuyPrice;
        cost += recipe.PartsNum[i] * price;
    }
    return cost;
}

}  // namespace

// Pieces cost less than their raw materials do at the store, so gathering makes the money. Bought materials pay only on
// the shelves, at a high rate. Mastery adds less to a price than the next grade's materials do, so the recipe that it
// teaches is a step forward.
void PriceEquipment(Tables& tables) {
    constexpr int percentOfCost = 85, percentWhenMastered = 110;
    for (const int label : PiecesIn(tables)) {
        db::Equip& piece = tables.Equip.Edit(label);
        piece.Price[0] = std::max(1, CostOf(tables, piece) * percentOfCost / 100);
        piece.Price[1] = piece.Price[0] * percentWhenMastered / 100;
    }
}

void FillEquipment(Pack& pack, Tables& tables) {
    const Csv kinds = RuleList(pack, "EquipKind", "Label");
    const Lists lists{ReadGrades(pack), RuleList(pack, "EquipNature", "Material")};
    CheckNatures(lists);
    FillBareHands(tables.Equip.Use(EquipLabel::EQUIP_NOWEAPON));
    const auto pieces = PiecesIn(tables);
    for (const auto& row : kinds.rows) FillKind(tables, {kinds, row}, lists, pieces);
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        if (!tables.Equip.IsUsed(pieces[i]))
            throw RuleProblem{kinds.file, 0,
                              fmt::format("{} begins like none of these labels", tables.Equip[pieces[i]].LabelName())};
        tables.Equip.Edit(pieces[i]).BookID = static_cast<int>(i) + 1;
    }
}

// Lists sort by these: the places of the names among one another.
void SortNames(Pack& pack, Tables& tables) {
    const Readings readings(pack);
    const auto sort = [&](auto& rows, std::vector<int> order, auto name, auto ja, auto en) {
        const auto at = [&](int label) -> auto& { return rows[static_cast<std::size_t>(label)]; };
        const auto rank = [&](auto place, auto keyOf) {
            std::map<int, std::string> keys;
            for (const int label : order) keys[label] = keyOf(at(label).*name);
            std::ranges::stable_sort(order, {}, [&](int label) { return keys[label]; });
            for (std::size_t i = 0; i < order.size(); ++i) at(order[i]).*place = static_cast<int>(i) + 1;
        };
        rank(ja, [&](const qLanguageText& text) { return readings.KeyOf(text.ja); });
        rank(en, [](const qLanguageText& text) { return text.en; });
    };
    std::vector<int> pieces = PiecesIn(tables), parts(PartsLabel::Num - 1);
    pieces.insert(pieces.begin(), EquipLabel::EQUIP_NOWEAPON);
    std::iota(parts.begin(), parts.end(), 1);
    sort(tables.Equip.rows, pieces, &db::Equip::EquipName, &db::Equip::SortID_jp, &db::Equip::SortID_en);
    sort(tables.Parts.rows, parts, &db::Parts::PartsName, &db::Parts::SortID_jp, &db::Parts::SortID_en);
}
