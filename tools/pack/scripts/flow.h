#pragma once

#include <functional>

#include "pack.h"
#include "scripts/script.h"

// What the change of scene before a script has left.
struct Beginning {
    bool isDark = false, isSilent = false;
};

// Follows every path through a script and reports commands that come at the wrong moment.
void CheckFlow(Pack& pack, const Script& script, Beginning beginning);

bool IsEnd(const ScriptStep& step);

using StepTest = std::function<bool(const ScriptStep&)>;
// Returns the first step that fits and can be reached from there without a needed one, or -1.
int FindWithout(const Script& script, int from, const StepTest& isNeeded, const StepTest& fits);
