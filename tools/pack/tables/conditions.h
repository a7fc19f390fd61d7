#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tables/ComparisonOperationLabel.h"
#include "tables/EventList.h"

// Conditions as the sheets write them: "always", "never", "Town03 >= 1". Events may join several and ask for counts of
// items, parts, equipment and, at their end, of beaten monsters: "Flag_012 = 1 and PARTS_004 >= 3 or ITEM_INVITATION >
// 0". An operator is one of = > >= < <= !=.
namespace conditions {

struct Term {
    std::string_view name;
    ComparisonOperationLabel operation{};
    int value = 0;
    bool isOr = false;  // joined with "or" to the one before
};

// Returns only the reason if the text is none of the above.
std::string Read(std::string_view text, std::vector<Term>& terms);

// The three columns of an unlock condition. "never" is an operator of NONE, "always" asks the flag NONE to be 0.
std::string Read(std::string_view text, FlagLabel& flag, ComparisonOperationLabel& operation, int& value);

std::string ReadStart(std::string_view text, db::EventList& event);
std::string ReadEnd(std::string_view text, db::EventList& event);

}  // namespace conditions
