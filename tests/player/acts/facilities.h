#pragma once

class Session;

// Each starts and ends on its facility's first screen.

// The guild.
void SettleQuests(Session& session);  // reports what is done and takes what is offered
void ChooseSubJobs(Session& session);
void Train(Session& session);

void Heal(Session& session);
void Eat(Session& session);
void FightInArena(Session& session);

// The general store.
void SellCoins(Session& session);
void GoShopping(Session& session);  // books, potions, the day's materials and runes
