/*
 * Lists the event notes under three tabs and shows the selected one in uiInfoStory. The list's
 * ints are cast back to EventNoteLabel, and stepping is allowed to stop only at notes with
 * progress above 0. An empty tab passes entry 0, for which the panel hides itself.
 */
#include "menu/records/record_panels.h"
#include "tables/SystemStringLabel.h"

using enum MenuRules::eNoteType;
using Text = SystemStringLabel;

void NoteParam::Initialize() {
    const auto note = [](int entry) { return static_cast<EventNoteLabel>(entry); };
    list->Initialize({{Text::LIST_TAB_NOTE_ALL, Text::TEXT_NOTE_ALL, MenuRules::ListRecords(ALL)},
                      {Text::LIST_TAB_NOTE_MAIN, Text::TEXT_NOTE_MAIN, MenuRules::ListRecords(MAIN)},
                      {Text::LIST_TAB_NOTE_SUB, Text::TEXT_NOTE_SUB, MenuRules::ListRecords(SUB)}},
                     {.fillRow = [=](RecordRow& row, int,
                                     int entry) { row.GetComponent<UIBookListParam>()->Initialize(note(entry)); },
                      .showDetail = [=, this](int entry) { uiInfoStory->Initialize(note(entry)); },
                      .stopsAt = [=](int entry) { return MenuRules::NoteProgress(note(entry)) > 0; }});
}
