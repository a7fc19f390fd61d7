#pragma once

#include <optional>

#include "tables/BustupLabel.h"
#include "tables/EquipLabel.h"
#include "tables/language_text.h"

// At closing time the master looks over the day's work, says a line about it, rings the bell and ends the day. After
// the Great Fire nobody does, until the evening that ends the story.
namespace ClosingWords {

struct Line {
    BustupLabel portrait;
    int face = 0;
    qLanguageText speaker, text;
};

// After the sales have been counted. No line comes back within a week.
std::optional<Line> OfToday();

bool RingsBell();

void RememberForged(EquipLabel piece);  // until the next morning; the last of the dearest counts

}  // namespace ClosingWords
