#pragma once

#include <string>
#include <string_view>

#include "tables/sheet.h"

// Reads the characters of the name keyboard from content/tables/keyboard.txt into the texts of its keys.
void ReadKeyboard(Pack& pack, Tables& tables);

// Can the player type that name?
bool IsTypable(std::string_view name, const Tables& tables);
