#pragma once

#include <string>

// The language that every label shows; a switch redraws the living ones.
enum class Language { Japanese, English };

Language CurrentLanguage();
void SetCurrentLanguage(Language language);
