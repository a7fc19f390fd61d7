#pragma once

#include "tables/CookLabel.h"

struct CharacterInfo;

// A meal at the tavern, for one eater: a drink, a main and a side dish, each of which may be NONE.
namespace MCook {

int GetMony(CookLabel cook_drink, CookLabel cook_main, CookLabel cook_sub);
int GetExp(CookLabel cook_drink, CookLabel cook_main, CookLabel cook_sub);
bool CanEat(const CharacterInfo& member);  // once a day, and only who can still learn from it

}  // namespace MCook
