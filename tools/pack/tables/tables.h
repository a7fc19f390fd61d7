#pragma once

#include "scripts/marks.h"
#include "tables/sheet.h"

// The data tables on their way from content/tables to package "exceldb".

// Every sheet belongs to a table, and none is missing: the game would run without what is in a renamed one. Reports and
// returns false if not.
bool AreSheetsInPlace(Pack& pack);

// What the sheets say, on top of what follows from rules. Returns false, after reporting why, when the rules' lists are
// unusable.
bool ReadTables(Pack& pack, Tables& tables);
void CheckTables(Pack& pack, Tables& tables);  // everything that the running game relies on and never tests
void AddTables(Pack& pack, Tables& tables);    // into the package

// After ReadTables: compiles the scripts into the tables, checks them and adds them.
void CompileTables(Pack& pack, Tables& tables, const MapMarks& marks);
