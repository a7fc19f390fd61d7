#pragma once

#include "player/journal.h"

// Plays the game by touch from a first start to the credits, or to the end of `lastChapter`, and prints a line for each
// chapter. Returns false, after printing why, if the play got stuck or met a fault.
bool PlayThrough(const PlayOptions& options);
