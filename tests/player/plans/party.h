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
// Weapons get runes for the blows that their wearer deals, body armour runes of life. Both return NONE if the piece has
// a rune already.
constexpr std::array runedSlots{EquipParts::RHnd, EquipParts::Body};
RuneLabel RuneToBuy(const CharacterInfo& member, EquipParts slot, int budget);  // the strongest for that money
RuneLabel RuneToSet(const CharacterInfo& member, EquipParts slot);              // the strongest in the bag

}  // namespace Plans
