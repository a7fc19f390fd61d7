#pragma once

#include <algorithm>
#include <array>
#include <utility>
#include <vector>

// Sorting with the game's comparators: negative when the first record comes first, positive when the second does.
namespace Rules {

// A stable merge sort of our own: some comparators report a tie for pairs that others distinguish, which is not the
// strict weak order that the standard sorts require.
template <class T, class Compare>
void Sort(std::vector<T>& list, Compare compare) {
    std::vector<T> merged;
    merged.reserve(list.size());
    for (std::size_t run = 1; run < list.size(); run *= 2) {
        merged.clear();
        for (std::size_t begin = 0; begin < list.size(); begin += 2 * run) {
            const std::size_t middle = std::min(begin + run, list.size());
            const std::size_t end = std::min(middle + run, list.size());
            std::size_t left = begin, right = middle;
            while (left < middle && right < end)
                merged.push_back(std::move(compare(list[left], list[right]) > 0 ? list[right++] : list[left++]));
            while (left < middle) merged.push_back(std::move(list[left++]));
            while (right < end) merged.push_back(std::move(list[right++]));
        }
        list.swap(merged);
    }
}

template <class T>
using Comparator = int (*)(const T& r, const T& l);

// A list's chosen order: key 2j sorts by the j-th comparator, 2j + 1 likewise and then turns the whole list round.
template <class T, std::size_t count>
void SortByKey(std::vector<T>& list, int key, const std::array<Comparator<T>, count>& comparators) {
    const auto index = static_cast<std::size_t>(key) / 2;
    if (key < 0 || index >= comparators.size()) return;
    Sort(list, comparators[index]);
    if (key % 2 == 1) std::reverse(list.begin(), list.end());
}

}  // namespace Rules
