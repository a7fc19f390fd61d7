#pragma once

// Decides the active member's action as a player does who thinks about ordinary fights: it leaves the action in the
// current battle, as MBattleEnemy::SetFunc does.
void DecideByThinking();

// The automatic mode of a player who watches it: somebody uses a bottle whenever a member falls or is about to.
void DecideWithBottles();
