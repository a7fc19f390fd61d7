/*
 * Draws one slot of the rune screens, holding a piece or a rune, and the small window with a
 * number and its limit. SetCallbacks must come before Initialize, which compares the stored id
 * with the selected one.
 */
#include "blacksmith/runes/ui_up_grade_slot.h"

#include "rules/game.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"

using Text = SystemStringLabel;

void UIUpGradeSlot::SetCallbacks(int id, GlobalDefine::CallbackSelectID select, GlobalDefine::CallbackSelectID cancel) {
    m_CallbackID = id;
    m_Callback = std::move(select);
    button->SetCallback(std::move(cancel), id);
}

void UIUpGradeSlot::ShowFrame(Text caption, bool canCancel) {
    GlobalDefine::LabelSetText(labelText, caption);
    button->SetText(Text::BUTTON_CANCEL);
    button->SetActive(canCancel);
    // Clears the mark of an earlier SetNg, which is why SetNg has to be called after Initialize.
    ngIconImage->SetEnabled(false);
}

void UIUpGradeSlot::Initialize(Text caption, const EquipInfo& piece, int select_id, bool selectable) {
    ShowFrame(caption, piece.label != EquipLabel::NONE);
    MItem::SetName(nameText, iconImage, piece, false);
    mainButton->SetInteractable(selectable);
    listWindow.SetParam(m_CallbackID == select_id && selectable, selectable);
}

void UIUpGradeSlot::Initialize(Text caption, RuneLabel rune1, RuneLabel rune2, int select_id) {
    // The first rune is fixed and the second one chosen. Only a chosen rune in a free place can be
    // cancelled and gets the default colour.
    const bool isUnique = caption == Text::BOX_UPGRADE_UNIQUE, isFree = !isUnique && !rune1;
    const RuneLabel rune = rune1 ? rune1 : rune2;
    // Later lines override earlier ones: hyphens for an empty place, the lock for a missing unique
    // rune, then the name of a rune if there is one.
    ListName name{&Rules::Row(Text::TEXT_HYPHEN5).text};
    if (isUnique) name = {&Rules::Row(Text::TEXT_INFO_DUPLICATE_NO).text, GlobalDefine::LOCK_ICON};
    if (rune) name = MItem::GetListName(rune, false);

    ShowFrame(caption, isFree && rune);
    MItem::ShowName(nameText, iconImage, name,
                    isFree && rune ? GlobalDefine::FCOLOR_DEFAULT() : GlobalDefine::FCOLOR_LABEL());
    listWindow.SetParam(m_CallbackID == select_id, isFree);
}

void UIUpGradeSlot::SetNg() {
    ngIconImage->SetEnabled(true);
    iconImage->SetEnabled(false);
    nameText->color = GlobalDefine::FCOLOR_LABEL();
}

void UISmallWindowUpGrade::Initialize(int now, int max) {
    GlobalDefine::LabelSetText(textLabel, Text::LABEL_UPGRADE_NUM);
    nowNum->SetNumber(now);
    // Reaching the limit already counts: with a limit of 50, the number 50 is red and 49 is not.
    nowNum->color = now >= max ? GlobalDefine::FCOLOR_RED() : GlobalDefine::FCOLOR_DEFAULT();
    maxNum->SetNumber(max);
}
