#pragma once

#include <string>
#include <string_view>

#include "tables/column.h"
#include "tables/csv.h"
#include "tables/sheet.h"

// Puts what is in a line of the sheet into the column of a row, and returns what is wrong with it, or nothing. An
// empty cell leaves the column as it is. Texts have two columns, "ItemName ja" and "ItemName en". Entries of a list
// are in one cell with blanks between them, "." for an empty one:
//
//     numbers, file names   one for all entries (a whole number only up to 999), or one each
//     yes and no            the same with 1 and 0
//     labels                the entries that are left out are NONE
//     one a skill level     one for all levels, one each, or "20..60" for even steps
std::string ReadCell(const Csv& csv, const Csv::Row& line, const db::Cell& cell, std::size_t levels = 0);

// What an offer or a pair of goods is about: column "Goods" has the names of items, equipment and so on, which the row
// stores as a kind ("EnumType") and a number each.
std::string ReadGoods(const Csv& csv, const Csv::Row& line, AnySheet& sheet, int label);
