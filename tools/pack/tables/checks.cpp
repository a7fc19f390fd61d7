#include "tables/checks.h"

#include "tables/columns.h"
#include "tables/tables.h"

void CheckTables(Pack& pack, Tables& tables) {
    for (const auto check : {CheckColumns, CheckPeople, CheckBattle, CheckGoods, CheckStory}) check(pack, tables);
}
