#pragma once

#include "tables/csv.h"
#include "tables/sheet.h"

// Jobs and monsters grow along one standard curve a statistic. Their sheets say in column "Build" how many percent of
// it they have, in the order HP MP ATK DEF MAT MDF HIT AVD SPD LUK; "Level" of a monster says where it is met, for its
// experience. Returns what is wrong, or nothing.
std::string ReadBuild(const Csv& csv, const Csv::Row& line, AnySheet& sheet, int label);

int NextPoint(int level);  // experience that the step to the level takes
