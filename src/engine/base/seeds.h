#pragma once

// Where the game's chance begins: a new game's place in the random table, and the names that creation suggests.

unsigned NewSeed();

// From now on NewSeed follows a fixed sequence, so that a test or a play-through can be repeated.
void RepeatSeeds(unsigned sequence);
