#include "tables/columns.h"
#include "tables/tables.h"

void CheckTables(Pack& pack, const Tables& tables) { CheckColumns(pack, tables); }
