#pragma once

#include <map>

#include "tables/EquipLabel.h"
#include "tables/PartsLabel.h"

namespace Plans {

// A day's work at the anvil. Crafting the pieces in the order of their labels masters each recipe that a later one
// needs.
struct Work {
    std::map<PartsLabel, int> purchases;
    std::map<PartsLabel, int> parts;  // by recipe
    std::map<EquipLabel, int> pieces;
};

// First what the story and the quests want, then better gear for the party, then goods for the shelves.
Work PlanWork(int budget);

}  // namespace Plans
