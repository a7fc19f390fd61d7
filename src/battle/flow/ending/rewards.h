#pragma once

#include <span>
#include <vector>

#include "state/character.h"
#include "tables/ArenaLeagueLabel.h"

// What the party gains from a battle, without anything of the screen.
namespace Rewards {

using Party = std::span<CharacterInfo* const>;

// Returns each member's share of the pool. Fallen members and those at the highest level get none.
std::vector<int> ShareExperience(Party party, int pool, bool isHardMode);

void GrantArenaPoints(ArenaLeagueLabel league);
void GrantDrops(std::span<const DropItemInfo> drops);
// Adds mastery to what the standing members wear. Returns the notices for the pieces that are now mastered.
std::vector<ProficiencyViewInfo> PractiseEquipment(Party party);
// Updates the flag and the trophies that follow the party's levels and skills.
void RecordGrowth();

}  // namespace Rewards
