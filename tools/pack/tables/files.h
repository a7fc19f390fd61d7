#pragma once

#include "tables/sheet.h"

// The columns that name files of packages.

void NameSprites(Pack& pack, Tables& tables);  // icons by their sprites, instead of the words of icons.txt
void NeedFiles(Pack& pack, Tables& tables);    // reported when nobody makes them
