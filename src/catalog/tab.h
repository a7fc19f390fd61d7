#pragma once

#include <span>

#include "tables/all_tables.h"

// What a list can be narrowed to.
namespace Catalog {

// A category button. It keeps the rows whose category number is between `first` and `last`.
struct Category {
    SystemStringLabel caption;
    int first;
    int last = first;

    constexpr bool Admits(int number) const { return number >= first && number <= last; }
};
using Categories = std::span<const Category>;

// A page of a list. A list without tabs has one whose caption is NONE.
struct Tab {
    SystemStringLabel caption{};
    SystemStringLabel title{};
    SystemStringLabel countColumn{};       // NONE hides it
    bool priceColumns = false;             // price and demand
    Categories categories{};               // empty hides the category bar
    SystemStringLabel plainPriceColumn{};  // caption of a price without a demand
};

}  // namespace Catalog
