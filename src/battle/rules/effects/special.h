#pragma once

#include "battle/rules/effects/steps.h"

// The effects that no combination of the plain verbs describes.
namespace BattleRules::Effects {

void HealShare(const Cast& cast);  // ValA percent of the target's HP
void ReviveTarget(const Cast& cast);
void Drain(const Cast& cast);  // the user regains ValB percent of the damage
void Charge(const Cast& cast);
void RemoveWeaponElements(const Cast& cast);
void GrantRandomWeaponElement(const Cast& cast);

void Startle(const Cast& cast);  // paralysis for one turn
void Tame(const Cast& cast);     // paralysis, half as likely on anything but beasts and reptiles
std::vector<Affliction> Curse();
void CurseGas(const Cast& cast);

// Returns whether the target is immune to instant death, and then shows that.
bool ResistsDeath(CharacterInfo& target);
void Collapse(CharacterInfo& chara);
void SacrificeUser(const Cast& cast);
Step BringNearDeath(Chance chance);

void Pickpocket(const Cast& cast);
void MarkFinishingBlow(const Cast& cast);
void BideTime(const Cast& cast);

}  // namespace BattleRules::Effects
