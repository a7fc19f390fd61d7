#pragma once

#include <array>

#include "tables/ComparisonOperationLabel.h"
#include "tables/LogicalOperationLabel.h"

namespace Rules {

// Without an operation no condition holds.
constexpr bool Holds(int value, ComparisonOperationLabel operation, int wanted) {
    switch (operation) {
        case ComparisonOperationLabel::COMPL_01:
            return value == wanted;
        case ComparisonOperationLabel::COMPL_02:
            return value > wanted;
        case ComparisonOperationLabel::COMPL_03:
            return value >= wanted;
        case ComparisonOperationLabel::COMPL_04:
            return value < wanted;
        case ComparisonOperationLabel::COMPL_05:
            return value <= wanted;
        case ComparisonOperationLabel::COMPL_06:
            return value != wanted;
        default:
            return false;
    }
}

// Four conditions joined by "and" (1, also for none) and "or" (2). The first operation's kind binds tighter than the
// other: "a or b and c or d" means (a or b) and (c or d).
constexpr bool Join(const std::array<bool, 4>& conditions, const std::array<LogicalOperationLabel, 3>& operations) {
    const auto isOr = [&](std::size_t i) { return operations[i] == LogicalOperationLabel::LOGICAL_02; };
    const bool tightOr = isOr(0);
    bool groups = tightOr, group = conditions[0];  // of the finished groups; of the one being read
    for (std::size_t i = 0; i < 3; ++i) {
        const bool next = conditions[i + 1];
        if (isOr(i) == tightOr) {
            group = tightOr ? group || next : group && next;
        } else {
            groups = tightOr ? groups && group : groups || group;
            group = next;
        }
    }
    return tightOr ? groups && group : groups || group;
}

}  // namespace Rules
