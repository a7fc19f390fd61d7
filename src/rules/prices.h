#pragma once

#include "rules/numbers.h"

// What a piece of equipment is worth, at so many percent of its list price, and what a victory in the arena brings.
namespace Rules {

constexpr int EquipPrice(int base, int runes, int percent) { return Saturate((0LL + base + runes) * percent / 100); }

constexpr int SecondHandPrice(int price) { return price / 2; }  // what the town's shop pays for a piece

// A higher price lowers the demand in proportion.
constexpr int EquipDemand(int base, int runes, int percent) {
    return Saturate((0LL + base + runes) * 100 / std::max(1, percent));
}

// The arrow's frame: 0 no demand, 3 neutral, 6 everybody wants it.
constexpr int DemandArrow(int demand) {
    int frame = 0;
    for (const int limit : {40, 65, 90, 110, 135, 160}) frame += demand >= limit;
    return frame;
}

// The score by which the shelves are filled: high for what sells well, is plentiful and is dear.
constexpr int ShelfPoints(int demand, int spare, int price) {
    const float supply = static_cast<float>(spare) * 0.25f * static_cast<float>(price);
    return ToInt(static_cast<float>(demand) * 0.5f * supply);
}

// The points for a league in the arena: all of them for the first victory, half of them afterwards.
constexpr int ArenaPrize(int points, bool wasWon) { return wasWon ? points / 2 : points; }

}  // namespace Rules
