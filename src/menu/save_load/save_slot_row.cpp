#include "menu/save_load/save_slot_row.h"

#include <fmt/format.h>

#include "menu/widgets/time_and_place.h"
#include "rules/game.h"
#include "tables/SceneFile.h"
#include "tables/SystemStringLabel.h"

using GlobalDefine::LabelSetText;
using Text = SystemStringLabel;

std::string SlotNumberText(int slot) { return fmt::format(" {:02}", slot + 1); }

void UIScrollSaveLoadChild::UpdateParam(const SaveSlotHeader& header, int id, int select_id, bool type_save,
                                        GlobalDefine::CallbackSelectIDBool callback,
                                        UIButtonBase::CallbackSelectID button_callback) {
    LabelSetText(slotName, Text::LABEL_SAVELOAD_SLOT, SlotNumberText(id));
    LabelSetText(posLabel, Text::BOX_POSITION);
    LabelSetText(rankLabel, Text::BOX_SHOPRANK);
    LabelSetText(moneyLabel, Text::BOX_MONEY);
    savedGame->SetActive(header.enabled);
    emptyNote->SetActive(!header.enabled);
    if (header.enabled) ShowSavedGame(header);

    constexpr int loadPicture = 1, savePicture = 2;
    const bool enabled = header.enabled || type_save;
    button->SetText(type_save ? Text::BUTTON_SAVE : Text::BUTTON_LOAD);
    button->SetSpriteNo(type_save ? savePicture : loadPicture);
    button->SetCallback(std::move(button_callback), id);
    button->SetInterractable(enabled, GlobalDefine::FCOLOR_DEFAULT());
    Bind(id, select_id, enabled, std::move(callback));
}

void UIScrollSaveLoadChild::ShowSavedGame(const SaveSlotHeader& header) {
    lvNum->SetNumber(header.playerInfo.lv);
    charaName->SetText(header.playerInfo.sName);
    timeText->SetText(PlayTimeText(header.calendarTime));
    LabelSetText(posText, Rules::Row(header.mapPos).SaveName);
    LabelSetText(clearText, Text::TEXT_CLEARDATA);
    clearText->SetEnabled(header.ending || header.clearNum > 0);
    rankText->SetNumber(header.shopRank);
    moneyText->SetNumber(header.mony);
}
