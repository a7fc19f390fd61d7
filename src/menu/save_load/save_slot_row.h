#pragma once

#include "ui/buttons/ui_button.h"
#include "ui/lists/selectable_row.h"

struct SaveSlotHeader;

std::string SlotNumberText(int slot);  // what follows the word for a slot: " 01" for slot 0

// A save slot. A tap on the row only selects it; its button saves or loads.
class UIScrollSaveLoadChild final : public SelectableRow {
public:
    void UpdateParam(const SaveSlotHeader& header, int id, int select_id, bool type_save,
                     GlobalDefine::CallbackSelectIDBool callback, UIButtonBase::CallbackSelectID button_callback);

    void Fields(auto& f) {
        SelectableRow::Fields(f);
        f("slotName", slotName);
        f("posLabel", posLabel);
        f("rankLabel", rankLabel);
        f("moneyLabel", moneyLabel);
        f("savedGame", savedGame);
        f("emptyNote", emptyNote);
        f("lvNum", lvNum);
        f("charaName", charaName);
        f("timeText", timeText);
        f("posText", posText);
        f("clearText", clearText);
        f("rankText", rankText);
        f("moneyText", moneyText);
        f("button", button);
    }

private:
    void ShowSavedGame(const SaveSlotHeader& header);

    Ref<Label> slotName, posLabel, rankLabel, moneyLabel;
    Ref<Object> savedGame;  // holds everything that an empty slot hides
    Ref<Object> emptyNote;
    Ref<Label> lvNum, charaName, timeText, posText, clearText, rankText, moneyText;
    Ref<UIButton> button;
};
