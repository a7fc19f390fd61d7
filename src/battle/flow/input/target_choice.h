#pragma once

#include "battle/rules/range.h"

// Choosing a cell among the battle's target list, for an attack, a skill or an item.

// Moves the choice to the cell with that number. Returns false if it is there already, which confirms the command.
bool MoveAim(int pos);
// Colours the cells of a range blue, on the side of the targets.
void ShowRange(RangeLabel range, GridCell aim);
// Shows the range and the moving marker on the chosen cell, and names who stands there.
void ShowAim(RangeLabel range, bool offersDetails);
