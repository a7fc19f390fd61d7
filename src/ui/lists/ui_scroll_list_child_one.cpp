/*
 * Fills three widgets from the game's tables and the player's state: a row that names one thing, a
 * quest row and a piece in the equipment tree. Each binding looks up the record by its label,
 * derives what may be shown or pressed, and writes that to the labels, images and buttons. The
 * quest row and the tree piece also store a callback with an id, which a later tap hands back. As
 * a widget can be bound more than once, parts that depend on the state are switched off as well as
 * on.
 */
#include "ui/lists/ui_scroll_list_child_one.h"

#include <algorithm>
#include <fmt/format.h>

#include "core/game/global_param.h"
#include "engine/base/at.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "rules/m_quest.h"
#include "tables/Equip.h"
#include "tables/EventList.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"
#include "ui/parts/screen_functions.h"

using Text = SystemStringLabel;

void UIScrollListChild_One::UpdateParam(const DropItemInfo& drop) {
    // label_id is a bare number whose meaning depends on the type: 5 is a piece of equipment in
    // one case and a rune in another. The cast restores the label's type, which also picks the
    // overload of SetGain.
    switch (drop.type) {
        case ITEM_TYPE::EQUIP:
            return itemNameSet.SetGain(Text::BOX_CATEGORY_EQUIP, static_cast<EquipLabel>(drop.label_id), drop.num);
        case ITEM_TYPE::PARTS:
            return itemNameSet.SetGain(Text::BOX_CATEGORY_PARTS, static_cast<PartsLabel>(drop.label_id), drop.num);
        case ITEM_TYPE::RUNE:
            return itemNameSet.SetGain(Text::BOX_CATEGORY_RUNE, static_cast<RuneLabel>(drop.label_id), drop.num);
        case ITEM_TYPE::ITEM:
            return itemNameSet.SetGain(Text::BOX_CATEGORY_ITEM, static_cast<ItemLabel>(drop.label_id), drop.num);
        default:  // a reward without goods
            return itemNameSet.SetParam(Text::BOX_CATEGORY_ITEM, ItemLabel::NONE, false, 0, false, false);
    }
}

void UIScrollListChild_One::UpdateParam(const DungeonDialogInfo& entry) {
    // Parts take precedence: an entry with both an enemy and parts shows the parts. One with
    // neither leaves the row as it was.
    if (entry.enemy != EnemyLabel::NONE && entry.parts == PartsLabel::NONE)
        return itemNameSet.SetParam(Text::BOX_ENEMY, entry.enemy);
    if (entry.parts == PartsLabel::NONE) return;
    // The same count is shown and compared with the limit. If the limit were 50, 49 would pass
    // false as the last argument and 50 true.
    const int have = MItem::GetInfo(entry.parts).have;
    itemNameSet.SetParam(Text::BOX_CATEGORY_PARTS, entry.parts, true, have, MBook::GetNew(entry.parts),
                         have >= MItem::GetItemHaveMax(ITEM_TYPE::PARTS));
}

void UIScrollListChild_One::UpdateParam(const DungeonSkipInfo& gathered) {
    itemNameSet.SetGain(Text::BOX_CATEGORY_PARTS, gathered.parts, gathered.num);
}

void UIScrollListChild_Quest::OnAwake() {
    // The button is looked up on the row's own object and may be absent; the row then simply takes
    // no taps.
    if (auto* button = GetComponent<Button>()) button->onTap.Add({this, &UIScrollListChild_Quest::OnSelect});
}

void UIScrollListChild_Quest::UpdateParam(EventListLabel label, int id, int select_id, bool color_enable,
                                          bool menu_mode, GlobalDefine::CallbackSelectIDBool callback,
                                          UIButtonBase::CallbackSelectID cancel_callback) {
    m_Callback = std::move(callback);
    m_SelectID = id;
    const eQuestState state = At(Rules::Game().questStateList, label);
    // In menu mode an accepted quest still shows its status but can't be given up.
    const bool canGiveUp = !menu_mode && state == eQuestState::GET;
    // The button gets the row's id too, so both callbacks speak of the same index. It is set even
    // if the button stays hidden, which replaces the callback of an earlier binding.
    uiButton->SetCallback(std::move(cancel_callback), id);
    uiButton->SetText(Text::BUTTON_DISCARD, GlobalDefine::FCOLOR_DEFAULT());
    uiButton->SetObjectActive(canGiveUp);
    uiButton->SetActive(canGiveUp);
    newIcon->SetActive(state == eQuestState::NEW);

    const bool isOffered = state == eQuestState::NEW || state == eQuestState::NOW;
    // The cases are tried in order, and Quest_CheckClear is asked only about offered quests. A NOW
    // quest whose check succeeds gets TEXT_QUEST_POSSIBLE; if it fails, the status is NONE and the
    // label is switched off.
    const Text status = state == eQuestState::CLER                     ? Text::TEXT_QUEST_CLEAR
                        : state == eQuestState::GET                    ? Text::TEXT_QUEST_COMMISSION
                        : isOffered && MQuest::Quest_CheckClear(label) ? Text::TEXT_QUEST_POSSIBLE
                                                                       : Text::NONE;
    statusText->SetEnabled(status != Text::NONE);
    GlobalDefine::LabelSetText(statusText, status);
    // Picks the neighbour that limits the name's width. An accepted quest at the board has both a
    // button and a status, and there the button counts; with neither, null is passed.
    MFunc::ReachUpTo(itemNameText->GetObject(), canGiveUp              ? &uiButton->GetObject()
                                                : status != Text::NONE ? &statusText->GetObject()
                                                                       : nullptr);

    const db::EventList& quest = Rules::Row(label);
    // An empty IconName hides the icon, see MItem::ShowName.
    MItem::ShowName(itemNameText, iconImage, {&quest.QuestName, quest.IconName}, GlobalDefine::FCOLOR_DEFAULT());
    listWindow.SetParam(id == select_id, color_enable);
    // Drawn last among its siblings, the selected row isn't covered by its neighbours.
    if (id == select_id) GetObject().MoveToFront();
}

void UIEquipTree_Child::SetParam(EquipLabel label, GlobalDefine::CallbackSelectID callback, int callback_id) {
    m_Callback = std::move(callback);
    m_CallbackID = callback_id;
    const bool isKnown = MBook::GetQuest(label);
    proficiencyLabel->SetEnabled(isKnown);
    proficiencyText->SetEnabled(isKnown);
    if (!isKnown) {
        GlobalDefine::LabelSetText(equipName, Text::TEXT_QUESTION5);
        equipName->color = GlobalDefine::FCOLOR_GRAY();
        // Switches equipIcon back on in case an earlier binding had replaced it with a quest's
        // mark; the question mark set next needs it visible.
        ShowNeed(0);
        equipIcon->SetSprite(GlobalParam::I()->GetSystemAtlas01(GlobalDefine::QUESTION_ICON));
        return SetChoosable(false);
    }
    const db::Equip& piece = Rules::Row(label);
    GlobalDefine::LabelSetText(equipName, piece.EquipName);
    equipName->color = GlobalDefine::FCOLOR_DEFAULT();
    equipIcon->SetSprite(GlobalParam::I()->GetSystemAtlas01(piece.RecipeIconName));
    ShowNeed(MQuest::Quest_CheckNeed(ItemLabel::NONE, PartsLabel::NONE, label));
    // NONE marks an unused entry of the recipe, so one real part is enough.
    const bool hasRecipe = std::any_of(piece.PartsRecipe.begin(), piece.PartsRecipe.end(),
                                       [](PartsLabel parts) { return parts != PartsLabel::NONE; });
    // A piece can be chosen only if it is made of parts and GetRecipe gives something other than
    // 0. Without parts GetRecipe isn't asked.
    SetChoosable(hasRecipe && MBook::GetRecipe(label) != 0);
    // One decimal is kept: 12.34 reads "12.3".
    proficiencyText->SetText(fmt::format("{:.1f}", MItem::GetProficiencyPar(label)));
    proficiencyText->color =
        MItem::GetProficiencyNo(label) != 0 ? GlobalDefine::FCOLOR_RED() : GlobalDefine::FCOLOR_DEFAULT();
}

// A quest's mark takes the icon's place.
void UIEquipTree_Child::ShowNeed(int count) {
    // The conditions are opposites, so one of the two icons shows, not both: 0 leaves the piece's
    // icon, 2 shows the mark with a 2.
    equipIcon->SetEnabled(count < 1);
    questIcon->SetEnabled(count > 0);
    questNum->SetEnabled(count > 0);
    questNum->SetNumber(count);
}

void UIEquipTree_Child::SetChoosable(bool flag) {
    // The window image and the button change together, so the look matches whether a tap is taken.
    buttonWindowImage->SetEnabled(flag);
    disableWindowImage->SetEnabled(!flag);
    buttonObject->SetInteractable(flag);
}
