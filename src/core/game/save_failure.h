#pragma once

#include <string_view>

#include "tables/language_text.h"

// A notice that something could not be saved. Adds what the player can do about the last failure, on a line of its own.
qLanguageText SaveFailure(std::string_view jp, std::string_view en);
