#pragma once

#include "tables/sheet.h"

// The columns that name files of packages.

void NameSprites(Pack& pack, Tables& tables);       // icons by their sprites, instead of the words of icons.txt
void TellMissingFiles(Pack& pack, Tables& tables);  // one warning a package
