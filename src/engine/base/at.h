#pragma once

#include <cstddef>
#include <source_location>
#include <type_traits>

void ReportBadIndex(long long index, std::size_t count, const std::source_location& place);

// At(eventFlag, label) is the only way to index an array by a label or number that may come from a save, a table or a
// script. Out of range, it logs the caller's location once and returns a neutral entry, whose changes are discarded.
template <class List, class Index>
auto& At(List& list, Index index, const std::source_location& place = std::source_location::current()) {
    const auto number = static_cast<long long>(index);
    if (number >= 0 && number < static_cast<long long>(list.size())) return list[static_cast<std::size_t>(number)];
    ReportBadIndex(number, list.size(), place);
    using Entry = std::remove_reference_t<decltype(list[0])>;
    static std::remove_const_t<Entry> neutral;
    neutral = {};
    return static_cast<Entry&>(neutral);
}
