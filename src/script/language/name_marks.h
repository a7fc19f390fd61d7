#pragma once

#include <algorithm>
#include <array>
#include <string_view>

// In a spoken line these are replaced by the names of the party's members, the hero first.
constexpr std::array<std::string_view, 5> nameMarks{"#NAME#", "#NAME2#", "#NAME3#", "#NAME4#", "#NAME5#"};

// The mark with which `text` begins, or the end of the list.
constexpr auto FindNameMark(std::string_view text) {
    return std::ranges::find_if(nameMarks, [&](std::string_view mark) { return text.starts_with(mark); });
}
