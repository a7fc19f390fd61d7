#include <algorithm>
#include <cmath>

#include "engine/base/text/text_values.h"
#include "tables/ComparisonOperationLabel.h"
#include "tables/FlagLabel.h"
#include "tables/RuneFlagLabel.h"
#include "tables/RuneLabel.h"
#include "tables/rules.h"

// Runes by ability and strength: ENCHANT_ATK_UP_003 is the third strength of what RuneKind.csv says about
// ENCHANT_ATK_UP.
namespace {

constexpr int classes = 5;
constexpr std::string_view runeOf = "Rune of ";

std::string Filled(std::string text, int strength) {
    if (const auto mark = text.find("{A}"); mark != std::string::npos)
        text.replace(mark, 3, std::to_string(std::abs(strength)));
    return text;
}

std::string Roman(int number) {
    constexpr std::string_view numerals[] = {"", "I", "II", "III", "IV", "V", "VI", "VII", "VIII"};
    return std::string(numerals[static_cast<std::size_t>(std::clamp(number, 0, 8))]);
}

void FillRune(db::Rune& rune, const Csv& kinds, const Csv::Row& kind, int number, int count) {
    const double way = count > 1 ? double(number - 1) / (count - 1) : 0;
    const auto first = Numbers(kinds, kind, "Strength", 2), second = Numbers(kinds, kind, "Second", 2);
    const int rank = Numbers(kinds, kind, "Rank", 1)[0];
    const std::string ability = Cell(kinds, kind, "Ability en");
    if (std::abs(first[1]) < std::abs(first[0]) || (first[0] == 0 && ability.find("{A}") != ability.npos))
        throw RuleProblem{kinds.file, kind.line, "Strength: the weakest of these runes comes first, and is not 0"};
    rune.ValA = Between(first[0], first[1], way);
    rune.ValB = Between(second[0], second[1], way);
    rune.Rare = std::clamp(count > 1 ? 1 + (number - 1) * classes / count : rank, 1, classes);
    rune.RuneCategory = static_cast<RuneCategoryLabel>(rune.Rare);
    rune.IconName = fmt::format("rune_{}_{}", Cell(kinds, kind, "Sign"), rune.Rare);
    const std::string numeral = count > 1 ? " " + Roman(number) : "";
    rune.RuneName = {Cell(kinds, kind, "ja") + "のルーン" + numeral,
                     std::string(runeOf) + Cell(kinds, kind, "en") + numeral};
    rune.EnchantMagicAbilityName = {Filled(Cell(kinds, kind, "Ability ja"), rune.ValA), Filled(ability, rune.ValA)};
    rune.RuneInfo = {rune.EnchantMagicAbilityName.ja + "。", rune.EnchantMagicAbilityName.en + "."};
    const double grade = count > 1 ? double(number - 1) * classes / count : rank - 1;
    rune.BuyPrice = 10 * Between(0, 20, std::pow(4.2, grade));
    rune.SellPrice = rune.BuyPrice / 4;
    rune.PriceBonus = rune.BuyPrice / 2;
    rune.DemandBonus = 2 * rune.Rare;
    const auto parts = YesNos(kinds, kind, "Parts", rune.EnchantParts.size());
    std::ranges::copy(parts, rune.EnchantParts.begin());
    rune.FlagLabel = FlagLabel::ShopRank;
    rune.Operation = ComparisonOperationLabel::COMPL_03;
    rune.OperationParam = std::max(rank, 2 * rune.Rare - 1);
}

// The jewel shop unlocks the strongest of many kinds; the town shop does not sell them before. The offer's name says
// that it brings no rune.
void LockRunes(Tables& tables) {
    for (int i = 1; i < RuneFlagLabel::Num; ++i) {
        auto& offer = tables.RuneFlag.Use(i);
        FromText(offer.RuneFlagLabel_string, offer.RuneLabel);
        if (!tables.Rune.IsUsed(offer.RuneLabel))
            throw RuleProblem{"tables/rules/RuneKind.csv", 0, "no category has " + offer.RuneFlagLabel_string};
        auto& rune = tables.Rune.Use(offer.RuneLabel);
        offer.IconName = rune.IconName;
        offer.RuneFlagName = {rune.RuneName.ja + "の入荷", "In Store: " + rune.RuneName.en.substr(runeOf.size())};
        rune.FlagLabel = FlagLabel::NONE;
        rune.Operation = ComparisonOperationLabel::NONE;
        rune.OperationParam = 0;
    }
}

}  // namespace

void FillRunes(Pack& pack, Tables& tables) {
    constexpr int firstBareAbility =
        RuneLabel::ENCHANT_ABSORB_HP_004;  // those of blessings and monsters, never a stone
    const Csv kinds = RuleList(pack, "RuneKind", "Category");
    for (const auto& kind : kinds.rows) {
        const auto category = RowIn<EnchantMagicCategoryLabel>(kinds, kind, "Category");
        tables.EnchantMagicCategory.Use(category).Duplication = YesNos(kinds, kind, "AddsUp", 1)[0];
        const auto isOfKind = [&](const db::Rune& rune) {
            const std::string_view name = rune.RuneLabel_string;
            return name.size() == kind.cells[0].size() + 4 && name.starts_with(kind.cells[0] + "_");
        };
        const int count = static_cast<int>(std::count_if(tables.Rune.rows.begin(), tables.Rune.rows.end(), isOfKind));
        for (int i = 1, number = 0; i < RuneLabel::Num; ++i)
            if (isOfKind(tables.Rune[i])) {
                auto& rune = tables.Rune.Use(i, kinds, kind);
                FillRune(rune, kinds, kind, ++number, count);
                rune.EnchantMagicCategory = category;
                if (i < firstBareAbility) rune.BookID = i;
            }
    }
    LockRunes(tables);
}
