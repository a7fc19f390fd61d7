#pragma once

#include <string>
#include <string_view>

std::size_t EditDistance(std::string_view a, std::string_view b);

// For error messages: the present name that looks most like the missing one.
std::string NearestName(std::string_view missing, const auto& names) {
    std::string nearest = "none";
    std::size_t least = ~std::size_t{0};
    for (const auto& name : names)
        if (const auto distance = EditDistance(missing, name); distance < least) least = distance, nearest = name;
    return nearest;
}
