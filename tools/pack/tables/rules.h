#pragma once

#include "tables/sheet.h"

// Rows and columns that follow from a rule, so that nobody types them.

void FillByRule(Tables& tables);      // before the sheets, which may change single cells
void FillFromOthers(Tables& tables);  // after them: what one table takes from another
