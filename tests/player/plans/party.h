#pragma once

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
// The strongest rune of life that is on sale, if the member's body armour has no rune yet.
RuneLabel RuneFor(const CharacterInfo& member);

}  // namespace Plans
