#include "menu/rules/records.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_compare.h"
#include "rules/m_func.h"
#include "rules/m_trophy.h"
#include "tables/Equip.h"
#include "tables/EventNote.h"
#include "tables/Rune.h"
#include "tables/TrophyTable.h"

using namespace Rules;

namespace MenuRules {

namespace {

std::string WithQuestCounts(std::string text) {
    constexpr int counters = 10;
    for (int i = 0; i < counters; ++i) {
        const std::string mark = fmt::format("#QuestCount_{:02}#", i + 1);
        const std::string value =
            std::to_string(Game().eventFlag[static_cast<FlagLabel>(FlagLabel::QuestCount_01 + i)]);
        for (auto at = text.find(mark); at != text.npos; at = text.find(mark, at)) text.replace(at, mark.size(), value);
    }
    return text;
}

}  // namespace

void RecordList::Add(int label, int points, int pointsPossible) {
    entries.push_back(label);
    gained += points;
    possible += pointsPossible;
}

RecordList ListRecords(eBookType type) {
    RecordList list;
    const auto add = [&](int label) { list.Add(label, IsKnown(type, label), 1); };
    const auto addNumbered = [&](auto label) {
        if (Row(label).BookID > 0) add(label);
    };
    switch (type) {
        case eBookType::PARTS:
            ForEachLabel<PartsLabel>(add);
            std::ranges::sort(list.entries, [](int a, int b) {
                return MCompare::BookParts(static_cast<PartsLabel>(a), static_cast<PartsLabel>(b)) < 0;
            });
            break;
        case eBookType::EQUIP:
            ForEachLabel<EquipLabel>(addNumbered);
            break;
        case eBookType::ENEMY:
            ForEachLabel<EnemyLabel>(
                [&](EnemyLabel label) { list.Add(label, CountRecords(label), recordsPerMonster); });
            break;
        case eBookType::RUNE:
            ForEachLabel<RuneLabel>(addNumbered);
            break;
    }
    return list;
}

RecordList ListRecords(eNoteType type) {
    RecordList list;
    ForEachLabel<EventNoteLabel>([&](EventNoteLabel label) {
        const db::EventNote& note = Row(label);
        const bool isListed = note.EventCategory != 0 && note.EventNoteID != 0;
        if (isListed && (type == eNoteType::ALL || note.EventCategory == static_cast<int>(type)))
            list.Add(label, NoteProgress(label), 2);
    });
    return list;
}

RecordList ListRecords(eTrophyType type) {
    RecordList list;
    ForEachLabel<TrophyTableLabel>([&](TrophyTableLabel label) {
        if (Row(label).TrophyCategory == static_cast<int>(type) + 1)
            list.Add(label, MTrophy::GetNowLevel(label), Row(label).TrophyMaxRank);
    });
    return list;
}

int CountRecords(EnemyLabel monster) {
    using enum MBook::eBookMons;
    int count = 0;
    for (const auto record : {ENCNT, DEAD, DROP1, DROP2, DROP3, STIL}) count += MBook::Get(monster, record);
    return count;
}

bool IsKnown(eBookType type, int label) {
    switch (type) {
        case eBookType::PARTS:
            return MBook::GetRecipe(static_cast<PartsLabel>(label)) > 0;
        case eBookType::EQUIP:
            return MBook::GetRecipe(static_cast<EquipLabel>(label)) > 0;
        case eBookType::ENEMY:
            return MBook::Get(static_cast<EnemyLabel>(label), MBook::eBookMons::ENCNT);
        case eBookType::RUNE:
            return MBook::Get(static_cast<RuneLabel>(label)) > 0;
    }
    return false;
}

int NoteProgress(EventNoteLabel note) {
    return DebugSwitch(eDebugType::NoteAll) ? 2 : std::clamp(MFunc::GetFlagParam(Row(note).FlagLabel), 0, 2);
}

qLanguageText NoteCondition(EventNoteLabel note) {
    const qLanguageText& text = Row(note).EventInvocation;
    return {WithQuestCounts(text.ja), WithQuestCounts(text.en)};
}

Percentage Completion(int gained, int possible) {
    const float percent = static_cast<float>(gained) * 100 / static_cast<float>(possible), whole = std::floor(percent);
    return {static_cast<int>(whole), static_cast<int>((percent - whole) * 10) % 10};
}

int StepEntry(int index, int direction, int count, const std::function<bool(int index)>& stops) {
    int next = index;
    do next = (next + direction + count) % count;
    while (next != index && !stops(next));
    return next;
}

int TurnPage(int index, int direction, int count) {
    const int pages = PageCount(count), page = (index / recordsPerPage + direction + pages) % pages;
    return std::min(page * recordsPerPage + index % recordsPerPage, count - 1);
}

}  // namespace MenuRules
