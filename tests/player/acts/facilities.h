#pragma once

class Session;

void BackToServices(Session& session);  // to a facility's first screen

// Each starts and ends on its facility's first screen.

void Heal(Session& session);
void Eat(Session& session);
void FightInArena(Session& session);

// The general store.
void SellSurplus(Session& session);
void GoShopping(Session& session);
void BuyRunes(Session& session);  // books, potions, the day's materials and runes
