#pragma once

// Games to look at and to test with. Both replace the live state and need the game's own tables. No story event is due
// in either, so every screen opens at once.

// Five members of level 1, one of each first job, on the first day, with a little money.
void PrepareNewParty();

// A party of level 60 to 99 with long names, sub jobs, all skills and runed gear. Every item, material, rune, piece and
// recipe is owned, every monster known, and every dungeon, job and offer open. Quests are on offer and taken.
void PrepareLateGame();
