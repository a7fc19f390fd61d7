#pragma once

#include <algorithm>

namespace Catalog {

// How many units a shop can offer: what the balance pays for, as far as the stack has room. Nothing is sold for free.
constexpr int MostAffordable(int balance, int price, int owned, int cap) {
    return price > 0 ? std::max(0, std::min(balance / price, cap - owned)) : 0;
}

}  // namespace Catalog
