#pragma once

#include <vector>

#include "state/inventory.h"
#include "tables/ArenaLabel.h"
#include "tables/ArenaLeagueLabel.h"
#include "tables/ArenaShopLabel.h"
#include "tables/EnemyLabel.h"

// Who may fight whom, and what the points buy. The battle itself pays the points and marks a league as won.
namespace ArenaRules {

// A debug switch makes all of these true.
bool IsOpen(ArenaLabel arena);
bool IsOpen(ArenaLeagueLabel league);  // it is its arena's first, or the one before it was won
bool HasEntryLeft();

std::vector<ArenaLeagueLabel> Leagues(ArenaLabel arena);
std::vector<EnemyLabel> Opponents(ArenaLeagueLabel league);  // each once, in the order of their labels
std::vector<EnemyDropInfo> Spoils(ArenaLeagueLabel league);  // each once: items, then parts, then runes

void Enter(ArenaLeagueLabel league);  // uses an entry and sets up the next battle
void Leave();                         // after the battle, won or lost: the fallen get up with 1 HP

// The point shop, which trades only in parts.
std::vector<ArenaShopLabel> Offers();
PartsLabel PartsOf(ArenaShopLabel offer);
int MostUnits(ArenaShopLabel offer);
int PointsAfter(ArenaShopLabel offer, int number);
void Exchange(ArenaShopLabel offer, int number);

}  // namespace ArenaRules
