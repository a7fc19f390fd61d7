/*
 * Fills the gate's detail panel and its list rows from the dungeon table, the dungeon rules and
 * the number of skip cards. Both are refilled in place: each call sets the texts, pictures and
 * states anew for the dungeon it is given.
 */
#include "town/hub/ui_info_dungeon.h"

#include "core/game/global_param.h"
#include "rules/game.h"
#include "rules/m_item.h"
#include "tables/Dungeon.h"
#include "tables/SystemStringLabel.h"
#include "town/hub/dungeon_rules.h"

using GlobalDefine::LabelSetText;
using Text = SystemStringLabel;

void UIInfoDungeon::Initialize(DungeonLabel label, const UIButton::CallbackSelectID& callback) {
    const db::Dungeon& dungeon = Rules::Row(label);
    SetView(true);
    LabelSetText(topText, dungeon.DungeonName);
    LabelSetText(infoLabel, Text::LABEL_INFO_HELP);
    LabelSetText(infoText, dungeon.WorldMapInfo);
    topIcon->sprite = GlobalParam::I()->GetSystemAtlas01(dungeon.IconName);
    thumbnailImage->sprite = GlobalParam::I()->GetSystemAtlas01(dungeon.ThumbnailName);

    uiButton[Materials]->SetText(Text::BUTTON_COLLECTION);
    uiButton[Monsters]->SetText(Text::BUTTON_ENEMY);
    // The position in the array is the id handed back, so the buttons must stand in ButtonID
    // order.
    for (int id = 0; const auto& button : uiButton) button->SetCallback(callback, id++);

    UIButton& skip = *uiButton[SearchSkip];
    const int cards = MItem::GetInfo(ItemLabel::ITEM_SKIP_CARD).have;
    skip.SetText(Text::BUTTON_SEARCH_SKIP);
    skip.SetButtonNum(cards);
    skip.SetBadgeColor(cards > 0 ? GlobalDefine::FCOLOR_WHITE() : GlobalDefine::FCOLOR_RED());
    // Hidden when the dungeon does not allow the skip. With 0 cards the button stays in view, but
    // disabled and with a red badge.
    skip.SetActive(DungeonRules::CanSkipSearch(label));
    skip.SetInterractable(cards > 0, GlobalDefine::FCOLOR_DEFAULT());
}

void UIScrollListChild_Dungeon::UpdateParam(DungeonLabel label, int id, int select_id,
                                            GlobalDefine::CallbackSelectIDBool callback) {
    const db::Dungeon& dungeon = Rules::Row(label);
    const bool open = DungeonRules::IsOpen(label);
    // A locked dungeon gets a placeholder name and the lock icon, and its level label is switched
    // off although the number is still set.
    if (open)
        LabelSetText(nameText, dungeon.DungeonName);
    else
        LabelSetText(nameText, Text::TEXT_QUESTION5);
    iconImage->sprite = GlobalParam::I()->GetSystemAtlas01(open ? dungeon.IconName : GlobalDefine::LOCK_ICON);
    lvText->SetEnabled(open);
    lvText->SetNumber(dungeon.EnemyLv);
    listWindow.SetParam(id == select_id, open);
    if (id == select_id) GetObject().MoveToFront();
    m_Callback = std::move(callback);
    m_SelectID = id;
}
