#pragma once

#include <array>
#include <optional>

#include "state/character.h"

// What the player thinks of the party.
namespace Plans {

int PartyLevel();  // the average
int PartsOwned();  // of all kinds together
double HpShare(const CharacterInfo& member);
double MpShare(const CharacterInfo& member);

// Members keep to the kinds of gear that their job starts with.
EquipLabel StartingPiece(const CharacterInfo& member, EquipParts slot);
// The index, among the slot's candidates, of the best spare piece if it is better than the worn one.
std::optional<int> BetterGear(const CharacterInfo& member, EquipParts slot);
// The rune that would help the party most. Both return NONE if the piece has a rune already, or if nothing would help.
constexpr std::array runedSlots{EquipParts::RHnd, EquipParts::Body, EquipParts::Head, EquipParts::Foot};
RuneLabel RuneToBuy(const CharacterInfo& member, EquipParts slot, int budget);
RuneLabel RuneToSet(const CharacterInfo& member, EquipParts slot);  // from the bag

}  // namespace Plans
