#pragma once

#include "state/character.h"

// Healing for money, and the change of faith.
namespace Temple {

int PartyHealPrice();  // 0 when nobody is hurt

// Restores HP and MP and takes the price. Returns false, changing nothing, for a member who is unhurt or too expensive.
bool Heal(CharacterInfo& member);

void ChangeFaith(CharacterInfo& member, GodLabel god);

}  // namespace Temple
