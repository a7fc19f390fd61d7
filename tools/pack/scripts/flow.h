#pragma once

#include <functional>

#include "pack.h"
#include "scripts/script.h"

// Follows every path through a script and reports commands that come at the wrong moment.
void CheckFlow(Pack& pack, const Script& script);

// The first step that fits on a way from there that lacks this command before it, or -1.
int FindWithout(const Script& script, int from, eScpFunc family, std::string_view name,
                const std::function<bool(const ScriptStep&)>& fits);
