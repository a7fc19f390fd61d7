/*
 * Fills one row with either an opponent or something droppable, using a grey question text and
 * icon for what is not recorded yet. The Initialize overload follows the label type: the item,
 * parts and rune forms share ShowDrop, which also sets the owned count, while the enemy form
 * leaves that count alone. Both routes end in ShowName.
 */
#include "panels/details/ui_info_arena_window_slot.h"

#include "panels/fill.h"
#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "tables/Enemy.h"
#include "tables/Item.h"
#include "tables/Parts.h"
#include "tables/Rune.h"
#include "tables/SystemStringLabel.h"

using Rules::Row;

void UIInfoArenaWindow_Slot::ShowName(bool known, const qLanguageText& name, std::string_view icon) {
    if (known) return Panel::SetName(nameText, iconImage, name, icon);
    Panel::SetText(nameText, SystemStringLabel::TEXT_QUESTION5, GlobalDefine::FCOLOR_GRAY());
    Panel::SetIcon(iconImage, GlobalDefine::QUESTION_ICON);
}

void UIInfoArenaWindow_Slot::ShowDrop(auto label, const qLanguageText& name) {
    const bool isSet = label != decltype(label)::NONE;
    GetObject().SetActive(isSet);
    if (!isSet) return;
    const bool known = MBook::Get(label) > 0;
    ShowName(known, name, Row(label).IconName);
    // The number is written either way but is visible only once the thing is known, so a masked
    // row gives no count away.
    numText->SetEnabled(known);
    numText->SetNumber(MItem::GetInfo(label).have);
}

void UIInfoArenaWindow_Slot::Initialize(EnemyLabel label) {
    GetObject().SetActive(label != EnemyLabel::NONE);
    if (label == EnemyLabel::NONE) return;
    ShowName(MBook::Get(label, MBook::eBookMons::ENCNT), Row(label).CharacterName, Row(label).BattleIconName);
}

void UIInfoArenaWindow_Slot::Initialize(ItemLabel label) { ShowDrop(label, Row(label).ItemName); }
void UIInfoArenaWindow_Slot::Initialize(PartsLabel label) { ShowDrop(label, Row(label).PartsName); }
void UIInfoArenaWindow_Slot::Initialize(RuneLabel label) { ShowDrop(label, Row(label).RuneName); }
