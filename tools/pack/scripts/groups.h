#pragma once

#include "pack.h"
#include "scripts/script.h"

// Joins the steps that run side by side. Without braces these are the ones that end at once and the first behind them
// that waits: each group costs the player a frame.
void FormGroups(Pack& pack, Script& script);
