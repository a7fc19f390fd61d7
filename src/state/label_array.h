#pragma once

#include <array>
#include <cstddef>

// An array with one entry for each row of a table, the row's label being the index. At(array, label) reads and writes
// it.
template <class Entry, class Label>
using PerLabel = std::array<Entry, static_cast<std::size_t>(Label::Num)>;

template <class Array>
constexpr Array Filled(typename Array::value_type value) {
    Array array{};
    array.fill(value);
    return array;
}

// Records that carry their own label.
template <class Entry, class Label>
constexpr PerLabel<Entry, Label> OneForEachLabel() {
    PerLabel<Entry, Label> array{};
    for (std::size_t i = 0; i < array.size(); ++i) array[i].label = static_cast<Label>(i);
    return array;
}
