#pragma once

#include "catalog/member_bar.h"
#include "menu/frame/menu_page.h"
#include "menu/widgets/formation_box.h"
#include "menu/widgets/member_column.h"
#include "panels/members/ui_info_bless_window.h"
#include "panels/members/ui_info_equip_window.h"
#include "panels/members/ui_info_skill_slot_group.h"
#include "ui/buttons/ui_button.h"

// Everything about one member, with buttons to that member's skills, passives, gear and name.
class Menu_State_Status final : public MenuPage {
public:
    void OnButton(int id);  // 0 skills, 1 passives, 2 equipment
    void OnRename();

    void Fields(auto& f) {
        m_Members.Fields(f);
        f("memberColumn", memberColumn);
        f("uiInfoSkillSlotGroup", uiInfoSkillSlotGroup);
        f("uiInfoBlessWindow", uiInfoBlessWindow);
        f("uiInfoEquipWindow", uiInfoEquipWindow);
        f("uiStatusFormation", uiStatusFormation);
        f("buttonObject", buttonObject);
        f("uiAnimationSet", uiAnimationSet);
    }

private:
    void Build() override;
    void Open() override;
    void OnClosed() override { m_Members.Release(); }
    void UpdateWindow();

    MemberBar m_Members;
    Ref<MemberColumn> memberColumn;
    Ref<UIInfoSkillSlotGroup> uiInfoSkillSlotGroup;
    Ref<UIInfoBlessWindow> uiInfoBlessWindow;
    Ref<UIInfoEquipWindow> uiInfoEquipWindow;
    Ref<UIStatusFormation> uiStatusFormation;
    std::array<Ref<UIButton>, 3> buttonObject;
    std::vector<Ref<UIAnimation>> uiAnimationSet;
};
