#include "menu/equip/equip_widgets.h"

#include "core/game/global_param.h"
#include "menu/rules/loadout.h"
#include "rules/m_book.h"
#include "rules/m_item.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"

void UIEquipSlot::Initialize(const EquipInfo& piece, std::string_view category_icon_name, bool selected,
                             UIButtonBase::CallbackSelectID main_callback,
                             UIButtonBase::CallbackSelectID release_callback, int callback_id, bool two_flag) {
    m_Callback = std::move(main_callback);
    m_CallbackID = callback_id;
    iconCategory->sprite = GlobalParam::I()->GetSystemAtlas01(category_icon_name);
    MItem::SetName(nameText, iconImage, piece, false);
    if (two_flag) nameText->color = GlobalDefine::FCOLOR_GRAY();
    selectImage->SetEnabled(selected);

    releaseButton->SetCallback(std::move(release_callback), callback_id);
    releaseButton->SetText(SystemStringLabel::BUTTON_CANCEL);
    releaseButton->SetActive(MenuRules::IsRealPiece(piece) && !two_flag);
}

void UIScrollEquipListChild_Mini::UpdateParam(const EquipInfo& stack, int id, int select_id, bool color_enable,
                                              GlobalDefine::CallbackSelectIDBool callback) {
    MItem::SetName(nameText, iconImage, stack, false);
    haveText->SetNumber(MItem::SubEquipHave(stack));
    equipText->SetNumber(MItem::GetEquipNum(stack));
    newIcon->SetActive(MBook::GetNew(stack));
    Bind(id, select_id, color_enable, std::move(callback));
}
