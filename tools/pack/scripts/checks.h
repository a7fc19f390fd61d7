#pragma once

#include <span>

#include "scripts/script.h"
#include "tables/sheet.h"

// Reports what would leave the player stuck, in the dark or without a reward.
void CheckScripts(Pack& pack, const Tables& tables, std::span<const Script> scripts);
