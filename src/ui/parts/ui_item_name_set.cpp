#include "ui/parts/ui_item_name_set.h"

#include "rules/game.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "tables/Skill.h"
#include "tables/SystemString.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"

namespace {

constexpr ITEM_TYPE TypeOf(ItemLabel) { return ITEM_TYPE::ITEM; }
constexpr ITEM_TYPE TypeOf(EquipLabel) { return ITEM_TYPE::EQUIP; }
constexpr ITEM_TYPE TypeOf(PartsLabel) { return ITEM_TYPE::PARTS; }
constexpr ITEM_TYPE TypeOf(RuneLabel) { return ITEM_TYPE::RUNE; }

// A recipe reveals a material's name, but icon and count show only once it has been obtained.
template <class Label>
ListName NameOfThing(Label label, bool book_check) {
    ListName name = MItem::GetListName(label, book_check);
    if (book_check && MBook::Get(label) == 0) name.icon = GlobalDefine::QUESTION_ICON;
    return name;
}

}  // namespace

// Only an unknown thing's name turns grey while it has an icon.
void UIItemNameSet::Show(SystemStringLabel type, const ListName& name, int num, bool new_icon, bool max_icon) const {
    const bool isUnknown = name.icon == GlobalDefine::QUESTION_ICON;
    GlobalDefine::LabelSetText(typeNameText, type);
    MItem::ShowName(itemNameText, iconImage, name, GlobalDefine::FCOLOR_DEFAULT());
    numText->SetEnabled(num >= 0 && !isUnknown);
    numText->SetNumber(num);
    numText->color = max_icon ? GlobalDefine::FCOLOR_RED() : GlobalDefine::FCOLOR_DEFAULT();
    newIcon->SetActive(new_icon && !isUnknown);
    maxIcon->SetActive(max_icon && !isUnknown);
}

void UIItemNameSet::SetParam(SystemStringLabel type, ItemLabel label, bool book_check, int num, bool new_icon,
                             bool max_icon) const {
    Show(type, NameOfThing(label, book_check), num, new_icon, max_icon);
}
void UIItemNameSet::SetParam(SystemStringLabel type, EquipLabel label, bool book_check, int num, bool new_icon,
                             bool max_icon) const {
    Show(type, NameOfThing(label, book_check), num, new_icon, max_icon);
}
void UIItemNameSet::SetParam(SystemStringLabel type, PartsLabel label, bool book_check, int num, bool new_icon,
                             bool max_icon) const {
    Show(type, NameOfThing(label, book_check), num, new_icon, max_icon);
}
void UIItemNameSet::SetParam(SystemStringLabel type, RuneLabel label, bool book_check, int num, bool new_icon,
                             bool max_icon) const {
    Show(type, NameOfThing(label, book_check), num, new_icon, max_icon);
}

void UIItemNameSet::SetParam(SystemStringLabel type, SkillLabel label) const {
    Show(type, {&Rules::Row(label).SkillName, Rules::Row(label).IconName}, -1, false, false);
}

void UIItemNameSet::SetParam(SystemStringLabel type, EnemyLabel label) const {
    Show(type, MItem::GetListName(label, true), -1, false, false);
}

void UIItemNameSet::SetParamJuwel(SystemStringLabel type, int num, bool max_icon) const {
    Show(type, {&Rules::Row(SystemStringLabel::TEXT_JEWEL).text, GlobalDefine::JUWEL_ICON}, num, false, max_icon);
}

template <class Label>
void UIItemNameSet::SetGain(SystemStringLabel type, Label label, int num) const {
    const bool isFull = num >= 0 && num + MItem::GetInfo(label).have >= MItem::GetItemHaveMax(TypeOf(label));
    SetParam(type, label, false, num, !MBook::IsSeen(label), isFull);  // the list may show before the bag has it
}
template void UIItemNameSet::SetGain(SystemStringLabel, ItemLabel, int) const;
template void UIItemNameSet::SetGain(SystemStringLabel, EquipLabel, int) const;
template void UIItemNameSet::SetGain(SystemStringLabel, PartsLabel, int) const;
template void UIItemNameSet::SetGain(SystemStringLabel, RuneLabel, int) const;
