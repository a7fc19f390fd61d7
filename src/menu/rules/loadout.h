#pragma once

#include <vector>

#include "state/character.h"
#include "tables/all_tables.h"

// Changing gear, passive skills and the formation. Each change lowers current HP and MP to the new maxima.
namespace MenuRules {

// The stacks that fit the slot, that the member may wear and of which a piece is spare, in the bag's order.
std::vector<EquipInfo> GearCandidates(const CharacterInfo& member, EquipParts slot);
bool IsRealPiece(const EquipInfo& piece);  // neither an empty slot nor bare hands
void Wear(CharacterInfo& member, EquipParts slot, const EquipInfo& stack);
void TakeOff(CharacterInfo& member, EquipParts slot);

// The learned passive skills that are not set in another slot, by label.
std::vector<SkillLabel> PassiveCandidates(const CharacterInfo& member, int slot);
// The member wears a piece that only this mastery allows.
bool CheckSkillReleaseToEquip(const CharacterInfo& member, SkillLabel passive);
// NONE empties the slot. Gear that the member may no longer wear comes off.
void SetPassive(CharacterInfo& member, int slot, SkillLabel passive);

std::vector<FormationLabel> KnownFormations();
void SetFormation(FormationLabel formation);
void SwapPositions(int first, int second);

}  // namespace MenuRules
