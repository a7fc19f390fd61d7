#pragma once

#include "data/excel.h"

// The game's own tables, as content/tables has them now. Made once a program.
ExcelDBController& GameTables();
