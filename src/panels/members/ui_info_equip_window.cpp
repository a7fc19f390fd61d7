/*
 * Fills one view for each worn piece, with the view's index as the EquipParts value. A two-handed
 * weapon in the first slot is also shown in the left-hand slot, in place of what is stored there.
 */
#include "panels/members/ui_info_equip_window.h"

#include "panels/fill.h"
#include "rules/game.h"
#include "tables/Equip.h"
#include "tables/SystemStringLabel.h"
#include "ui/parts/item_names.h"

void UIInfoEquipWindow_Slot::Initialize(const EquipInfo& pInfo, std::string_view categoly_icon_name, bool two_flag) {
    MItem::SetName(equipName, equipIcon, pInfo, false);
    // Set after SetName, so that the grey is what remains.
    if (two_flag) equipName->color = GlobalDefine::FCOLOR_GRAY();
    Panel::SetIcon(cateIcon, categoly_icon_name);
}

void UIInfoEquipWindow::Initialize(const CharacterInfo& pChara) {
    Panel::LabelSetText(equipLabel, SystemStringLabel::LABEL_EQUIP);
    const auto& worn = pChara.saveParam.equip;
    const EquipInfo& weapon = worn.front();
    // The empty hand is ruled out before a table row is looked up.
    const bool isTwoHanded = weapon.label != EquipLabel::EQUIP_NOWEAPON && Rules::Row(weapon.label).TwoHand;
    for (std::size_t i = 0; i < equips.size(); ++i) {
        const bool repeatsWeapon = isTwoHanded && static_cast<EquipParts>(i) == EquipParts::LHnd;
        equips[i]->Initialize(repeatsWeapon ? weapon : worn[i], GlobalDefine::EQUIP_SLOT_ICON[i], repeatsWeapon);
    }
}
