#pragma once

#include <functional>
#include <vector>

#include "tables/EnemyLabel.h"
#include "tables/EventNoteLabel.h"
#include "tables/language_text.h"

// The lists of the records page: what they contain, how complete they are and how the selection moves through them.
namespace MenuRules {

struct RecordList {
    std::vector<int> entries;  // labels of one table
    int gained = 0, possible = 0;

    void Add(int label, int points, int pointsPossible);
};

enum class eBookType { PARTS, EQUIP, ENEMY, RUNE };
enum class eNoteType { ALL, MAIN, SUB };
enum class eTrophyType { SHOP, BATTLE };

RecordList ListRecords(eBookType type);
RecordList ListRecords(eNoteType type);
RecordList ListRecords(eTrophyType type);  // its points are the levels reached, whether claimed or not

inline constexpr int recordsPerMonster = 6;
int CountRecords(EnemyLabel monster);  // met, defeated, three drops, stolen goods
bool IsKnown(eBookType type, int label);

int NoteProgress(EventNoteLabel note);             // 0 unknown, 1 started, 2 completed
qLanguageText NoteCondition(EventNoteLabel note);  // with the current quest counters filled in

struct Percentage {
    int whole, tenths;
    bool operator==(const Percentage&) const = default;
};
Percentage Completion(int gained, int possible);  // rounded down; `possible` is above 0

// Entries are addressed by their index in a list of `count` > 0. Both moves wrap around at the ends.
inline constexpr int recordsPerPage = 5;
constexpr int PageCount(int count) { return (count + recordsPerPage - 1) / recordsPerPage; }
// The nearest entry in that direction at which `stops` is true, or the same entry if there is no other.
int StepEntry(int index, int direction, int count, const std::function<bool(int index)>& stops);
// The same row on the neighbouring page, or that page's last entry.
int TurnPage(int index, int direction, int count);

}  // namespace MenuRules
