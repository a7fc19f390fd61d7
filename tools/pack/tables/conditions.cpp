#include "tables/conditions.h"

#include <algorithm>
#include <array>
#include <climits>
#include <fmt/core.h>

#include "engine/base/text/text_values.h"
#include "rules/conditions.h"
#include "tables/FlagLabel.h"

namespace conditions {
namespace {

constexpr std::array<std::string_view, 7> operators{"", "=", ">", ">=", "<", "<=", "!="};

// Puts the term into the first of the lists that knows its name.
template <class... Lists>
bool Place(const Term& term, std::size_t at, Lists&... lists) {
    return (... || FromText(term.name, lists[at]));
}

}  // namespace

std::string Read(std::string_view text, std::vector<Term>& terms) {
    const auto words = SplitWords(text);
    for (std::size_t i = 0; i < words.size(); i += 4) {
        Term term;
        if (i > 0 && words[i - 1] != "and" && words[i - 1] != "or") return fmt::format("\"{}\"?", words[i - 1]);
        term.isOr = i > 0 && words[i - 1] == "or";
        if (i + 2 >= words.size()) return "a condition is a name, an operator and a number";
        term.name = words[i];
        const auto found = std::find(operators.begin() + 1, operators.end(), words[i + 1]);
        if (found == operators.end()) return fmt::format("\"{}\" is no operator", words[i + 1]);
        term.operation = static_cast<ComparisonOperationLabel>(found - operators.begin());
        if (!FromText(words[i + 2], term.value)) return fmt::format("\"{}\" is no whole number", words[i + 2]);
        const auto holds = [&](int value) { return Rules::Holds(value, term.operation, term.value); };
        if (holds(0) && holds(std::max(0, term.value)) && holds(INT_MAX))
            return fmt::format("\"{} {} {}\" always holds", words[i], words[i + 1], words[i + 2]);
        terms.push_back(term);
    }
    return {};
}

std::string Read(std::string_view text, FlagLabel& flag, ComparisonOperationLabel& operation, int& value) {
    flag = FlagLabel::NONE;
    value = 0;
    operation = text == "never" ? ComparisonOperationLabel::NONE : ComparisonOperationLabel::COMPL_01;
    if (text == "never" || text == "always") return {};
    std::vector<Term> terms;
    if (auto problem = Read(text, terms); !problem.empty()) return problem;
    if (terms.size() != 1) return "one flag, please";
    operation = terms[0].operation;
    value = terms[0].value;
    return FromText(terms[0].name, flag) ? "" : fmt::format("there is no flag \"{}\"", terms[0].name);
}

std::string ReadStart(std::string_view text, db::EventList& event) {
    if (text == "always") return {};
    if (text == "never") {  // without a flag the condition would count as left out, which is true
        event.FlagLabel[0] = FlagLabel::Flag_001;
        event.ComparisonOperationLabel[0] = ComparisonOperationLabel::NONE;
        return {};
    }
    std::vector<Term> terms;
    if (auto problem = Read(text, terms); !problem.empty()) return problem;
    if (terms.size() > event.FlagVal.size()) return "at most four conditions";
    for (std::size_t i = 0; i < terms.size(); ++i) {
        if (!Place(terms[i], i, event.FlagLabel, event.ItemLabel, event.PartsLabel, event.EquipLabel))
            return fmt::format("there is no flag, item, part or equipment \"{}\"", terms[i].name);
        event.ComparisonOperationLabel[i] = terms[i].operation;
        event.FlagVal[i] = terms[i].value;
        if (i > 0)
            event.LogicalOperation[i - 1] =
                terms[i].isOr ? LogicalOperationLabel::LOGICAL_02 : LogicalOperationLabel::LOGICAL_01;
    }
    return {};
}

std::string ReadEnd(std::string_view text, db::EventList& event) {
    if (text == "always") return {};
    std::vector<Term> terms;
    if (auto problem = Read(text, terms); !problem.empty()) return problem;
    if (terms.size() > event.EndFlagVal.size()) return "at most two conditions";
    for (std::size_t i = 0; i < terms.size(); ++i) {
        if (terms[i].isOr) return "both conditions must hold: \"or\" is not possible here";
        if (!Place(terms[i], i, event.EndFlagLabel, event.EndItemLabel, event.EndPartsLabel, event.EndEquipLabel,
                   event.EndEnemyLabel))
            return fmt::format("there is no flag, item, part, equipment or monster \"{}\"", terms[i].name);
        event.EndComparisonOperationLabel[i] = terms[i].operation;
        event.EndFlagVal[i] = terms[i].value;
    }
    return {};
}

}  // namespace conditions
