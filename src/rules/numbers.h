#pragma once

#include <algorithm>
#include <limits>

// Numbers as the rules count them: 32 bits, divisions truncating toward zero, sums held inside the range.
namespace Rules {

constexpr int Saturate(long long value) {
    return static_cast<int>(
        std::clamp<long long>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

// The only conversion from float to int: it truncates and clamps, and NaN becomes 0.
constexpr int ToInt(float value) {
    if (value >= 2147483648.0f) return std::numeric_limits<int>::max();
    if (value <= -2147483648.0f) return std::numeric_limits<int>::min();
    return value == value ? static_cast<int>(value) : 0;
}

// `percent` of a value.
constexpr long long Percent(long long value, long long percent) { return value * percent / 100; }

}  // namespace Rules
