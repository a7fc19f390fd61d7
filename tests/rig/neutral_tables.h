#pragma once

#include "data/excel.h"

// All tables at full length, of which every row holds nothing but its label. Made once a program: there are more than
// ten thousand rows.
ExcelDBController& NeutralTables();

// Every row of every table, neutral but for its label.
void FillNeutral(ExcelDBController& tables);
