#pragma once

#include "pack.h"
#include "scripts/script.h"

// Follows every path through a script and reports commands that come at the wrong moment.
void CheckFlow(Pack& pack, const Script& script);

// From there on: the step that ends the script on a way that lacks this command, or -1.
int FindEndWithout(const Script& script, int from, eScpFunc family, std::string_view name);
