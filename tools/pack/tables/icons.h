#pragma once

#include <map>
#include <string>

class Pack;

// content/tables/icons.txt: the sprite of every icon that has a word of its own.
std::map<std::string, std::string, std::less<>> ReadIcons(Pack& pack);
