#include "tables/columns.h"
#include "tables/tables.h"

void CheckTables(Pack& pack, Tables& tables) { CheckColumns(pack, tables); }
