#pragma once

// The language that every text shows; a switch redraws the living labels. NONE: not chosen yet.
enum class Language { JP, EN, NONE };

Language CurrentLanguage();
void SetCurrentLanguage(Language language);
